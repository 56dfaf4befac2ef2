// What the player owns for his house, what it costs him, and what it makes of his room.
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "tests/EngineTest.h"
#include "tests/SampleData.h"

namespace {

// Checks how the score of a room, the prices of its things and the sizes of rooms are worked out,
// against a small table whose numbers can be followed by hand. SetUp() gives the table to HouseMgr
// and selects house 1 in its first size; own() writes counts to HouseInventoryMgr, and score() has
// HouseMgr work out the result from both. The enumerators run from 1 to 6 and must stay equal to
// the object_id values in the table. Counts last until they are set again, so the steps of a test
// build on one another.
enum : int
{
    kFloor = 1,
    kChair,
    kTable,
    kSmallRug,
    kBigRug,
    kPicture
};

class RoomScoreTest : public EngineTest
{
protected:
    void SetUp() override
    {
        loadSampleData();
        startAtLevel(20);
        // Set 1 needs two kinds, the chair and the table, while the picture alone completes set 2.
        // The penalties of the first room stand with the higher step first, so that a later test
        // can see them sorted.
        const std::string file = R"({"house_object_list": [
            {"object_id": 1, "object_code": "a", "object_type": "HOUSE_TILE", "deco_point": 30, "deco_size": 4},
            {"object_id": 2, "object_code": "b", "object_type": "HOUSE_TILE_DECO", "deco_type": "WOOD",
             "deco_purchase_type": "SHOP", "deco_set_id": 1, "deco_point": 100, "deco_size": 2, "price_make_type": "COUNT"},
            {"object_id": 3, "object_code": "c", "object_type": "HOUSE_TILE_DECO", "deco_purchase_type": "GACHA",
             "deco_set_id": 1, "deco_point": 50, "deco_size": 1, "price_make_type": "INCREASE"},
            {"object_id": 4, "object_code": "d", "object_type": "HOUSE_RUG_DECO", "deco_point": 50, "deco_size": 90},
            {"object_id": 5, "object_code": "e", "object_type": "HOUSE_RUG_DECO", "deco_point": 80},
            {"object_id": 6, "object_code": "f", "object_type": "HOUSE_WALL_DECO", "deco_set_id": 2, "deco_point": 7,
             "deco_size": 90, "price_make_type": "STATIC"}],
          "house_object_price_make": [
            {"object_id": 2, "type": "CURRENCY", "type_id": 2, "value": 100, "object_count_min": 1, "object_count_max": 1},
            {"object_id": 2, "type": "CURRENCY", "type_id": 2, "value": 300, "object_count_min": 2, "object_count_max": 5},
            {"object_id": 3, "type": "CURRENCY", "type_id": 2, "value": 50, "increase": 10},
            {"object_id": 6, "type": "CURRENCY", "type_id": 2, "value": 5}, {"object_id": 6, "type": "ITEM", "type_id": 100001, "value": 3}],
          "house_factor_list": {"HOUSE_ROOM_SCORE_SET_ITEM_COUNT": 2},
          "house_json_factor_list": {"HOUSE_DECO_TYPE_VALUE": {"WOOD": 0.5},
            "HOUSE_DECO_PURCHASE_TYPE_VALUE": {"SHOP": 3, "GACHA": 4},
            "HOUSE_SET_COUNT": {"1": 2, "2": 1}, "HOUSE_SET_COMPLETE_BONUS": {"1": 300, "2": 100}},
          "houseinfo_list": [
            {"houseId": 1, "expandId": 1, "expandSize": 10, "initPosX": 12.7, "prdType": "ITEM", "prdId": 5, "penalty": [
              {"min": 20, "max": 29, "penalty": 9}, {"min": 10, "max": 19, "penalty": 1}]},
            {"houseId": 2, "expandId": 1}, {"houseId": 1, "expandId": 2, "prdType": "CURRENCY", "prdId": 2, "prdValue": 9}]})";
        HouseMgr::instance()->initInfo(parsed(file));
        // The score takes the side of 10 and the penalties from the room selected here.
        EnvMgr::instance()->currentHouseId = EnvMgr::instance()->currentHouseExpand = 1;
    }

    // Sets the counts and does not add to them: own(kFloor, 0) takes the floor away again.
    static void own(int kind, int placed, int stored = 0)
    {
        HouseInventoryMgr::instance()->setObjectCount(kind, placed, stored, 0);
    }
    // With true the bonuses are also noted for the gauge, so each call becomes what the next one's
    // changes are measured against.
    static int score() { return HouseMgr::instance()->getRoomScore(true); }
};

