// Which deed counts for which achievement, and when a goal is announced.
#include "Progress/AchieveMgr.h"

#include "Data/Object.h"
#include "Platform/PlumvexCaller.h"
#include "tests/Platform/PlatformTest.h"
#include "tests/SampleData.h"

#include <sstream>

namespace {

// Builds on the platform fixture because goals are announced through the analytics, whose journal
// the tests read back. The counters themselves live in a separate AchieveMgr for each test.
class AchieveMgrTest : public PlatformTest
{
protected:
    using Rule = std::pair<const char*, const char*>;

    AchieveMgrTest()
    {
        loadSampleData();
        startAtLevel(7);
        // The analytics drop custom events while they have no player, and then no goal would ever
        // appear in the journal.
        PlumvexCaller::getInstance()->setPlayer("somebody");
    }

    /// Their ids count from 1; the goals are 100, 300 and 500.
    void have(const std::vector<Rule>& rules)
    {
        Json::Value list;
        for (const auto& [type, condition] : rules) {
            Json::Value& row = list.append(parsed(R"({"goal1": 100, "goal2": 300, "goal3": 500})"));
            // The row is already part of the list here, so the size counts it and the first id is
            // 1, not 0.
            row["achieveId"] = list.size();
            row["type"] = type;
            row["condition"] = condition;
        }
        achievements.setAchieveInfo(list);
    }
    /// "NAME STEP" of each goal that the analytics have heard of.
    std::vector<std::string> announced() const
    {
        // The journal is never emptied within a test, so the result grows: each check sees the
        // earlier announcements too.
        std::vector<std::string> goals;
        std::istringstream journal(Files::read(folder.path + "events.jsonl"));
        for (std::string text; std::getline(journal, text);)
            if (const Json::Value line = parsed(text); line["event"] == "ACHIEVEMENT")
                goals.push_back(line["details"]["L_ANM"].asString() + " " +
                                line["details"]["L_ARLT"].asString());
        return goals;
    }

