// Alma's pot: how five things come together, and what the draw gives.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/GachaItemMixUI.h"
#include "server/Events.h"
#include "server/Gacha.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

// enter() writes the four counts into the event's state on the server and restarts, so the game
// reads them at login. It then taps the guest and opens the pot, and each test starts from there.
class ItemMixTest : public FarmTest
{
protected:
    /// With so many things of each kind, before the pot.
    void enter(int fromTrains, int a, int b, int fromVisitors)
    {
        phone.setFirstFarm("grown");
        phone.setEvents("GACHA_ITEM_MIX@0..86400");
        enterFarm();
        server().use([&](server::World& world) {
            const server::Player player = world.player(EnvMgr::instance()->userId);
            // eventState() gives a reference, so the assignments below change the server's state
            // in place.
            Json::Value& state = eventState(player, server::Calendar(world).running("GACHA_ITEM_MIX").at(0));
            state["EVENT_MIX_GACHA_ORDER_MASS"] = fromTrains;
            state["EVENT_MIX_GACHA_ORDER_A"] = a;
            state["EVENT_MIX_GACHA_ORDER_B"] = b;
            state["EVENT_MIX_GACHA_ORDER_NPC"] = fromVisitors;
        });
        restart();
        play("look guest:alma\n wait 1\n picture mix-farm.png\n tap guest:alma\n until auto_btn 3\n picture "
             "mix-scene.png");
        play("tap auto_btn\n until btn_list 15\n wait 0.5");
    }
    static int held(int kind) { return GachaItemMixEventMgr::instance()->getItem(kind); }
    // Settles first, so that requests still under way are counted as well.
    long sent(const char* action) { return settle(), std::ranges::count(server().actions(), action); }
    static void lay(std::initializer_list<int> kinds)
    {
        // One tap lays one thing, so a kind is repeated in the list as often as it is to go in.
        for (const int kind : kinds)
            tap("btn_item" + std::to_string(kind));
        wait(0.8);
    }
    static bool isEnabled(const std::string& button)
    {
        return static_cast<ImageButton*>(node(button))->isEnabled();
    }
    /// The kinds of which one more may go into the pot.
    static std::string welcome()
    {
        // Reads which of the four buttons are enabled: "134" means that kind 2 is refused at the
        // moment.
        std::string kinds;
        for (const char kind : {'1', '2', '3', '4'})
            if (isEnabled(std::string("btn_item") + kind))
                kinds += kind;
        return kinds;
    }
};

// Starts with one, four, three and two things of kinds 1 to 4, and fills the pot step by step to
// see which kinds stay open.
TEST_F(ItemMixTest, OnlyWhatCanBecomeADrawGoesIntoThePot)
{
    enter(1, 4, 3, 2);
    picture("mix-empty");
    EXPECT_EQ(welcome(), "1234");
    // Three of a kind is the limit. The fourth 2 is still held, so the refusal below comes from
    // the rule and not from an empty stock.
    lay({2, 2, 2});
    EXPECT_EQ(welcome(), "134");
    tap("btn_item2");
    EXPECT_TRUE(shows(STR::get("GACHA_MIX_COOKIE_MAX")));
    picture("mix-full-of-one");
    // The pot holds 2, 2, 2, 4 and has one place left. Another 4 is refused although one is still
    // held; the last thing has to be a 1 or a 3.
    lay({4});
    EXPECT_EQ(welcome(), "13");
    // Four held less three in the pot. The label counts what is left to lay, while held() stays at
    // four.
    EXPECT_EQ(text("item2_number"), "x1");
    EXPECT_FALSE(isEnabled("btn_pick"));
    lay({3});
    EXPECT_EQ(welcome(), "");
    EXPECT_TRUE(isEnabled("btn_pick"));

    // A tap on a filled slot takes its thing out again: a 2 goes back, and x1 becomes x2.
    tap("slot1");
    wait(0.5);
    EXPECT_EQ(text("item2_number"), "x2");
    EXPECT_EQ(welcome(), "1234");
    // With a 1 in the full pot, btn_super_pick takes the place of btn_pick.
    lay({1});
    EXPECT_FALSE(shows("btn_pick"));
    EXPECT_TRUE(isEnabled("btn_super_pick"));
    picture("mix-special");

    tap("btn_reset");
    wait(0.5);
    // The second 1 and the third 4 are tapped with none left, and do nothing; both labels stop at
    // x0.
    lay({1, 1, 4, 4, 4}); // he has one and two
    EXPECT_EQ(text("item1_number") + text("item4_number"), "x0x0");
    EXPECT_EQ(held(2), 4) << "until the draw, all is his";
}