TEST_F(RoomScoreTest, EachKindOfThingCountsInItsWay)
{
    EXPECT_EQ(score(), 0);
    own(kFloor, 1);
    // The division drops its fraction: 30 / 4 gives 7, and 7 × 10 is 70, not 75.
    EXPECT_EQ(score(), 70) << "30 / 4, for each of 10";
    own(kFloor, 0);
    own(kSmallRug, 1);
    own(kBigRug, 1);
    EXPECT_EQ(score(), 80) << "the best rug";
    own(kChair, 2);
    // Two chairs at 100 and the rug's 80 make 280. Two pieces of one kind do not complete set 1,
    // so neither its 300 nor the 3 for SHOP is added yet.
    EXPECT_EQ(score(), 420) << "wood raises all by half: 280 × 1.5";
    own(kTable, 1);
    // (280 + 50) × 1.5 is 495. Then come 3 for SHOP, 4 for GACHA and the 300 of set 1.
    EXPECT_EQ(score(), 495 + 3 + 4 + 300) << "a whole set, and its bonus for each kind";
    own(kPicture, 1);
    // (330 + 7) × 1.5 is 505.5, cut to 505. The picture's own set would bring 100, which gives way
    // to the 300.
    EXPECT_EQ(score(), 505 + 7 + 300) << "of whole sets only the best counts";
}

TEST_F(RoomScoreTest, AnOverfilledRoomLosesItsShareAndAtLastAll)
{
    const HouseMgr* house = HouseMgr::instance();
    // Were its deco_size of 90 counted, the room would be far past the first penalty step at 10.
    own(kPicture, 1); // takes no room
    own(kTable, 9);
    EXPECT_FALSE(house->hasRoomScorePenalty());
    const int whole = score();
    own(kTable, 15);
    // Fifteen tables of size 1 reach six units into the step from 10 to 19, at 1 % each.
    EXPECT_FLOAT_EQ(house->roomScorePenalty(), 0.06f);
    // Without the penalty six more tables at 50 would add the full 300.
    EXPECT_LT(score(), whole + 6 * 50);
    own(kTable, 29);
    // Ten units at 1 % and ten at 9 % add up to 100 %.
    EXPECT_FLOAT_EQ(house->roomScorePenalty(), 1) << "10 % and 90 %";
    EXPECT_TRUE(house->hasRoomScorePenalty());
    EXPECT_EQ(score(), 0);
}

TEST_F(RoomScoreTest, TheGaugeHearsWhichBonusesHaveChanged)
{
    const auto changes = [] {
        std::string all;
        for (const HouseRoomBonus& bonus : HouseMgr::instance()->m_roomBonuses)
            all += bonus.change > 0 ? '+' : bonus.change < 0 ? '-' : '0';
        return all; // set complete, unit, set
    };
    HouseMgr::instance()->getRoomScore(false);
    EXPECT_EQ(changes(), "000");
    own(kChair, 1);
    HouseMgr::instance()->getRoomScore(false);
    EXPECT_EQ(changes(), "000") << "only whoever shows it notes it";
    score();
    // The chair came before the call that noted nothing, yet its rise shows now, because the
    // comparison is with the last noted state.
    EXPECT_EQ(changes(), "0+0");
    own(kTable, 1);
    score();
    // The middle sign stays 0 though wood now raises 150 points and no longer 100: its factor is
    // still 0.5.
    EXPECT_EQ(changes(), "+0+");
    own(kChair, 0);
    score();
    EXPECT_EQ(changes(), "---");
}