    AchieveMgr achievements;
};

// Sets up a rule for each counter, performs one case at a time and lists every counter that is no
// longer zero. A deed that reaches a counter too many fails as surely as one that misses its own.
// The list follows the order of the rules, not that of the calls.
TEST_F(AchieveMgrTest, EachDeedReachesItsOwnCountersAtHomeAndOnAVisit)
{
    const std::vector<Rule> rules = {{"ITEM_GATHER_COUNT_OBJECT_TYPE", "FIELD"},
                                     {"ITEM_GATHER_COUNT_OBJECT_TYPE", "TREE"},
                                     {"ITEM_GATHER_COUNT_ITEM_ID", "12.7"},
                                     {"ITEM_GATHER_COUNT_ITEM_ID", "13"},
                                     {"OBJECT_MAKE_COUNT_OBJECT_TYPE", "FIELD"},
                                     {"OBJECT_MAKE_DECO_USE_COIN", ""},
                                     {"OBJECT_DELETE_COUNT_OBJECT_TYPE", "FIELD"},
                                     {"LAND_EXPAND_COUNT", ""},
                                     {"ITEM_FINISH_COST_COUNT", ""},
                                     {"MASTERY_MAX_COUNT", ""},
                                     {"LEVEL_UP", ""},
                                     {"ORDER_DELIVER_COUNT", "a"},
                                     {"ORDER_DELIVER_COUNT", "b"},
                                     {"ORDER_NPC_DELIVER_COUNT", ""},
                                     {"ORDER_MASS_DELIVER_COUNT", ""},
                                     {"ORDER_MASS_DELIVER_GET_COIN", ""},
                                     {"HELP_ORDER_MASS_COUNT", ""},
                                     {"HELP_TREE_COUNT", ""},
                                     {"ROADSHOP_BUY_COUNT", ""},
                                     {"ROADSHOP_REGISTER_COUNT", ""},
                                     {"MYSTERY_BOX_OPEN_COUNT_MINE", ""},
                                     {"MYSTERY_BOX_OPEN_COUNT_OTHERS", ""},
                                     {"GACHA_COUNT", ""},
                                     {"HOUSE_GET_LEAF", ""},
                                     {"HOUSE_GET_DECO_LEAF", ""},
                                     {"HOUSE_GACHA_COUNT", ""}};
    have(rules);
    Object field, bench;
    field.type = "FIELD";
    bench.type = "DECORATION";
    Item wheat;
    wheat.id = 12;
    // Gathering this once adds 1 to the counter for FIELD but 3 to the one for items. The
    // condition "12.7" names the ids 12 and 7, so it matches, while "13" does not.
    wheat.makeCount = 3;

    AchieveMgr& a = achievements;
    // A case without a third value expects the same on a visit as at home, since onVisit starts
    // out as atHome. An empty third value means that nothing may count there, as for expanding,
    // mastery and gacha. Some calls in the cases must leave no trace: the decoration price of a
    // field, a null object, a negative number of leaves. Two level-ups give 7 because that counter
    // takes the player's level instead of adding up.
    const struct
    {
        std::function<void()> deed;
        const char* atHome;
        const char* onVisit = atHome;
    } cases[] = {
        {[&] { a.onGatherItem(&field, &wheat); },
         "ITEM_GATHER_COUNT_OBJECT_TYPE FIELD=1 ITEM_GATHER_COUNT_ITEM_ID 12.7=3 "},
        {[&] { a.onMakeObject(&field), a.onMakeObject(&bench); }, "OBJECT_MAKE_COUNT_OBJECT_TYPE FIELD=1 "},
        {[&] { a.onPurchaseDecoration(&field, 5), a.onPurchaseDecoration(&bench, 80); },
         "OBJECT_MAKE_DECO_USE_COIN =80 "},
        {[&] { a.onDeleteObject(nullptr), a.onDeleteObject(&field); },
         "OBJECT_DELETE_COUNT_OBJECT_TYPE FIELD=1 "},
        {[&] { a.onExpand(), a.onMasteryMax(), a.onGacha(); },
         "LAND_EXPAND_COUNT =1 MASTERY_MAX_COUNT =1 GACHA_COUNT =1 ", ""},
        {[&] { a.onTimeSaved(), a.onHelpTree(); }, "ITEM_FINISH_COST_COUNT =1 HELP_TREE_COUNT =1 "},
        {[&] { a.onLevelup(), a.onLevelup(); }, "LEVEL_UP =7 "},
        {[&] { a.onOrderDelivered(); }, "ORDER_DELIVER_COUNT a=1 ORDER_DELIVER_COUNT b=1 "},
        {[&] { a.onNpcDelivered(1001), a.onBuyRoadShop(); },
         "ORDER_NPC_DELIVER_COUNT =1 ROADSHOP_BUY_COUNT =1 "},
        {[&] { a.onMassDelivered(), a.onRegisterRoadShop(); },
         "ORDER_MASS_DELIVER_COUNT =1 ROADSHOP_REGISTER_COUNT =1 "},
        {[&] { a.onFillMassOrderBox(40); }, "ORDER_MASS_DELIVER_GET_COIN =40 ",
         "ORDER_MASS_DELIVER_GET_COIN =40 HELP_ORDER_MASS_COUNT =1 "},
        {[&] { a.onOpenMysteryBox(); }, "MYSTERY_BOX_OPEN_COUNT_MINE =1 ",
         "MYSTERY_BOX_OPEN_COUNT_OTHERS =1 "},
        {[&] { a.onHouseGetLeaf(9), a.onHouseGetLeaf(-5), a.onHouseGachaPick(); },
         "HOUSE_GET_LEAF =9 HOUSE_GACHA_COUNT =1 "},
        {[&] { a.onHouseGetDecoLeaf(9), a.onHouseGetDecoLeaf(-5); }, "HOUSE_GET_DECO_LEAF =9 "},
    };
    EnvMgr* session = EnvMgr::instance();
    for (const bool isVisit : {false, true}) {
        // The bool adds 0 or 1: with 0 the farm belongs to the player himself, with 1 it is
        // somebody else's and he is a visitor.
        session->homeUserId = session->userId + isVisit;
        for (const auto& c : cases) {
            // Sets the values back to zero but keeps the rules, so that each case starts afresh.
            a.clear();
            c.deed();
            std::string counted;
            // The loop ends at the null that is returned for an index past the last rule.
            for (std::size_t i = 0; const AchieveInfo* info = a.getAchieveInfoByIndex(i); ++i)
                if (info->value != 0)
                    counted += info->type + " " + info->condition + "=" + std::to_string(info->value) + " ";
            EXPECT_EQ(counted, isVisit ? c.onVisit : c.atHome);
        }
    }
}

TEST_F(AchieveMgrTest, ADeedAnnouncesOneGoalAndEachGoalOnce)
{
    have({{"HOUSE_GET_LEAF", ""}});
    achievements.onHouseGetLeaf(99);
    EXPECT_FALSE(achievements.existRewardable());
    // 99 and 201 make 300, which passes the goals at 100 and 300 at once, yet a single deed
    // announces only the first of them.
    achievements.onHouseGetLeaf(201);
    EXPECT_EQ(announced(), std::vector<std::string>{"GET_FIELD_OBJECT 1"});
    // The goal left over is announced with the next deed, at 301; the one after it, at 302, has
    // nothing new to tell.
    achievements.onHouseGetLeaf(1);
    achievements.onHouseGetLeaf(1);
    EXPECT_EQ(announced(), (std::vector<std::string>{"GET_FIELD_OBJECT 1", "GET_FIELD_OBJECT 2"}));
    // 302 and INT_MAX would overflow, so the counter has to stop at the largest value.
    achievements.onHouseGetLeaf(INT_MAX);
    EXPECT_EQ(achievements.getAchieveInfo(1)->value, INT_MAX);
}

TEST_F(AchieveMgrTest, WhatTheServerHasCountedCanBeClaimedButIsNotAnnounced)
{
    have({{"GACHA_COUNT", ""}, {"HOUSE_GET_LEAF", ""}});
    // Id 9 belongs to no rule and is passed over. The first achievement has reached two goals and
    // both rewards are taken; the second stands at 120 with its first reward still open, which is
    // why its index, 1, is found below.
    achievements.updateAchieveInfo(parsed(R"([{"achieve_id": 9, "value": 900},
        {"achieve_id": 1, "value": 300, "is_reward1": true, "is_reward2": true}, {"achieve_id": 2, "value": 120}])"));
    EXPECT_EQ(achievements.getFirstAchieveIndex(), 1);
    EXPECT_EQ(achievements.getAchieveInfo(2)->getEnableReward(), 1);
    // A value of 300 completes two goals and 120 completes one, which makes 3; two rules with
    // three goals each make 6.
    EXPECT_EQ(std::pair(achievements.getCompletedCount(), achievements.getAchieveCount()), std::pair(3, 6));
    // 120 and 180 make 300, so step 2 is announced. Step 1 is left out, because the server's own
    // count had already passed it.
    achievements.onHouseGetLeaf(180);
    EXPECT_EQ(announced(), std::vector<std::string>{"GET_ANIMAL_OBJECT 2"});
    // The server's value replaces the local one even when it is lower. From 299 the next leaf
    // reaches 300 again, so step 2 is announced a second time.
    achievements.updateAchieveInfo(parsed(R"([{"achieve_id": 2, "value": 299, "is_reward1": true}])"));
    achievements.onHouseGetLeaf(1);
    EXPECT_EQ(announced().size(), 2) << "the server had refused the deed before";

    achievements.clear();
    EXPECT_EQ(achievements.getCompletedCount(), 0);
    achievements.onHouseGetLeaf(100);
    // After clear() nothing counts as reached, so a fresh 100 announces step 1, which the server's
    // count had kept silent before.
    EXPECT_EQ(announced().back(), "GET_ANIMAL_OBJECT 1");
}

} // namespace
