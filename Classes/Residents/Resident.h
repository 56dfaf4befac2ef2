// One of the farm's people: his record, and the figure that walks on the map or stands at the building in
// which he works. ResidentMgr owns the player's; screens show figures of their own (see showIn()).
#pragma once

#include "Data/ResidentInfo.h"
#include "Map/Actor.h"
#include "Map/IsometricMapUtil.h"
#include "MapObjects/ObjectBalloon.h"

class ObjectTalkbox;
class WorkerBuilding;

/// Shows that a worker speeds his building up.
class ResidentTimeBonus : public ObjectBalloon
{
};

class Resident : public Actor
{
public:
    static constexpr int kNoSlot = -1;

    /// A figure for a screen, in place of all that the holder has: it faces left and plays "display". Its
    /// feet are at that point, and it is about 46 wide and 76 high. Null when its file cannot be read.
    static Resident* showIn(Node* holder, const ResidentInfo& kind, Point feet);

    Resident();
    ~Resident() override;
    bool initWithTopNode(Node*) override;
    void onExit() override;
    /// Starts or stops the watch for his reward and for his place in the drawing order.
    void setSchedule(bool on);

    // --- The record ----------------------------------------------------------------------------------------
    int residentId() const { return m_residentId; }
    void setResidentId(int id) { m_residentId = id; }
    /// Null when the master data does not know him.
    ResidentInfo* info() const;
    /// Null unless he works.
    WorkerBuilding* workerBuilding() const;
    void setWorkerBuilding(WorkerBuilding* building);
    /// Server seconds between which his next reward comes about.
    std::int64_t rewardStartTime() const { return reward.start; }
    std::int64_t rewardEndTime() const { return reward.end; }

    std::int64_t regTime = 0; ///< when the player got him
    int grade = 0;            ///< his level, from 1
    int levelUpExp = 0;       ///< rewards gathered at this level
    int slot = kNoSlot;       ///< his place in the house, from 1; none in store and at work
    AutoGenReward reward;
    AutoGenReward previousReward;
    AutoGenReward eventReward; ///< a copy of what his event keeps for him
    AutoGenReward previousEventReward;
    Reward bonusReward;        ///< comes once, with the next reward
    bool waitsForHello = true; ///< he stands still until sayHello()
    bool isNew = false;        ///< not seen in a list yet
    int lineIndex = -1;

    // --- Animations (Resident.cpp) -------------------------------------------------------------------------
    void animateOpen();
    void animateIdle();
    void animateClick();
    void animateClickFast();
    void animateClickToIdle();
    void animateJump();
    void animateJumpFast();
    void animateWalk();
    void animateDisplay();
    void animateDisplayGet();

    // --- Walking (Resident.cpp) ----------------------------------------------------------------------------
    void startMoving();
    void stopMoving();
    void resumeMoving();
    void moveToRandomPos();
    /// Through tiles, or at work through points of the building. He waits before, and rests after, so many
    /// seconds.
    void moveTo(const TileList& path, float delay, float rest, bool talk);
    /// He runs there, and stays.
    void moveTo(int tileX, int tileY);
    void setPositionWithTile(int x, int y);
    /// (0, 0) without a map.
    Point getTilePosition() const;
    void updatePos(float seconds);

    // --- Walking in a row (ResidentRows.cpp) ---------------------------------------------------------------
    Resident* leader() const { return m_leader; }
    Resident* follower() const { return m_follower; }
    void joinTrainPlay(Resident* ahead);
    /// He and those behind him go their own ways.
    void cutTrainPlay();
    static void dismissTrainPlay();
    /// Up to five line up beside him.
    void animateLine();
    /// Makes the path so many free tiles long, each next to the one before.
    static bool setLinePos(int count, Point tile, IsometricMapUtil::DIRECTION direction, TileList& path);

    // --- Answering the player (ResidentTouch.cpp) ----------------------------------------------------------
    bool isSelected(Point world) override;
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;

    /// False, and nothing happens, unless he waits for it.
    bool sayHello(float delay, bool appear);
    const std::string& getCurrentTalk() const;
    void showTalkbox();
    void hideTalkbox();
    bool isTalking() const;
    /// How many voices he has; their files are counted once.
    int checkTouchVoiceCount();

    void showTimeBonusMark();
    void hideTimeBonusMark();
    void setBuildingFlip(bool flipped);

    // --- Rewards (ResidentRewards.cpp) ---------------------------------------------------------------------
    bool hasRewardBalloon() const { return m_reward != nullptr; }
    void showReward();
    /// Whatever is due: the event's reward first, then his own.
    void claim();
    /// These two answer whether he rose in grade.
    bool claimReward();
    bool claimEventReward();
    /// The next reward is due when the time of his grade has passed from now.
    void resetReward();
    /// Takes the event's record anew, which with `regenerate` first starts again from now.
    void resetEventReward(bool regenerate);
    /// Null unless an event that runs has something for him.
    AutoGenReward* rewardInEvent() const;
    /// He goes into store, or leaves his work: no reward is on its way, and no balloon stays.
    void clearReward();
    bool enableBonusReward() const { return bonusReward.id != 0 && bonusReward.value != 0; }

    void showVisitReward();
    bool claimVisitReward();
    void resetVisitReward();

private:
    static constexpr int kLevelUpEffectTag = 1000;

    bool isWorking() const;
    bool isOnMap() const;
    /// With "_r" while he faces left, if he has that sequence.
    std::string checkSeq(const std::string& name) const;
    /// The name of the sequence for work, while he works and has it.
    std::string atWork(const char* working, const char* otherwise) const;
    void play(const std::string& name, float speed = 1);
    /// A step on the spot, after so many seconds.
    void queue(const char* action, float wait = 0);
    /// Such steps, in place of all that he was about to do.
    void perform(std::initializer_list<std::pair<const char*, float>> steps);
    TileList choosePath();
    void erasePath();

    void checkJoin(float seconds);
    void leadFollower(TileList path, float delay, float rest);
    void unlink();

    void playTouchVoice();
    void talkAtTouch();
    void onOtherHomeTouched();
    Point worldPosition() const;

    static bool isDue(const AutoGenReward& awaited);
    void watchReward(bool on);
    void checkReward();
    Ref<ResidentReward> openBalloon();
    bool openRewardBalloon();
    void removeRewardBalloon();
    bool expectBalloon(const char* caller) const;
    bool grow();
    void showLevelUpEffect();
    void showBonusReward();
    void claimBonusReward();
    void resetBonusReward();

    int m_residentId = 0;
    Weak<WorkerBuilding> m_building;

    TileList m_path; ///< what is left of the way
    IsometricMapUtil::DIRECTION m_direction;
    bool m_skipsNextPause = false;

    Weak<Resident> m_leader;
    Weak<Resident> m_follower;
    float m_joinCheckTime = 0;

    Ref<ObjectTalkbox> m_talkbox;
    bool m_talksByTouch = false;
    int m_touchVoiceCount = -1;
    unsigned m_playingVoice = 0;
    Ref<ResidentTimeBonus> m_timeBonusMark;

    Ref<ResidentReward> m_reward;
    Ref<ResidentReward> m_bonusReward;
    bool m_showsEventReward = false;
    float m_claimDelay = 0; ///< the second of two rewards flies after the first
};
