// One who stands at a place of his own on the farm while something is on: the crier at her board, the keeper
// of an event's shop, the sailor by his boat. He idles there, asks for attention, thinks of things, speaks,
// and answers a tap. What he has to say and where he leads to is his own.
//
//     class BingoNPC : public StandingGuest
//     {
//     public:
//         BingoNPC() : StandingGuest("BingoNPC") {}
//         void handleTouch() override;
//
//     private:
//         Point findPlace(const MapLayer& map) const override;
//     };
//
//     const auto guest = Actor::load<BingoNPC>("bingo_event_npc_00001");
//     map->addObject(guest);
//     guest->idle();
#pragma once

#include "Map/Actor.h"

class MapLayer;
class ObjectBalloon;
class ObjectTalkbox;
class ResidentReward;

class StandingGuest : public Actor
{
public:
    ~StandingGuest() override;
    /// False without a farm to stand on.
    bool initWithTopNode(Node* topNode) override;
    void onExit() override;

    /// He leaves off what he does, and idles at his place.
    virtual void idle();
    /// One idle follows another, of those that his file has: "idle", "idle2" and "idle3".
    virtual void animateIdle() { animate("idle"); }
    /// Once; then he idles on.
    void animateClick() { animate("click"); }

    // --- Balloons, which only the owner of the farm sees ---------------------------------------------------
    /// Calls the player, with a picture or with the one that the balloon has. A call that is up stays.
    void showNotice(const std::string& picture = {});
    void hideNotice();
    bool hasNotice() const { return m_notice; }
    /// Where a guest says what he thinks of; see think(). Called again after each pause.
    virtual void showItemBox() {}
    /// Until the next thought.
    virtual void hideItemBox();
    void stopThinking();

    // --- Words ---------------------------------------------------------------------------------------------
    /// In a talk box in front of all that stands on the map. It stays until it is hidden.
    void say(const std::string& text, const char* talkBoxFile = "resident_talkbox");
    bool isTalking() const;
    void hideTalkBox();
    /// To the owner of the farm: that the event is over.
    void showJustFinishBox();

    // --- Touches -------------------------------------------------------------------------------------------
    bool isSelected(Point world) override { return isMeant(world); }
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    /// Never claims the touch: what he does may remove him.
    bool pbTouchEnded(Touch* touch) override;
    virtual void handleTouch() = 0;

    MapView* mapView() const override;

protected:
    /// His class, for the log.
    explicit StandingGuest(const char* name);

    virtual Point findPlace(const MapLayer& map) const = 0;
    Point place() const { return m_place; }
    /// Goes back there, and plays one of his named actions.
    void stand(const char* action);
    /// Once; then he idles on.
    void animate(const char* sequence);

    /// Shows a thought for a while, in a balloon that the caller gives its picture. Null when it cannot be
    /// made.
    ObjectBalloon* think();
    void thinkSoon();

    /// Moves the camera to him.
    void bringIntoView(float seconds) const;

    Point m_noticePlace{0, 60};
    Weak<ObjectTalkbox> m_talkBox; // on the map

private:
    void randomIdle();

    const char* m_name;
    Point m_place;
    Weak<ResidentReward> m_notice;
    Weak<ObjectBalloon> m_thought;
};
