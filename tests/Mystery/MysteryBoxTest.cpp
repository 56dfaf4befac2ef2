// The box that turns up on a farm: what it costs, what it gives, and that it is opened once.
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Mystery/MysteryBoxOpenUI.h"
#include "Mystery/MysteryBoxShowUI.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

#include <algorithm>

namespace {

constexpr int kNail = 100131;

class MysteryBoxTest : public FarmTest
{
protected:
    void enterWithBox(const char* box)
    {
        enterFarm();
        // Replaces the whole box in the player's data; the restart after it makes the game load
        // it.
        changePlayer([box](Json::Value& player) { player["mystery_box"] = parsed(box); });
        restart();
        look();
    }
    void look() { play("look object:mystery_box\n wait 0.5"); }
    static int gems() { return InventoryMgr::instance()->getCurrency(CURRENCY_GEM); }
    // Adds the difference to the present balance, so the balance ends at amount whether that is
    // more or less than before.
    static void hold(int amount) { InventoryMgr::instance()->addCurrency(CURRENCY_GEM, amount - gems()); }
    static int nails() { return InventoryMgr::instance()->getCount(kNail); }
    long opened() { return settle(), std::ranges::count(server().actions(), "mystery_box_open"); }
};

// Counts the nails twice, with the prizes on show and after they are closed, to see that closing
// them books nothing a second time.
TEST_F(MysteryBoxTest, AFreeOneOpensAtATouchAndGivesAllOnce)
{
    enterWithBox(R"({"server_action_id": 900000000001, "is_lock": false, "reward_list": [
        {"type": "ITEM", "id": 100131, "value": 2}, {"type": "CURRENCY", "id": 2, "value": 160}]})");
    picture("box-on-farm");
    EXPECT_FALSE(shows("node_pay"));
    const int before = nails();
    play("tap object:mystery_box\n until tap_hint 10\n wait 0.5");
    picture("box-prizes");
    EXPECT_EQ(nails(), before + 2) << "booked with the reply, not by the tap";
    // The value of the second reward, the currency one.
    EXPECT_EQ(text("count"), "+160");
    play("tap tap_hint\n wait 2");
    EXPECT_EQ(opened(), 1);
    EXPECT_EQ(nails(), before + 2);
    EXPECT_FALSE(shows("object:mystery_box"));
    judge();
}

// The box may be closed and opened again, and a player who is short of gems keeps both his gems
// and the box.
TEST_F(MysteryBoxTest, ALockedOneAsksForGemsAndCanWait)
{
    enterWithBox(R"({"server_action_id": 900000000001, "is_lock": true, "reward_list": [
        {"type": "ITEM", "id": 100131, "value": 4}]})");
    picture("locked-box-on-farm");
    EXPECT_TRUE(shows("node_pay")) << "he sees it before he touches it";
    const int had = gems();
    play("tap object:mystery_box\n until btn_open 3\n wait 0.5");
    picture("box-locked");
    play("tap close_box\n wait 0.5\n tap object:mystery_box\n until btn_open 3\n wait 0.5");
    // Read from the screen, so the test holds at whatever price the data sets.
    const int price = std::stoi(text("count_gem"));
    // One gem short is the nearest case that must fail: no request goes out and no gem is taken.
    hold(price - 1);
    play("tap btn_open\n wait 1");
    EXPECT_EQ(opened(), 0);
    EXPECT_EQ(gems(), price - 1);
    // Undoes the change made for the test before the game is restarted, so that the real purchase
    // starts from the old balance.
    hold(had);
    restart();
    look();
    play("tap object:mystery_box\n until btn_open 3\n wait 0.5\n tap btn_open\n until tap_hint 10");
    // The prize is an item, so the price alone changes the gems.
    EXPECT_EQ(gems(), had - price);
    play("tap tap_hint\n wait 2");
    judge();
}

} // namespace
