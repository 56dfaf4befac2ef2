// The errand boy on the farm. He waits by his tent and thinks of goods, runs off to search, shows what he has
// found, and sleeps. DeliveryMgr tells him which.
#pragma once

#include "Map/Actor.h"
#include "MapObjects/ObjectTalkbox.h"
#include "Orders/OrderAsk.h"
#include "engine/Sound.h"

#include <array>

class DeliveryNPC : public Actor
{
public:
    bool initWithTopNode(Node* top) override;
    void onExit() override;
    void update(float) override { resetZOrder(); }

    void idle();
    void search();
    void sleep();
    void employEnded();

    /// That he waits for an errand.
    void showEmployNotice();
    void hideEmployNotice();
    /// What he has found.
    void showItem();
    void hideItem();
    /// What he thinks of, now and then, while nobody has hired him.
    void showItemBox();
    void hideItemBox();
    /// How long he will sleep.
    void showRemainTime();
    void resetRemainTime();

    bool isSelected(Point world) override;
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override { return pbTouchBegan(touch); }
    bool pbTouchEnded(Touch* touch) override;
    void handleTouch();

private:
    void animateWalk();
    void animateOpen();
    void stayAtHome(const char* action);
    void thinkSoon();
    void updateRemainTime();
    void hideRemainTime();
    bool isRemainTimeShown() const;
    Point getTilePosition() const;

    Weak<ResidentReward> m_itemBalloon;
    Weak<ObjectTalkbox> m_remainTimeTalkbox; ///< stands on the map, in front of everything
    Weak<ResidentReward> m_employNotice;
    Weak<OrderAsk> m_thinkBalloon;
    EffectId m_voiceId = 0;
    Point m_homePoint;
    std::array<Point, 2> m_searchPoints;
};
