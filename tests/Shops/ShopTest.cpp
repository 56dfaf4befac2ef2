// The object shop on the farm: what its cards show, what a tap leads to, and the marks on what is new.
#include "Shops/Shop.h"

#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Shops/ShopBuyPopup.h"
#include "Shops/ShopTableLayer.h"
#include "Tutorial/TutorialMgr.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"
#include "tests/Growing/Acre.h"

#include <algorithm>

namespace {

// Each test calls enter first, as there is no SetUp here. The helpers build on one another: card
// opens the shop at an object and finds its card, offer reads that card, and buy taps it and then
// the button in the popup. All of them go to the running game's singletons, so a change made
// through one, such as a new price or stock, is there when the next card is opened.
class ShopTest : public FarmTest
{
protected:
    // The farm is chosen before it is entered. Tests that need more on the map or in store ask for
    // "grown".
    void enter(const std::string& farm = "settled")
    {
        phone.setFirstFarm(farm);
        enterFarm();
    }

    static Stage* stage() { return Stage::g_stage; }
    static InventoryMgr* wallet() { return InventoryMgr::instance(); }
    static Object* kind(const std::string& code) { return DataMgr::instance()->getObject(code); }
    static const std::vector<Object*>& list() { return DataMgr::instance()->m_shopList; }
    // An object that is not listed gives the size of the list, one past its end, and not -1.
    static int indexOf(const std::string& code)
    {
        return static_cast<int>(std::ranges::find(list(), kind(code)) - list().begin());
    }
    // The count is a difference and not a new total, and it changes what is in store, not what
    // stands on the map.
    static void store(const std::string& code, int count)
    {
        wallet()->adjustObjectCount(kind(code)->id, {.mappable = count});
    }