TEST_F(ItemMixTest, ThePotClosesWithItsEventAndTakesNothing)
{
    enter(0, 2, 2, 2);
    play("tap btn_tip\n until desc_1 2\n wait 0.5\n picture mix-help.png\n tap close_tip\n wait 0.5");
    play(
        "tap btn_list\n until table_layer 2\n wait 0.5\n picture mix-prizes.png\n tap close_list\n wait 0.5");
    lay({2, 2, 3, 3, 4});
    // The event was set to run for 86400 seconds, so this jump passes its end while a full pot is
    // open and not yet drawn.
    play("clock +86400\n until-not btn_list 3\n tap ok\n settle");
    EXPECT_FALSE(shows("guest:alma"));
    EXPECT_EQ(sent("gacha_item_mix_pick"), 0);
}

TEST_F(ItemMixTest, ThingsThatAreGoneByNowAreNotMixed)
{
    enter(0, 2, 2, 2);
    lay({2, 2, 3, 3, 4});
    // Leaves one of kind 3 while two lie in the pot. The tap on btn_pick then sends nothing and
    // the button goes off.
    GachaItemMixEventMgr::instance()->usingItems({{3, 1}}); // the server has counted fewer
    tap("btn_pick");
    EXPECT_EQ(sent("gacha_item_mix_pick"), 0);
    EXPECT_FALSE(isEnabled("btn_pick"));
    EXPECT_EQ(text("item3_number"), "x0");
}

TEST_F(ItemMixTest, ADrawTakesFiveThingsAndLeadsBackToThePot)
{
    enter(1, 3, 3, 3);
    lay({2, 3, 4, 2, 3});
    play("tap btn_pick\n wait 0.6\n picture mix-draw.png\n until prize_close 5\n wait 0.6\n picture "
         "mix-prize.png");
    settle();
    EXPECT_EQ(sent("gacha_item_mix_pick"), 1);
    // The pot took two 2s, two 3s and one 4, so 1, 3, 3, 3 becomes 1, 1, 1, 2.
    EXPECT_EQ(std::tuple(held(1), held(2), held(3), held(4)), std::tuple(1, 1, 1, 2));
    play("tap prize_close\n until btn_list 3\n wait 0.5");
    EXPECT_EQ(text("item4_number"), "x2");

    // These five are all that the first draw left, and the 1 among them makes it the special draw.
    lay({1, 2, 3, 4, 4});
    play("tap btn_super_pick\n wait 0.5\n tap 20 20\n until prize_close 1"); // a touch skips the show
    // The event ends while the prize is still shown. Closing the prize must then not lead back to
    // the pot.
    play("clock +86400\n wait 1\n tap prize_close\n wait 1");
    EXPECT_FALSE(shows("btn_list")) << "the event is over";
    judge();
}

TEST_F(ItemMixTest, ARefusedDrawGivesTheThingsBack)
{
    enter(0, 2, 2, 2);
    server().refuseNext("gacha_item_mix_pick", 90004);
    lay({2, 3, 4, 2, 3});
    play("tap btn_pick\n until ok 3");
    EXPECT_EQ(text("text"), STR::getError(90004).description);
    // The refused pot held two 2s, two 3s and one 4; all are back, so each count is two again.
    EXPECT_EQ(std::tuple(held(2), held(3), held(4)), std::tuple(2, 2, 2));
    play("tap ok\n wait 0.5\n tap guest:alma\n until btn_list 3");
    judge();
}

TEST_F(ItemMixTest, AResidentFromThePotPresentsHimself)
{
    enter(1, 2, 2, 2);
    lay({1, 2, 2, 3, 4});
    // Looks for a seed whose first draw gives a resident, so that the draw below is sure to give
    // one. The row read here must be the one that the special draw uses, or the seed proves
    // nothing.
    server().use([](server::World& world) {
        const Json::Value& gacha = world.data().row("base/gacha_list", "gacha_id", 22);
        for (std::uint32_t luck = 0;; ++luck) {
            world.seed(luck);
            // The trial draw has used up random numbers, so the same seed is set again for the
            // real draw to repeat it. If the row could give no resident, the loop would not end.
            if (server::drawFrom(world, gacha).type == "RESIDENT")
                return world.seed(luck);
        }
    });
    play("tap btn_super_pick\n until resident_name 8\n until prize_close 5\n wait 0.6\n picture "
         "mix-resident.png");
    EXPECT_EQ(text("resident_name"), "Nils");
    play("tap prize_close\n until btn_list 3\n wait 0.5\n tap close_pot");
    judge();
}

} // namespace
