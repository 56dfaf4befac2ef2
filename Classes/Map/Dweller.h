// One who lives on a map: a resident of the farm, or a lodger of the house. He greets the player, walks
// about, has a voice, carries a balloon when his reward is due, gives it at a tap, and grows by it. Screens
// show figures of him too. Where he may walk, what he gives and what the server hears of it, his mode says.
#pragma once

#include "Data/ResidentInfo.h"
#include "Map/Actor.h"
#include "Map/IsometricMapUtil.h"

#include <json/forwards.h>

#include <cstdint>
#include <initializer_list>
#include <string>
#include <utility>

class EventInfo;
class ObjectBalloon;

class Dweller : public Actor
{
public:
    static constexpr int kNoSlot = -1;

    Dweller();
    ~Dweller() override;
    bool initWithTopNode(Node* top) override;
    /// Starts or stops the watch for his reward and for his place in the drawing order.
    void setSchedule(bool on);
    /// In a screen: he faces left and plays "display". His feet are at that point, and he is about 46 wide
    /// and 76 high.
    void displayIn(Node* holder, Point feet);

    // --- The record ----------------------------------------------------------------------------------------
    /// Null when the master data does not know him.
    virtual DwellerInfo* info() const = 0;
    int residentId() const { return m_residentId; }
    void setResidentId(int id) { m_residentId = id; }
    /// Server seconds between which his next reward comes about.
    std::int64_t rewardStartTime() const { return reward.start; }
    std::int64_t rewardEndTime() const { return reward.end; }

    std::int64_t regTime = 0; ///< when the player got him
    int grade = 0;            ///< his level, from 1
    int levelUpExp = 0;       ///< rewards gathered at this level
    int slot = kNoSlot;       ///< his place, from 1; none in store
    AutoGenReward reward;
    AutoGenReward previousReward;
    AutoGenReward eventReward; ///< a copy of what his event keeps for him
    AutoGenReward previousEventReward;
    bool waitsForHello = true; ///< he stands still until sayHello()

    // --- Animations (Dweller.cpp) --------------------------------------------------------------------------
    void animateOpen();
    void animateIdle();
    void animateClick();
    void animateClickToIdle();
    void animateJump();
    void animateWalk();
    void animateDisplay();
    void animateDisplayGet();

    // --- Walking (Dweller.cpp) -----------------------------------------------------------------------------
    /// False, and nothing happens, unless he waits for it.
    bool sayHello(float delay, bool appear);
    void startMoving();
    void stopMoving();
    void resumeMoving();
    void moveToRandomPos();
    /// He waits before, and rests after, so many seconds.
    void moveTo(const TileList& path, float delay, float rest, bool talk);
    virtual void updatePos(float seconds);

    // --- Answering the player (DwellerRewards.cpp) ---------------------------------------------------------
    bool isSelected(Point world) override { return isMeant(world); }
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    /// How many voices he has; their files are counted once.
    int checkTouchVoiceCount();

    bool hasRewardBalloon() const { return m_reward != nullptr; }
    void showReward();
    /// Whatever is due: the event's reward first, then his own.
    void claim();
    /// He is sent away: what he has ready would be lost with his place.
    void leaveReward();
    /// The next reward is due when the time of his grade has passed from now.
    void resetReward();
    /// Null unless an event that runs has something for him.
    AutoGenReward* rewardInEvent() const;
    /// Takes the event's record anew, which with `regenerate` first starts again from now.
    void resetEventReward(bool regenerate);
    /// What the server tells of his own reward, and when it is due.
    void takeReward(const Json::Value& record);
    /// He goes into store, or leaves his work: no reward is on its way, and no balloon stays.
    virtual void clearReward();

    /// On a visit: he has something for the player, at a tap.
    void showVisitReward();
    /// False without a balloon.
    bool claimVisitReward();
    void resetVisitReward() { removeRewardBalloon(); }

protected:
    static constexpr int kLevelUpEffectTag = 1000;

