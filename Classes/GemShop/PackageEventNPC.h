// The pedlar who brings an offer that is made for this player. He strolls up and down a short route, with the
// time that is left over his head; a tap shows the offer.
#pragma once

#include "Map/Actor.h"

#include <vector>

class ObjectTalkboxDualLabel;

class PackageEventNPC : public Actor
{
public:
    /// Null when he cannot be loaded.
    static Ref<PackageEventNPC> load();
    PackageEventNPC();
    ~PackageEventNPC() override;
    bool initWithTopNode(Node* topNode) override;

    void hello() { standAt(m_route[m_routeIndex], "animateOpen"); }
    void idle() { standAt(m_route[m_routeIndex], "animateIdle"); }
    /// He fades, and leaves the map by himself.
    void bye();

    void update(float seconds) override;
    int calcZOrder() override;
    bool isSelected(Point world) override;
    bool pbTouchBegan(Touch* touch) override { return isSelected(touch->location()); }
    bool pbTouchMoved(Touch* touch) override { return isSelected(touch->location()); }
    bool pbTouchEnded(Touch* touch) override;

private:
    void tooltip() { standAt(position(), "animateTooltip"); }
    void standAt(Point place, const char* action);
    void walk();
    void remove();

    std::vector<Point> m_route;
    std::size_t m_routeIndex = 0; ///< where he stands or walks to
    bool m_isLeaving = false;
    Ref<ObjectTalkboxDualLabel> m_talkBox;
};
