// What a player does with his rods and accessories at a fishing spot, with the game server beside it.
#include "Comm/Comm.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriShadow.h"
#include "Tsuri/Gear/TsuriToolBoxPopup.h"
#include "host/Angler.h"
#include "host/Judge.h"
#include "host/Monkey.h"
#include "tests/FarmTest.h"
#include "tests/changeSample.h"

namespace {

constexpr int kBrook = 11;
constexpr int kMinnow = 1101;
constexpr int kBoss = 1109;
// An instance_id like kRod, not a rod_id: goFishing gives this rod the rod_id 10004.
constexpr int kRodOfLevelOne = 2;
constexpr int kRod = 3; ///< worn by 12 uses, for 5 coins each

// Accessories
constexpr int kFloat = 1; ///< in its first slot, worn by 5 uses, for 2 coins each
constexpr int kNet = 3;   ///< worn by 3 uses of 30, and sold for 4 coins each
constexpr int kGlove = 4; ///< on another rod, worn by 1 use of 40

// SetUp only names the farm. Each test calls goFishing itself, because the coins and gems it
// starts with differ, and then works on known gear whose wear the constants above describe.
class FishingGearTest : public FarmTest
{
protected:
    void SetUp() override { phone.setFirstFarm("grown"); }

    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }
    static int held(CURRENCY_TYPE currency) { return gear().getCurrency(currency); }
    static int wearOfRod() { return gear().getRodByInstanceId(kRod)->spend_durability; }
    // Accessories are found by client_action_id, the number that kFloat, kNet and kGlove hold;
    // accessory_id names the kind instead.
    static TsuriAccessoryRef accessory(int id) { return gear().getAccessoryByClientActionId(id); }

    void goFishing(int fishCoins = 100, int gems = 50)
    {
        enterFarm();
        // Changes the server's copy of the player. The running game has already loaded the old
        // one, so the restart below is what brings this gear and money into it.
        changePlayer([=](Json::Value& player) {
            Json::Value& fisher = player["tsuri"];
            fisher["rods"] = parsed(R"([{"instance_id": 2, "rod_id": 10004, "level": 1},
                {"instance_id": 3, "rod_id": 11401, "level": 4, "exp": 7, "spend_durability": 12,
                 "is_equipped": true}])");
            fisher["accessories"] = parsed(R"([
                {"client_action_id": 1, "accessory_id": 101, "spend_durability": 5,
                 "equip_rod_instance_id": 3, "slot_no": 1},
                {"client_action_id": 2, "accessory_id": 103, "spend_durability": 20},
                {"client_action_id": 3, "accessory_id": 107, "spend_durability": 3},
                {"client_action_id": 4, "accessory_id": 109, "spend_durability": 1,
                 "equip_rod_instance_id": 2, "slot_no": 1}])");
            // One above the highest client_action_id given here, so a new number cannot meet one
            // in use.
            fisher["next_client_id"] = 5;
            Json::Value& wallet = player["currency"];
            wallet["fish_coin"] = fishCoins;
            // With no paid gems, the balance in CURRENCY_GEM is this figure alone.
            wallet["free_gem"] = gems;
            wallet["paid_gem"] = 0;
            wallet["tsuri_rod_repair_tool"] = 0;
            wallet["tsuri_accessory_repair_tool"] = 2;
        });
        restart();
        ASSERT_TRUE(host::sailTo(kBrook));
        settle();
    }
    static void openRod()
    {
        tap("btn_tsuri_tool");
        untilShown("repair_btn");
        wait(0.5);
    }
    static void tapAndWait(const std::string& name)
    {
        tap(name);
        wait(0.5);
    }
};

TEST_F(FishingGearTest, MoneyRepairsWhatIsWorn)
{
    goFishing();
    openRod();
    // 35 uses less the 12 spent leave 23.
    EXPECT_EQ(text("duration"), "23/35");
    EXPECT_EQ(text("lbl_acc_att"), "+2");
    picture("gear-rod");
    tapAndWait("repair_btn");
    // 12 uses at 5 coins each make 60, which leaves 40 of the 100 coins.
    EXPECT_EQ(text("price"), "60");
    picture("gear-repair");
    tapAndWait("use_money");
    tapAndWait("OK");
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 40);
    EXPECT_EQ(text("duration"), "35/35");
    tapAndWait("repair_btn");
    EXPECT_FALSE(shows("use_money")) << "there is nothing to repair";
    judge();
}

