// A window stays open until what it is about has ended, and then the player confirms.
#include "tests/FarmTest.h"

#include <ostream>

namespace {

// One window and the way to it. The test plays the opening script, moves the clock past the end of
// what the window shows, and then presses the confirming button if it is still there.
struct Window
{
    // Names both the test and its picture, so it has to be unique and may hold only letters,
    // digits and underscores.
    const char* name;
    // The farm the phone starts with. The opening script counts on what stands there, so the two
    // are changed together.
    const char* farm;
    // Either "none" or event types with a range after the @. The ranges here end at 600 and their
    // rows move the clock by 700, which carries it beyond the end.
    const char* events;
    // Must stop with the confirming button on screen and not yet pressed. The waits and "until"
    // steps inside give the windows time to appear before the next tap.
    const char* open;
    // Counted from the moment the window stands open, not from the start of the test. Rows without
    // an event use a day, 86400, and the letter uses 90 days.
    int seconds; ///< until it is over
    // The node that proves the window is open and that is tapped after the time has passed.
    const char* confirm;

    // Makes a failing case print as its name.
    friend std::ostream& operator<<(std::ostream& out, const Window& window) { return out << window.name; }
};

// Two kinds of rows share this table: those with a timed event wait 700, just past its end, and
// those with "none" wait a day or more. A row for a new event needs both the range and a matching
// number of seconds, or the window would be confirmed while its event still runs.
const Window kWindows[] = {
    {"visitor", "grown", "none", "look visitor:1\n until visitor:3 60\n wait 10\n tap visitor:1\n wait 1",
     86400, "npc_yes"},
    {"train", "grown", "none",
     "look object:station_normal\n until trailer 20\n wait 10\n tap object:station_normal\n wait 1\n tap "
     "box1\n "
     "wait 0.3",
     86400, "deliver_box"},
    {"errand", "grown", "none",
     "settle\n look object:delivery_tent\n wait 3\n tap object:delivery_tent\n until hire 2\n wait 0.5\n tap "
     "hire\n until btn_register 5\n tap "
     "silo_tab_btn\n"
     "scroll-to wheat\n tap wheat\n tap btn_register\n wait 11\n tap object:delivery_tent\n until npc_yes 5",
     86400, "npc_yes"},
    {"hire", "grown", "none", "look object:delivery_tent\n tap object:delivery_tent\n until hire 2", 86400,
     "hire"},
    {"catch", "grown", "none", "look object:fisher_tobbin\n tap object:fisher_tobbin\n until tap_hint 3",
     86400, "icon"},
    {"letter", "grown", "none", "tap mail_btn\n settle\n wait 0.6\n tap take_btn\n wait 0.6", 90 * 86400,
     "letter_take_btn"},
    {"offer", "grown", "SHOP_PACKAGE_TARGET_PRODUCT@0..600",
     "until pedlar 30\n wait 9\n tap pedlar\n until btn_ok 5", 700, "btn_ok"},
    {"crop", "busy", "none",
     "tap object:field#1\n wait 0.8\n drag harvest_icon object:field#1 0.3\n wait 1\n tap object:field#1\n"
     "wait 0.8\n drag icon1 object:field#1 0.3\n wait 1\n tap object:field#1\n until gem_button 2",
     86400, "gem_button"},
    {"day", "keen", "none",
     "clock noon\n restart\n look object:roulette_machine\n tap object:roulette_machine\n wait 1", 86400,
     "roulette_btn"},
    {"pull", "grown", "GACHA_STEP_UP@0..600",
     "until gacha_btn 20\n wait 1\n tap gacha_btn\n until gacha_1 10\n wait 0.6\n scroll-to gacha_15\n"
     "tap gacha_15\n until pick_count 4\n wait 0.5",
     700, "pick_btn"},
    {"invitation", "grown", "FRIEND_INVITE@0..600",
     "tap social_btn\n until btn_invite 5\n settle\n tap btn_invite\n wait 1\n settle\n tap invite_btn\n "
     "wait 0.5",
     700, "yes"},
    {"stamps", "grown", "LOGIN,USER_CURRENCY_LOGIN@0..600",
     "until tap_hint 20\n wait 0.5\n tap tap_hint\n until ok 10\n wait 0.5\n tap ok\n wait 3\n"
     "tap loginStamp_btn\n wait 0.4",
     700, "item1"},
    {"robot", "grown", "BATTLE_COMBAT@0..600",
     "until guest:robot 20\n wait 2\n tap guest:robot\n until auto_btn 5\n tap auto_btn\n until battle_btn "
     "10",
     700, "battle_btn"},
    {"ranking", "grown", "RANKING_ORDER_MASS@0..600",
     "look object:billboard_event\n tap crier\n until auto_btn 5\n tap auto_btn\n until btn_ranking 30\n"
     "settle\n tap \"Kofi Hill\"\n until visit_btn 2",
     700, "visit_btn"},
    {"sail", "grown", "none",
     "look object:fishing_boat_normal\n tap object:fishing_boat_normal\n until unlock_btn 2\n wait 0.6\n tap "
     "unlock_btn\n wait 1\n tap object:fishing_boat_normal\n wait 0.5\n tap gem_button\n wait 2\n tap "
     "object:fishing_boat_normal\n wait 4\n tap object:fishing_boat_normal\n wait 1",
     86400, "sail_ok"},
    {"spot", "grown", "none",
     "look object:fishing_boat_normal\n tap object:fishing_boat_normal\n until unlock_btn 2\n wait 0.6\n tap "
     "unlock_btn\n wait 1\n tap object:fishing_boat_normal\n wait 0.5\n tap gem_button\n wait 2\n tap "
     "object:fishing_boat_normal\n wait 4\n tap object:fishing_boat_normal\n wait 1\n tap sail_ok\n until "
     "\"Area 1\" 60\n wait 4\n tap \"Area 1\"\n wait 1\n tap \"The brook\"\n wait 1",
     86400, "btn_spot_enter"},
    {"rods", "grown", "TSURI_GACHA_NEW@0..600",
     "sail\n settle\n tap gacha_btn\n until gacha_111 5\n wait 0.6\n tap gacha_111\n until list_btn 4\n wait "
     "0.5",
     700, "buy_btn"},
    {"compose", "grown", "none",
     "sail 11\n until btn_tsuri_tool 10\n wait 1\n tap btn_tsuri_tool\n until compose_btn 3\n wait 0.5\n"
     "tap compose_btn\n until clear_btn 3\n wait 0.6\n tap \"Lv. 2\"\n wait 0.3\n tap compose_btn\n wait 0.6",
     86400, "yes"},
    {"ticket", "grown", "none",
     "sail\n settle\n tap letter_btn\n settle\n wait 0.6\n tap take_btn\n wait 0.6", 86400,
     "letter_take_btn"},
    {"furniture", "grown", "none",
     "house\n offer house_oak_chair 330 160\n wait 0.5\n tap ok_btn\n wait 2\n press thing:house_oak_chair\n"
     "wait 1.3\n release\n wait 0.3",
     86400, "box_btn"},
    {"leaves", "grown", "none",
     "restart 1 leaves\n house\n offer house_oak_chair 330 160\n wait 0.5\n tap ok_btn\n until buy_btn 3",
     86400, "buy_btn"},
    {"floor", "grown", "none",
     "house\n tap shop_btn\n settle\n wait 0.5\n tap house_parquet_floor\n wait 0.6\n tap buy_btn\n"
     "wait 0.5",
     86400, "yes"},
    {"room", "grown", "none",
     "house\n tap expand_btn\n wait 0.6\n tap room_size_12\n wait 0.6\n tap buy_btn\n wait 0.6", 86400,
     "buy_btn"},
    {"door", "grown", "none",
     "house\n wait 2\n tap resident_btn\n until upgrade_btn 3\n wait 0.5\n tap upgrade_btn\n wait 0.5", 86400,
     "upgrade"},
    {"swap", "grown", "none",
     "house\n tap shop_btn\n settle\n wait 0.5\n tap roomcoin_shop_tab\n wait 0.5\n tap goods_403\n wait 0.6",
     86400, "buy_btn"},
    {"options", "grown", "none", "tap option_btn\n wait 0.6\n settle", 86400, "push_message_btn"},
    {"language", "grown", "none", "tap option_btn\n tap lang_btn\n wait 0.6\n tap btn_korean", 86400, "OK"},
    {"trophy", "grown", "none",
     "sail\n settle\n tap achieve_btn\n until claim_btn 3\n wait 0.5\n tap claim_btn\n until ok_btn 3\n "
     "wait 0.5",
     86400, "ok_btn"},
    {"roomSteps", "grown", "HOUSE_GACHA_STEP_UP@0..600",
     "house\n until gacha_btn 5\n tap gacha_btn\n until gacha_211 5\n wait 0.6\n tap gacha_211\n until "
     "pick_btn 4\n"
     "wait 0.5",
     700, "pick_btn"},
    {"order", "grown", "ORDER_COUNT@0..600", "tap object:order_truck\n until menu_ship 2\n wait 1", 700,
     "menu_ship"},
    {"goal", "grown", "ORDER_EVERY_COUNT@0..600",
     "wait 3\n tap guest:mayor\n until auto_btn 5\n tap auto_btn\n until btn_register 20\n wait 0.5\n tap "
     "btn_item_add",
     700, "btn_register"},
};

// Adds nothing to the farm fixture but the parameter, so all that differs between cases is in the
// table.
class OpenWindowTest : public FarmTest, public testing::WithParamInterface<Window>
{
};

} // namespace

