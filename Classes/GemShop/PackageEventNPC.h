// The pedlar who brings an offer that is made for this player. He strolls up and down, with the time that is
// left over his head; a tap shows the offer.
#pragma once

#include "Map/StrollingGuest.h"

class ObjectTalkboxDualLabel;

class PackageEventNPC : public StrollingGuest
{
public:
    /// Null when he cannot be loaded.
    static Ref<PackageEventNPC> load();
    PackageEventNPC();
    ~PackageEventNPC() override;
    bool initWithTopNode(Node* topNode) override;
    void bye() override;

    bool isSelected(Point world) override;
    bool pbTouchEnded(Touch* touch) override;

private:
    std::vector<Point> findRoute(const MapLayer& map) const override;
    void walk() override;
    const char* restingAction() const override;
    void tooltip() { restWith("animateTooltip"); }

    Ref<ObjectTalkboxDualLabel> m_talkBox;
};
