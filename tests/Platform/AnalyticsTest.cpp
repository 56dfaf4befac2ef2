// The figures and words with which money and friends are reported.
#include "Base/EnvMgr.h"
#include "Data/Object.h"
#include "Inventory/Payment.h"
#include "Mail/MailInfo.h"
#include "Platform/StatisticsMgr.h"
#include "tests/Platform/PlatformTest.h"
#include "tests/SampleData.h"

#include <sstream>

namespace {

using Caller = PlumvexCaller;
using Lines = std::vector<std::string>;

constexpr int kWheat = 100001;
constexpr int kBread = 100030;

// Starts with 100 free and 30 paid gems and 500 coins at level 7, the figures on which the
// expected lines rest. The events are read back from the journal in the test's folder.
class AnalyticsTest : public PlatformTest
{
protected:
    AnalyticsTest()
    {
        loadSampleData();
        startAtLevel(7);
        wallet()->setCurrency(CURRENCY_GEM, 100, 30);
        wallet()->setCurrency(CURRENCY_COIN, 500, 0);
        Caller::getInstance()->setPlayer("somebody");
    }
    static InventoryMgr* wallet() { return InventoryMgr::instance(); }

    /// A line for each event of the name, with these members as JSON.
    Lines told(const std::string& name, std::initializer_list<const char*> members) const
    {
        Lines events;
        std::istringstream journal(Files::read(folder.path + "events.jsonl"));
        for (std::string text; std::getline(journal, text);) {
            const Json::Value line = parsed(text);
            if (json::text(line, "event") != name)
                continue;
            // Every event that is asked for must carry a time, whichever members the test
            // compares.
            EXPECT_NE(json::text(line["details"], "L_CDT"), "");
            Json::Value values;
            // A member that the event lacks appears as null, as the line is const and reading it
            // adds nothing.
            for (const char* member : members)
                values.append(line["details"][member]);
            events.push_back(json::compact(values));
            // compact() leaves one character after the closing bracket, which the expected lines
            // do not have.
            events.back().pop_back();
        }
        return events;
    }
};

// Paid gems go first: of the price of 50, 30 are paid ones and 20 free, which leaves 0 and 80. The
// coins go from 500 to 300. The coupon is spent too, but makes no line of its own.
TEST_F(AnalyticsTest, APurchaseReportsEachCurrencyWithWhatIsLeft)
{
    wallet()->setCurrency(CURRENCY_TRAIN_COUPON, 5, 0);
    Object statue;
    statue.id = 1;
    statue.code = "statue";
    statue.makePriceRule = Object::STATIC;
    statue.makePrices = {payment::currency(CURRENCY_GEM, 50), payment::currency(CURRENCY_COIN, 200),
                         payment::currency(CURRENCY_TRAIN_COUPON, 1)};
    ASSERT_TRUE(statue.purchase(false));
    EXPECT_EQ(told("MONEY", {"L_MRSN", "L_TAG", "L_ULV", "L_MRSN_DTL", "L_PMONEY_C", "L_PMONEY_A",
                             "L_FMONEY_C", "L_FMONEY_A"}),
              (Lines{R"(["U_OBJECT_MAKE","FC","7","statue",-30,0,-20,80])",
                     R"(["U_OBJECT_MAKE","SC","7","statue",0,0,-200,300])"}));
}

TEST_F(AnalyticsTest, MoneyEventsNeedAChangeAndOnlyCoinsStopAtNothing)
{
    const auto reason = Caller::MONEY_U_ROOM_RESIDENT_SLOT_EXPAND_RoomResidentSlotExpand;
    // Neither the paid nor the free amount changes here, so no event is written.
    reason(7, Caller::TAG_GEM, "", "", 0, 5, 0, 5);
    for (const auto tag :
         {Caller::TAG_COIN, Caller::TAG_GEM, Caller::TAG_EVENT_CURRENCY_C, Caller::TAG_FISH_COIN})
        reason(7, tag, "", "x", 0, 0, -9, -4);
    // The same figures as above, but this event tells the -4 as it is, while the coins of the
    // money event are reported as 0.
    Caller::SHAREDATA_U_ROOM_GACHA_RoomGacha(7, 2, "", "", 0, 0, -9, -4);
    EXPECT_EQ(
        told("MONEY", {"L_TAG", "L_STR2", "L_STR3", "L_FMONEY_A"}),
        (Lines{R"(["SC","x","",0])", R"(["FC","x","",-4])", R"(["EVENT_CURRENCY","x","EVENTCURRENCY_C",-4])",
               R"(["","x","",-4])", R"(["SC","","",-4])"}));
    EXPECT_EQ(told("MONEY", {"L_MRSN"}).front(), R"x(["U_OBJECT_TOBBIN(RESIDENT)_SLOT_EXPAND"])x");
}

TEST_F(AnalyticsTest, FriendsItemsAndAdvertisements)
{
    Caller::SOCIAL_HelpAFriend_Tree(7, "42");
    // Help that was given names the friend; help that was received leaves the id empty.
    Caller::SOCIAL_GetHelpByFriend_Tree(7, "42");
    EXPECT_EQ(told("SOCIAL", {"L_RSN", "L_TAG", "L_FRN_MID"}),
              (Lines{R"(["HELP_FRIEND_TREE","SOCIAL","42"])", R"(["GET_HELP_TREE","SOCIAL",""])"}));

    Caller* caller = Caller::getInstance();
    caller->ITEM(7, kWheat, 2, 3, "found");
    EXPECT_EQ(told("ITEM", {"L_TAG", "L_ITEM", "L_ILV", "L_ITEM_C", "L_EVT"}),
              Lines{R"(["1","100001","2",3,"found"])"});

    caller->ADVERTISEMENT(Caller::AD_REWARD, 7, 3, "unit", "net", Caller::AD_RECEIVE_REWARD);
    // Values outside the known tags and actions are written as empty words, and the event is still
    // sent.
    caller->ADVERTISEMENT(Caller::ADVERTISEMENT_TAG(2), 7, 3, "", "", Caller::ADVERTISEMENT_ACTION(7));
    EXPECT_EQ(told("ADVERTISEMENT", {"L_TAG", "L_PLACE", "L_ADUNIT", "L_ADNETWORK", "L_ACTION"}),
              (Lines{R"(["REWARD","3","unit","net","RECEIVEREWARD"])", R"(["","3","","",""])"}));
}

TEST_F(AnalyticsTest, TheLastChangeWaitsForItsReply)
{
    StatisticsMgr* books = StatisticsMgr::Instance();
    // The members after the currency are the paid change, the paid rest, the free change and the
    // free rest. Spending 20 takes paid gems only and leaves 10. Spending 200 is more than the 130
    // there are, so just the currency is kept. Gems that are gained count as free: 100 + 5. A
    // coupon leaves an empty record.
    const std::tuple<CURRENCY_TYPE, int, MoneyVariation> cases[] = {
        {CURRENCY_GEM, -50, {CURRENCY_GEM, -30, 0, -20, 80}},
        {CURRENCY_GEM, -20, {CURRENCY_GEM, -20, 10, 0, 100}},
        {CURRENCY_GEM, -200, {CURRENCY_GEM}},
        {CURRENCY_GEM, 5, {CURRENCY_GEM, 0, 30, 5, 105}},
        {CURRENCY_COIN, -5, {CURRENCY_COIN, 0, 0, -5, 495}},
        {CURRENCY_TRAIN_COUPON, -1, {}},
    };
    for (const auto& [currency, delta, recorded] : cases) {
        books->setMoneyVariation(currency, delta);
        EXPECT_EQ(books->getMoneyVariation(), recorded) << currency << " " << delta;
    }
    // Given a third argument, the amount is split as for spending but stays positive: 30 paid and
    // 20 free, leaving 0 and 80. For gems the 999 has no effect; for coins it is the rest that is
    // recorded.
    books->setMoneyVariation(CURRENCY_GEM, 50, 999);
    EXPECT_EQ(books->getMoneyVariation(), (MoneyVariation{CURRENCY_GEM, 30, 0, 20, 80}));
    books->setMoneyVariation(CURRENCY_COIN, 50, 999);
    EXPECT_EQ(books->getMoneyVariation(), (MoneyVariation{CURRENCY_COIN, 0, 0, 50, 999}));

    wallet()->addUserHouseShareData(4, 10);
    books->setMoneyVariation(HOUSE_SHARE_DATA_GACHA_RESIDENT_TICKET, 4, -3);
    // The tickets go from 10 to 7. The currency is still that of the call before, as share data
    // does not set one.
    EXPECT_EQ(books->getMoneyVariation(), (MoneyVariation{CURRENCY_COIN, 0, 0, -3, 7, 4}));
    books->clearMoneyVariation();
    // Clearing leaves the id of the share data in place.
    EXPECT_EQ(books->getMoneyVariation(), (MoneyVariation{.shareDataId = 4}));
}

TEST_F(AnalyticsTest, RewardsFindTheirTagAndWhatIsHeldAfterwards)
{
    using Figures = std::tuple<bool, int, int, int>;
    const auto figures = [](auto tag, const char* type, int id) {
        // Both start at -1, so a figure that the call did not write can be told from a real 0. The
        // reward's amount of 2 is counted on top of what is held: 100 free gems give 102.
        int paid = -1, free = -1;
        const bool isKnown =
            StatisticsMgr::plumvex_MakeTagAndValue(Reward{.type = type, .id = id}, tag, paid, free, 2);
        return Figures{isKnown, tag, paid, free};
    };
    const Caller::MONEY_TAG none{};
    EXPECT_EQ(figures(none, "CURRENCY", CURRENCY_GEM), Figures(true, 1, 30, 102));
    EXPECT_EQ(figures(none, "CURRENCY", CURRENCY_BLUE_MARBLE), Figures(true, 4, 0, 2));
    EXPECT_EQ(figures(none, "CURRENCY", CURRENCY_TRAIN_COUPON), Figures(true, 17, 0, 2));
    // An unknown currency still sets the paid figure to 0, whereas a reward of another type
    // touches neither.
    EXPECT_EQ(figures(none, "CURRENCY", CURRENCY_RED_MARBLE), Figures(false, 0, 0, -1));
    EXPECT_EQ(figures(none, "ITEM", CURRENCY_GEM), Figures(false, 0, -1, -1));

    wallet()->addUserHouseShareData(4, 10);
    EXPECT_EQ(figures(0, "HOUSE_SHARE_DATA", 4), Figures(true, 4, -1, 12));
    // Share data that the player does not hold is accepted, but the tag stays 0 and the figures
    // are not written.
    EXPECT_EQ(figures(0, "HOUSE_SHARE_DATA", 5), Figures(true, 0, -1, -1));
}

TEST_F(AnalyticsTest, PriceListsNameTheirKnownItems)
{
    const PriceList prices = {payment::items(kWheat, 1), payment::currency(CURRENCY_COIN, 5),
                              payment::items(9, 1), payment::items(kBread, 1)};
    std::string text;
    EXPECT_TRUE(StatisticsMgr::getPriceItemIds(prices, &text));
    // Currencies are left out, but the unknown item 9 is listed, as its id needs no lookup. Each
    // id is followed by a comma, the last one too.
    EXPECT_EQ(text, "100001,9,100030,");
    EXPECT_TRUE(StatisticsMgr::getPriceItemCode(prices, &text));
    EXPECT_FALSE(StatisticsMgr::getPriceItemCode({payment::items(9, 1)}, &text));
    // The codes replaced the ids and did not follow them. The failed call in between left the text
    // alone. Item 9 has no code and is missing.
    EXPECT_EQ(text, "wheat,bread,");
}

TEST_F(AnalyticsTest, AMailsTextTellsWhyItsMoneyCame)
{
    const auto mail = [](int msgId) {
        MailInfo made = MailInfo::read(parsed(R"({"attach": {"value": 5}, "msg_param": ["12th", "x"]})"));
        made.msgId = msgId;
        return made;
    };
    // Six mails give only four of the lines below, so some messages are not reported at all. Where
    // the reason comes from depends on the message: for one of them it is the first parameter,
    // "12th".
    for (const int msgId : {3, 19, 20, 31, 47, 74})
        Caller::sendMailLog(mail(msgId), Caller::TAG_GEM, 30, 100);
    // The same message gets a different reason for each of the two tags.
    Caller::sendTsuriMailLog(mail(49), Caller::TAG_FISH_BALL, 0, 9);
    Caller::sendTsuriMailLog(mail(49), Caller::TAG_FISH_COIN, 0, 9);
    EXPECT_EQ(told("MONEY", {"L_MRSN_DTL", "L_STR2", "L_PMONEY_A"}),
              (Lines{R"(["7","",30])", R"(["Train Event","Train Event",30])",
                     R"(["12th","ranking event",100])", R"(["","contribution event",100])",
                     R"(["TsuriCastSuccessReward","",0])", R"(["MailReward - 49","",0])"}));
}

TEST_F(AnalyticsTest, WhatThePlayerHasIsToldOnceAndThenWhenItHasChanged)
{
    EnvMgr::instance()->residentsLoaded = false;
    StatisticsMgr* mgr = StatisticsMgr::instance();
    const auto profiles = [this] { return told("profile", {"L_ULV", "L_FGOLD", "L_TUTORIAL", "L_ITEM"}); };
    mgr->plumvex_sendUserInfo();
    EXPECT_TRUE(profiles().empty()) << "the farm is still on its way";

    EnvMgr::instance()->residentsLoaded = true;
    mgr->plumvex_sendUserInfo();
    // Nothing has changed since the call before, so this one must not add a line.
    mgr->plumvex_sendUserInfo();
    EXPECT_EQ(profiles(), (Lines{R"(["7",500,"null",""])"}));

    wallet()->addCurrency(CURRENCY_COIN, -1);
    mgr->plumvex_sendUserInfo();
    startAtLevel(10);
    mgr->plumvex_sendUserInfo();
    // One line each for the first report, the lost coin and the new level.
    EXPECT_EQ(profiles().size(), 3u);
    EXPECT_EQ(profiles().back(), R"(["10",0,"Y",""])");
}

} // namespace
