// A deed, and its player is on another farm before its show is over.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "tests/FarmTest.h"

#include <ostream>
#include <tuple>

namespace {

// One deed as two scripts of newline-separated commands for play(). The setup is kept apart from
// the last action, so that the pause before leaving counts from the deed itself and not from the
// steps that lead to it.
struct Deed
{
    const char* name;
    const char* farm;
    const char* before; ///< brings it within reach
    const char* deed;
    // Stays last because of its default: rows that end after the deed script run with "none", and
    // rows that depend on an event name it as a fifth value.
    const char* events = "none";

    // Lets GoogleTest print the case by its name instead of dumping the bytes of the struct.
    friend std::ostream& operator<<(std::ostream& out, const Deed& deed) { return out << deed.name; }
};

// The first two rows are also taken by index for VoyageTest further down, so a new row belongs
// after them. The names become parts of test names and must be unique and made of letters, digits
// or underscores.
const Deed kDeeds[] = {
    {"harvest", "busy", "tap object:field#1\n wait 0.8\n press harvest_icon",
     "move object:field#1 0.2\n release"},
    {"order", "grown", "tap object:order_truck\n wait 1\n tap menu_ship\n until order_reward 40",
     "tap order_reward"},
    {"visitor", "grown", "look visitor:1\n until visitor:3 60\n wait 10\n tap visitor:1\n wait 1",
     "tap npc_yes"},
    {"draw", "grown",
     "until gacha_btn 20\n wait 1\n tap gacha_btn\n until gacha_1 10\n wait 0.6\n scroll-to gacha_4\n"
     "tap gacha_4\n until list_btn 4\n wait 0.5",
     "tap buy_btn"},
    {"catch", "grown", "look object:fisher_tobbin\n tap object:fisher_tobbin\n until tap_hint 3", "tap icon"},
    {"resident", "grown", "wait 5\n clock +600\n wait 2", "tap resident:mina"},
    {"mission", "keen", "clock noon\n restart\n tap object:field#1\n wait 0.8\n press harvest_icon",
     "move object:field#1 0.2\n move object:field#3 0.4\n move object:field#6 0.2\n release"},
    {"delivery", "grown",
     "wait 3\n tap guest:mayor\n until auto_btn 5\n tap auto_btn\n until btn_register 20\n wait 0.5\n tap "
     "btn_item_add",
     "tap btn_register", "ORDER_EVERY_COUNT"},
    {"invitation", "grown",
     "tap social_btn\n until btn_invite 5\n settle\n tap btn_invite\n wait 1\n settle\n tap invite_btn\n "
     "wait 0.5",
     "tap yes", "FRIEND_INVITE"},
    {"stamp", "grown",
     "until tap_hint 20\n wait 0.5\n tap tap_hint\n until ok 10\n wait 0.5\n tap ok\n wait 3",
     "tap loginStamp_btn", "LOGIN,USER_CURRENCY_LOGIN"},
};

// The parameter pairs a deed with the milliseconds the player lingers before he leaves.
class JourneyTest : public FarmTest, public testing::WithParamInterface<std::tuple<Deed, int>>
{
protected:
    // Asks for the farm and returns once it is the current one. The predicate needs both halves:
    // the owner's id tells which farm it is, and the loading flag tells that its curtain is gone.
    static void travelTo(std::int64_t farm)
    {
        Comm::instance()->getUserHome(farm, false);
        Comm::instance()->req_user_home_data_get();
        until("the farm is shown",
              [farm] { return EnvMgr::instance()->homeUserId == farm && !Stage::g_stage->isLoading(); });
    }
};

} // namespace

// Plays the deed, leaves for the uncle's farm and comes home, so an answer to the deed may arrive
// while another farm is current. The farm and the events have to be set on the phone before
// enterFarm().
TEST_P(JourneyTest, WhatHeHasGainedIsHisWhereverHeIsWhenItArrives)
{
    const auto& [deed, milliseconds] = GetParam();
    phone.setFirstFarm(deed.farm);
    phone.setEvents(deed.events);
    enterFarm();
    play(deed.before);
    play(deed.deed);
    // The divisor is a double on purpose: 700 / 1000.0 waits 0.7, while integer division would
    // wait 0 for both delays.
    wait(milliseconds / 1000.0);
    travelTo(EnvMgr::kUncleId);
    travelTo(EnvMgr::instance()->userId);
    judge();
}

