/*
 * Exchanges one house front or one signboard for another and checks that place, picture, money and
 * stock come out right. A new piece is first tried on: it shows on the farm while the old one is
 * hidden, and only a confirming tap makes the change last. Declining, or failing to pay, brings
 * the old one back. House fronts are tried on through the stage directly, signs through the shop
 * or by holding the sign that stands there.
 */
#include "House/Rooms/House.h"
#include "House/Rooms/HouseMgr.h"
#include "MapObjects/SignSelectListUI.h"
#include "engine/Player.h"
#include "tests/FindNodes.h"
#include "tests/MapObjects/LandTest.h"

namespace {

using server::Goods;

int stored(const Object* kind)
{
    return InventoryMgr::instance()->getObjectCount(kind->id).mappable;
}

class HouseFrontTest : public LandTest
{
protected:
    // Leaves the question open; the test answers it with a tap.
    void tryOn(const std::string& code)
    {
        Stage::g_stage->changeHouse(kindOf(code));
        wait(0.5);
    }
    // Tells a house that is there but not drawn from one that is seen.
    static std::string front()
    {
        return map().m_house->isVisible() ? map().m_house->object()->code : "hidden";
    }
};

TEST_F(HouseFrontTest, FrontsAreBoughtKeptAndPutOnAgain)
{
    enterWith(40, {}, {Goods::of(server::Currency::Coin, 60'000)});
    const Point tile = map().m_house->tilePos();
    const int coinsBefore = coins(), gemsBefore = gems();

    tryOn("house_pink");
    EXPECT_TRUE(shows("Buy this?") && shows("Tulip house"));
    EXPECT_FALSE(object("house")->isVisible());
    tap("yes");
    tryOn("house_blue");
    tap("yes");
    // Two fronts have been bought by now, but just one such request was sent.
    EXPECT_EQ(sent("object_change_cost"), 1) << "that one costs gems";
    tryOn("house_pink");
    // The pink front is already owned, so the question is about placing, not buying.
    EXPECT_TRUE(shows("Place this?"));
    tap("yes");

    EXPECT_EQ(front(), "house_pink");
    EXPECT_EQ(map().m_house->tilePos(), tile);
    // Pink was paid for once, in coins, and blue once, for 150 gems; putting pink on again was
    // free.
    EXPECT_EQ(coins(), coinsBefore - 60'000);
    EXPECT_EQ(gems(), gemsBefore - 150);
    // One each of the two fronts not in use; the third stands on the farm.
    EXPECT_EQ(stored(kindOf("house")) + stored(kindOf("house_blue")), 2);
    judge();
}

TEST_F(HouseFrontTest, TheOldFrontStaysUnlessTheNewOneIsPaid)
{
    enterWith(40, {}, {Goods::of(server::Currency::Gem, 900)});
    const auto expectOldHouse = [](const char* when) {
        wait(1);
        EXPECT_EQ(front(), "house") << when;
        // The delivery tent stands there anyway. Beside it just one object may be left, or the
        // front tried on was not cleared away.
        const auto isPlaced = [](const auto& each) { return !each->is(MapObjectKind::DeliveryTent); };
        EXPECT_EQ(std::ranges::count_if(map().getMapObjects(), isPlaced), 1) << when;
        EXPECT_TRUE(shows("shop_btn")) << when;
    };
    tryOn("house_pink");
    tap("no");
    expectOldHouse("declined");

    tryOn("house_pink");
    tap("yes");
    // There are too few coins, so the yes leads to an offer to make up the shortfall, which is
    // closed here.
    tap("close");
    expectOldHouse("the shortfall was not paid");

    expectFault("house_lost");
    expectFault("MapObject creation failure.");
    // Points the shared entry of this front at a file that cannot be loaded, so making the object
    // fails. The later steps use another front.
    kindOf("house_log")->uiFile = "house_lost";
    tryOn("house_log");
    expectOldHouse("it cannot be made");

    const int before = gems();
    tryOn("house_pink");
    tap("yes");
    tap("buy_btn");
    wait(0.5);
    EXPECT_EQ(front(), "house_pink");
    // Gems buy exactly the missing coins, and the price then takes them all, which leaves 0.
    EXPECT_EQ(std::pair(coins(), gems()), std::pair(0, before - 950));
    judge();
}

TEST_F(HouseFrontTest, ANewFrontTellsWhatTheOldOneTold)
{
    enterWith(40, {});
    tryOn("house_pink");
    EXPECT_TRUE(isShown(map().m_house->getUiPosNode(), "balloon")) << "nobody has opened the house yet";
    tap("no");

    // From here on the balloon no longer stands for an unopened house, so the mark must come from
    // the sofa sent by mail.
    EnvMgr::instance()->homeHouseEnabled = true;
    House::onFarm()->refresh();
    Stage::g_stage->onMailAttachHouse(
        {.type = "HOUSE_OBJECT", .id = HouseMgr::instance()->getObject("house_sofa")->id, .value = 1}, {});
    wait(5);
    EXPECT_TRUE(House::onFarm()->isNewMark());
    tryOn("house_pink");
    // The house is asked for anew, as trying on a front may have put another object in its place.
    EXPECT_TRUE(House::onFarm()->isNewMark());
}

class SignTest : public LandTest
{
protected:
    void SetUp() override { enterWith(30, {{"deco_obj_sign_board", kMeadow}}); }

    static void choose(int index)
    {
        // The item must have come to rest in view before its middle is worked out, or the tap
        // would miss it.
        shown<SignMessageTable>()->scrollTo(index);
        wait(0.4);
        host::playing::tap(middleOf(shown<SignMessageTable>()->item(index)));
        wait(0.5);
    }
    static std::string face(const std::string& code)
    {
        const std::string file =
            static_cast<Picture*>(findTopmost(object(code), "sign_image"))->texture()->name();
        // Leaves the bare file name. Without a slash, rfind gives npos, and adding 1 wraps it to
        // 0, so the whole name is kept.
        return file.substr(file.rfind('/') + 1);
    }
    // Goes the whole way through the shop and ends with the list of messages open.
    void tryOn(const std::string& code)
    {
        wait(0.5);
        tap("shop_btn");
        Stage::g_stage->openShopObject(kindOf(code)->id);
        tap(kindOf(code)->getName());
        tap("buy_btn");
        wait(0.5);
    }
};

TEST_F(SignTest, AMessageShowsAtOnceAndIsKeptOnlyWhenConfirmed)
{
    play("hold object:deco_obj_sign_board 2");
    choose(1);
    EXPECT_EQ(face("deco_obj_sign_board"), "words_eggs_sign.png");
    EXPECT_FALSE(isShown(shown<SignMessageTable>()->item(2), "chosen"));
    EXPECT_TRUE(isShown(shown<SignMessageTable>()->item(1), "chosen"));
    tap("cancel_btn");
    // The eggs were only a preview; cancelling brings back the message from before.
    EXPECT_EQ(face("deco_obj_sign_board"), "words_welcome_sign.png");
    EXPECT_FALSE(shown<SignSelectListUI>());

    play("hold object:deco_obj_sign_board 2");
    choose(4);
    tap("ok_btn");
    judge();
    EXPECT_EQ(face("deco_obj_sign_board"), "words_thanks_sign.png");

    tryOn("deco_obj_signpost");
    // Ids run one ahead of indices: choose(4) gave the board message 5, which the signpost lacks,
    // so the choice falls back to the first.
    EXPECT_EQ(shown<SignSelectListUI>()->selectedId(), 1) << "it has only four messages";
    tap("cancel_btn");
    EXPECT_TRUE(object("deco_obj_sign_board")->isVisible());
    EXPECT_FALSE(object("deco_obj_signpost"));
    judge();
}

TEST_F(SignTest, ANewSignTakesPlaceAndMessageOfTheOldOneWhichGoesIntoStock)
{
    const int before = coins();
    tryOn("deco_obj_signpost");
    choose(2);
    tap("ok_btn");
    EXPECT_FALSE(object("deco_obj_sign_board"));
    EXPECT_EQ(stored(kindOf("deco_obj_sign_board")), 1);
    untilShown("+1");

    tryOn("deco_obj_sign_board");
    // Index 2 chosen on the signpost is id 3, and the board takes it over.
    EXPECT_EQ(shown<SignSelectListUI>()->selectedId(), 3);
    tap("ok_btn");
    EXPECT_EQ(object("deco_obj_sign_board")->tilePos(), kMeadow);
    // The 200 are the price of the signpost alone.
    EXPECT_EQ(coins(), before - 200) << "the second came from the stock";
    judge();
    EXPECT_EQ(face("deco_obj_sign_board"), "words_fishing_sign.png");
}

TEST_F(SignTest, ItLetsOneBounceEndBeforeTheNext)
{
    Player* player = object("deco_obj_sign_board")->animationManager();
    play("tap object:deco_obj_sign_board");
    const double length = player->length("click");
    wait(length * 0.3);
    object("deco_obj_sign_board")->onTouched(nullptr);
    ASSERT_EQ(player->running(), "click");
    // 0.3 and 0.8 make 1.1 lengths since the tap. A bounce begun anew by the second touch would be
    // only 0.8 through and still running; the first one alone has ended.
    wait(length * 0.8);
    EXPECT_NE(player->running(), "click");
}

} // namespace
