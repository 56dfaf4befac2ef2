// One of the lodgers of a house: his record, and the figure that walks in the room. HouseResidentMgr owns
// those of the house on the stage; screens show figures of their own (see showIn()).
#pragma once

#include "House/Rooms/HouseRecords.h"
#include "Map/Dweller.h"
#include "MapObjects/ObjectBalloon.h"

class HouseMapLayer;

/// What he has to give; a new lodger in a list carries it too. File "house_resident_reward".
class HouseResidentReward : public ObjectBalloon
{
public:
    static HouseResidentReward* over(Node* owner, Point place = {})
    {
        return putOver<HouseResidentReward>(owner, "house_resident_reward", place,
                                            "HouseResidentReward creation failure.");
    }
};

class HouseResident : public Dweller
{
public:
    /// A figure for a screen, in place of all that the holder has: it faces left and plays "display". Its
    /// feet are at that point, and it is about 60 wide and 70 high. Null when its file cannot be read.
    static HouseResident* showIn(Node* holder, const HouseResidentInfo& kind, Point feet);

    HouseResidentInfo* info() const override;

    int houseId = 0; ///< in whose room he is; 0 in store

private:
    /// Null in a screen, and in store.
    const HouseMapLayer* room() const;
    int calcZOrder() override;

    const char* walkingMask() const override;
    TileList::value_type homeTile() const override;
    bool mayWander() const override { return Dweller::mayWander() && isOnMap(); }

    void openProgress() override;

    Ref<ObjectBalloon> openBalloon() override;
    std::string rewardPicture(const Reward& own) const override;
    bool claimReward() override;
    void bookEventReward() override;
    void gatherEventReward(const EventInfo& event) override;
    const char* visitRewardLook() const override { return "leaf"; }
    void giveVisitReward() override;
    const AutoGenReward* rewardOfGrade() const override;
    void onGrown() override;
    float zoomWhenGrown() const override;
    void showLevelUpEffect() override;
};
