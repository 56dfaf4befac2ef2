// The notice board of events at the roadside. It looks busy while one of its events runs, brings its
// character onto the map, and leaves the taps to her.
#pragma once

#include "MapObjects/MapObject.h"

class EventBoardNPC;

class BillboardEvent : public MapObject
{
public:
    BillboardEvent();
    ~BillboardEvent() override;

    /// The events may have changed.
    void setIdleState();
    /// The last of them has just ended.
    void showEventFinished();

    Kind kind() const override { return Kind::BillboardEvent; }
    bool isTouchable() override { return true; }
    bool isMovable() override;
    void onTouched(Touch* touch) override;
    void bounce() override;

private:
    /// Null when she cannot be made.
    EventBoardNPC* npc();
    void makeNPC();

    Weak<EventBoardNPC> m_npc; // the map holds her
};
