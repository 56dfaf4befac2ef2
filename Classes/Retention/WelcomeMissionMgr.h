// Counts what the player does for his welcome missions, so that their host can call him at once. Nothing of
// it is sent: the server counts the same deeds, and its numbers replace these.
#pragma once

#include "Base/Singleton.h"

#include <string>
#include <vector>

class Item;
class Object;
struct WelcomeMission;

class WelcomeMissionMgr : public Singleton<WelcomeMissionMgr>
{
public:
    // --- Deeds ---------------------------------------------------------------------------------------------

    void onGatherItem(const Object* object, const Item* item);
    void onMakeObject(const Object* object);
    void onDeleteObject(const Object* object);
    /// With the ids of the order's items.
    void onOrderDelivered(const std::vector<int>& itemIds);
    void onNpcDelivered() { updateMission("ORDER_NPC_DELIVER_COUNT"); }
    void onMassDelivered() { updateMission("ORDER_MASS_DELIVER_COUNT"); }
    void onOrderNpcDeliverCountFisherTobbin() { updateMission("ORDER_NPC_DELIVER_COUNT_FISHER_TOBBIN"); }
    void onGiveFeedCount() { updateMission("GIVE_FEED_COUNT"); }
    void onRegisterRoadShop() { updateMission("ROADSHOP_REGISTER_COUNT"); }
    void onHelpOrderMassCount() { updateMission("HELP_ORDER_MASS_COUNT"); }
    void onHelpTreeCount() { updateMission("HELP_TREE_COUNT"); }
    void onGuestBookWrite() { updateMission("GUEST_BOOK_WRITE"); }
    void onOpenMysteryBox() { updateMission("MYSTERY_BOX_OPEN_COUNT_MINE"); }
    void onMysteryBoxOpenCountOthers() { updateMission("MYSTERY_BOX_OPEN_COUNT_OTHERS"); }
    void onResidentReward() { updateMission("FARM_RESIDENT_REWARD_COUNT"); }
    void onVisitResidentRewardPoint(int points) { updateMission("VISIT_RESIDENT_REWARD_POINT", points); }
    void onGacha() { updateMission("GACHA_COUNT"); }
    void onLogin() { updateMission("LOGIN_COUNT"); }
    // The master data spells these two so.
    void onDailyMissionComplete() { updateMission("DAILY_MISSOIN_COMPLETE_COUNT"); }
    void onDailyMissionRoulette() { updateMission("DAILY_MISSOIN_ROULETTE_COUNT"); }

    /// Adds to the first mission that counts this deed and still has a reward to give; false when there is
    /// none. A deed without a condition suits every mission of its type.
    bool updateMission(const std::string& type, int amount = 1, const std::string& condition = {});

    // --- For the screens -----------------------------------------------------------------------------------

    /// Whether a reward waits.
    bool isMissionComplete() const;
    /// Whether all rewards have been taken.
    bool isAllMissionComplete() const;
    /// The row of the first mission whose reward waits; 0 when there is none.
    int getFirstMissionId() const;
    std::string getIconPath(const WelcomeMission* mission) const;
};
