// The achievements of the house. The same deeds also count on the farm, whose list is told of them apart.
#pragma once

#include "Base/Singleton.h"
#include "Progress/AchieveStepList.h"

class HouseObject;

class HouseAchieveMgr : public AchieveStepList, public Singleton<HouseAchieveMgr>
{
public:
    /// For the missions of the day, too.
    void onGetLeaf(int amount);
    void onGetDecoLeaf(int amount);
    /// Bought in the shop.
    void onGetDeco(std::int64_t objectId);

    // --- What counts is the highest that has ever been reached ---------------------------------------------
    void onSetItemPoll(const HouseObject* object);
    void onInteriorPoint(int score);
    void onResidentPollCount();

    /// Counts until the next step is reached, and again once that is claimed.
    void onInteriorSetComplete();

private:
    bool announcesEachStep() const override { return true; }
    void announce(const AchieveStepInfo& info, int step) override;
    void showNews() override;
    template <class Fits>
    void raise(std::string_view type, int value, Fits fits);
};