TEST_F(FishingGearTest, AToolIsBoughtAndUsedInOneGo)
{
    goFishing();
    openRod();
    tapAndWait("repair_btn");
    tapAndWait("use_tool");
    tapAndWait("buy_btn");
    tapAndWait("OK");
    // No tool is held at the start, so one is bought for gems and spent on the rod in the same go;
    // that is why the count of tools below is 0 again.
    EXPECT_EQ(held(CURRENCY_GEM), 50 - TsuriMgr::factors().exchangeRateGemPerRodRepairTool);
    EXPECT_EQ(held(CURRENCY_ROD_REPAIR_TOOL), 0);
    EXPECT_EQ(wearOfRod(), 0);
    judge();
}

TEST_F(FishingGearTest, WhoCannotPayIsToldAndKeepsWhatHeHas)
{
    // One coin less than the 60 that the repair costs, and too few gems for a tool.
    goFishing(59, 1);
    openRod();
    tapAndWait("repair_btn");
    tapAndWait("use_money");
    EXPECT_EQ(text("currency_value"), "60");
    tapAndWait("OK");
    tapAndWait("repair_btn");
    tapAndWait("use_tool");
    tapAndWait("buy_btn");
    EXPECT_FALSE(shows("use_tool"));
    EXPECT_FALSE(shows("buy_btn"));
    picture("gear-no-gems");
    EXPECT_EQ(held(CURRENCY_GEM), 1);
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 59);
    EXPECT_EQ(wearOfRod(), 12);
    judge();
}

TEST_F(FishingGearTest, ARefusedRepairIsTakenBack)
{
    goFishing();
    openRod();
    tapAndWait("repair_btn");
    // The expected fault and the refusal have to be in place before the tap that sends the repair.
    expectFault("processTsuriRodRepair failed");
    play("refuse tsuri_rod_repair");
    tapAndWait("use_money");
    settle();
    wait(1);
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 100);
    EXPECT_EQ(wearOfRod(), 12);
    EXPECT_EQ(text("duration"), "23/35") << "the rod is still open";
    judge();
}

TEST_F(FishingGearTest, ARepairIsPaidOnceWhateverBecomesOfItsReply)
{
    goFishing();
    openRod();
    tapAndWait("repair_btn");
    play("clock +86400");
    server().spoilNext({.dropped = true, .action = "tsuri_rod_repair"});
    tap("use_money");
    settle();
    // 100 - 60 = 40 on the server: the lost reply may lead to a second request, but not to a
    // second payment.
    EXPECT_EQ(player()["currency"]["fish_coin"], 40);
    EXPECT_EQ(wearOfRod(), 0);
    judge();
}

TEST_F(FishingGearTest, WhoLeavesAtOnceHasPaidForWhatIsRepaired)
{
    goFishing();
    openRod();
    tapAndWait("repair_btn");
    tap("use_money");
    enterFarm(); // the game has ended before any reply
    const Json::Value now = player();
    // Here rods[1] is kRod, the second in goFishing's list. Paid and repaired must both be true or
    // both be false; the test leaves open which.
    EXPECT_EQ(now["currency"]["fish_coin"].asInt() == 40, now["tsuri"]["rods"][1]["spend_durability"] == 0);
    judge();
}

TEST_F(FishingGearTest, AnAnswerThatComesLateBringsBackNoWear)
{
    goFishing();
    openRod();
    tapAndWait("repair_btn");
    server().spoilNext({.heldSeconds = 5, .action = "user_tsuri_get"});
    // This question goes out before the repair, so its held answer still tells of 12 uses. When it
    // arrives after the tap, it must not undo the repair.
    Comm::instance()->getUserTsuri();
    until("the answer is on its way", [this] { return server().isHoldingReply(); });
    tap("use_money");
    settle();
    EXPECT_EQ(wearOfRod(), 0);
    EXPECT_EQ(held(CURRENCY_FISH_COIN), 40);
    judge();
}

