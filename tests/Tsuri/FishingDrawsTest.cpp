// Fishing's gachas and its mailbox, as the player meets them.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Shell/GameApp.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriMailMgr.h"
#include "Tsuri/Progress/TsuriMailUI.h"
#include "Tsuri/Shops/TsuriGachaOpenUI.h"
#include "Tsuri/Shops/TsuriGachaPopup.h"
#include "Tsuri/Shops/TsuriGachaShop.h"
#include "Tsuri/Shops/tsuriGachas.h"
#include "engine/Durations.h"
#include "host/Judge.h"
#include "host/Monkey.h"
#include "server/Fishing.h"
#include "server/Mail.h"
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

#include <algorithm>

namespace {

using server::Goods;
using server::MailText;

constexpr int kRiver = 101;

// Each test starts at the fishing grounds with the grown sample farm. The helpers work on both
// sides: gear and box read what the game holds, while send and sent reach into the test's server,
// so what send writes is known to the game once it has fetched it.
class FishingDrawsTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        play("sail\n settle");
    }

    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }
    static TsuriMailMgr& box() { return *TsuriMailMgr::instance(); }
    // The comma lets pending requests arrive before the log is counted. Calling it therefore also
    // brings in the replies, on which later checks may rely.
    long sent(const char* action) { return settle(), std::ranges::count(server().actions(), action); }
    void send(const Goods& goods, MailText text = MailText::FishingLevel)
    {
        server().use([&](server::World& world) {
            sendFishingMail(world.player(EnvMgr::instance()->userId), text, goods);
        });
    }
    void openMail()
    {
        StageTsuri::g_stageTsuri->openMailUI();
        settle();
        wait(0.5);
    }
    /// Takes the first letter with such goods.
    bool take(const std::string& type, int id)
    {
        // The walk ends with the first match, so it does not go on over a list that taking may
        // have changed. False means either that no such letter is left or that it could not be
        // taken.
        for (const MailInfo& mail : box().mailInfos())
            if (!mail.isTaken && mail.attach.type == type && mail.attach.id == id)
                return TsuriMailMgr::expectTakeable(mail.attach) && box().takeAttach(mail.mailId, {});
        return false;
    }
};

TEST_F(FishingDrawsTest, ATicketPaysBeforeGemsDo)
{
    const GachaInfo& river = *TsuriMgr::instance()->getGachaInfoById(kRiver);
    EXPECT_EQ(tsuriGachas::priceOf(river).id, CURRENCY_GEM);
    send(Goods::of(server::Currency::RiverTicket, 2));
    openMail();
    ASSERT_TRUE(take("CURRENCY", CURRENCY_RIVER_GACHA_TICKET));
    EXPECT_EQ(gear().getCurrency(CURRENCY_RIVER_GACHA_TICKET), 2);
    // The same gacha now asks for a ticket, though the gems are still there: priceOf looks at what
    // the player holds at that moment.
    EXPECT_EQ(tsuriGachas::priceOf(river).id, CURRENCY_RIVER_GACHA_TICKET);
    shown<TsuriMailUI>()->close();
    EXPECT_EQ(tsuriGachas::offerOf(river).price, "1");

    const int gems = gear().getCurrency(CURRENCY_GEM);
    tsuriGachas::openPopup(river);
    wait(0.5);
    play("tap buy_btn");
    // A pull for a ticket goes out as tsuri_gacha_pick, one for gems as tsuri_gacha_pick_cost, as
    // the tests below show.
    EXPECT_EQ(sent("tsuri_gacha_pick"), 1);
    EXPECT_EQ(gear().getCurrency(CURRENCY_RIVER_GACHA_TICKET), 1);
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), gems);
    judge();
}

TEST_F(FishingDrawsTest, TheMailboxShowsTheNoticeOfTheMasterData)
{
    Json::Value texts;
    texts["langinfo"][0]["id"] = "MAIL_NOTICE";
    texts["langinfo"][0]["name"] = "Mail";
    texts["langinfo"][0]["description"] = "Take them soon.";
    ASSERT_TRUE(STR::setLangInfo(texts));
    openMail();
    EXPECT_EQ(textOf(shown<TsuriMailUI>(), "information"), "Take them soon.");
}

