// The mail box: its rules, and its screens against the server.
#include "server/Mail.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "House/Rooms/StageHouse.h"
#include "Mail/MailADRewardDetailUI.h"
#include "Mail/MailDetailUI.h"
#include "Mail/MailMgr.h"
#include "Mail/MailUI.h"
#include "Modes/OutputIcon.h"
#include "Platform/ADRewardMgr.h"
#include "Progress/LevelUpNotice.h"
#include "Residents/ResidentDetailUI.h"
#include "Residents/ResidentMgr.h"
#include "engine/Durations.h"
#include "server/Actions.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "server/Residents.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

using server::Currency;
using server::Goods;

// Taken with either sign as a sending time, it makes a plain sum with 30 days or a plain
// difference from now overflow.
constexpr std::int64_t kLongest = std::numeric_limits<std::int64_t>::max();

MailMgr& box()
{
    return *MailMgr::instance();
}

int held(CURRENCY_TYPE currency)
{
    return InventoryMgr::instance()->getCurrency(currency);
}

class MailRulesTest : public EngineTest
{
};

TEST_F(MailRulesTest, WhenAMailRunsOut)
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    // With no end of its own, a deletable mail runs out 30 days after it was sent, to the second;
    // one that is not deletable stays. An end that has passed counts even for a mail sent just
    // now. An end still to come makes the mail limited when it is less than 4 days off: a second
    // under 4 days does, 4 days do not.
    const struct
    {
        std::int64_t sent, end;
        bool isDeletable, isExpired, isLimited;
    } cases[] = {{now - 30 * kDay, 0, true, true, true},    {now - 30 * kDay + 1, 0, true, false, true},
                 {now, now - 1, true, true, false},         {now, now + 4 * kDay - 1, true, false, true},
                 {now, now + 4 * kDay, true, false, false}, {now - 31 * kDay, 0, false, false, false},
                 {kLongest, 0, true, false, false},         {-kLongest, -5, true, true, true}};
    for (const auto& [sent, end, isDeletable, isExpired, isLimited] : cases) {
        SCOPED_TRACE(testing::Message() << sent << " " << end);
        MailInfo mail;
        mail.sendTime = sent, mail.endTime = end, mail.isDeletable = isDeletable;
        EXPECT_EQ(MailMgr::isMailDateExpired(&mail), isExpired);
        EXPECT_EQ(MailMgr::isLimitedMail(&mail), isLimited);
        // Cleared, so that the count speaks of this mail alone; an expired one stays out of it
        // although it was inserted.
        box().clear();
        box().insertMailInfo(mail);
        EXPECT_EQ(box().getMailViewCount(), isExpired ? 0 : 1);
    }
}

TEST_F(MailRulesTest, ALetterIsFilledOnlyWithWhatFitsIt)
{
    STR::setLangInfo(
        parsed(R"({"langinfo": [{"id": "1", "type": "MAIL", "name": "a", "description": "%s and %s"},
                                             {"id": "2", "type": "MAIL", "name": "b", "description": "%n %d"}]})"));
    // Parameters fill the places in one pass: a %s that comes in as a parameter stays as it is,
    // the 7 is written out and the surplus is ignored. One parameter for two places leaves the
    // text untouched, as does a text with %n and %d.
    for (const auto& [mail, body] :
         {std::pair{R"({"msg_id": 1, "msg_param": ["%s", 7, "c", "d", "e"]})", "%s and 7"},
          std::pair{R"({"msg_id": 1, "msg_param": ["a"]})", "%s and %s"},
          std::pair{R"({"msg_id": 2, "msg_param": ["a", {}]})", "%n %d"}})
        EXPECT_EQ(MailInfo::read(parsed(mail)).body(), body);
}

/// All that has a type, an id and a value, wherever it stands.
void collectGoods(const Json::Value& data, std::map<std::pair<std::string, int>, Goods>& found)
{
    // Anything without a full triple is only walked through, so the search may start at whole
    // sections; try_emplace keeps the first find of each type and id.
    if (const Goods goods = Goods::read(data); !goods.type.empty() && goods.id > 0 && goods.amount > 0)
        found.try_emplace({goods.type, goods.id}, goods);
    for (const Json::Value& part : data)
        collectGoods(part, found);
}

