// A decoration that joins its equals on the four tiles that share an edge with its own. Of two joined fences
// the upper one shows the piece between them. Paths are fences too.
#pragma once

#include "MapObjects/Decoration.h"

#include <array>

class Fence : public Decoration
{
public:
    /// Opposite ones add up to 3.
    enum Side : int
    {
        NO_SIDE = -1,
        UP_LEFT,
        UP_RIGHT,
        DOWN_LEFT,
        DOWN_RIGHT
    };

    Kind kind() const override { return Kind::Fence; }
    void setTilePos(int x, int y) override;
    bool isFlippable() override { return false; }
    int calcZOrder() override;
    void removeFromMap() override;

    /// Joins the neighbours of its present tile, and nobody while it may not stand there.
    void refreshConnection();
    /// The given fence and its side, if the two are joined; else the last joined one, or none.
    std::pair<Fence*, Side> getLinkedFence(const Fence* wanted) const;

private:
    int hitAt(Point world) override;
    void link(int side, Fence* neighbour);

    std::array<Weak<Fence>, 4> m_links;
    Named<Node> m_left{this, "left"};
    Named<Node> m_right{this, "right"};
};

/// Part of the map from the start.
class FenceBuiltin : public Fence
{
public:
    Kind kind() const override { return Kind::FenceBuiltin; }
    bool isMovable() override { return false; }
};