TEST_F(FishingDrawsTest, APullThatIsOverGivesEverythingBack)
{
    play("tap gacha_btn\n until gacha_101 5\n wait 0.5");
    const int gems = gear().getCurrency(CURRENCY_GEM);
    const std::size_t rods = gear().getRodItems().size();
    // The request refused is the one for gems, the price while no ticket is held. Gems and rods
    // were counted before it, and both must be back to that afterwards.
    server().refuseNext("tsuri_gacha_pick_cost", 90004);
    play("tap gacha_101\n until buy_btn 3\n wait 0.4\n tap buy_btn\n settle");
    EXPECT_FALSE(shown<TsuriGachaOpenUI>());
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), gems);
    EXPECT_EQ(gear().getRodItems().size(), rods);
}

TEST_F(FishingDrawsTest, APullIsPaidOnceWhateverBecomesOfItsReply)
{
    const int gems = gear().getCurrency(CURRENCY_GEM);
    play("tap gacha_btn\n until gacha_101 5\n wait 0.5\n tap gacha_101\n until buy_btn 3\n wait 0.4");
    server().spoilNext({.dropped = true, .action = "tsuri_gacha_pick_cost"});
    tap("buy_btn");
    settle();
    // One pull costs 8 gems. A request repeated after the lost reply and charged again would leave
    // 16 fewer, one taken back in the game 0 fewer.
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), gems - 8);
    judge();
}

TEST_F(FishingDrawsTest, WhoLeavesAtOnceHasDrawnAndTakenForGoodOrNotAtAll)
{
    // Folds both sizes into one number: 3 rods and 2 baits give 203. Either kind of gain raises
    // it.
    const auto gearOf = [](const Json::Value& player) {
        return player["tsuri"]["rods"].size() + player["tsuri"]["baits"].size() * 100;
    };
    const Json::Value before = player();
    openMail();
    EXPECT_TRUE(take("TSURI_BAIT", 8));
    EXPECT_TRUE(take("TSURI_ROD", 11301));
    shown<TsuriMailUI>()->close();
    tsuriGachas::openPopup(*TsuriMgr::instance()->getGachaInfoById(kRiver));
    wait(0.5);
    tap("buy_btn");
    enterFarm(); // the game has ended before any reply
    const Json::Value now = player();
    // Either outcome is right, as long as the two sides agree: fewer letters with more gear, or
    // neither.
    EXPECT_EQ(now["tsuri_mail"].size() < before["tsuri_mail"].size(), gearOf(now) > gearOf(before));
    judge();
}

TEST_F(FishingDrawsTest, MoneyThatComesBackCountsAsNoGain)
{
    constexpr int kMixed = 103, kCoinsGained = 10;
    const auto gained = [] { return TsuriAchieveMgr::instance()->getAchieveInfo(kCoinsGained)->value; };
    changePlayer([](Json::Value& player) { player["currency"]["fish_coin"] = 1000; });
    // The coins were changed on the server, so the game has to fetch them before the goal's value
    // is read.
    Comm::instance()->getUserTsuri();
    settle();
    const int before = gained();
    server().refuseNext("tsuri_gacha_pick", 90004);
    tsuriGachas::openPopup(*TsuriMgr::instance()->getGachaInfoById(kMixed));
    play("wait 0.5\n tap buy_btn\n settle");
    EXPECT_EQ(gear().getCurrency(CURRENCY_FISH_COIN), 1000);
    // Paying takes coins away and the refusal gives them back; that return must not count toward
    // the goal.
    EXPECT_EQ(gained(), before);
}

TEST_F(FishingDrawsTest, WhoLacksFishBallsOrRoomIsToldSoBeforeHePays)
{
    // Brings the balance to exactly 4 from any start: with 10 held it adds 4 - 10 = -6.
    gear().addCurrency(CURRENCY_FISH_BALL, 4 - gear().getCurrency(CURRENCY_FISH_BALL));
    tsuriGachas::openPopup(*TsuriMgr::instance()->getGachaInfoById(104));
    wait(0.5);
    play("tap buy_btn\n wait 0.5");
    picture("no-fish-balls");
    EXPECT_TRUE(shown<TsuriGachaPopup>()) << "it stays open";
    play("tap OK\n wait 0.5\n tap close\n wait 0.5");

    // Fills the store up to its own limit, so the test needs no figure for it. Each rod gets a
    // number of its own, from 1000 up.
    for (int id = 1000; gear().hasRoomForRod(); ++id)
        gear().addRod({.level = 1, .instance_id = id, .rod_id = 11101});
    tsuriGachas::openPopup(*TsuriMgr::instance()->getGachaInfoById(kRiver));
    wait(0.5);
    play("tap buy_btn\n wait 0.5");
    picture("no-room-for-rods");
    EXPECT_EQ(sent("tsuri_gacha_pick") + sent("tsuri_gacha_pick_cost"), 0);
}

