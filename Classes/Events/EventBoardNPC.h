// The crier beside the board of events. She is there while orders are counted or ranked, leads the player to
// the screen of that event, and stays to tell him when it is over.
#pragma once

#include "Base/Singleton.h"
#include "Map/Actor.h"

class EventInfo;
class MapObject;
class ObjectBalloon;
class ObjectTalkbox;

class EventBoardNPC : public Actor
{
public:
    /// The event that she stands for: orders before the ranking, and that before its results. May be null.
    static const EventInfo* runningEvent();

    EventBoardNPC();
    ~EventBoardNPC() override;
    bool initWithTopNode(Node* topNode) override;
    void setBoard(MapObject* board);
    void idle();
    void onExit() override;

    /// Comes or goes, as the events say.
    void setState();
    void setEventFinish();
    /// A tap on her, her talk box or the board.
    void handleTouch();

    bool isSelected(Point world) override;
    bool pbTouchBegan(Touch* touch) override { return isSelected(touch->location()); }
    bool pbTouchMoved(Touch* touch) override { return isSelected(touch->location()); }
    bool pbTouchEnded(Touch* touch) override;
    Point getTilePosition() const;

    /// An event has ended, and the player has not heard her out yet. Outlasts visits.
    static inline bool& g_justFinish = classWide(false);

private:
    void animate(const std::string& sequence);
    void animateIdle();
    void animateClick() { animate("click"); }
    void randomIdle();

    /// The balloon that tells whether the player has seen the running event; chosen once for each.
    void showMarks();
    void removeMarks();
    void showNewMark();
    /// These two call each other.
    void showItemBox();
    void hideItemBox();
    void showJustFinishBox();
    bool isTalking() const;
    void hideTalkBox();

    void sayFarewell();
    void openEventScreen();
    static bool isRankingShown(int eventId);
    static void markRankingShown(int eventId);

    Point m_idlePoint;
    int m_markedEventId = 0;
    Weak<MapObject> m_board;
    Weak<ObjectTalkbox> m_talkBox; // on the map, over all that stands there
    Weak<ObjectBalloon> m_itemBalloon;
};