TEST_F(FishingGearTest, AnAccessoryGoesFromRodToRod)
{
    goFishing();
    openRod();
    tapAndWait("item2");
    picture("gear-accessories");
    // The accessories are tapped by the uses they have left: 40 less 1.
    tapAndWait("39"); // the glove
    tapAndWait("btn_equip");
    EXPECT_EQ(accessory(kGlove)->equip_rod_instance_id, kRodOfLevelOne) << "he is asked first";
    tapAndWait("yes");
    EXPECT_EQ(accessory(kGlove)->equip_rod_instance_id, kRod);
    // 15 percent of 34 is 5.1, counted as 5; with the float's 2 that makes 7.
    EXPECT_EQ(text("lbl_acc_att"), "+7") << "2, and 15 percent of 34";
    tapAndWait("item1");
    picture("gear-accessory");
    tapAndWait("btn_repair");
    tapAndWait("use_tool");
    tapAndWait("OK");
    EXPECT_EQ(held(CURRENCY_ACCESSORY_REPAIR_TOOL), 1);
    // The float had 15 of its 20 uses left, and one of the two tools fills it up.
    EXPECT_EQ(text("lbl_durabilityFront"), "20");
    tapAndWait("btn_unequip");
    EXPECT_EQ(accessory(kFloat)->equip_rod_instance_id, 0);
    judge();
}

TEST_F(FishingGearTest, AccessoriesDoInTheFightWhatTheToolBoxTells)
{
    // For the boss the hit is 34 + 8 = 42, a quarter of 34 being 8.5 and cut to 8. The minnow
    // takes the bare 34, but has its speedDownRate at 0.1.
    const struct
    {
        int fish;
        const char* hit;
        float slowedBy;
    } cases[] = {{kBoss, "-42", 0}, {kMinnow, "-34", 0.1f}};
    for (const auto& [fish, hit, slowedBy] : cases) {
        goFishing();
        changePlayer([fish](Json::Value& player) {
            // The list of bites decides which fish comes, so the case is not left to chance.
            player["tsuri"]["bites"] = parsed("[" + std::to_string(fish) + "]");
            player["tsuri"]["accessories"] = parsed(R"([
                {"client_action_id": 1, "accessory_id": 104, "equip_rod_instance_id": 3, "slot_no": 1},
                {"client_action_id": 2, "accessory_id": 103, "equip_rod_instance_id": 3, "slot_no": 2}])");
        });
        Comm::instance()->getUserTsuri();
        settle();
        openRod();
        EXPECT_EQ(text("attack") + text("lbl_acc_att"), "34+8") << "a quarter more, for a boss";
        EXPECT_EQ(text("critical"), "68") << "twice as much, at every level";
        shown<TsuriToolBoxPopup>()->close();
        tap("btn_tsuri_start");
        until("the fight", host::isFighting);
        const auto& swimmer = *static_cast<TsuriShadow*>(node("fish"));
        // In the critical area the hit would be another one, 68 without the boss's share, so the
        // tap waits for the ring around it.
        until("it swims in the outer ring", [&swimmer] {
            const Point at = swimmer.shown().at;
            return fightRules::kHitArea.isContain(at) && !fightRules::kCriticalArea.isContain(at);
        });
        EXPECT_FLOAT_EQ(swimmer.speedDownRate, slowedBy);
        const float gauge = node("gauge_hp")->size().width;
        host::playing::tap({100, 100});
        EXPECT_LT(node("gauge_hp")->size().width, gauge);
        EXPECT_TRUE(shows(hit)) << hit;
    }
}

TEST_F(FishingGearTest, AWornOutAccessoryIsRepairedBeforeItIsUsed)
{
    goFishing();
    openRod();
    tapAndWait("item2");
    // All 20 of its uses are spent, hence the 0.
    tapAndWait("0"); // the bell
    tapAndWait("btn_equip");
    EXPECT_TRUE(shows("btn_equip"));
    // The float is still the rod's one accessory.
    EXPECT_EQ(gear().getRodByInstanceId(kRod)->accessories.size(), 1U);
    judge();
}

