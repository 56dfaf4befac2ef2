/*
 * Loads small tables into DataMgr and checks what it makes of them: the order of residents, their
 * rewards, the workers, and the prices of resident slots. The order depends on state beyond the
 * tables, namely a mode saved in a file and a running ranking event, so those tests load the same
 * residents again after changing one of the two. Items, unlock levels and objects are set before
 * the rows that refer to them.
 */
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Ranking/RankingEvent.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"
#include "tests/SampleEvents.h"
#include "tests/TestFolder.h"

class ResidentTableTest : public EngineTest
{
protected:
    // The saved mode goes into a folder of the test's own, and the mode in memory is cleared, so
    // that neither a player's choice nor that of another test decides the order.
    ResidentTableTest()
    {
        Files::setWritablePath(folder.path);
        data->m_residentSortMode = DataMgr::SORT_NONE;
    }

    // Two residents share a rank, so that ties are tested too, and resident 2 is the only one
    // marked for the gacha. Calling it again stands for a new start with the same data.
    void load()
    {
        data->setResidents(parsed(R"([
            {"resident_id": 1, "rank": "RARE"}, {"resident_id": 2, "rank": "COMMON", "is_in_gacha": true},
            {"resident_id": 3, "rank": "RARE"}, {"resident_id": 4, "rank": "SUPER_RARE"}])"));
    }

    std::vector<int> order() const
    {
        std::vector<int> ids;
        for (const auto& resident : data->m_residentInfos)
            ids.push_back(resident->residentId);
        return ids;
    }

    std::string savedMode() const { return FileMgr::instance()->loadFile("resident_sort"); }

    TestFolder folder;
    DataMgr* const data = DataMgr::instance();
};

TEST_F(ResidentTableTest, TheChosenOrderIsKept)
{
    // The highest rank comes first; 3 and 1 are both RARE, and the higher id goes ahead.
    const std::vector<int> byRank = {4, 3, 1, 2};
    load();
    EXPECT_EQ(order(), byRank);
    // The default order leaves no file behind; one appears once an order is chosen.
    EXPECT_EQ(savedMode(), "");

    data->getResidentInfo(2)->regTime = 200;
    data->getResidentInfo(1)->regTime = 100;
    data->sortResidents(DataMgr::SORT_NEW, true);
    // The latest regTime leads, 200 before 100, and the two without one follow by rank.
    EXPECT_EQ(order(), std::vector<int>({2, 1, 4, 3}));
    load();
    EXPECT_EQ(data->m_residentSortMode, DataMgr::SORT_NEW);

    // A number that is no mode and a text that is no number both lead back to the order by rank.
    for (const char* nonsense : {"7", "newest"}) {
        folder.put("resident_sort", nonsense);
        load();
        EXPECT_EQ(data->m_residentSortMode, DataMgr::SORT_RANK) << nonsense;
    }
    EXPECT_EQ(order(), byRank);
}

TEST_F(ResidentTableTest, OrderByTheScoreInARanking)
{
    SampleEvents events;
    events.add("RANKING_ORDER_MASS", 1, R"({"resident_bonus": {"1": 30, "2": 20, "3": 5},
        "resident_level_bonus": {"1": 10, "5": 50}})");
    const RankingEvent* ranking = EventMgr::instance()->getValidRankingEvent();
    // The resident's own 5 and the 50 for level 5 make 55. At level 0 the bonus of level 1 is
    // taken instead, 5 + 10 = 15.
    EXPECT_EQ(ranking->getResidentScore(3, 5), 55);
    EXPECT_EQ(ranking->getResidentScore(3, 0), 15) << "one whom the player lacks counts as new";
    EXPECT_EQ(ranking->getResidentScore(4, 5), 0) << "a level alone adds nothing";
    load();
    data->sortResidents(DataMgr::SORT_SCORE_BONUS, true);
    // The bonuses of 30, 20 and 5 put the first three in this order, and resident 4 has none. By
    // rank he would lead, so the score must have decided.
    EXPECT_EQ(order(), std::vector<int>({1, 2, 3, 4}));
    EXPECT_EQ(savedMode(), "3");

    // The saved mode needs a ranking, and none is left. Loading then falls back to rank and writes
    // that down too, so the old choice does not return with the next ranking.
    events.clear();
    load();
    EXPECT_EQ(order(), std::vector<int>({4, 3, 1, 2})) << "the ranking is over";
    EXPECT_EQ(data->m_residentSortMode, DataMgr::SORT_RANK);
    EXPECT_EQ(savedMode(), "1");
}