// Confirming too late must be answered and must not take anything from the player. A window that
// closes by itself when its time is up is accepted as well.
TEST_P(OpenWindowTest, ConfirmingWhatHasEndedIsAnsweredAndCostsNothing)
{
    const Window& window = GetParam();
    // Farm, events and provider are set before enterFarm(), so that the farm is entered with them.
    phone.setFirstFarm(window.farm);
    phone.setEvents(window.events);
    phone.provider = "Google"; // a guest is offered no packages
    enterFarm();
    play(window.open);
    // Taken before the check below, so a case that no longer reaches its window still leaves a
    // picture of where it got to.
    picture(std::string("open-") + window.name);
    // The tap further down is skipped when the button is missing. Without this check, a script
    // that never opens its window would therefore pass without having tested anything.
    ASSERT_TRUE(shows(window.confirm)) << "the case has lost its window";
    // Becomes a script command such as "clock +700". The jump stands in for the waiting, so a case
    // of 90 days takes no longer than one of minutes.
    play("clock +" + std::to_string(window.seconds));
    if (shows(window.confirm)) // else it has closed by itself
        tap(window.confirm);
    // Leaves time for an answer to the tap to arrive and be shown before the outcome is judged.
    wait(3);
    judge();
}

// One test per row. The name is turned into a std::string because the generator has to return one.
INSTANTIATE_TEST_SUITE_P(ThatOutlasts, OpenWindowTest, testing::ValuesIn(kWindows),
                         [](const auto& test) { return std::string(test.param.name); });
