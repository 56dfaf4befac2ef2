/*
 * Plays the storage screens of silo and barn in a running farm: stock, item balloons, expansion by
 * materials or gems, and the notice of a full store. Tests edit the player's record, restart so
 * that the game loads it, then tap as a player would and compare the screen with the wallet. A
 * second restart shows what the server has kept. The last two tests check a find and tutorial
 * progress that pass between game and server.
 */
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryExpandUI.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Inventory/InventoryGauge.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/InventoryUI.h"
#include "Inventory/ItemInfo.h"
#include "engine/View.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

#include <json/writer.h>

namespace {

// Adds ways to prepare a player's stock and to reach the expansion dialog.
class StorageScreensTest : public FarmTest
{
protected:
    /// The new player has 12 wheat, 8 corn and 4 carrots in a silo for 50.
    void enterWith(const std::map<std::string, int>& items, int siloGrade = 1, int gems = 150)
    {
        enterFarm();
        changePlayer([&](Json::Value& player) {
            // The record keys items by id as text, while tests name them by code. Items not named
            // here keep the new player's counts.
            for (const auto& [code, count] : items)
                player["items"][std::to_string(item(code)->id)] = count;
            player["store_grades"]["SILO"] = siloGrade;
            player["currency"]["free_gem"] = gems;
        });
        restart();
    }
    static Item* item(const std::string& code) { return DataMgr::instance()->getItem(code); }
    static InventoryMgr& wallet() { return *InventoryMgr::instance(); }
    static ItemList<InventoryIcon>& shelves() { return *shown<ItemList<InventoryIcon>>(); }
    static void openExpansion()
    {
        tap("object:silo");
        tap("btn_expand");
        untilShown("btn_expand_ok");
    }
    // Leaves the finger down until a script says release, so that a test can look at the balloon
    // meanwhile.
    void press(Point at) { play("press " + std::to_string(at.x) + " " + std::to_string(at.y)); }
};

TEST_F(StorageScreensTest, TheSiloShowsItsStockLargestFirst)
{
    // All three stocks of the new player are replaced, so the total is 14 + 6 + 5 = 25. Items with
    // a count of 0 get no shelf.
    enterWith({{"carrot", 5}, {"corn", 14}, {"wheat", 6}, {"tomato", 0}, {"rice", 0}});
    tap("object:silo");
    untilShown("table_layer");
    EXPECT_EQ(text("label_inventory_count"), "25 / 50");
    EXPECT_FLOAT_EQ(findTopmost(shown<InventoryUI>(), "gauge")->size().width, 72.5f);
    std::string counts;
    for (int i = 0; i < shelves().count(); ++i)
        counts += textOf(shelves().item(i), "count") + " ";
    EXPECT_EQ(counts, "14 6 5 ");
    EXPECT_EQ(shelves().item(0)->itemId(), item("corn")->id);
}

TEST_F(StorageScreensTest, ABalloonStaysOnTheScreenWhileTheFingerRests)
{
    enterFarm();
    play("tap object:barn\n until table_layer 5\n wait 0.5");
    for (int i = 0; i < 6; ++i) {
        const Rect image = shelves().item(i)->imageArea();
        press(image.center());
        play("wait 0.3");
        const ItemInfo* balloon = shown<ItemInfo>();
        ASSERT_TRUE(balloon) << i;
        // The balloon's position is its middle, so half the board's width lies on each side. It
        // must fit the screen and stand wholly left or right of the icon.
        const float x = balloon->position().x, half = balloon->boardSize().width / 2;
        EXPECT_TRUE(x - half >= 0 && x + half <= View::designSize().width) << i;
        EXPECT_TRUE(x + half < image.minX() || x - half > image.maxX()) << i;
        play("release\n wait 0.5");
        EXPECT_FALSE(shown<ItemInfo>());
    }

    const Point first = shelves().item(0)->imageArea().center();
    press(first);
    play("move " + std::to_string(first.x) + " " + std::to_string(first.y - 60) + " 0.3");
    EXPECT_FALSE(shown<ItemInfo>()) << "the shelves scroll";
    play("release");
}

TEST_F(StorageScreensTest, MaterialsExpandTheSiloForGood)
{
    enterWith({{"plank", 2}, {"nail", 1}, {"paint", 1}});
    openExpansion();
    EXPECT_EQ(text("label_from_count") + ">" + text("label_to_count"), "50>75");
    const int stored = wallet().getSiloCount();
    // Puts a gauge on the stage before expanding, so that the check below can see an open gauge
    // take over the new limit of 75.
    Stage::g_stage->showInventoryGauge(*item("wheat"), stored - 1, stored, 0, false);
    tap("btn_expand_ok");
    untilShown("comment2");
    EXPECT_EQ(textOf(Stage::g_stage->firstChild<InventoryGauge>(), "count"),
              std::to_string(stored) + " / 75");
    untilGone("btn_expand_ok");
    EXPECT_EQ(wallet().getSiloMaxCount(), 75);
    // Until here the game's own count may have answered; after the restart the new size and the
    // spent plank come from the server, with the 150 gems untouched.
    restart();
    EXPECT_EQ(wallet().getSiloMaxCount(), 75);
    EXPECT_EQ(wallet().getCount("plank"), 1);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_GEM), 150);
}

