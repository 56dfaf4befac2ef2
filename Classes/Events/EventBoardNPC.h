// The crier beside the board of events. She is there while orders are counted or ranked, leads the player to
// the screen of that event, and stays to tell him when it is over.
#pragma once

#include "Base/Singleton.h"
#include "Map/StandingGuest.h"

class EventInfo;
class MapObject;

class EventBoardNPC : public StandingGuest
{
public:
    /// The event that she stands for: orders before the ranking, and that before its results. May be null.
    static const EventInfo* runningEvent();

    EventBoardNPC();
    void setBoard(MapObject* board);
    void animateIdle() override;
    void showItemBox() override;

    /// Comes or goes, as the events say.
    void setState();
    void setEventFinish();
    /// A tap on her, her talk box or the board.
    void handleTouch() override;

    /// An event has ended, and the player has not heard her out yet. Outlasts visits.
    static inline bool& g_justFinish = classWide(false);

private:
    Point findPlace(const MapLayer& map) const override;
    bool isHit(Point world) const override;

    /// The balloon that tells whether the player has seen the running event; chosen once for each.
    void showMarks();
    void removeMarks();
    /// Her balloons would be about the event that is over.
    void tellOfTheEnd();

    void sayFarewell();
    void openEventScreen();
    static bool isRankingShown(int eventId);
    static void markRankingShown(int eventId);

    int m_markedEventId = 0;
    Weak<MapObject> m_board;
};