class MailTest : public FarmTest
{
protected:
    void enter(const char* farm)
    {
        phone.setFirstFarm(farm);
        enterFarm();
        settle();
    }
    // Puts the letter into the server's world only; the client learns of it when it next asks for
    // its mail.
    void send(const Goods& goods, const server::Envelope& envelope = {})
    {
        server().use([&](server::World& world) {
            sendMail(world.player(EnvMgr::instance()->userId), server::MailText::Present, goods, envelope);
        });
    }
    void openBox()
    {
        tap("mail_btn");
        settle();
    }
    /// In place of what the server would say next.
    void answer(const char* action, const std::string& results)
    {
        Json::Value reply =
            parsed(R"({"error_code": 0, "result": [{"data": {"result_list": [)" + results + "]}}]}");
        reply["result"][0]["name"] = action;
        server().spoilNext({.text = json::compact(reply), .action = action});
    }
    void openBoxWith(const std::string& mails)
    {
        // Must stand before the box is opened, as opening asks for mail_get. An empty text gives
        // an empty list.
        answer("mail_get", R"({"result": true, "mail_list": [)" + mails + "]}");
        openBox();
    }
};

TEST_F(MailTest, EveryKindOfPresentArrivesAsTheServerCountsIt)
{
    enter("grown");
    EXPECT_TRUE(box().isDeleteSoon());
    send({"HOUSE_OBJECT", 700003, 1});
    openBox();
    const int coins = held(CURRENCY_COIN);
    // A copy, because taking a mail changes the list while the loop runs.
    for (const MailInfo& mail : std::vector(box().mailInfos())) {
        Stage::g_stage->presentOnTop(MailDetailUI::createFromUIFile(&mail));
        tap("letter_take_btn");
        settle();
        // The rooms are still locked, so these stay in the box; they are the three that remain at
        // the end.
        if (mail.attach.type == "HOUSE_OBJECT" || mail.attach.type == "HOUSE_RESIDENT") {
            EXPECT_TRUE(shows(STR::get("BONUS_LOCKED_ROOM")));
            play("tap ok\n wait 0.2\n tap letter_close");
        } else if (mail.attach.type == "RESIDENT") {
            play("until prize_close 8\n wait 0.6");
            picture("mail-resident");
            EXPECT_TRUE(shows("resident_name"));
            EXPECT_FALSE(shows("one_more"));
            tap("prize_close");
        }
    }
    EXPECT_EQ(held(CURRENCY_COIN), coins + 500);
    EXPECT_EQ(ResidentMgr::instance()->getResidentLevel(550018), 1);
    EXPECT_EQ(box().getMailViewCount(), 3);
    // Taken mails stay in the list while the box is open: 12 in all, 9 of them taken. Closing the
    // box drops these and leaves 3.
    EXPECT_EQ(box().getMailCount(), 12);
    tap("close");
    EXPECT_EQ(box().getMailCount(), 3);
    judge();
}

TEST_F(MailTest, WhateverTheServerMailsCanBeReadAndTaken)
{
    enter("grown");
    std::map<std::pair<std::string, int>, Goods> presents;
    server().use([&](server::World& world) {
        std::vector<std::string> sections = world.data().sectionsIn("event");
        sections.insert(sections.end(), {"base/mastery", "mail_advert_prizes", "roulette"});
        for (const std::string& name : sections)
            collectGoods(world.data().section(name), presents);
    });
    // A search that found nothing would let the loops below pass without testing much.
    ASSERT_GT(presents.size(), 10u);
    for (const auto& [kind, goods] : presents)
        if (goods.type != "EVENT_CURRENCY")
            send(goods);
    for (const Goods& goods : {Goods{"HOUSE_OBJECT", 700003, 1}, Goods{"HOUSE_RESIDENT", 750001, 1},
                               Goods::of(Currency::FishBall, 1)})
        send(goods);
    changePlayer([](Json::Value& player) { player["status"]["level"] = 50; });
    restart();
    play("house\n wait 1"); // he has moved in
    StageHouse::goToFarm(EnvMgr::instance()->userId);
    settle();
    openBox();

    for (const MailInfo& mail : std::vector(box().mailInfos())) {
        SCOPED_TRACE(mail.attach.type + " " + std::to_string(mail.attach.id));
        Stage::g_stage->presentOnTop(MailDetailUI::createFromUIFile(&mail));
        EXPECT_NE(RewardLook::small(mail.attach).name, "");
        EXPECT_EQ(node("attach_icon")->parent(), node("attach_count")->parent()) << "the letter has no icon";
        tap("letter_take_btn");
        // The letter has to close on the tap itself, before the game has settled; otherwise the
        // next one would be laid over it.
        ASSERT_FALSE(shown<MailDetailUI>());
        settle();
        // Several residents may announce themselves one after another, and each would cover the
        // next letter.
        while (auto* arrival = shown<ResidentDetailUI>())
            arrival->close();
    }
    EXPECT_EQ(box().getMailViewCount(), 0);
    EXPECT_TRUE(player()["mail"].empty());
    judge();
}