// A way out of the farm and back, as one script. It has to end with the command that leads home,
// because the test then waits for a loaded stage.
struct Voyage
{
    const char* name;
    const char* thereAndBack;

    friend std::ostream& operator<<(std::ostream& out, const Voyage& voyage) { return out << voyage.name; }
};

/// Away from all farms.
class VoyageTest : public FarmTest, public testing::WithParamInterface<std::tuple<Deed, Voyage>>
{
};

// Does the deed and leaves after 0.1. The deed's events are not passed to the phone here, so only
// deeds that do without events fit this test.
TEST_P(VoyageTest, WhatHeHasGainedIsHisInOtherModesToo)
{
    const auto& [deed, voyage] = GetParam();
    phone.setFirstFarm(deed.farm);
    enterFarm();
    play(deed.before);
    play(deed.deed);
    wait(0.1);
    play(voyage.thereAndBack);
    // There may be no stage while another mode is on screen, so the pointer is tested before it is
    // used.
    until(
        "the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); }, 60);
    judge();
}

// Two deeds times two voyages give four tests.
INSTANTIATE_TEST_SUITE_P(
    After, VoyageTest,
    testing::Combine(testing::Values(kDeeds[0], kDeeds[1]),
                     testing::Values(Voyage{"Fishing", "sail\n until to_home 5\n tap to_home"},
                                     Voyage{"House", "house\n until to_home 5\n tap to_home\n wait 0.5\n"
                                                     "tap yes"})),
    [](const auto& test) {
        // One side has to be a std::string, as two C strings cannot be added; the result is for
        // example "harvestFishing".
        return std::get<0>(test.param).name + std::string(std::get<1>(test.param).name);
    });

// These deeds begin inside the house: each setup starts with "house", and the voyage that follows
// sets out from there, not from the farm.
const Deed kHouseDeeds[] = {
    {"Furniture", "grown", "house\n offer house_oak_chair 330 160\n wait 0.5", "tap ok_btn"},
    {"Door", "grown",
     "house\n wait 2\n tap resident_btn\n until upgrade_btn 3\n wait 0.5\n tap upgrade_btn\n wait 0.5",
     "tap upgrade\n wait 0.5\n tap close"},
    {"Storing", "grown",
     "house\n offer house_sofa 330 160\n wait 0.5\n tap ok_btn\n wait 2\n press thing:house_sofa\n wait 1.3\n"
     "release\n wait 0.3",
     "tap box_btn"},
    {"Floor", "grown",
     "house\n tap shop_btn\n settle\n wait 0.5\n tap house_parquet_floor\n wait 0.6\n tap buy_btn\n"
     "wait 0.5",
     "tap yes"},
    {"Moving", "grown",
     "house\n tap expand_btn\n wait 0.6\n tap room_size_12\n wait 0.6\n tap buy_btn\n wait 0.6",
     "tap buy_btn\n until ok 3\n wait 0.3\n tap ok"},
};

// Five deeds times two ways out give ten tests, such as "FurnitureHome" and "FurnitureNeighbour".
INSTANTIATE_TEST_SUITE_P(FromHouse, VoyageTest,
                         testing::Combine(testing::ValuesIn(kHouseDeeds),
                                          testing::Values(Voyage{"Home", "tap to_home\n wait 0.5\n tap yes"},
                                                          Voyage{"Neighbour",
                                                                 "house 201\n until to_home 5\n tap to_home\n"
                                                                 "wait 0.5\n tap yes"})),
                         [](const auto& test) {
                             return std::get<0>(test.param).name + std::string(std::get<1>(test.param).name);
                         });

// Each deed runs with a short and a longer stay, as "harvest100" and "harvest700", so the
// departure falls at two different moments after it.
INSTANTIATE_TEST_SUITE_P(After, JourneyTest,
                         testing::Combine(testing::ValuesIn(kDeeds), testing::Values(100, 700)),
                         [](const auto& test) {
                             return std::get<0>(test.param).name + std::to_string(std::get<1>(test.param));
                         });