TEST_F(StorageScreensTest, GemsBuyExactlyWhatIsMissing)
{
    // Exactly the 12 gems that the missing materials cost. Planks suffice with 5 of 2, nails do
    // not with 1 of 2.
    enterWith({{"plank", 5}, {"nail", 1}}, 2, 12);
    openExpansion();
    EXPECT_EQ(text("label_item1") + "," + text("label_item2") + "," + text("count_gem"), "5 / 2,1 / 2,12");
    EXPECT_TRUE(shows("sprite_check_1") && !shows("sprite_check_2"));
    EXPECT_FALSE(dynamic_cast<JellButton&>(*node("btn_expand_ok")).isEnabled());
    // A tap on the disabled button must change nothing, which the limit of 75 confirms, while its
    // neighbour icon still explains itself.
    play("tap btn_expand_ok\n wait 0.5\n press icon_item3\n wait 0.3");
    EXPECT_TRUE(shown<ItemInfo>());
    play("release");
    EXPECT_EQ(wallet().getSiloMaxCount(), 75);

    tap("btn_expand_cost");
    untilShown("comment2");
    // The first round sees what the game booked by itself, the second what the server saved. 3
    // planks are left of 5 and no nail, so the sum is 3 * 10 + 0 = 30.
    for (const char* when : {"at once", "on the server"}) {
        EXPECT_EQ(wallet().getSiloMaxCount(), 100) << when;
        EXPECT_EQ(wallet().getCurrency(CURRENCY_GEM), 0) << when;
        EXPECT_EQ(wallet().getCount("plank") * 10 + wallet().getCount("nail"), 30) << when;
        restart();
    }
}

TEST_F(StorageScreensTest, NothingIsSoldWithoutEnoughGemsOrWithoutAPrice)
{
    enterWith({}, 1, 11);
    openExpansion();
    tap("btn_expand_cost");
    untilGone("btn_expand_cost");
    Stage::g_stage->closeAllUI();

    // With one material lacking a gem price no total can be worked out, so the purchase must stop
    // with a message instead of selling too cheaply.
    item("nail")->priceGem = 0;
    Stage::g_stage->openSiloExpandUI();
    tap("btn_expand_cost");
    untilShown("necessary dia calculation error.");
    EXPECT_EQ(wallet().getCurrency(CURRENCY_GEM), 11);
    EXPECT_EQ(wallet().getCount("plank"), 0);
    EXPECT_EQ(wallet().getSiloMaxCount(), 50);
}