TEST_F(FishingDrawsTest, GemsMakeUpForMissingFishCoins)
{
    changePlayer([](Json::Value& player) { player["currency"]["fish_coin"] = 100; });
    Comm::instance()->getUserTsuri();
    settle();
    const int gems = gear().getCurrency(CURRENCY_GEM);
    tsuriGachas::openPopup(*TsuriMgr::instance()->getGachaInfoById(103));
    wait(0.5);
    play("tap buy_btn\n wait 0.7");
    picture("missing-fish-coins");
    // The first tap brought the question about the missing coins; this one, on a button of the
    // same name, agrees to it. All 100 coins go, and 15 gems cover the rest.
    play("tap buy_btn\n settle");
    EXPECT_EQ(gear().getCurrency(CURRENCY_FISH_COIN), 0);
    EXPECT_EQ(gear().getCurrency(CURRENCY_GEM), gems - 15);
    judge();
}

TEST_F(FishingDrawsTest, TheBetterTheRodTheGranderItsShow)
{
    const std::pair<int, const char*> shows[] = {
        {11101, "gray_gacha_progress"}, {11201, "gray_gacha_progress"},    {11301, "silver_gacha_progress"},
        {11401, "gold_gacha_progress"}, {11501, "rainbow_gacha_progress"}, {11601, "rainbow_gacha_progress"}};
    for (const auto& [rod, show] : shows) {
        StageTsuri::g_stageTsuri->openTsuriGachaOpenUI({.type = "TSURI_ROD", .id = rod, .value = 1}, kRiver);
        TsuriGachaOpenUI* screen = shown<TsuriGachaOpenUI>();
        ASSERT_TRUE(screen);
        EXPECT_EQ(screen->player()->running(), show) << rod;
        if (rod == 11601) {
            wait(1.2);
            picture("rod-of-gold-on-its-way");
        }
        // Two touches of the background bring the show to its end, so the buttons are there
        // without waiting it out.
        screen->onBg();
        screen->onBg();
        wait(0.6);
        EXPECT_TRUE(isShown(screen, "two_btn_node"));
        EXPECT_TRUE(screen->close());
    }
    // The flag is set once and serves one screen: the first bait gets the single button, the
    // second does not.
    TsuriGachaOpenUI::setNeedOneBtn(true);
    for (const bool isAlone : {true, false}) {
        StageTsuri::g_stageTsuri->openTsuriGachaOpenUI({.type = "TSURI_BAIT", .id = 2, .value = 5}, kRiver);
        shown<TsuriGachaOpenUI>()->onBg();
        EXPECT_EQ(isShown(shown<TsuriGachaOpenUI>(), "one_btn_node"), isAlone);
        shown<TsuriGachaOpenUI>()->close();
    }
}

TEST_F(FishingDrawsTest, LettersStandByAgeAndAreTakenOnce)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    const auto letter = [&](int id, int daysAgo) {
        MailInfo mail;
        mail.mailId = id;
        mail.msgId = 42;
        mail.senderId = id == 1 ? 4711 : 101;
        mail.attach = {.type = "CURRENCY", .id = CURRENCY_FISH_COIN, .value = 50};
        mail.sendTime = now - daysAgo * kDay;
        return mail;
    };
    openMail();
    box().clear();
    // Letter 4 goes in twice and is expected once, so the box tells letters apart by mailId. By
    // age the rest follow at 1, 27 and 28 days, hence 4, 2, 3, 1.
    for (const auto& [id, days] : {std::pair{1, 28}, {2, 1}, {3, 27}, {4, 0}, {4, 0}})
        box().insertMailInfo(letter(id, days));
    box().sortTsuriMailInfos();
    std::vector<std::int64_t> order;
    for (const MailInfo& mail : box().mailInfos())
        order.push_back(mail.mailId);
    EXPECT_EQ(order, (std::vector<std::int64_t>{4, 2, 3, 1}));
    // The box was filled behind the window's back, so the window is told to draw it anew.
    shown<TsuriMailUI>()->refresh();
    wait(0.1);
    for (const char* age : {"Today", "Yesterday"})
        EXPECT_TRUE(shows(age)) << age;

    // The fault has to be announced before the call that raises it.
    expectFault("mail id not found.");
    EXPECT_FALSE(box().takeAttach(99, {}));
}

