// The production popup with its cells and cards, and the two small dialogs of buildings.
#include "Buildings/ProductUI.h"

#include "Buildings/SlotExpandPopupUI.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Inventory/ItemInfo.h"
#include "Toolkit/NodeUtil.h"
#include "engine/View.h"
#include "tests/Buildings/BakeryTest.h"

namespace {

// Works the production popup by finger and reads the result from the bakery's queue, the stock and
// the nodes on screen. Recipes are dragged from icons to slots, pressing shows a card, and gems
// finish items or buy slots. Some tests change the game's own templates or the position of the
// popup to reach page limits, missing prices and the edge of the screen. The two dialogs about a
// building and about a slot's price are opened directly on the stage.
class ProductUITest : public BakeryTest
{
protected:
    void openPopup()
    {
        tap("object:bakery");
        untilShown("slot0");
        wait(0.3);
    }
    static ProductUI* popup() { return Stage::g_stage->firstChild<ProductUI>(); }
    // Null for an empty slot. The cast is unchecked, so the name must belong to a slot.
    static Item* itemIn(const char* slot) { return static_cast<ProductSlot*>(node(slot))->item(); }
    // Searches below one parent only, since names like "name" occur both in the popup and in the
    // cards over it.
    static std::string textIn(Node* parent, const char* name)
    {
        return static_cast<Label*>(NodeUtil::getNamedNode(parent, name))->text();
    }
    // Compares the part's box in world coordinates with the visible area, allowing half a point
    // for rounding.
    static void expectOnScreen(const Node* part)
    {
        const Rect box = part->toWorldTransform().apply(Rect{{}, part->size()});
        EXPECT_GE(std::min(box.minX(), box.minY()), -0.5f) << part->name();
        EXPECT_LE(box.maxX(), View::visibleSize().width + 0.5f) << part->name();
        EXPECT_LE(box.maxY(), View::visibleSize().height + 0.5f) << part->name();
    }
};

TEST_F(ProductUITest, AnIngredientThatFinishesBehindItsOfferIsPaidOnBothSides)
{
    comeBackTo([](server::Player me, auto&) {
        me["status"]["level"] = 19;
        me.stores().set(item("bread")->id, 0);
        me.stores().set(item("tomato")->id, 5);
    });
    ASSERT_TRUE(bake());
    // Bread is missing while a loaf is still in the oven, so the toast is refused and an offer
    // opens. The loaf is finished before the offer is accepted.
    ASSERT_FALSE(bakery()->makeItem(item("tomato_toast"), false, false));
    skip(item("bread")->makeTime);
    tap("buy_btn");
    untilGone("buy_btn");
    EXPECT_EQ(bakery()->getWorkingItems(), std::vector{item("tomato_toast")});
    judge();
}

TEST_F(ProductUITest, ARecipeIsPreviewedOverTheBuildingAndMadeOnlyWhenLetGoThere)
{
    openPopup();
    const Point home = node("icon1")->toWorld({});
    // While the icon hovers over the drop area the first free slot previews it, but nothing is
    // queued: there is no button to finish it, and the recipe card is gone.
    play("press icon1\n move icon_droparea 0.2");
    EXPECT_EQ(itemIn("slot0"), item("bread"));
    EXPECT_FALSE(shown<ProductInfoUI>() || shows("flash_btn"));
    // Leaving the area takes the preview back, and letting go there returns the icon to its place.
    play("move 20 160 0.2");
    EXPECT_EQ(itemIn("slot0"), nullptr);
    play("release");
    EXPECT_TRUE(bakery()->queue().empty());
    EXPECT_EQ(node("icon1")->toWorld({}), home);

    // Where in the area the icon is dropped does not matter. The second loaf lands on slot2 but
    // fills slot1, the next free one.
    play("drag icon1 icon_droparea 0.2\n tap icon1\n drag icon1 slot2 0.2");
    EXPECT_EQ(bakery()->queue().size(), 2u) << "a tap after a drop makes nothing";
    EXPECT_EQ(itemIn("slot1"), item("bread"));
    EXPECT_EQ(itemIn("slot2"), nullptr);

    // The first drag takes the last of three slots, the second is turned away with the message and
    // uses no wheat.
    play("drag icon1 slot2 0.2\n drag icon1 slot2 0.2\n until \"All slots are in use.\" 1");
    EXPECT_EQ(count("wheat"), 3);
    skip(item("bread")->makeTime);
    wait(0.1);
    EXPECT_EQ(itemIn("slot2"), nullptr) << "the queue has moved up";
    judge();
}

TEST_F(ProductUITest, ADragThatIsCutShortLeavesNothingBehind)
{
    openPopup();
    play("press icon1\n move icon_droparea 0.2");
    // The popup closes under the finger and must take the dragged icon with it. The finger then
    // lets go over the bakery, where a leftover drag would still bake.
    Stage::g_stage->closeUIByCamera();
    EXPECT_FALSE(shown<ProductIcon>());
    play("move object:bakery 0.1\n wait 0.5\n release");
    EXPECT_TRUE(bakery()->queue().empty());
    openPopup();
    EXPECT_EQ(itemIn("slot0"), nullptr);
}

TEST_F(ProductUITest, OnlyATouchBesideItAndItsBuildingClosesIt)
{
    bake();
    openPopup();
    tap("name");
    const Point first = node("slot0")->toWorld({});
    host::playing::press(first);
    ASSERT_TRUE(shown<ItemInfo>());
    EXPECT_EQ(textIn(shown<ItemInfo>(), "name"), item("bread")->getName());
    // The card belongs to the slot under the finger: it goes over the empty neighbour and comes
    // back with the finger, without a new press.
    play("move slot1 0.1");
    EXPECT_FALSE(shown<ItemInfo>());
    host::playing::move(first, 0.1);
    EXPECT_TRUE(shown<ItemInfo>());
    play("release\n tap object:bakery");
    EXPECT_FALSE(shown<ItemInfo>());
    EXPECT_TRUE(popup()->isOpen());
    play("tap 10 160");
    EXPECT_FALSE(popup()->isOpen());
}

TEST_F(ProductUITest, TheCardShowsWhatIsMissingAndStaysOnTheScreen)
{
    InventoryMgr::instance()->setCount(item("egg")->id, 1);
    item("croissant")->makeCount = 2;
    openPopup();
    // Shifts the popup by the distance between icon2 and a point 40 from two edges. With a height
    // of 320 and the icon at (200, 100), the target is (40, 280) and the shift (-160, 180). The
    // card beside the icon would then leave the screen if it were not pushed back.
    popup()->setPosition(popup()->position() + Point{40, View::visibleSize().height - 40} -
                         node("icon2")->toWorld({}));
    play("press icon2\n wait 0.2");
    EXPECT_EQ(textIn(shown<ProductInfoUI>(), "name"), "Croissants x2");
    // Stock comes first, then the need. An amount that just suffices keeps the plain colour, one
    // that falls short turns red.
    EXPECT_EQ(text("count_1") + text("delimeter_1") + text("maxcount_1"), "12/3");
    EXPECT_EQ(static_cast<Label*>(node("count_2"))->textColor(), Color()) << "just enough";
    EXPECT_EQ(static_cast<Label*>(node("count_3"))->textColor(), (Color{255, 100, 85, 255}));
    EXPECT_FALSE(shows("icon_4"));
    expectOnScreen(NodeUtil::getNamedNode(shown<ProductInfoUI>(), "bg"));
    play("release");
    EXPECT_FALSE(shown<ProductInfoUI>());
}

TEST_F(ProductUITest, WhatTheNextThreeLevelsBringIsShownAndCannotBeDragged)
{
    openPopup();
    EXPECT_FALSE(shows("icon3")) << "four levels ahead";
    // At level 9 the third recipe is near enough to be shown. Pressing it brings the item's card,
    // and the icon does not follow the finger.
    changePlayer([](Json::Value& me) { me["status"]["level"] = 9; });
    restart();
    openPopup();
    const Point home = node("icon3")->toWorld({});
    play("press icon3\n move icon_droparea 0.2");
    EXPECT_TRUE(shown<ItemInfo>());
    EXPECT_EQ(node("icon3")->toWorld({}), home);
    picture("recipe-locked");
    play("release");
    EXPECT_FALSE(shown<ItemInfo>());
    EXPECT_TRUE(bakery()->queue().empty());
}

TEST_F(ProductUITest, SixRecipesFillAPageAndTheBuildingRemembersItsPage)
{
    std::vector<Item*>& recipes = bakery()->object()->madeItems;
    // Each page takes six recipes and a single page needs no tabs: 6 give none, 7 and 12 give two,
    // 13 give three.
    for (const auto& [count, tabs] : {std::pair{6, 0}, {7, 2}, {12, 2}, {13, 3}}) {
        recipes.assign(count, item("bread"));
        // The last recipe differs from the rest, so the last page can be told by its first icon.
        recipes.back() = item("croissant");
        Stage::g_stage->openObjectUI(bakery());
        EXPECT_EQ(shows("tab_btn1") + shows("tab_btn2") + shows("tab_btn3"), tabs) << count;
    }
    tap("tab_btn3");
    // Of 13 recipes only one is left for the third page, hence no second icon.
    untilGone("icon2");
    popup()->close();
    openPopup();
    EXPECT_EQ(static_cast<ProductIcon*>(node("icon1"))->item(), item("croissant"));
    EXPECT_FALSE(static_cast<ImageButton*>(node("tab_btn3"))->isEnabled());
    picture("recipe-tabs");
}

TEST_F(ProductUITest, TheLastGemsFinishAnItemAndNoneBuyNoSlot)
{
    // Exactly the price of one loaf, so that finishing it leaves nothing for a slot.
    comeBackTo(
        [](server::Player me, auto&) { me.wallet().set(server::Currency::Gem, item("bread")->flashGem); });
    bake();
    bake();
    openPopup();
    tap("flash_btn");
    until("the first is finished", [] { return bakery()->getWorkingItemCount() == 1; });
    EXPECT_EQ(gems(), 0);
    // The second loaf starts only now and has its full time ahead.
    EXPECT_NEAR(bakery()->getRemainTime(), item("bread")->makeTime, 1);
    wait(0.5);
    tap("expand_btn");
    until("the way to the gem shop", [] { return shown<InsufficientDiaUI>(); });
    EXPECT_EQ(bakery()->slotCount(), 3);
    tap("no");
    judge();
}

TEST_F(ProductUITest, SlotsAreSoldUpToTheNinthForThePriceShown)
{
    openPopup();
    for (int slots = 3; slots < 9; ++slots) {
        // The price is read from the button before the tap, because it may differ for the next
        // slot.
        const int before = gems(), price = std::stoi(textIn(node("expand_btn"), "label_gem"));
        expectOnScreen(node("expand_btn"));
        tap("expand_btn");
        wait(0.1);
        // Two quick taps must still buy one slot for one price, which the two counts below would
        // betray.
        if (shows("expand_btn"))
            tap("expand_btn"); // a second tap of the same moment
        wait(0.5);
        EXPECT_EQ(bakery()->slotCount(), slots + 1);
        EXPECT_EQ(gems(), before - price);
    }
    EXPECT_FALSE(shows("expand_btn"));
    expectOnScreen(node("icon_bg"));
    judge();
}

TEST_F(ProductUITest, ASlotWithoutAPriceIsNotSold)
{
    expectFault("Slot template not found!");
    expectFault("Slot range error in expandSlot.");
    // No slot price exists under this number, so the popup offers no button. The direct call below
    // goes past the button and must be refused as well, without a request.
    bakery()->object()->priceSlotId = 404;
    openPopup();
    EXPECT_FALSE(shows("expand_btn"));
    popup()->expandSlot(node("slot2"));
    EXPECT_EQ(bakery()->slotCount(), 3);
    EXPECT_EQ(sent("object_slot_expand_cost"), 0);
}

TEST_F(ProductUITest, ThePortraitTellsOfTheBuildingOrShowsWhoRunsIt)
{
    play("tap object:feed_mill\n tap portrait_btn"); // one without a mastery
    untilShown("description");
    EXPECT_EQ(text("title"), objectOf("feed_mill")->object()->getName());
    EXPECT_EQ(text("description"), objectOf("feed_mill")->object()->getDescription());
    EXPECT_FALSE(shows("npc_node"));
    tap("close");
    untilGone("description");
    for (const char* code : {"mine", "fisher_tobbin"}) {
        Stage::g_stage->openMachineInfoUI(objectOf(code));
        wait(0.3);
        EXPECT_EQ(node("npc_node")->children().size(), 1u) << code;
    }
}

TEST_F(ProductUITest, TheQuestionForASlotConfirmsOnceAndOnlyAPriceThatItShows)
{
    int bought = 0;
    // Returns whether the dialog agreed to open. It is added to the stage before that, so a
    // refused one must not remain there either.
    const auto ask = [&](Price price) {
        const auto question = SlotExpandPopupUI::createFromUIFile();
        question->setInfo(price, [&] { ++bought; });
        Stage::g_stage->addChild(question);
        return question->open();
    };
    ASSERT_TRUE(ask({Price::Item, item("egg")->id, 7}));
    tap("cancel");
    untilGone("price_1");
    EXPECT_EQ(bought, 0);

    ASSERT_TRUE(ask({Price::Currency, CURRENCY_GEM, 1250}));
    wait(0.3);
    picture("slot-question");
    EXPECT_EQ(text("price_1"), "1250");
    tap("upgrade");
    untilGone("price_1");
    EXPECT_EQ(bought, 1);

    expectFault("Unknown price item.");
    expectFault("Unknown price type.");
    // The second question is asked only if the first was refused, so both faults appear only when
    // neither opens.
    EXPECT_FALSE(ask({Price::Item, 404, 1}) || ask({Price::Other, 1, 1}));
    EXPECT_FALSE(shown<SlotExpandPopupUI>());
}

} // namespace