TEST_F(StorageScreensTest, ARefusedExpansionEndsTheSession)
{
    enterFarm();
    // Sent straight through Comm, past the dialog and its checks, so that the server has to
    // refuse.
    Comm::instance()->inventoryExpand("SILO", 2);
    until("the refusal", [] { return story().find("InventoryExpand failure.") != std::string::npos; });
}

TEST_F(StorageScreensTest, AFullSiloTellsSoOnceAndLeadsToItsExpansion)
{
    // 38 wheat with the new player's 8 corn and 4 carrots fill all 50 places.
    enterWith({{"wheat", 38}});
    for (int time = 0; time < 2; ++time) {
        EXPECT_FALSE(wallet().checkInventory(item("wheat"), true));
        // The second item must not stack another notice: one tap below has to clear the screen. In
        // the next round the notice may come again, since the first was closed.
        EXPECT_FALSE(wallet().checkInventory(item("corn"), true));
        EXPECT_EQ(text("title"), "Your Silo is full");
        tap(time == 0 ? "close" : "btn_expand");
        until("the notice has gone", [] { return !shown<InventoryFullNoticeUI>(); });
    }
    EXPECT_EQ(text("label_to_count"), "75");

    Stage::g_stage->closeAllUI();
    InventoryFullNoticeUI::showOnStage(Item::BARN);
    restart();
    InventoryFullNoticeUI::showOnStage(Item::BARN);
    EXPECT_EQ(text("title"), "Your Barn is full") << "the last one went with its stage";
}

TEST_F(StorageScreensTest, TheLastGradeOffersNoMore)
{
    enterFarm();
    // Raises the grade in the game alone, step by step, until no further expansion is found.
    while (const InventoryExpand* next = DataMgr::instance()->getInventoryUnlockItems(Item::SILO))
        wallet().setInventory("SILO", next->grade, wallet().getSiloCount());
    // Looks the button up at each call, since the notice and the silo screen each have their own.
    const auto canExpand = [] { return dynamic_cast<JellButton&>(*node("btn_expand")).isEnabled(); };

    InventoryFullNoticeUI::showOnStage(Item::SILO);
    EXPECT_TRUE(text("message").starts_with("It is as large"));
    EXPECT_FALSE(canExpand());
    wait(1);
    picture("storage-full");
    tap("close");
    untilGone("message");
    Stage::g_stage->openSiloUI();
    EXPECT_FALSE(canExpand());
    Stage::g_stage->openSiloExpandUI();
    // At the last grade even a direct call opens no dialog.
    EXPECT_FALSE(shown<InventoryExpandUI>());
}

TEST_F(StorageScreensTest, APromisedFindIsKnownAfterTheLogin)
{
    enterFarm();
    changePlayer([](Json::Value& player) {
        // A find the server has recorded but the player has not collected; the login must hand it
        // to the wallet.
        player["finds"]["#7"] = server::record({{"server_action_id", 7}, {"item_id", item("nail")->id}});
    });
    restart();
    const auto find = wallet().getCollectionItem();
    ASSERT_TRUE(find);
    EXPECT_EQ(find->itemId, item("nail")->id);
    EXPECT_EQ(item("nail")->makeCount, find->count) << "its flight shows the item's own count";
}

TEST_F(StorageScreensTest, TutorialProgressTravelsAsText)
{
    enterFarm();
    const Json::Value before = player()["tutorials"];
    // Empty text is refused for state and step alike, and SHOP must stay as it was on the server.
    EXPECT_FALSE(Comm::instance()->tutorialStateSet("SHOP", "") ||
                 Comm::instance()->tutorialStepSet("SHOP", ""));
    EXPECT_TRUE(Comm::instance()->tutorialStateSet("STAGE", "10") &&
                Comm::instance()->tutorialStepSet("STAGE", "1"));
    // Lets the requests finish before the server's record is read.
    settle();
    const Json::Value saved = player()["tutorials"];
    EXPECT_EQ(saved["SHOP"], before["SHOP"]);
    EXPECT_EQ(saved["STAGE"], server::record({{"state", "10"}, {"step", "1"}}));
}

} // namespace
