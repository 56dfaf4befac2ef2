// Furniture that yields something from time to time: a list of rewards, which the player takes one by one
// from the balloon over it. Then the next wait begins.
#pragma once

#include "House/Rooms/HouseDecoration.h"
#include "House/Rooms/HouseRecords.h"
#include "MapObjects/ObjectBalloon.h"
#include "Modes/ProgressPopup.h"

class HouseBuildingTileDeco : public HouseDecoration
{
public:
    bool deserialize(const Json::Value& record) override;
    /// Those of the present wait, as the server has them.
    void takeTimes(const Json::Value& record);
    const HouseBuilingDecoReward& yield() const { return m_yield; }

    void onTouched(Touch* touch) override;
    void onPlaced() override;
    void onCreated() override;
    void doNextAni() override;

    void resetReward();
    void showReward();
    void claimReward();

private:
    bool isLocked() const;
    bool isDue() const;
    void setSchedule(bool on);
    void checkReward();
    void removeBalloon();
    /// False for what cannot be booked now, and nothing has happened then.
    bool book(const Reward& reward);

    HouseBuilingDecoReward m_yield; ///< times are 0 while it yields nothing
    Ref<ObjectBalloon> m_balloon;
};

/// How long until it yields something.
class HouseBuildingProgress : public ProgressPopup
{
public:
    static Ref<HouseBuildingProgress> createFromUIFile();
    void setHouseBuildingTileDeco(HouseBuildingTileDeco* deco);
    bool close() override;

private:
    std::int64_t remainingSeconds() const override;
    bool isOnSubject(Point world) const override;

    Ref<HouseBuildingTileDeco> m_deco;
};
