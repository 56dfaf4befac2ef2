// The master data of the house.
#include "House/Rooms/HouseMgr.h"

#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

class HouseMgrTest : public EngineTest
{
protected:
    static HouseMgr& load(const std::string& sections)
    {
        EXPECT_TRUE(HouseMgr::instance()->initInfo(parsed("{" + sections + "}")));
        return *HouseMgr::instance();
    }
};

TEST_F(HouseMgrTest, ObjectsGetTheirPricesUnlocksAndSets)
{
    const std::string file = R"("house_object_list": [
        {"object_id": 1, "object_code": "sofa", "rank_type": "B", "deco_set_id": 4, "price_make_type": "COUNT"},
        {"object_id": 2, "object_code": "sofa"}, {"object_id": 1, "object_code": "table", "rank_type": "AA", "deco_set_id": 4},
        {"object_id": 3, "object_code": "vase", "rank_type": "S", "deco_set_id": 4, "uif": "../../secret"}],
      "house_object_price_make": [{"object_id": 1, "type": "GEM", "type_id": 7, "value": 9}, {"object_id": 8}],
      "house_resident_slot_list": [{"grade": 2, "slot_count": 3, "price": {"type": "GEM", "id": 1, "value": 5}}],
      "house_unlock_user_level": [{"type": "HOUSE_OBJECT", "target_id": 1, "user_level": 3, "count": 2},
        {"type": "HOUSE_OBJECT", "target_id": 1, "user_level": 1, "count": 5}, {"type": 5, "target_id": 1},
        {"type": "HOUSE_OBJECT", "target_id": 1, "user_level": 3, "count": 1},
        {"type": "HOUSE", "target_id": 2, "user_level": 20}, {"type": "HOUSE", "target_id": 9}],
      "house_building_deco_list": [{"house_object_id": 3, "autogen_time": 60, "reward_list": [{"type": "ITEM", "id": 7, "value": 2}]}])";
    load(file);
    HouseMgr& house = load(file);

    const HouseObject* sofa = house.getObject(1);
    ASSERT_EQ(sofa, house.getObject("sofa"));
    EXPECT_FALSE(house.getObject(2));
    EXPECT_EQ(house.getObject(3)->uiFile, "");
    ASSERT_EQ(sofa->makePrices.size(), 1u);
    EXPECT_EQ(std::pair(sofa->makePrices[0].id, sofa->makePrices[0].value), std::pair(0, 9));
    EXPECT_EQ(sofa->unlocks, (std::vector<ObjectUnlock>{{1, 5}, {3, 1}, {3, 2}}));
    EXPECT_EQ(sofa->unlockLevel, 3);
    EXPECT_EQ(house.m_decoSets[4], (std::vector{house.getObject(3), sofa, house.getObject("table")}));
    EXPECT_EQ(house.getResidentSlot(2)->unlockLevel, 20);
    EXPECT_EQ(house.getResidentSlot(2)->price.id, 0);

    HouseBuilingDecoReward* yield = house.getBuildingDecoReward(3);
    yield->regenerate(100);
    EXPECT_EQ(std::tuple(yield->end, yield->id, yield->value), std::tuple(160, 7, 2));

    house.clear();
    EXPECT_FALSE(house.getObject(1) || house.getResidentSlot(2));
    EXPECT_TRUE(house.getBuildingDecoReward(3));
}

