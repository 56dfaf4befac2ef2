// What lies behind the screen of a fishing spot: the water, what moves on it, and the player's boat.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <string>

class TsuriSpotBg : public Layer
{
public:
    /// The scene of the spot that the player is at. Null when it has none.
    static Ref<TsuriSpotBg> createFromUIFile();

    /// Goes along with the sequences of the screen: "cast", "bite", "hit", "start" and "open".
    void runAnimation(const std::string& name);
    /// In the world, as the fisher holds the rod now. False when nobody does.
    bool findRodTip(Point& tip) const;

private:
    void runCastAnimation();
    /// The fisher, who stands deep in his boat.
    Node* fisher() const;

    Named<Layer> m_boat{this, "tobbin_boat_layer", kOptional};
    Ref<Node> m_rodTip; ///< it belongs to the fisher
    Numbered<Layer, 10> m_animations{this, "spot_ani_{n}", 1, kOptional};
};