    /// Null while it is out of view.
    static ShopTableItem* cardAt(int index)
    {
        return shown<ShopTableView>()->item(index);
    }
    /// Opens the shop there.
    static ShopTableItem* card(const std::string& code)
    {
        stage()->openShopObject(kind(code)->id);
        wait(0.3);
        // The shop stays closed for an object that is not listed, so isOpen is asked before any
        // card is looked for. Without that, the index would lie past the list's end.
        ShopTableItem* found = stage()->shop()->isOpen() ? cardAt(indexOf(code)) : nullptr;
        // Throwing ends the test with the object's code in the message, where a null card would
        // fail later and say nothing about which object it was.
        if (!found)
            throw std::runtime_error(code + " is not in the shop");
        return found;
    }
    /// All that its tag says.
    static std::string offer(const std::string& code)
    {
        // Hidden labels are left out and the others joined with one space, in the order of the
        // names below. A card with two prices, 7 and 2, gives "7 2"; one with three in stock gives
        // "x3".
        ShopTableItem* item = card(code);
        std::string words;
        for (const char* name :
             {"price_1", "price_2", "price_3", "price_4", "stock_count", "unlock_level", "sold_out"})
            if (isShown(item, name))
                words += (words.empty() ? "" : " ") + textOf(item, name);
        return words;
    }
    // Whether a popup follows is left to the caller, since some tests tap cards that must not
    // answer.
    static void tapCard(const Node* item)
    {
        Input::tap(middleOf(item));
        wait(0.4);
    }
    // Ends after the buy button. What comes next depends on the object: it may be in the player's
    // hand, be waiting for a yes or ok, or stand on its tile already.
    static void buy(const std::string& code)
    {
        tapCard(card(code));
        tap("buy_btn");
        wait(0.5);
    }
    // Null when the focused layer is no map object, and also when it is one that is not being
    // moved.
    static MapObject* inHand()
    {
        auto* object = dynamic_cast<MapObject*>(stage()->focusedLayer());
        return object && object->inMovable() ? object : nullptr;
    }
    // The word "hidden" keeps a badge that is not shown apart from one that shows a number.
    static std::string badge() { return stage()->isShopNewMarkVisible() ? text("shop_btn") : "hidden"; }
    // Adds just the experience that is missing: if 100 were needed and 30 there, 70. The shop list
    // is rebuilt before the shop is refreshed, so that the refresh works on the list of the new
    // level.
    static void gainLevel()
    {
        wallet()->addExp(DataMgr::instance()->getNeedExp(wallet()->getLevel()) - wallet()->getExp());
        wallet()->checkLevelUp();
        DataMgr::instance()->setShopList();
        stage()->shop()->refreshOnLevelup();
    }
    static std::size_t unlockedAt(int level) { return DataMgr::instance()->getUnlockedObjects(level).size(); }
};

// --- Cards -------------------------------------------------------------------------------------------------

TEST_F(ShopTest, EachCardSaysWhatThePlayerCanDo)
{
    // Prices are written into the loaded objects, so the expected texts do not hang on the game's
    // price data. The scarecrow gets a rule that prices by count but no price, which has to read
    // as sold out.
    enter();
    store("deco_obj_bench", 3);
    kind("deco_obj_tulips")->makePrices = {payment::currency(CURRENCY_COIN, 7), payment::items(100001, 2)};
    kind("deco_obj_daisies")->makePrices = {payment::currency(CURRENCY_COIN, 30)};
    kind("deco_obj_scarecrow")->makePriceRule = Object::BY_COUNT; // and no price for any count

    EXPECT_EQ(offer("deco_obj_tulips"), "7 2");
    EXPECT_EQ(offer("deco_obj_daisies"), "30");
    EXPECT_EQ(offer("deco_obj_bench"), "x3");
    EXPECT_EQ(offer("deco_obj_scarecrow"), "Sold out");
    EXPECT_EQ(offer("bakery"), "Sold out");
    EXPECT_EQ(offer("pig_pen"), "Lv." + std::to_string(kind("pig_pen")->unlocks.front().level));

    // One of these is sold out and the other locked by level; a tap on either must lead to no
    // popup.
    for (const char* code : {"bakery", "pig_pen"}) {
        tapCard(card(code));
        EXPECT_FALSE(shown<ShopBuyPopup>()) << code;
    }
}

// Two of the front are put in store, yet both the card and the popup must offer one.
TEST_F(ShopTest, OnlyOneFrontIsOnTheHouseAndOneInStore)
{
    enter("grown");
    store("house_pink", 2);
    EXPECT_EQ(offer("house"), "Sold out");
    EXPECT_EQ(offer("house_pink"), "x1");
    tapCard(card("house_pink"));
    EXPECT_EQ(text("price"), "x1");
}

TEST_F(ShopTest, RowsThatAreUsedAgainShowOnlyTheirOwnAndEachCategoryBeginsWithItsSign)
{
    enter("grown");
    stage()->openShop();
    std::vector<std::string> signs;
    // Goes through the list row by row. The inner loop reads a full row each time, so the list's
    // length has to be a multiple of kItems; entries with id 0 fill the gaps, and their cards must
    // be invisible.
    for (int first = 0; first < std::ssize(list()); first += ShopTableCell::kItems) {
        // A card out of view is null, so its row is brought to the top, and given a frame, before
        // it is read.
        shown<ShopTableLayer>()->setCellPositionOnTop(first / ShopTableCell::kItems);
        Engine::frame();
        for (int index = first; index < first + ShopTableCell::kItems; ++index) {
            const int id = list()[static_cast<std::size_t>(index)]->id;
            ASSERT_EQ(cardAt(index)->getObjectId(), id);
            EXPECT_EQ(cardAt(index)->isVisible(), id != 0);
        }
        // The sign belongs to the row, which is the parent of its cards. A row that shows one adds
        // the type of its first card, so a sign left over from a row's earlier use would put an
        // extra entry into the list.
        if (isShown(cardAt(first)->parent(), "category_icon"))
            signs.push_back(cardAt(first)->getObject()->type);
    }
    EXPECT_EQ(signs, (std::vector<std::string>{"HOUSE_EXTERIOR", "FIELD", "ANIMAL", "BUILDING", "TREE",
                                               "SIGN_DECORATION", "DECORATION"}));
}

TEST_F(ShopTest, NoRowIsReadPastTheEndOfAListThatHasShrunk)
{
    enter();
    stage()->openShop();
    // The list is cut to one row while the shop is open. After the refresh the second row still
    // has its card, since it is asked below, but that card must not be shown.
    DataMgr::instance()->m_shopList.resize(ShopTableCell::kItems);
    shown<ShopTableView>()->refresh();
    EXPECT_TRUE(cardAt(0)->isShown());
    EXPECT_FALSE(cardAt(ShopTableCell::kItems)->isShown());
}

// --- Opening, tapping, closing -----------------------------------------------------------------------------

TEST_F(ShopTest, ADragScrollsATapAsksAndThePlaceOutlastsAClosing)
{
    enter("grown");
    tap("shop_btn");
    wait(0.5);
    EXPECT_EQ(MoneyHUD::screenMode, MoneyHUD::OBJECT_SHOP);
    // This pointer is used again after the shop was closed and reopened, so the view has to
    // outlive a closing.
    const ShopTableView* shelves = shown<ShopTableView>();
    const float start = shelves->offset().y;
    // The long wait lets the scrolling come to rest. An offset read while the shelves still moved
    // would not match the one read after reopening.
    play("drag 230 100 230 260 0.5\n wait 3");
    EXPECT_FALSE(shown<ShopBuyPopup>());
    const float scrolled = shelves->offset().y;
    EXPECT_GT(scrolled, start);

    play("tap close\n wait 0.3");
    EXPECT_EQ(MoneyHUD::screenMode, MoneyHUD::NO_SHOP);
    play("tap shop_btn\n wait 0.3");
    EXPECT_FLOAT_EQ(shelves->offset().y, scrolled);

    // What is in stock is placed and not bought: the popup changes its title and button, gives the
    // count and shows no price icon.
    tapCard(card("deco_obj_bench"));
    EXPECT_EQ(text("title"), STR::get("SHOP_BUY_POPUP_TITLE_STOCKED"));
    EXPECT_EQ(text("buy"), STR::get("PLACE"));
    EXPECT_EQ(text("price"), "x2");
    EXPECT_FALSE(shows("price_icon"));
    play("tap cancel_btn\n wait 0.3");

    // With two prices, 7 coins and 2 of an item, the popup's "price" label is expected to read 2.
    kind("deco_obj_daisies")->makePrices = {payment::currency(CURRENCY_COIN, 7), payment::items(100001, 2)};
    tapCard(card("deco_obj_daisies"));
    EXPECT_EQ(text("buy"), STR::get("BUY"));
    EXPECT_EQ(text("price"), "2");
    EXPECT_TRUE(shows("price_icon"));

    // Closes the shop with the popup still open; the popup must not come back when the shop does.
    stage()->closeAllUI();
    play("wait 0.3\n tap shop_btn\n wait 0.3");
    EXPECT_FALSE(shown<ShopBuyPopup>());
}

// The silo is known to the data but has no place in the shop's list, so asking for it must do
// nothing.
TEST_F(ShopTest, WhatIsNotListedDoesNotOpenTheShop)
{
    enter();
    stage()->openShopObject(kind("silo")->id);
    EXPECT_FALSE(stage()->shop()->isOpen());
}

// --- Onto the farm -----------------------------------------------------------------------------------------

TEST_F(ShopTest, TheShopChargesNothingAndPutsTheObjectIntoThePlayersHand)
{
    enter();
    // The coins are noted before the purchase and compared while the object is still in hand:
    // taking it from the shop must not yet cost anything.
    const int coins = wallet()->getCurrency(CURRENCY_COIN);
    buy("deco_obj_daisies");
    EXPECT_FALSE(stage()->shop()->isOpen());
    ASSERT_TRUE(inHand());
    EXPECT_EQ(inHand()->object(), kind("deco_obj_daisies"));
    EXPECT_EQ(wallet()->getCurrency(CURRENCY_COIN), coins);
}

// The front asks first, and at yes it takes the place of the old one, whose count on the map falls
// to 0. The field and the fence come into the hand instead and are called off there.
TEST_F(ShopTest, AFrontGoesOntoTheHouseAndWhatIsCalledOffCostsNothing)
{
    enter("grown");
    const auto placed = [](const char* code) { return wallet()->getObjectCountMapped(kind(code)->id); };
    buy("house_pink");
    play("tap yes\n wait 3");
    EXPECT_EQ(placed("house_pink"), 1);
    EXPECT_EQ(placed("house"), 0);

    for (const char* code : {"field", "deco_link_fence"}) {
        buy(code);
        ASSERT_TRUE(inHand()) << code;
        EXPECT_EQ(inHand()->object(), kind(code));
        play("tap cancel_btn\n wait 0.5");
    }
    judge();
}

TEST_F(ShopTest, TheTutorialLaysItsFieldsOnFixedTiles)
{
    enter();
    TutorialMgr::globalClear(); // tutorials are on, but no script runs
    const int field = kind("field")->id;
    // adjustObjectCount takes a difference, so the present count is subtracted: with 4 fields
    // placed and 11 wanted, 7 are added.
    const auto setPlaced = [field](int count) {
        wallet()->adjustObjectCount(field, {.mapped = count - wallet()->getObjectCountMapped(field)});
    };
    setPlaced(11);
    EXPECT_EQ(Shop::getTilePos(field), (Point{14, 51}));
    // The tile follows from the number of fields already placed. At 12 there is none left, so a
    // fault is reported and an empty point returned. The fault is announced before the call that
    // causes it.
    setPlaced(12);
    expectFault("Unknown objectId in Shop::getTilePos.");
    EXPECT_EQ(Shop::getTilePos(field), Point{});
    // With 6 placed, the bought field must already lie on its fixed tile when it comes into the
    // hand, before any drag.
    setPlaced(6);
    buy("field");
    ASSERT_TRUE(inHand());
    EXPECT_EQ(inHand()->tilePos(), (Point{15, 48}));
}

TEST_F(ShopTest, TheTutorialsBuildingsAreBoughtOnTheirTilesWithoutADrag)
{
    enter("grown");
    // Everything is taken off the server's farm and just the house put back, so that nothing
    // stands on the tutorial's tiles. The game learns of it through the restart.
    server().use([](server::World& world) {
        const server::Farm farm = acre::cleared(world).farm();
        for (const server::PlacedObject& object : farm.objects().all())
            farm.remove(object.id);
        acre::place(world.player(EnvMgr::instance()->userId), "house", acre::kLeft, acre::kTop);
    });
    restart();
    TutorialMgr::globalClear(); // tutorials are on, but no script runs
    for (const char* code : {"cow_pasture", "feed_mill", "dairy", "bakery"}) {
        buy(code);
        // Unlike the field, these do not pass through the player's hand: right after buy they must
        // be on the map, on the tile that Shop::getTilePos names.
        ASSERT_FALSE(inHand()) << code;
        const MapObject* bought = stage()->mapLayer()->getMapObjectByObjectId(kind(code)->id);
        ASSERT_TRUE(bought) << code;
        EXPECT_EQ(bought->tilePos(), Shop::getTilePos(kind(code)->id));
    }
    judge();
}

// The first sign is placed on the server and loaded by a restart. Buying another one must put it
// on the same tile and return the first to the store.
TEST_F(ShopTest, ASecondSignTakesThePlaceOfTheFirst)
{
    enter("grown");
    server().use([](server::World& world) {
        acre::place(acre::cleared(world), "deco_obj_sign_arbour", acre::kLeft, acre::kTop);
    });
    restart();
    const Object* first = kind("deco_obj_sign_arbour");
    // Takes the first other listed object of the same type, so the test is not bound to a second
    // code.
    const auto other = std::ranges::find_if(
        list(), [&](const Object* one) { return one->type == first->type && one != first; });
    ASSERT_NE(other, list().end());
    const Object* second = *other;

    buy(second->code);
    play("tap ok_btn\n wait 3");

    const MapObject* sign = stage()->mapLayer()->getOldSignObject();
    EXPECT_EQ(sign->object(), second);
    EXPECT_EQ(sign->tilePos(), (Point{acre::kLeft, acre::kTop}));
    EXPECT_EQ(wallet()->getObjectCountMappable(first->id), 1);
    judge();
}

// --- The tutorial's finger ---------------------------------------------------------------------------------

TEST_F(ShopTest, WhileTheTutorialPointsAtOneCardTheOthersDoNotAnswer)
{
    enter();
    TutorialMgr::globalClear(); // tutorials are on, but no script runs
    const int field = kind("field")->id;
    // Brings the number of placed fields to 8, whatever the farm began with.
    wallet()->adjustObjectCount(field, {.mapped = 8 - wallet()->getObjectCountMapped(field)});
    stage()->openShop();
    stage()->activateIndicator("SHOP", indexOf("field"));
    EXPECT_TRUE(isShown(cardAt(indexOf("field")), "hand"));

    // The finger is on the field's card, so this tap must open nothing. A tap on the field itself
    // does, and the finger goes along into the popup.
    tapCard(card("deco_obj_daisies"));
    EXPECT_FALSE(shown<ShopBuyPopup>());
    tapCard(card("field"));
    EXPECT_TRUE(isShown(shown<ShopBuyPopup>(), "hand"));
    play("tap cancel_btn\n wait 0.3");
    // This adds one field to the 8, making 9. The card still opens its popup, but the finger no
    // longer points there.
    wallet()->adjustObjectCount(field, {.mapped = 1});
    tapCard(card("field"));
    EXPECT_FALSE(isShown(shown<ShopBuyPopup>(), "hand"));
    play("tap cancel_btn\n wait 0.3");

    // Moves the shop to another card before the finger is taken away. Afterwards no indicator may
    // be left under the item's key, and the other cards must answer again.
    card("deco_obj_daisies");
    stage()->deactivateIndicator("SHOP");
    wait(0.1);
    EXPECT_FALSE(NodeIndicator::findGlobalKey("SHOP_ITEM"));
    tapCard(card("deco_obj_daisies"));
    EXPECT_TRUE(shown<ShopBuyPopup>());
}

// showShopBtnIndicator says whether the finger is wanted, while showShopBtnIndicatorIfExist hides
// it or brings it back. Once it is no longer wanted, the second call with true must not create
// one.
TEST_F(ShopTest, TheFingerOnTheShopButtonComesBackOnlyWhileItIsWanted)
{
    enter();
    stage()->showShopBtnIndicator(true);
    stage()->showShopBtnIndicatorIfExist(false);
    EXPECT_FALSE(NodeIndicator::findGlobalKey("SHOP"));
    stage()->showShopBtnIndicatorIfExist(true);
    EXPECT_TRUE(NodeIndicator::findGlobalKey("SHOP"));
    stage()->showShopBtnIndicator(false);
    stage()->showShopBtnIndicatorIfExist(true);
    EXPECT_FALSE(NodeIndicator::findGlobalKey("SHOP"));
}

// --- What is new -------------------------------------------------------------------------------------------

TEST_F(ShopTest, TheBadgeAddsUpUntilItIsHidden)
{
    enter();
    // A number is added to what the badge shows, and 0 clears it: 0, 1, 2 gives 3, and after the
    // next 0 a 4 gives 4 and not 7.
    stage()->setShopNewMark(0);
    stage()->setShopNewMark(1);
    stage()->setShopNewMark(2);
    EXPECT_EQ(badge(), "3");
    stage()->setShopNewMark(0);
    EXPECT_EQ(badge(), "hidden");
    stage()->setShopNewMark(4);
    EXPECT_EQ(badge(), "4");
}

TEST_F(ShopTest, ALevelMarksWhatItBringsUntilTheShopWasSeen)
{
    enter();
    stage()->setShopNewMark(0);
    gainLevel();
    // The farm begins at level 8, so the first gain brings level 9. The entries are pairs with the
    // object in front; the last one is kept to see whether its mark survives the next level.
    Object* earlier = DataMgr::instance()->getUnlockedObjects(9).back().first;
    gainLevel();
    EXPECT_TRUE(earlier->isNewOnShop) << "he has not looked yet";
    EXPECT_EQ(badge(), std::to_string(unlockedAt(9) + unlockedAt(10)));

    // Opening the shop empties the stored list at once, but the marks stay on the cards for this
    // visit. They and the badge are gone after the closing.
    EXPECT_TRUE(isShown(card("pig_pen"), "new"));
    EXPECT_EQ(FileMgr::instance()->loadFile("shop_new_obj"), "");
    play("tap close\n wait 0.3");
    EXPECT_EQ(badge(), "hidden");
    EXPECT_FALSE(isShown(card("pig_pen"), "new"));
}

TEST_F(ShopTest, TheMarksOutlastRestartsAtTheSameLevel)
{
    enter();
    // Writes the stored marks as if left at the given level, then restarts so that they are read.
    // The file has two entries, with counts 2 and 1.
    const auto restartWith = [this](int level) {
        FileMgr::instance()->saveFile(
            "shop_new_obj", R"({"level": )" + std::to_string(level) +
                                R"(, "data": [{"id": 500001, "count": 2}, {"id": 42, "count": 1}]})");
        restart();
    };
    // Marks from a lower level are out of date: the file is emptied and no badge is shown.
    restartWith(wallet()->getLevel() - 1);
    EXPECT_EQ(FileMgr::instance()->loadFile("shop_new_obj"), "");
    EXPECT_EQ(badge(), "hidden");
    // At the player's own level the badge says 1, so an entry's count of 2 does not raise it and
    // id 42 adds nothing. The second restart shows that reading the marks does not use them up.
    restartWith(wallet()->getLevel());
    restart(); // he has not looked yet
    EXPECT_EQ(badge(), "1");
    EXPECT_TRUE(kind("field")->isNewOnShop);

    gainLevel();
    // The server must also be at level 9, or the restart would load a level that does not match
    // the stored marks. The earlier mark is then counted together with those of level 9.
    changePlayer([](Json::Value& player) { player["status"]["level"] = 9; });
    restart();
    EXPECT_EQ(badge(), std::to_string(1 + unlockedAt(9)));
}

TEST_F(ShopTest, AnAnnouncedDecorationIsMarkedOnceItIsUnlockedAndTheShopOpensThere)
{
    enter("grown");
    DataMgr* data = DataMgr::instance();
    // The tulips now unlock three levels later, so of the two announced decorations just the
    // daisies can be marked.
    kind("deco_obj_tulips")->unlocks = {{wallet()->getLevel() + 3, 0}};
    data->m_shopNewObjectIds = {kind("deco_obj_daisies")->id, kind("deco_obj_tulips")->id};
    // Removes all unlocks of the present level, which the refresh would otherwise count too. The
    // badge of 1 then comes from the daisies alone.
    for (const auto& [code, object] : data->m_objectMap)
        std::erase_if(object->unlocks,
                      [](const ObjectUnlock& unlock) { return unlock.level == wallet()->getLevel(); });
    stage()->shop()->refreshOnLevelup();

    EXPECT_EQ(badge(), "1");
    // What has been marked leaves the waiting set; the tulips stay in it for a later level.
    EXPECT_EQ(data->m_shopNewObjectIds, std::set{kind("deco_obj_tulips")->id});
    EXPECT_NE(FileMgr::instance()->loadFile("new_marked_list"), "");
    stage()->openShop();
    // No object was asked for, and a card out of view is null. Finding this one shows that the
    // shop opened at it.
    ASSERT_TRUE(cardAt(indexOf("deco_obj_daisies")));
    EXPECT_TRUE(isShown(cardAt(indexOf("deco_obj_daisies")), "new"));
}

} // namespace