TEST_F(MailTest, TakingAllLeavesWhatIsLockedRunOutOrNeedsItsOwnShow)
{
    enter("grown");
    send({"HOUSE_OBJECT", 700003, 1});
    send(Goods::of(Currency::Coin, 9), {.keptFor = 60});
    send(Goods::of(Currency::TrainCoupon, 1));
    send(Goods::of(Currency::GachaResidentTicket, 1));
    openBox();
    Json::Value status = parsed(R"({"level": 7})");
    status["user_id"] = EnvMgr::instance()->userId;
    InventoryMgr::instance()->setUserStatus(status);
    const int coins = held(CURRENCY_COIN);
    // At 61 seconds the 9 coins kept for 60 have run out, so the gain is 500 and not 509.
    play("clock +61\n tap btn_take_all\n tap yes\n settle");
    EXPECT_TRUE(shows(STR::get("MAIL_TAKE_ALL_COMPLETE")));
    EXPECT_EQ(held(CURRENCY_COIN), coins + 500);
    // A multiset, since several letters may hold the same type and their number matters.
    std::multiset<std::string> left;
    for (const MailInfo& mail : box().mailInfos())
        if (!mail.isTaken && mail.attach.type != "ITEM")
            left.insert(mail.attach.type);
    EXPECT_EQ(left, (std::multiset<std::string>{"CURRENCY", "CURRENCY", "CURRENCY", "HOUSE_OBJECT",
                                                "HOUSE_RESIDENT", "HOUSE_RESIDENT", "HOUSE_SHARE_DATA",
                                                "OBJECT", "RESIDENT"}));
    EXPECT_FALSE(box().canTakeAttachAll()) << "the button must not offer it again";
    EXPECT_EQ(std::ssize(player()["mail"]), box().getMailViewCount() + 1) << "one has run out";
}

TEST_F(MailTest, TakingAllRaisesTheLevelAndShowsWhereLeavesGo)
{
    // constexpr, so the lambda below can read it without a capture.
    constexpr int kLevel = 20;
    enter("settled");
    changePlayer([](Json::Value& player) { player["status"]["level"] = kLevel; });
    restart();
    // Exactly the experience that level 20 needs, so taking it leads to 21 and no further.
    send({"ETC", 1, DataMgr::instance()->getNeedExp(kLevel)});
    send(Goods::of(Currency::Leaf, 5));
    openBox();
    play("tap btn_take_all\n tap yes\n wait 0.5");
    picture("mail-all-taken");
    EXPECT_TRUE(shown<OutputIcon>());
    play("tap ok\n until-not ok 2\n tap close");
    until("the new level is told", [] { return shown<LevelUpNotice>(); });
    EXPECT_EQ(text("level_label"), std::to_string(kLevel + 1));
}

TEST_F(MailTest, TheFirstTrainTicketIsExplainedOnce)
{
    enter("grown");
    const int tickets = held(CURRENCY_TRAIN_COUPON);
    for (const bool isFirst : {true, false}) {
        send(Goods::of(Currency::TrainCoupon, 1));
        openBox();
        // Index 0 is the newest letter, the one just sent.
        Stage::g_stage->presentOnTop(MailDetailUI::createFromUIFile(box().getMailInfoByIndex(0)));
        play("tap letter_take_btn\n wait 2");
        ASSERT_EQ(shows("auto_btn"), isFirst);
        if (isFirst) {
            picture("mail-train-ticket");
            play("tap auto_btn\n until-not auto_btn 20\n settle");
        }
        tap("close");
        EXPECT_FALSE(shown<MailUI>());
    }
    EXPECT_EQ(held(CURRENCY_TRAIN_COUPON), tickets + 2);
    judge();
}