TEST_F(ResidentTableTest, RewardsByLevel)
{
    // Items and their unlock levels have to be there first, because the rewards of the residents
    // are checked against them and put in order by them.
    data->setItems(parsed(R"([{"item_id": 101}, {"item_id": 102}])"));
    data->setUnlockInfo(parsed(R"([{"type": "ITEM", "target_id": 101, "user_level": 9}])"));
    data->setResidents(parsed(R"([{"resident_id": 1, "levelup_exp": {"1": 10, "3": 30},
        "autogen_conf": {"2": {"reward": {"type": "ITEM", "id": 101, "value": 4}, "time": 60}},
        "bonus_conf": {"1": {"bonus_grade": 2, "bonus_reward": [
            {"type": "ITEM", "id": 101, "value": 1}, {"type": "ITEM", "id": 102, "value": 2}]},
            "2": {"bonus_reward": [{"type": "ITEM", "id": 77, "value": 1}]}}},
        {"resident_id": 2}])"));
    const ResidentInfo& resident = *data->getResidentInfo(1);
    // Levels missing from the table cost 0: just 1 and 3 are given, so the second and fourth
    // places are filled up.
    EXPECT_EQ(resident.levelUpExps, std::vector<int>({10, 0, 30, 0}));
    EXPECT_EQ(resident.autoGenRewards.size(), 5U);
    EXPECT_EQ(resident.autoGenRewards.at(2).value, 4);
    EXPECT_EQ(resident.autoGenRewards.at(2).time, 60);
    EXPECT_EQ(resident.bonusRewards.at(1).bonusGrade, 2);
    // Item 101 stands first in the row but opens at level 9, while 102 has no unlock level, so 102
    // moves to the front.
    EXPECT_EQ(resident.bonusRewards.at(1).bonusRewardList.front().id, 102);
    // The unknown item 77 is reported once, yet its reward stays in the list.
    EXPECT_EQ(resident.bonusRewards.at(2).bonusRewardList.size(), 1U);
    EXPECT_EQ(linesWith("Item '77' not found."), 1);
    EXPECT_TRUE(data->getResidentInfo(2)->bonusRewards.empty());
    // Neither of these two is marked for the gacha, so there is nobody to pick. After load() there
    // is exactly one, which makes the random pick certain.
    EXPECT_EQ(data->getRandResidentInfo(), nullptr);
    load();
    EXPECT_EQ(data->getRandResidentInfo()->residentId, 2);
}

TEST_F(ResidentTableTest, WorkersAndTheirBuildings)
{
    const Json::Value rows = parsed(R"([{"rank": "RARE", "level": 0, "efficiency": 4},
        {"rank": "RARE", "level": 3, "efficiency": 9}])");
    data->setNormalWorkerInfos(rows);
    data->setExpertWorkerInfos(rows);
    // The same rows are read in two ways. A normal worker of level 3 gets the row of level 0,
    // while an expert needs a row of exactly his level, and level 2 finds none.
    EXPECT_EQ(data->getNormalWorkerInfo("RARE", 3)->efficiency, 4);
    EXPECT_EQ(data->getExpertWorkerInfo("RARE", 3)->efficiency, 9);
    EXPECT_EQ(data->getExpertWorkerInfo("RARE", 2), nullptr);
    EXPECT_EQ(data->getNormalWorkerInfo("COMMON", 3), nullptr);

    load();
    const Json::Value experts =
        parsed(R"([{"resident_id": 1, "object_id": 6}, {"resident_id": 9, "object_id": 6}])");
    // Set twice on purpose: the building must not be listed twice. The row of resident 9, who does
    // not exist, is passed over.
    data->setAdminResidents(experts);
    data->setAdminResidents(experts);
    EXPECT_EQ(data->getResidentInfo(1)->adminBuildings, std::vector<int>({6}));
}

TEST_F(ResidentTableTest, EventsReplaceThePricesOfTheirBuildings)
{
    data->setObjects(parsed(R"([{"object_id": 6, "object_code": "tower"}])"));
    // The rows really spell their key "objcec_id". They come with three slots before two, and the
    // prices must end up ordered by slot_count.
    data->setBuildingResidentSlotPrices(parsed(R"([
        {"objcec_id": 6, "slot_count": 3, "price": {"type": "CURRENCY", "id": 1, "value": 30}},
        {"objcec_id": 6, "slot_count": 2, "price": {"type": "CURRENCY", "id": 1, "value": 20}},
        {"objcec_id": 7, "slot_count": 2}])"));
    // Just the price for three slots is replaced, from 30 to 35; the one for two slots stays at
    // 20.
    data->setBuildingResidentSlotPrices(parsed(
        R"([{"objcec_id": 6, "slot_count": 3, "price": {"type": "CURRENCY", "id": 2, "value": 35}}])"));
    const std::vector<ResidentSlotPrice>& prices = data->getObject(6)->residentSlotPrices;
    ASSERT_EQ(prices.size(), 2U);
    EXPECT_EQ(prices[0].price.value, 20);
    EXPECT_EQ(prices[1].price.value, 35);
    EXPECT_EQ(linesWith("not found"), 0) << "it is worth a trace only";
}
