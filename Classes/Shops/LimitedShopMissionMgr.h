// Counts what the player does for the missions of the limited shop, and tells him when one is done. Nothing
// of it is sent: the server counts the same deeds, and its numbers replace these.
#pragma once

#include "Base/Singleton.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class Item;
class Object;
struct LimitedShopEventMission;

class LimitedShopMissionMgr : public Singleton<LimitedShopMissionMgr>
{
public:
    // --- Deeds ---------------------------------------------------------------------------------------------

    void onGatherItem(const Object* object, const Item* item);
    /// With the ids of the order's items.
    void onOrderDelivered(const std::vector<int>& itemIds);
    /// With the time that the train still had.
    void onOrderMass(std::int64_t remainSeconds);
    void onHelpOrderMassCount() { count("HELP_ORDER_MASS_COUNT"); }
    void onHelpTreeCount() { count("HELP_TREE_COUNT"); }
    void onMysteryBoxOpenCountOthers() { count("MYSTERY_BOX_OPEN_COUNT_OTHERS"); }
    /// A pull that was paid in gems, or with a coupon.
    void onGacha() { count("DIA_COUPON_GACHA_COUNT"); }
    void onResidentReward() { count("FARM_RESIDENT_SPECIAL_REWARD_COUNT"); }
    void onVisitResidentRewardPoint(int points) { count("VISIT_RESIDENT_REWARD_POINT", points); }
    void onRoomResidentReward(int leaves) { count("HOUSE_RESIDENT_REWARD_COUNT", leaves); }
    void onLogin() { count("LOGIN_COUNT"); }

    // --- For the screens -----------------------------------------------------------------------------------

    /// Whether a reward waits.
    bool isMissionComplete() const;
    /// The row of the first mission whose reward waits; 0 when there is none.
    int getFirstMissionId() const;
    /// Null when the running event has none of that id.
    LimitedShopEventMission* getMission(int missionId) const;
    std::string getIconPath(const LimitedShopEventMission& mission) const;
    /// What there is to do.
    std::string getText(const LimitedShopEventMission& mission) const;

    // --- Notices, one at a time ----------------------------------------------------------------------------

    void showLimitedShopMissionNotice(const LimitedShopEventMission& mission, int noticeKind);
    void onEndLimitedShopMissionNotice();
    /// Forgets those that wait.
    void noticeReset();

private:
    using Conditions = std::vector<std::string>;

    /// Adds to every mission of that type whose conditions will do.
    void count(
        std::string_view type, int amount = 1,
        const std::function<bool(const Conditions&)>& suits = [](const Conditions&) { return true; });
};