TEST_F(HouseMgrTest, ScoresAreReplacedButNewIdsAndTheRewardStay)
{
    HouseMgr& house =
        load(R"("house_factor_list": {"HOUSE_TIMELINE_REWARD_GEM": 2}, "house_json_factor_list": {
        "HOUSE_RESIDENT_LEVEL_VALUE": {"1": 1, "10": 2.5, "2": 1.25}, "HOUSE_SET_COUNT": [1],
        "HOUSE_SET_COMPLETE_BONUS": {"abc": 5, "7th": 70}, "HOUSE_SHOP_DECO_OBJECT_NEW_LIST": [1, 2],
        "HOUSE_DAILY_MISSION_ALL_COMPLETE_REWARD": {"type": "CURRENCY", "id": 17, "value": 9}})");
    EXPECT_EQ(house.m_factors.timelineRewardGem, 2);
    EXPECT_EQ(house.m_residentLevelValues,
              (std::vector<HouseScoreResidentLevel>{{1, 1}, {10, 2.5f}, {2, 1.25f}}));
    EXPECT_EQ(house.getSetComplteBonus(7), 70);
    EXPECT_EQ(house.getSetComplteBonus(0), 0);

    load(
        R"("house_json_factor_list": {"HOUSE_SHOP_DECO_OBJECT_NEW_LIST": [3], "HOUSE_DAILY_MISSION_ALL_COMPLETE_REWARD": {}})");
    EXPECT_EQ(house.getSetComplteBonus(7), 0);
    EXPECT_EQ(house.m_newIds, (std::set{1, 2, 3}));
    EXPECT_EQ(house.m_allCompleteReward.value, 9);
}

TEST_F(HouseMgrTest, ResidentsHaveAllGradesAndKnowWhatWasExchanged)
{
    loadSampleData();
    DataMgr::instance()->getItem(100001)->unlockLevel = 12;
    DataMgr::instance()->getItem(100002)->unlockLevel = 3;
    HouseMgr& house = load(
        R"("house_resident_list": [{"house_resident_id": 1}, {"house_resident_id": 2, "is_in_gacha": true,
        "bonus_conf": {"2": {"bonus_grade": 4, "bonus_reward": [{"id": 5}, {"id": 100001}, {"id": 100002}]}},
        "deco_list_conf": {"9": {"reward": {"id": 90}}, "10": {"reward": {"id": 100}}}}])");
    EXPECT_EQ(house.getHouseResidentInfo(1)->autoGenRewards.size(), 5u);
    EXPECT_TRUE(house.getHouseResidentInfo(1)->bonusRewards.empty());
    const HouseResidentInfo& cat = *house.getHouseResidentInfo(2);
    std::vector<std::int64_t> order;
    for (const Reward& reward : cat.bonusRewards.at(2).rewards)
        order.push_back(reward.id);
    EXPECT_EQ(order, (std::vector<std::int64_t>{100002, 100001, 5}));

    house.setResidentDecoStatus(
        parsed(R"([{"house_resident_id": 7}, {"house_resident_id": 2, "exchange_id": 3},
        {"house_resident_id": 2, "exchange_id": 9, "reward": {"id": 91}}])"));
    EXPECT_EQ(std::pair(cat.decoList[0].exchangeId, cat.decoList[0].exchanged), std::pair(10, false));
    EXPECT_TRUE(cat.decoList[1].exchanged);
    EXPECT_EQ(linesWith("HouseResidentDeco mismatch."), 1);

    for (int draw = 0; draw < 10; ++draw)
        EXPECT_EQ(house.getRandHouseResidentInfo(), &cat);
    EXPECT_FALSE(load(R"("house_resident_list": [{"house_resident_id": 1}])").getRandHouseResidentInfo());
}

class HouseWayTest : public FarmTest
{
};

TEST_F(HouseWayTest, LeavingOpensTheNamedFarmElseThePendingElseHisOwn)
{
    phone.setFirstFarm("grown");
    enterFarm();
    const EnvMgr* session = EnvMgr::instance();
    HouseMgr* house = HouseMgr::instance();
    const struct
    {
        std::int64_t named, pending, opened;
    } cases[] = {{201, 202, 201}, {0, 202, 202}, {0, 0, session->userId}};
    for (const auto& [named, pending, opened] : cases) {
        house->m_pendingUserId = pending;
        house->m_returnToFarm = true;
        house->moveStage(named);
        until("that farm", [&] { return session->homeUserId == opened; });
        settle();
        EXPECT_EQ(house->m_pendingUserId, 0);
        EXPECT_FALSE(house->m_returnToFarm);
    }
}

} // namespace
