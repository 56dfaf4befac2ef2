// What stands over a room, in the player's own house and on a visit; and what flies there.
#include "House/Rooms/HouseHUD.h"
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Gacha/GachaEvents.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Mail/MailMgr.h"
#include "Options/NoticeMgr.h"
#include "Progress/AchieveMgr.h"
#include "Shell/GameApp.h"
#include "engine/Sound.h"
#include "host/RoomView.h"
#include "server/Mail.h"
#include "tests/FarmTest.h"

namespace {

constexpr std::int64_t kMina = 201, kKofi = 202;

class HouseHudTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }
    static void enter(std::int64_t owner)
    {
        ASSERT_TRUE(host::enterHouse(owner));
        untilShown(owner == 0 ? "shop_btn" : "btn_like");
        wait(1);
    }
    /// These commands lead him there.
    void goToFarm(const std::string& way = "tap to_home\n wait 0.5\n tap yes")
    {
        play(way);
        until("the farm",
              [] { return Stage::g_stage && Stage::g_stage->mapLayer() && !Stage::g_stage->isLoading(); });
    }
    /// Buttons act while they still swing.
    static void press(const char* button)
    {
        tap(button);
        wait(0.1);
    }
    static StageHouse& stage() { return *StageHouse::g_stageHouse; }
    static bool canLike() { return static_cast<ImageButton*>(node("btn_like"))->isEnabled(); }
};

TEST_F(HouseHudTest, AVisitorFollowsAndLikesAndARefusedLikeIsTakenBack)
{
    enter(kMina);
    picture("house-visit");
    EXPECT_FALSE(shows("shop_btn"));
    const int likes = EnvMgr::instance()->likeCount;

    server().refuseNext("user_like");
    expectFault("UserLike failed");
    for (const bool isLiked : {false, true}) {
        press("btn_like");
        press("ok");
        settle();
        EXPECT_EQ(canLike(), !isLiked);
        EXPECT_EQ(EnvMgr::instance()->likeCount, likes + isLiked);
    }

    const bool wasFollowed = shows("btn_unfollow");
    for (const bool follows : {!wasFollowed, wasFollowed}) {
        press(follows ? "btn_follow" : "btn_unfollow");
        press("ok");
        EXPECT_EQ(shows("btn_unfollow"), follows);
        EXPECT_EQ(shows("btn_follow"), !follows);
    }

    press("btn_room");
    // He has not been there yet: it is built for him.
    until("the own house", [] { return StageHouse::g_stageHouse && StageHouse::isOwnHouse(); });
    untilShown("resident_new"); // there are lodgers whom he has not looked at yet
}

TEST_F(HouseHudTest, EachModeHasItsMusicAfterASwitchAndAfterANewLanguage)
{
    enter(0);
    const std::string tune = Music::playing();
    press("option_btn");
    press("bgm_btn");
    EXPECT_EQ(Music::playing(), "");
    press("bgm_btn");
    EXPECT_EQ(Music::playing(), tune);

    goToFarm("tap lang_btn\n wait 0.5\n tap btn_korean\n tap OK");
    EXPECT_EQ(Music::playing(), "bgm.mp3");
}

TEST_F(HouseHudTest, ALoginInTheHouseBringsWhomThePlayerFollowsAndWhatHeHasAchieved)
{
    enter(0);
    const int achieved = AchieveMgr::instance()->getCompletedCount();
    ASSERT_GT(achieved, 0);
    const Weak<StageHouse> before = &stage();
    GameApp::instance()->relogin();
    until("the house is back", [&] { return !before && StageHouse::g_stageHouse && shows("shop_btn"); });
    settle();
    EXPECT_EQ(AchieveMgr::instance()->getCompletedCount(), achieved);
    enter(kKofi);
    EXPECT_TRUE(shows("btn_unfollow"));
}

TEST_F(HouseHudTest, WhatThePlayerHasNotLookedAtStaysNewWhereverHeGoes)
{
    constexpr int kMat = 700031, kTopiary = 510128; // the room's shop lists such a mat only while he has one
    enter(0);
    goToFarm();
    server().use([](server::World& world) {
        sendMail(world.player(EnvMgr::instance()->userId), server::MailText::Present,
                 {"HOUSE_OBJECT", kMat, 1});
    });
    play("tap mail_btn\n settle");
    MailMgr::instance()->takeAttach(MailMgr::instance()->mailInfos().front().mailId, {});
    settle();
    enter(0);
    const auto isNew = [] {
        const HouseShopItem* mat = HouseMgr::instance()->getShopItem(kMat);
        return mat && mat->isNew;
    };
    EXPECT_TRUE(isNew());
    payment::credit(Reward{.type = "OBJECT", .id = kTopiary, .value = 1});
    enter(kKofi);
    enter(0);
    EXPECT_TRUE(isNew());

    goToFarm();
    EXPECT_EQ(text("shop_btn"), "1");
}

