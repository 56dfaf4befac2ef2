// One of the farm's people: his record, and the figure that walks on the map or stands at the building in
// which he works. ResidentMgr owns the player's; screens show figures of their own (see showIn()).
#pragma once

#include "Map/Dweller.h"
#include "MapObjects/ObjectBalloon.h"

class ObjectTalkbox;
class WorkerBuilding;

/// Shows that a worker speeds his building up.
class ResidentTimeBonus : public ObjectBalloon
{
public:
    ResidentTimeBonus() { becomeSilent(); }
};

class Resident : public Dweller
{
public:
    /// A figure for a screen, in place of all that the holder has: it faces left and plays "display". Its
    /// feet are at that point, and it is about 46 wide and 76 high. Null when its file cannot be read.
    static Resident* showIn(Node* holder, const ResidentInfo& kind, Point feet);

    Resident();
    ~Resident() override;
    bool initWithTopNode(Node*) override;
    void onExit() override;

    // --- The record ----------------------------------------------------------------------------------------
    ResidentInfo* info() const override;
    /// Null unless he works.
    WorkerBuilding* workerBuilding() const;
    void setWorkerBuilding(WorkerBuilding* building);

    Reward bonusReward; ///< comes once, with the next reward
    int lineIndex = -1;

    // --- Moving (Resident.cpp); at work he walks through points of the building ----------------------------
    void animateClickFast();
    void animateJumpFast();
    using Dweller::moveTo;
    /// He runs there, and stays.
    void moveTo(int tileX, int tileY);
    void updatePos(float seconds) override;
    MapView* mapView() const override;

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
    const std::string& getCurrentTalk() const;
    void showTalkbox() override;
    void hideTalkbox() override;
    bool isTalking() const;

    void showTimeBonusMark();
    void hideTimeBonusMark();
    void setBuildingFlip(bool flipped);

    // --- Rewards (ResidentRewards.cpp) ---------------------------------------------------------------------
    bool claimReward() override;
    void bookEventReward() override;
    void gatherEventReward(const EventInfo& event) override;
    void clearReward() override;
    bool enableBonusReward() const { return bonusReward.id != 0 && bonusReward.value != 0; }

private:
    bool isWorking() const;

    const char* walkingMask() const override;
    TileList::value_type homeTile() const override;
    bool mayWander() const override;
    TileList choosePath() override;
    Point placeOnPath(TileList::value_type tile) const override;
    float walkingSpeed() const override;
    void onPathChosen(const TileList& path, float delay, float rest) override;
    bool hasCompany() const override { return m_follower; }
    std::string lookOf(const char* action) const override;

    void checkJoin(float seconds);
    void unlink();

    bool isTouchNear() const override;
    bool leaveOff() override;
    void talkAtTouch() override;
    void openProgress() override;

    std::string rewardPicture(const Reward& own) const override;
    const char* visitRewardLook() const override { return "friendship_point"; }
    void giveVisitReward() override;
    const AutoGenReward* rewardOfGrade() const override;
    void onGrown() override;
    void showLevelUpEffect() override;
    void showBonusReward();
    void claimBonusReward();
    void resetBonusReward();

    Weak<WorkerBuilding> m_building;

    Weak<Resident> m_leader;
    Weak<Resident> m_follower;
    float m_joinCheckTime = 0;

    Ref<ObjectTalkbox> m_talkbox;
    bool m_talksByTouch = false;
    Ref<ResidentTimeBonus> m_timeBonusMark;
    Ref<ObjectBalloon> m_bonusReward;
};
