// The quests of the fishing spots: catch something there, large or small, or fill the page of the fish book.
#pragma once

#include "Base/Singleton.h"
#include "Progress/StepList.h"

#include <map>

/// A goal with one step.
struct TsuriSpotQuestInfo : StepGoal
{
    int spot_id = 0;
    std::map<std::string, int> conditions; ///< by name: "fish_id", "length"
};

class TsuriSpotQuestMgr : public StepList<TsuriSpotQuestInfo>, public Singleton<TsuriSpotQuestMgr>
{
public:
    void setQuestInfo(const Json::Value& list);
    /// Takes the server's counts. What they have reached is not announced.
    void updateQuestInfo(const Json::Value& list);

    void onGatherFish(int spotId, int fishId, int length);
    void onFishBookComplete(int spotId);

    // --- Of one spot ---------------------------------------------------------------------------------------

    bool existRewardable(int spotId) const;
    int getQuestCellCount(int spotId) const { return static_cast<int>(questsOf(spotId).size()); }
    /// The claimed ones.
    int getCompletedCount(int spotId) const;
    /// Of the first quest with a reward to claim; 0 without one.
    int getFirstQuestIndex(int spotId) const;
    /// Null beyond the list.
    const TsuriSpotQuestInfo* getQuestInfoByIndex(std::size_t index, int spotId) const;

    // --- Of all spots --------------------------------------------------------------------------------------

    /// Null for an unknown id.
    TsuriSpotQuestInfo* getQuestInfo(int questId) { return find(questId); }
    /// How many rewards wait.
    int getTotalCompletedCount() const;

private:
    void announce(const TsuriSpotQuestInfo& quest, int step) override;
    std::vector<const TsuriSpotQuestInfo*> questsOf(int spotId) const;
};