TEST_F(RoomScoreTest, APriceFollowsWhatStandsInTheHouse)
{
    const auto priceOf = [](int kind) {
        const PriceList prices = HouseMgr::instance()->getObject(kind)->getNextObjectPrices(false);
        return prices.empty() ? 0 : prices.front().value;
    };
    // The row is found by the number already standing there: 0 counts as 1, 1 still costs 100, 2
    // falls into the row from 2 to 5. For 6 there is no row, so the list is empty and priceOf
    // gives 0.
    for (const auto& [placed, price] : {std::pair(0, 100), {1, 100}, {2, 300}, {6, 0}}) {
        own(kChair, placed);
        EXPECT_EQ(priceOf(kChair), price) << placed;
    }
    EXPECT_FALSE(HouseMgr::instance()->getObject(kChair)->purchase(false)) << "without a price, no sale";
    own(kTable, 3, 2);
    // 50 + 3 × 10: the two in store do not raise the price.
    EXPECT_EQ(priceOf(kTable), 80);

    const HouseObject* picture = HouseMgr::instance()->getObject(kPicture);
    InventoryMgr::instance()->setCurrency(CURRENCY_COIN, 50, 0);
    EXPECT_FALSE(picture->isEnoughPrices(false)) << "it also costs items";
    EXPECT_EQ(picture->getInsufficientPrices(false).front().kind, Price::Item);
    // The sale is all or nothing: with the three items lacking, no coin is taken either.
    EXPECT_FALSE(picture->purchase(false));
    EXPECT_EQ(InventoryMgr::instance()->getCurrency(CURRENCY_COIN), 50);
}

TEST_F(RoomScoreTest, CountsAndSizesComeFromTheServerOneByOne)
{
    HouseInventoryMgr* owned = HouseInventoryMgr::instance();
    // The chair's record lacks max_count, and 99 is not in the table; neither can be used
    // afterwards.
    owned->deserialize(parsed(R"([{"object_id": 2, "mapped_count": 1, "mappable_count": 2},
        {"object_id": 3, "mapped_count": 0, "mappable_count": 2, "max_count": 2},
        {"object_id": 99, "mapped_count": 1, "mappable_count": 1, "max_count": 1}])"));
    EXPECT_FALSE(owned->isOwned(kChair));
    EXPECT_TRUE(owned->isOwned(kTable));
    // Takes one table out of the store and puts it in the room, which makes it the one mapped
    // thing of set 1.
    EXPECT_TRUE(owned->adjustObjectCount(kTable, 1, -1, 0));
    EXPECT_EQ(owned->getSetObjectCountMapped(1), 1);
    EXPECT_FALSE(owned->adjustObjectCount(99, 1, 0, 0));

    owned->setExpandItems(parsed(R"([{"house_id": 1, "expand_id": 2}, {"house_id": 1, "expand_id": 7}])"));
    // The table knows the first size, but the player does not own it. Size 7 is the reverse: sent
    // as owned, but unknown to the table, and so left out.
    EXPECT_FALSE(owned->setCurrentExpandItem(1, 1));
    EXPECT_TRUE(owned->setCurrentExpandItem(1, 2));
    EXPECT_EQ(owned->getCurrentExpandItem()->price.value, 9);
    EXPECT_FALSE(owned->existExpandItem(1, 7));
}

TEST_F(RoomScoreTest, RoomsAreFoundByHouseAndSize)
{
    const HouseMgr* house = HouseMgr::instance();
    const HouseRoomInfo* room = house->getHouseRoomInfo(1, 1);
    EXPECT_EQ(room->initPos.x, 12);
    EXPECT_EQ(room->price.id, 0) << "only currencies buy rooms";
    EXPECT_EQ(room->penalties.front().min, 10);
    // The index counts from 0 within one house: 1 is the second size of house 1, and 2 is past its
    // end, as the room of house 2 does not count.
    EXPECT_EQ(house->getHouseRoomInfoByIndex(1, 1)->expandId, 2);
    EXPECT_FALSE(house->getHouseRoomInfoByIndex(1, 2));
    EXPECT_EQ(house->getHouseRoomInfoSize(1), 2);
}

TEST_F(RoomScoreTest, AnEventMakesSomeThingsWorthMore)
{
    HouseScoreBonusEvent event;
    EXPECT_TRUE(event.setInfo(parsed(R"({"event_id": 1, "event_detail": [{"condition": {
        "interior_score_bonus_list": [{"type": "HOUSE_OBJECT", "id": 2, "score_bonus": 20}],
        "gacha_id_list": [7], "invisible_gacha_id_list": [8]}}]})")));
    EXPECT_EQ(event.getBonus("HOUSE_OBJECT", 2), 20);
    EXPECT_EQ(event.getBonus("HOUSE_RESIDENT", 2), 0);
    EXPECT_TRUE(event.isEventGacha(7));
    EXPECT_EQ(event.invisibleGachaIds, std::vector{8});
}

} // namespace