TEST_F(HouseHudTest, AGainIsBookedAtOnceAndCountedWhenItsIconSetsOut)
{
    enter(0);
    stage().refreshHUD(true);
    InventoryMgr* wallet = InventoryMgr::instance();
    const std::tuple<CURRENCY_TYPE, const char*> kMoney[] = {
        {CURRENCY_LEAF, "leaf"}, {CURRENCY_COIN, "coin"}, {CURRENCY_GEM, "gem"}};
    for (const auto& [currency, counter] : kMoney) {
        const int before = wallet->getCurrency(currency);
        const std::string shown = text(counter);
        stage().showEffect({300, 150}, "CURRENCY", currency, 30, false, 0);
        EXPECT_EQ(wallet->getCurrency(currency), before + 30);
        wait(0.4);
        EXPECT_EQ(text(counter), shown);
        wait(0.4);
        EXPECT_NE(text(counter), shown);
    }

    expectFault("MailBox in Room?");
    const int coins = wallet->getCurrency(CURRENCY_COIN);
    stage().showEffect({300, 150}, "CURRENCY", CURRENCY_COIN, 30, true, 0);
    stage().showEffect({300, 150}, "CURRENCY", CURRENCY_FRIENDSHIP_POINT, 5, false, 0);
    stage().showEffect({300, 150}, "HOUSE_OBJECT", HouseMgr::instance()->getObject("house_sofa")->id, 1,
                       false, 0);
    EXPECT_EQ(wallet->getCurrency(CURRENCY_COIN), coins);
    picture("house-gains");
    wait(3);
}

TEST_F(HouseHudTest, TheOptionsAreBackWithTheLastShopAndTheHudComesBack)
{
    enter(0);
    stage().openShop();
    wait(1);
    stage().openHouseResidentUI(); // in its place
    wait(1);
    EXPECT_FALSE(shows("option_btn"));
    stage().setHUDVisible(false);
    stage().closeAllUI();
    wait(1);
    EXPECT_FALSE(shows("hud_gem_btn"));
    stage().setHUDVisible(true);
    EXPECT_TRUE(shows("option_btn"));

    HouseHUD* hud = stage().houseHUD();
    hud->hideAll();
    EXPECT_FALSE(shows("shop_btn"));
    hud->restore();
    wait(0.5);
    EXPECT_TRUE(shows("shop_btn"));

    press("to_home");
    press("no");
    EXPECT_TRUE(StageHouse::g_stageHouse);
    press("to_home");
    picture("house-way-back");
    press("yes");
    until("the farm", [] { return !StageHouse::g_stageHouse; });
}

TEST_F(HouseHudTest, DialogsLieOverEveryWindowAndOverTheMoney)
{
    enter(0);
    stage().openGemShopUI();
    untilShown("Gem shop");
    tellEventIsOver();
    wait(0.7);
    tap("ok");
    untilGone("This event has ended.");
    stage().closeAllUI();
    untilGone("Gem shop");

    stage().openHouseResidentUI();
    wait(1);
    tap("upgrade_btn");
    wait(0.7);
    tap("hud_gem_btn");
    wait(0.7);
    EXPECT_FALSE(shows("Gem shop"));
}

TEST_F(HouseHudTest, TheBonusOfAPullIsNotedEvenWhenItsGachaIsUnknown)
{
    phone.setEvents("HOUSE_GACHA_STEP_UP");
    restart();
    constexpr int kGacha = 211;
    ASSERT_TRUE(EventMgr::instance()->getValidHouseGachaStepUpEvent(kGacha));
    HouseMgr::instance()->clear();
    expectFault("processHouseGachaStepUpPickCost : Invalid gacha id");
    server().spoilNext(
        {.text = R"({"error_code": 0, "result": [{"name": "house_gacha_step_up_pick_cost", "data":
            {"result_list": [{"result": true, "gacha_id": 211, "event_count_reward": {"id": 1}}]}}]})",
         .action = "house_gacha_step_up_pick_cost"});
    Comm::instance()->houseGachaStepUpPickCost(1, {kGacha});
    settle();
    EXPECT_TRUE(EventMgr::instance()->getValidHouseGachaStepUpEvent(kGacha)->isCountRewardPending);
}

TEST_F(HouseHudTest, TheScoreBonusAndItsBannerComeAndGoWithTheirEvent)
{
    phone.setEvents("INTERIOR_SCORE_BONUS@0..200");
    restart();
    enter(0); // he has a house from now on, which his farm tells the next time
    StageHouse::goToFarm(0);
    until("the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); });
    enter(0);
    const std::int64_t now = EnvMgr::instance()->serverNow();
    Json::Value document;
    document["noticeinfo_version"] = 1;
    for (const int start : {0, 60}) {
        Json::Value& notice = document["noticeinfo"].append(Json::Value());
        notice["notice_type"] = "BANNER";
        notice["link_url"] = start == 0 ? "ui_gem_store" : "ui_interior_score_bonus";
        notice["start_time"] = now + start;
        notice["end_time"] = now + 1000;
        notice["is_active"] = true;
        notice["device_type"].append("ANDROID");
        for (const char* day : {"SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"})
            notice["repeat_day"].append(day);
    }
    NoticeMgr::instance()->initInfo(document);
    stage().refreshBanner();
    EXPECT_FALSE(shows("banner_btn1"));
    play("clock +60\n wait 2");
    EXPECT_TRUE(shows("banner_btn1"));
    EXPECT_EQ(node("banner_btn1")->tag(), 1);
    picture("house-banner");
    HouseMgr* house = HouseMgr::instance();
    EXPECT_GT(house->m_lastRoomScore, house->getRoomScore(false));
    play("clock +200\n wait 2");
    EXPECT_FALSE(shows("banner_btn1"));
    EXPECT_EQ(house->m_lastRoomScore, house->getRoomScore(false)) << "of what the next thing adds";
}

} // namespace