    // --- What his mode says: walking -----------------------------------------------------------------------
    /// The layer of the map that keeps him off.
    virtual const char* walkingMask() const = 0;
    /// Where he turns up when there is no way from where he is.
    virtual TileList::value_type homeTile() const = 0;
    virtual bool mayWander() const { return isVisible() && !waitsForHello; }
    /// The next stretch, at whose end he may rest; empty when there is none.
    virtual TileList choosePath();
    virtual Point placeOnPath(TileList::value_type tile) const;
    virtual float walkingSpeed() const;
    /// From where he still stands: others may go with him.
    virtual void onPathChosen(const TileList& /*path*/, float /*delay*/, float /*rest*/) {}
    virtual bool hasCompany() const { return false; }
    /// The sequence for what he does, by the name of an action.
    virtual std::string lookOf(const char* action) const { return action; }

    // --- What his mode says: a tap -------------------------------------------------------------------------
    /// He stops talking, and goes with nobody. True when that was all that the tap was for.
    virtual bool leaveOff() { return false; }
    virtual void hideTalkbox() {}
    virtual void showTalkbox() {}
    virtual void talkAtTouch() {}
    /// How long until his next reward.
    virtual void openProgress() = 0;

    // --- What his mode says: rewards -----------------------------------------------------------------------
    virtual Ref<ObjectBalloon> openBalloon();
    /// Empty, with a line in the log, for a reward that the mode does not know.
    virtual std::string rewardPicture(const Reward& own) const = 0;
    /// Books what is due, tells the server, and answers whether he rose in grade.
    virtual bool claimReward() = 0;
    /// Books what an event brings, unless that is money of its own.
    virtual void bookEventReward() = 0;
    /// Tells the server that the player has it.
    virtual void gatherEventReward(const EventInfo& event) = 0;
    /// The sequence of the balloon that he has for a visitor.
    virtual const char* visitRewardLook() const = 0;
    /// The visitor gets it.
    virtual void giveVisitReward() = 0;
    /// Null for an unknown kind.
    virtual const AutoGenReward* rewardOfGrade() const = 0;
    virtual void onGrown() {}
    /// How near the camera then comes to him.
    virtual float zoomWhenGrown() const { return 0.5f; }

    void play(const std::string& name, float speed = 1);
    /// A step on the spot, after so many seconds.
    void queue(const char* action, float wait = 0);
    /// Such steps, in place of all that he was about to do.
    void perform(std::initializer_list<std::pair<const char*, float>> steps);
    bool isOnMap() const;
    Point worldPosition() const { return toWorld({}); }

    template <class Figure>
    static Figure* showFigure(Node* holder, const std::string& file, int residentId, Point feet)
    {
        holder->removeAllChildren();
        const Ref<Figure> figure = load<Figure>(file);
        if (figure) {
            figure->setResidentId(residentId);
            figure->displayIn(holder, feet);
        }
        return figure;
    }

    static bool isDue(const AutoGenReward& awaited);
    bool openRewardBalloon();
    void removeRewardBalloon();
    bool expectBalloon(const char* caller) const;
    void playGain() const;
    static void report(const Reward& booked, const char* detail);
    bool grow();
    virtual void showLevelUpEffect();

    Ref<ObjectBalloon> m_reward;
    float m_claimDelay = 0; ///< the second of two rewards flies after the first

private:
    void erasePath();
    void playTouchVoice();
    void onOtherHomeTouched();
    void watchReward(bool on);
    void checkReward();
    bool claimEventReward();

    int m_residentId = 0;
    TileList m_path; ///< what is left of the way
    IsometricMapUtil::DIRECTION m_direction;
    bool m_skipsNextPause = false;
    int m_touchVoiceCount = -1;
    unsigned m_playingVoice = 0;
    bool m_showsEventReward = false;
    bool m_isLeaving = false;
};
