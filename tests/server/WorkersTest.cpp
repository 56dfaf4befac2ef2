/*
 * Checks the hiring and dismissing of residents and the sale of places for them, through the
 * actions of the server. The constructor gives each test a grown farm and looks up two buildings,
 * and the helpers wrap one entry into a request and return its first code. The tests are chains:
 * the expected codes rest on the residents hired, the places bought and the gems spent in the
 * lines before, so the order of the lines matters.
 */
#include "server/Workers.h"

#include "tests/server/ActionTest.h"

namespace {

using namespace server;

constexpr int kApiary = 500073, kBakery = 500010;
constexpr int kMinaAtHome = 550001, kKofi = 550003, kOlga = 550005, kNotOwned = 550018;

class WorkersTest : public ActionTest
{
protected:
    WorkersTest()
    {
        change([this](Player me) {
            me.become("grown");
            apiary = me.farm().objects().idsWith("object_id", kApiary).at(0);
            bakery = me.farm().objects().idsWith("object_id", kBakery).at(0);
        });
    }

    // Hiring, dismissing and buying share one shape of entry; a purchase leaves the resident at 0.
    int ask(const char* action, const char* list, Id building, int resident = 0)
    {
        const Json::Value entry = record({{"map_object_client_action_id", building},
                                          {"resident_id", resident},
                                          {"reg_time", change([](Player me) { return me.world().now(); })}});
        return codes(act(action, engine::json::compact(record({{list, toJson(std::vector{entry})}})))).at(0);
    }
    int hire(int id, Id building)
    {
        return ask("building_resident_poll", "building_resident_list", building, id);
    }
    int dismiss(int id) { return ask("building_resident_keep", "building_resident_list", apiary, id); }
    int buyPlace(Id building)
    {
        return ask("building_resident_slot_upgrade_cost", "building_slot_list", building);
    }
    int rate()
    {
        return change([this](Player me) { return timeDecreaseRate(me, me.farm().object(apiary)); });
    }

    Id apiary = 0, bakery = 0;
};

TEST_F(WorkersTest, OnlyAFreeResidentTakesAnOpenPlace)
{
    EXPECT_EQ(hire(kMinaAtHome, apiary), kNotNow);
    EXPECT_EQ(hire(kNotOwned, apiary), kUnknown);
    EXPECT_EQ(hire(kOlga, bakery), kNoRoom);
    EXPECT_EQ(dismiss(kOlga), kNotNow);

    EXPECT_EQ(hire(kOlga, apiary), 0);
    EXPECT_EQ(rate(), 18) << "an expert of level 3";
    EXPECT_EQ(hire(kKofi, apiary), kNoRoom);
    EXPECT_EQ(buyPlace(apiary), 0);
    EXPECT_EQ(hire(kOlga, apiary), kNotNow);
    EXPECT_EQ(hire(kKofi, apiary), 0);
    // The rates add up: 18 for kOlga and 6 for kKofi make 24, and 6 remain once kOlga is
    // dismissed.
    EXPECT_EQ(rate(), 24);

    EXPECT_EQ(dismiss(kOlga), 0);
    EXPECT_EQ(rate(), 6);
    EXPECT_EQ(change([](Player me) { return residentOf(me, kOlga).rewardAt; }), 0);
    EXPECT_NE(change([](Player me) { return residentOf(me, kKofi).rewardAt; }), 0);
}

TEST_F(WorkersTest, PlacesAreSoldStepByStep)
{
    const auto setGems = [this](int gems) {
        change([gems](Player me) {
            // Paid gems are cleared so that the free ones are the whole balance.
            me["currency"]["paid_gem"] = 0;
            me["currency"]["free_gem"] = gems;
        });
    };
    setGems(34);
    EXPECT_EQ(buyPlace(bakery), kNoRoom);
    EXPECT_EQ(buyPlace(apiary), 0);
    EXPECT_EQ(buyPlace(apiary), kTooPoor);
    setGems(100);
    EXPECT_EQ(buyPlace(apiary), 0);
    EXPECT_EQ(buyPlace(apiary), kNoRoom);
    // The second place costs 25 of the 100 gems; what the first had left of 34 was not enough for
    // it.
    EXPECT_EQ(player()["currency"]["free_gem"], 75);
    EXPECT_EQ(change([this](Player me) { return me.farm().object(apiary).residentSlots; }), 3);
}

} // namespace
