// The farm's missions of the day, what the player has done for them, and the prizes of the roulette that
// their points turn. Deeds come through AchieveMgr; the server counts them for itself, and hears only of
// claims.
#pragma once

#include "Base/Singleton.h"
#include "Progress/DailyMissionList.h"

class Item;
class Object;

struct RouletteReward
{
    Reward reward;
    int roulette_reward_id = 0; ///< its field on the wheel, from 1
};

class DailyMissionMgr : public DailyMissionList, public Singleton<DailyMissionMgr>
{
public:
    static constexpr const char* kAdMission = "AD_DAILY_MISSION_COUNT";
    static constexpr const char* kDayTimer = "DailyMissionGet";

    /// What the server has said to the last spin.
    enum class Spin
    {
        Granted,
        Asked,
        Refused
    };

    void setMission(const Json::Value& result);
    void setRouletteRewardList(const Json::Value& list);

    /// In the order of their fields.
    const std::vector<RouletteReward>& rouletteRewards() const { return m_rouletteRewards; }
    /// Of the first reward that waits; empty without one.
    std::string getRewardIconName() const;

    void onGatherItem(const Object* object, const Item* item);
    void onMakeObject(const Object* object);
    void onExpand();
    void onMasteryMax();
    void onLevelup();
    void onOrderDelivered();
    void onNpcDelivered(int npcId);
    void onMassDelivered();
    void onFillMassOrderBox(int coin);
    void onHelpTree();
    void onBuyRoadShop();
    void onRegisterRoadShop();
    void onOpenMysteryBox();
    void onGacha();
    void onVisitResident();
    void onADRewarded(int slot);

    /// The server_action_id at the last tap on the stand.
    std::int64_t openedSetId = 0;
    /// The screen has closed at the end of the day, and opens again with the next missions.
    bool isAwaitedByScreen = false;
    int next_roulette_reward_id = 0;
    Spin lastSpin = Spin::Granted;
    Reward lastPrize; ///< of that spin

private:
    void showNews() override;
    void requestDay() override;

    std::vector<RouletteReward> m_rouletteRewards;
};