TEST_F(FishingDrawsTest, TakeAllLeavesTicketsAndSaysSoOnlyWhenItTookSomething)
{
    send(Goods{"TSURI_ACCESSORY", 103, 2});
    send(Goods{"TSURI_BOOST", 201, 1});
    send(Goods::of(server::Currency::FishBall, 3), MailText::Catch);
    openMail();
    const std::size_t accessories = gear().getAccessoryItems().size(), rods = gear().getRodItems().size();
    EXPECT_TRUE(box().takeAttachAll());
    EXPECT_EQ(box().getMailViewCount(), 1) << "the ticket";
    EXPECT_FALSE(box().canTakeAttachAll());
    EXPECT_FALSE(box().takeAttachAll());
    // One request carries all the letters. The helper settles first, so the reply is in when the
    // rods are counted below.
    EXPECT_EQ(sent("tsuri_mail_take_attach"), 1);
    EXPECT_EQ(gear().getAccessoryItems().size(), accessories + 2);
    EXPECT_EQ(gear().getRodItems().size(), rods + 1) << "with the reply";
    judge();
}

TEST_F(FishingDrawsTest, ARodInTheMailWaitsForRoom)
{
    openMail();
    for (int id = 1000; gear().hasRoomForRod(); ++id)
        gear().addRod({.level = 1, .instance_id = id, .rod_id = 11101});
    EXPECT_FALSE(take("TSURI_ROD", 11301));
    EXPECT_FALSE(take("CURRENCY", CURRENCY_RIVER_GACHA_TICKET)) << "it would bring one";
    EXPECT_TRUE(box().takeAttachAll());
    // The rod and the ticket stay, while the letters that need no room are taken.
    EXPECT_EQ(box().getMailViewCount(), 2);
}

TEST_F(FishingDrawsTest, WhatHeHasDrawnIsHisOnTheFarmToo)
{
    play("tap gacha_btn\n until gacha_101 5\n wait 0.5\n tap gacha_101\n until buy_btn 3\n wait 0.4");
    tap("buy_btn");
    // The farm is called for right after the tap, without settling, so the pull may still be under
    // way.
    GameApp::instance()->gotoFarm();
    until(
        "the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); }, 60);
    judge();
}

TEST_F(FishingDrawsTest, AMonkeyDrawsAndTakesMails)
{
    for (const char* button : {"gacha_btn", "letter_btn"}) {
        play(std::string("troubles 3 5\n tap ") + button + "\n settle\n wait 1");
        std::map<std::string, int> memory;
        host::Monkey monkey(7, &phone, memory);
        for (int move = 0; move < 100; ++move)
            ASSERT_TRUE(monkey.move()) << monkey.trail();
        EXPECT_EQ(host::judge(phone), "") << monkey.trail();
        play("troubles 3 0\n sail\n settle");
    }
}

TEST_F(FishingDrawsTest, AnotherPlayerFindsNoLettersOfTheOneBefore)
{
    openMail();
    // Without letters at the start, the empty box at the end would prove nothing.
    EXPECT_GT(box().getMailCount(), 0);
    // The account stays the same. Its letters are erased on the server while the game still holds
    // them, so an old one would show after the way to the farm and back.
    server().use([](server::World& world) {
        const auto mails = world.player(EnvMgr::instance()->userId).records<server::FishingMail>();
        for (const server::Id id : mails.ids())
            mails.erase(id);
    });
    GameApp::instance()->gotoFarm();
    until(
        "the farm is shown", [] { return Stage::g_stage && !Stage::g_stage->isLoading(); }, 60);
    GameApp::instance()->gotoTsuri();
    until(
        "the grounds are shown", [] { return StageTsuri::g_stageTsuri; }, 60);
    EXPECT_EQ(box().getMailCount(), 0);
}

} // namespace