TEST_F(MailTest, NeitherALateListNorAnOldLetterGivesAPresentTwiceOrTooLate)
{
    enter("grown");
    send(Goods::of(Currency::Coin, 9), {.keptFor = 60});
    openBox();
    const int coins = held(CURRENCY_COIN);
    // Copies, so both can still be used when the list has been replaced and the letters are old.
    const MailInfo shortLived = box().mailInfos()[0], daily = box().mailInfos()[1];

    // Asked for before the take, so its answer may still list the daily letter as not taken. It
    // must not bring the letter back.
    Comm::instance()->mailGet();
    EXPECT_TRUE(box().takeAttach(daily.mailId, {}));
    settle();
    EXPECT_FALSE(box().getMailInfoById(daily.mailId));

    Stage::g_stage->presentOnTop(MailDetailUI::createFromUIFile(&shortLived));
    // 600 seconds are far past the 60 the letter was kept for; the old copy must refuse, and the
    // 500 come from the daily letter alone.
    play("clock +600\n tap letter_take_btn");
    EXPECT_FALSE(shown<MailDetailUI>());
    EXPECT_TRUE(shows(STR::get("MAIL_EXPIRED")));
    EXPECT_EQ(held(CURRENCY_COIN), coins + 500);
    judge();
}

TEST_F(MailTest, ARefusedTakeRestartsTheGameAndTheMailIsBack)
{
    enter("grown");
    const int coins = held(CURRENCY_COIN);
    const std::int64_t id = box().mailInfos()[0].mailId;
    // The take is refused by the server, so whatever the client showed meanwhile must be undone by
    // the fresh start.
    server().refuseNext("mail_take_attach");
    box().takeAttach(id, {});
    until("the complaint", [&] { return linesWith("processMailTakeAttach failure.") > 0; });
    enterFarm();
    settle();
    EXPECT_EQ(held(CURRENCY_COIN), coins);
    EXPECT_FALSE(box().getMailInfoById(id)->isTaken);
}

TEST_F(MailTest, RowsShowHostileNamesCutAndAnEmptyBoxSaysSo)
{
    enter("grown");
    // Mail 1 stands in the list twice and counts once; what is shown comes from the second record,
    // as the first has neither sender nor present.
    openBoxWith(R"({"mail_id": 1}, {"mail_id": 1, "msg_id": 73, "sender_id": 999, "sender_nickname": "%s%n)" +
                std::string(3000, 'W') + R"(", "attach": {"type": "CURRENCY", "id": 1, "value": 4}})");
    EXPECT_EQ(box().getMailCount(), 1);
    EXPECT_LE(node("from")->size().width, 140);
    EXPECT_EQ(text("time"), "No limit");
    EXPECT_EQ(text("take_btn_string"), "Take");
    EXPECT_EQ(text("attach_string"), "Gems (+4)");
    EXPECT_FALSE(shows("node_no_mail"));
    tap("close");
    openBoxWith(R"({"mail_id": 2, "msg_id": 10, "sender_nickname": "\udc00\n)" + std::string(3000, 'W') +
                R"(", "msg_param": ["%n)" + std::string(3000, 'W') +
                R"("], "attach": {"type": "CURRENCY", "id": 1, "value": 4}})");
    play("tap take_btn\n wait 0.6");
    picture("mail-hostile");
    EXPECT_LE(node("from")->size().width, 216);
    EXPECT_LE(node("msg")->size().height, 73);
    // Too long a text keeps its beginning and is cut with an ellipsis.
    EXPECT_TRUE(text("msg").starts_with("You were there") && text("msg").ends_with("…"));
    play("tap letter_close\n tap close");
    openBoxWith("");
    EXPECT_TRUE(shows("lbl_no_message"));
}

TEST_F(MailTest, ARefusedTicketStaysAndEachReplacementForAFullRoomIsCredited)
{
    // Only the pick of the ticket is refused; taking the mail goes on as usual, and the ticket
    // must then still be in the box.
    const server::ReplaceActions refusing{server::once("pickup_gacha_ticket_pick", [](const server::Call&) {
        throw server::Refusal{90004, "Sold out."};
    })};
    enter("grown");
    send({"PICKUP_TICKET", 1, 1});
    openBox();
    const auto ticket = [this] {
        for (const MailInfo& mail : box().mailInfos())
            if (mail.attach.type == "PICKUP_TICKET")
                return mail.mailId;
        // 0 stands for no ticket. The type is spelled out because both returns of the lambda must
        // agree.
        return std::int64_t{};
    };
    EXPECT_TRUE(box().takeAttach(ticket(), {}));
    play("settle\n tap ok");
    EXPECT_NE(ticket(), 0);

    const int coins = held(CURRENCY_COIN);
    // The server's word that 500 coins come in place of a house object.
    const std::string full =
        R"({"result": true, "original_product": {"type": "HOUSE_OBJECT", "id": 700003, "value": 1},
                                 "replace_product": {"type": "CURRENCY", "id": 2, "value": 500}})";
    // Two such results in one answer: 2 times 500 gives the 1000 checked below, so neither may
    // swallow the other.
    answer("house_mail_take_attach", full + "," + full);
    Comm::instance()->mailTakeAttachHouse(2);
    settle();
    tap("ok");
    EXPECT_EQ(held(CURRENCY_COIN), coins + 1000);
}