TEST_F(FishingGearTest, HeTakesAnotherRodInHand)
{
    goFishing();
    openRod();
    tapAndWait("exchange_btn");
    tapAndWait("Lv.1");
    picture("gear-other-rod");
    tapAndWait("equip_btn");
    EXPECT_EQ(gear().getSelectedRod()->instance_id, kRodOfLevelOne);
    judge();
}

TEST_F(FishingGearTest, ARodWithoutSlotsSendsHimToTheOthers)
{
    goFishing();
    changePlayer([](Json::Value& player) {
        // This kind of rod has no slots, so the float is taken off it as well, to keep the two
        // records in step.
        player["tsuri"]["rods"][1]["rod_id"] = 11101;
        player["tsuri"]["accessories"][0]["equip_rod_instance_id"] = 0;
    });
    Comm::instance()->getUserTsuri();
    settle();
    openRod();
    tapAndWait("exchange_btn");
    tapAndWait("btn_acc");
    // The net, with 30 - 3 = 27 uses left.
    tapAndWait("27");
    tapAndWait("btn_equip");
    tapAndWait("yes");
    EXPECT_TRUE(shows("Lv.1")) << "the tab of the rods";
}

TEST_F(FishingGearTest, AMonkeyKeepsHisGearWhateverGoesWrong)
{
    goFishing(5000, 5000);
    openRod();
    play("troubles 7 5");
    host::Monkey::Memory memory;
    host::Monkey monkey(5, &phone, memory);
    // The trail of moves goes into both messages, so a failure can be followed step by step.
    for (int moves = 0; moves < 150; ++moves)
        ASSERT_TRUE(monkey.move()) << monkey.trail();
    EXPECT_EQ(host::judge(phone), "") << monkey.trail();
}

TEST_F(FishingGearTest, TheToolBoxSellsAndLeadsToASlot)
{
    goFishing();
    openRod();
    tapAndWait("exchange_btn");
    tapAndWait("btn_acc");
    tapAndWait("27"); // the net
    picture("gear-sale");
    tapAndWait("btn_sell");
    // The price goes by the uses left, not by the 3 spent: 27 * 4 = 108 coins.
    EXPECT_EQ(text("currency_value"), std::to_string(27 * 4));
    picture("gear-sale-question");
    tapAndWait("yes");
    settle();
    EXPECT_FALSE(accessory(kNet));
    tapAndWait("OK");
    tapAndWait("15"); // the float
    tapAndWait("btn_unequip");
    tapAndWait("15");
    tapAndWait("btn_equip");
    picture("gear-slot-wanted");
    // In the tool box no slot is chosen, so the first tap on equip asks for one. After the slot is
    // chosen, the float has to be picked again before it can be put on.
    tapAndWait("item1");
    tapAndWait("15");
    tapAndWait("btn_equip");
    EXPECT_EQ(accessory(kFloat)->equip_rod_instance_id, kRod);
    judge();
}

/// The action is that for a tool, which stays.
TEST_F(FishingGearTest, WhereGemsAreThePriceTheyArePaid)
{
    // Changed before goFishing, so that the game starts with the new price.
    changeSample(phone, folder, "tsuri/rod_list.json", [](Json::Value& rods) {
        for (Json::Value& rod : rods)
            rod["repair_conf"] = parsed(R"({"type": "CURRENCY", "id": 1, "value": 1})");
    });
    goFishing();
    // goFishing leaves no tool; one is given here, so that a repair that spent it would be
    // noticed.
    changePlayer([](Json::Value& player) { player["currency"]["tsuri_rod_repair_tool"] = 1; });
    Comm::instance()->getUserTsuri();
    settle();
    openRod();
    tapAndWait("repair_btn");
    tapAndWait("use_money");
    tapAndWait("OK");
    // 12 uses at 1 gem each.
    EXPECT_EQ(held(CURRENCY_GEM), 50 - 12);
    EXPECT_EQ(held(CURRENCY_ROD_REPAIR_TOOL), 1);
    judge();
}

} // namespace