TEST_F(MailTest, WhatComesInPlaceOfALodgerIsCountedOnce)
{
    constexpr int kHamster = 750002;
    enter("grown");
    server().use([](server::World& world) {
        const server::Player player = world.player(EnvMgr::instance()->userId);
        moveIn(player);
        // At its highest grade already, the lodger cannot rise when the same one comes by mail; a
        // payment comes instead.
        grantLodger(player, kHamster).grade = json::number(server::lodgerKind(world, kHamster), "max_grade");
    });
    send({"HOUSE_RESIDENT", kHamster, 1});
    openBox();
    box().takeAttach(box().mailInfos().front().mailId, {});
    untilShown("ok");
    EXPECT_EQ(text("text"), STR::get("MAIL_RESIDENT_LEVEL_MAX"));
    Comm::instance()->getUserCurrency(); // its answer brings what the server has paid
    settle();
    // If the tap credited the payment again, on top of the count just fetched, the client would
    // hold too much.
    tap("ok");
    judge();
}

TEST_F(MailTest, ATicketSaysWhyItBringsGemsInPlaceOfAResident)
{
    enter("grown");
    server().use([](server::World& world) {
        const server::Player player = world.player(EnvMgr::instance()->userId);
        const auto& ticket = world.data().section("base/gacha_ticket_list")[0];
        // Whatever the ticket draws, he has it at the highest grade, so chance cannot change the
        // result.
        for (const Json::Value& prize : ticket["prob_info"]["prob_list"]) {
            const int id = json::number(prize["product"], "id");
            grantResident(player, id).grade = json::number(server::residentKind(world, id), "max_grade");
        }
    });
    restart();
    send({"PICKUP_TICKET", 1, 1});
    openBox();
    box().takeAttach(box().mailInfos().front().mailId, {});
    untilShown("resident_is_grown");
    tap("prize_close");
    judge();
}

TEST_F(MailTest, AnAdvertsPrizeIsCreditedOnceWhetherOrNotItsBoxIsOpened)
{
    enter("grown");
    const int coins = held(CURRENCY_COIN);
    const Reward prize{.type = "CURRENCY", .id = CURRENCY_COIN, .value = 30};
    Stage::g_stage->showMainADRewardDetailUI(&prize);
    // The box is opened by taps, and the coins are there before the prize is closed; the second
    // time the screen is closed unopened and pays the same 30.
    play("wait 0.5\n tap 200 150\n tap 200 150\n until prize_close 2");
    EXPECT_EQ(held(CURRENCY_COIN), coins + 30);
    tap("prize_close");
    Stage::g_stage->showMainADRewardDetailUI(&prize);
    shown<MailADRewardDetailUI>()->close();
    // Waits, so that a late second credit would show as well.
    wait(1);
    EXPECT_EQ(held(CURRENCY_COIN), coins + 60);
}

TEST_F(MailTest, AWatchedAdvertPaysAndItsRowGoesWithTheScreen)
{
    enter("grown");
    ADRewardMgr::instance()->setADRewardInfo(AD_REWARD_MAIL,
                                             {"ADREWARD_MAIL", EnvMgr::instance()->serverNow(), ""});
    openBox();
    wait(0.5);
    picture("mail-advert");
    play("tap img_adreward_bg\n until advert_done 40\n tap advert_done\n until box 5\n wait 0.5");
    picture("mail-advert-box");
    // Fetched while the box is still shut, so opening it must only show the prize, not add it a
    // second time.
    Comm::instance()->getUserCurrency(); // its answer brings what the server has paid
    play("tap box\n until prize_close 2\n wait 0.5");
    picture("mail-advert-prize");
    play("tap prize_close\n settle\n expect done\n expect-not img_adreward_bg\n tap close");
    // Opened anew, as the row must not return with the next list.
    openBox();
    EXPECT_FALSE(shows(STR::get("AD_MAIL")));
    judge();
}

} // namespace
