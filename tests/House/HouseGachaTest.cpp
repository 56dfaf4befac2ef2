// The gachas of the house, from the shop to the room that shows their prizes.
#include "Base/STR.h"
#include "Base/make_string.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Shops/HouseGachaBonusUI.h"
#include "House/Shops/HouseGachaDetailUI.h"
#include "House/Shops/HouseGachaOpenUI.h"
#include "House/Shops/HouseGachaPopupUI.h"
#include "House/Shops/HouseGachaShop.h"
#include "House/Shops/HouseGachaThemePreview.h"
#include "House/Shops/houseGachas.h"
#include "server/Lodgers.h"
#include "tests/FindNodes.h"
#include "tests/House/OwnHouseTest.h"
#include "tests/SampleEvents.h"

#include <algorithm>

namespace {

constexpr int kLodgers = 201, kSeaRoom = 202, kSteps = 211;
constexpr int kTicket = 1;
constexpr int kCat = 750001;

class HouseGachaTest : public OwnHouseTest
{
protected:
    static HouseInventoryMgr& wallet() { return *HouseInventoryMgr::instance(); }
    static int tickets() { return wallet().getUserHouseShareData(kTicket); }
    static int gems() { return wallet().getCurrency(CURRENCY_GEM); }
    static const HouseGachaInfo& gacha(int id) { return *HouseMgr::instance()->getGachaInfoById(id); }
    // Waits for what is still under way before it counts, by way of the comma, so a request just
    // sent is not missed.
    long sent(const char* action) { return settle(), std::ranges::count(server().actions(), action); }

    /// Here and on the server.
    void hold(int count)
    {
        server().use([=](server::World& world) {
            world.player(EnvMgr::instance()->userId)["house_share_data"]["1"] = count;
        });
        // The game can only be given a difference, while the server's number above is set
        // outright. With 5 tickets in the game, hold(2) adds -3, and both sides stand at 2.
        wallet().addUserHouseShareData(kTicket, count - tickets());
    }
    /// Of things that lie in the store.
    static int stored()
    {
        int sum = 0;
        for (const auto& [id, count] : wallet().getObjectCounts())
            sum += count.mappable;
        return sum;
    }
    // Counts the shown badges in the whole tree under root, root included. Children are visited
    // even below a hidden node, since each badge is judged by its own isShown.
    static int badgesIn(const Node& root)
    {
        int shown = dynamic_cast<const HouseGachaBonusUI*>(&root) && root.isShown();
        for (const Ref<Node>& child : root.children())
            shown += badgesIn(*child);
        return shown;
    }
    // Goes through the shop as a finger would and returns when the popup's list_btn is there. It
    // suits just those gachas whose popup has that button; the others are opened with
    // houseGachas::openPopup.
    void openPopup(int id)
    {
        stage().openGacha();
        play("until gacha_" + std::to_string(id) + " 5\n wait 0.5\n tap gacha_" + std::to_string(id) +
             "\n until list_btn 4\n wait 0.5");
    }
};

TEST_F(HouseGachaTest, TicketsPayThenGemsAndThePrizeIsCreditedOnce)
{
    phone.setEvents("LIMITED_SHOP"); // whose missions count what is drawn for gems
    restart();
    enterHouse();
    hold(1);
    stage().refreshHUD(true);
    EXPECT_EQ(text("ticket_count"), "1");
    openPopup(kSeaRoom);
    picture("house-gacha-popup");
    // Both are noted before the pull. The ticket pays for the first one, so the gems must not move
    // until the second.
    const int before = gems(), things = stored();
    press("buy_btn");
    EXPECT_EQ(sent("house_gacha_pick"), 1);
    EXPECT_EQ(tickets(), 0);
    EXPECT_EQ(gems(), before);
    EXPECT_EQ(stored(), things + 1) << "whatever is tapped now";
    ASSERT_TRUE(shown<HouseGachaOpenUI>());
    wait(4);
    picture("house-gacha-thing");
    // The prize was counted as soon as the reply was in. Its showing runs on for four seconds and
    // must not add it a second time.
    EXPECT_EQ(stored(), things + 1);

    // The single ticket is gone, so the price has turned from tickets to gems. The second pull
    // therefore goes out under another action and takes changePrice.
    EXPECT_EQ(houseGachas::priceOf(gacha(kSeaRoom)).kind, Price::Currency);
    press("one_more");
    wait(0.6);
    press("buy_btn");
    EXPECT_EQ(sent("house_gacha_pick_cost"), 1);
    EXPECT_EQ(gems(), before - gacha(kSeaRoom).changePrice.value);
    EXPECT_EQ(stored(), things + 2);
    judge();
}

TEST_F(HouseGachaTest, ALodgerIsPresentedAndCounted)
{
    hold(40);
    HouseResidentMgr* lodgers = HouseResidentMgr::instance();
    // A new lodger may not have a place in the house yet, so those still waiting for one are
    // counted too.
    const auto count = [=] { return lodgers->getHouseResidentCount() + lodgers->getUndisposedCount(); };
    // A pull need not bring someone new, so it goes on until the count changes, but for no more
    // than 20 pulls; the 40 tickets are there for that.
    for (int pulls = 0, before = count(); pulls < 20 && count() == before; ++pulls) {
        houseGachas::openPopup(gacha(kLodgers));
        wait(0.5);
        press("buy_btn");
        settle();
        wait(4.5);
        ASSERT_TRUE(shown<HouseGachaOpenUI>());
        picture("house-gacha-lodger");
        shown<HouseGachaOpenUI>()->close();
    }
    EXPECT_GT(count(), 1);
    judge();
}

TEST_F(HouseGachaTest, WhoHasNothingLeftToLearnIsNotSoldWithoutAWord)
{
    // Sets the grade on the server alone. The game goes on with what it knew until it restarts,
    // which the steps below use both ways.
    const auto teach = [this](int lodger, int grade) {
        server().use([=](server::World& world) {
            server::grantLodger(world.player(EnvMgr::instance()->userId), lodger).grade = grade;
        });
    };
    // Everyone in this gacha is fully grown at grade 5, and then the cat is put back to 1. The
    // gacha stays open because one lodger can still rise.
    for (const GachaOutputInfo& prize : gacha(kLodgers).probList)
        teach(static_cast<int>(prize.id), 5);
    teach(kCat, 1);
    restart();
    enterHouse();
    hold(100);
    // The step of the loop closes the prize before the condition is tested again, also in the last
    // round. Each pull must show either the name of a lodger or the message of a replacement,
    // never both and never neither.
    for (bool isReplaced = false; !isReplaced; shown<HouseGachaOpenUI>()->close()) {
        houseGachas::openPopup(gacha(kLodgers));
        wait(0.5);
        press("buy_btn");
        settle();
        wait(4.5);
        isReplaced = shows(STR::get("MAIL_RESIDENT_LEVEL_MAX"));
        EXPECT_NE(isReplaced, shows("resident_name"));
        if (isReplaced)
            picture("house-gacha-replaced");
    }
    // Lodgers count towards the score of the room. The score remembered last has to equal one
    // worked out anew, or a rise in grade has been missed.
    EXPECT_EQ(HouseMgr::instance()->m_lastRoomScore, HouseMgr::instance()->getRoomScore(false))
        << "who rises is worth more";

    judge();
    enterHouse();
    const int before = tickets();
    openPopup(kLodgers);
    // Now nobody has anything left to learn, but the open popup does not know it and still sells.
    // The server refuses the pull, and no ticket may be lost by it.
    teach(kCat, 5); // on another phone
    press("buy_btn");
    settle();
    wait(0.5);
    picture("house-gacha-refused");
    EXPECT_TRUE(shows(STR::getError(GachaStrip::kIsOver).description));
    EXPECT_EQ(tickets(), before);

    // After the restart the game knows the grades itself and answers the tap with a message.
    // openPopup is not used here, as it would wait for a list_btn that does not come.
    restart();
    enterHouse();
    stage().openGacha();
    wait(1);
    tap("gacha_201");
    wait(0.5);
    picture("house-gacha-all-grown");
    EXPECT_TRUE(shows(STR::getDescription("GACHA_COMPLETE")));
}

TEST_F(HouseGachaTest, APullThatIsOverGivesTheTicketsBack)
{
    hold(2);
    openPopup(kLodgers);
    // The server turns down the pull although the popup was opened in good order. The two tickets
    // have to be there again, and no prize may be shown.
    server().refuseNext("house_gacha_pick", GachaStrip::kIsOver);
    press("buy_btn");
    settle();
    EXPECT_EQ(tickets(), 2);
    EXPECT_FALSE(shown<HouseGachaOpenUI>());
    judge();
}

TEST_F(HouseGachaTest, AfterARefusalItsEventCountsAnew)
{
    phone.setEvents("HOUSE_GACHA_STEP_UP");
    restart();
    enterHouse();
    EnvMgr::instance()->providerId = "GOOGLE"; // guests see no gachas of events
    openPopup(kSteps);
    // Reads the number in the shop's own entry, which is still there behind the popup, so it can
    // be compared before and after.
    const auto left = [] { return textOf(node("gacha_211"), "count_left"); };
    const std::string before = left();
    server().refuseNext("house_gacha_step_up_pick_cost", GachaStrip::kIsOver);
    // The refused pull must not use up one of those that are left.
    press("pick_btn");
    settle();
    EXPECT_EQ(left(), before);
}

TEST_F(HouseGachaTest, TheRoomOfAGachaIsLookedAtAndTheOwnOneGoesOn)
{
    // room() gives the layer that is on show at the moment, so this pointer tells later whether
    // the player is back in his own room.
    HouseMapLayer* const own = &room();
    play("until lodger:house_cat 5");
    const int score = HouseMgr::instance()->getRoomScore(false);
    // Two different gachas in turn, so the second theme is opened after the first has been built
    // and closed.
    for (int visit = 0; visit < 2; ++visit) {
        openPopup(visit == 0 ? kSeaRoom : 203);
        press("list_btn");
        play("until pick_btn 5\n wait 3");
        ASSERT_TRUE(shown<HouseGachaThemePreview>());
        EXPECT_NE(&room(), own);
        EXPECT_FALSE(shown<HouseGachaShop>());
        picture("house-gacha-theme" + std::to_string(visit));

        press("prizes_btn");
        wait(0.6);
        ASSERT_TRUE(shown<HouseGachaDetailUI>());
        picture("house-gacha-prizes" + std::to_string(visit));
        shown<HouseGachaDetailUI>()->close();
        press("pick_btn");
        wait(0.6);
        ASSERT_TRUE(shown<HouseGachaPopupUI>());
        EXPECT_FALSE(shows("list_btn")) << "it would lead to where he is";
        shown<HouseGachaPopupUI>()->close();

        // Kept to be compared after the preview is closed and opened again: the same pointer means
        // that the layer was reused.
        HouseMapLayer* const theme = &room();
        shown<HouseGachaThemePreview>()->close();
        wait(0.3);
        EXPECT_EQ(&room(), own);
        stage().openTheme(&gacha(visit == 0 ? kSeaRoom : 203));
        EXPECT_EQ(&room(), theme) << "it is built once";
        shown<HouseGachaThemePreview>()->close();
        wait(0.3);
    }
    // The things on show in the themes are not his, so looking at them must leave the score where
    // it was.
    EXPECT_EQ(HouseMgr::instance()->getRoomScore(false), score);
    HouseResident* cat = host::findLodger("lodger:house_cat");
    ASSERT_TRUE(cat);
    const Point place = cat->position();
    // His own room was set aside during the visits. Half a minute is time enough for the cat to
    // leave his place, if the room has really gone on.
    wait(30);
    EXPECT_FALSE(cat->position() == place) << "he walks about as before";
    EXPECT_EQ(sent("house_object_move"), 0);
    judge();
}

TEST_F(HouseGachaTest, WhatAnEventAddsToTheScoreIsSeenAtOnceOnEveryScreen)
{
    play("until lodger:house_cat 5");
    // Within this test the name stands for a text and hides the number of the same name above. The
    // %s takes the id of a gacha that the event hides.
    constexpr const char* kCat =
        R"({"interior_score_bonus_list": [{"type": "HOUSE_RESIDENT", "id": 750001, "score_bonus": 10}],
            "invisible_gacha_id_list": [%s]})";
    const auto bonus = [](const char* hidden) { return make_string::format(kCat, hidden); };
    SampleEvents events;
    const std::pair<const char*, std::function<void()>> screens[] = {
        {"doors", [] { stage().openHouseResidentUI(); }},
        {"list", [] { stage().openHouseResidentCollectionUI(1); }},
        {"book", [] { stage().openHouseResidentBookUI(); }},
        {"sheet", [] { stage().openHouseResidentInfoUI(750001); }}};
    for (const auto& [name, open] : screens) {
        SCOPED_TRACE(name);
        open();
        wait(1);
        // None may be there before the event starts, or the badges found afterwards would say
        // nothing about it.
        EXPECT_EQ(badgesIn(stage()), 0);
        events.add("INTERIOR_SCORE_BONUS", 1, bonus("202").c_str());
        // The screen stays open the whole time. This call alone has to bring the badges to it, and
        // the one after clear has to take them away.
        stage().refreshScoreBonusEvent();
        EXPECT_GT(badgesIn(stage()), 0);
        events.clear();
        stage().refreshScoreBonusEvent();
        EXPECT_EQ(badgesIn(stage()), 0);
        stage().closeAllUI();
    }

    // Counted while no event runs. The first event hides 202 and the second 203; one less at the
    // end means that 202 has come back, while two less would mean that it was forgotten.
    const int all = HouseMgr::instance()->getGachaInfoSize();
    events.add("INTERIOR_SCORE_BONUS", 1, bonus("202").c_str());
    stage().refreshScoreBonusEvent();
    events.clear();
    events.add("INTERIOR_SCORE_BONUS", 2, bonus("203").c_str()); // the next begins as the first ends
    stage().refreshScoreBonusEvent();
    EXPECT_EQ(HouseMgr::instance()->getGachaInfoSize(), all - 1);
}

// --- The list ----------------------------------------------------------------------------------------------

class HouseGachaListTest : public EngineTest
{
protected:
    SampleEvents events;
};

TEST_F(HouseGachaListTest, ListsWhatRunsNowAndFindsAll)
{
    EnvMgr::instance()->countryCode = "KR";
    HouseMgr* house = HouseMgr::instance();
    house->initInfo(parsed(R"({"house_gacha_list": [
        {"gacha_id": 203, "order_seq": 3, "price": {"type": "HOUSE_SHARE_DATA", "id": 2, "value": 3},
         "change_price": {"type": "CURRENCY", "id": 1, "value": 30}, "theme_id": 1001, "house_id": 1,
         "theme_json": {"house_own_list": []}},
        {"gacha_id": 201, "order_seq": 1, "tag_category": "HOT",
         "prob_info": {"prob_list": [{"product": {"type": "HOUSE_RESIDENT", "id": 750001, "value": 1}}]}},
        {"gacha_id": 202, "order_seq": 2, "country_set": ["TH"]},
        {"gacha_id": 211, "order_seq": 4, "is_event": true, "tag_category": "EVENT"}]})"));
    // Of the four, 202 is meant for another country and 211 waits for its event. The two that
    // remain are sorted by order_seq, so 201 comes first although 203 stands before it in the
    // data.
    EXPECT_EQ(house->getGachaInfoSize(), 2);
    EXPECT_EQ(house->getGachaInfo(0)->gachaId, 201);
    EXPECT_EQ(house->getGachaInfo(1)->changePrice.value, 30);
    EXPECT_EQ(house->getGachaInfo(2), nullptr);
    EXPECT_EQ(house->getGachaInfoById(202), nullptr) << "for another country";
    EXPECT_EQ(house->getGachaInfoByHouseResidentId(750001)->gachaId, 201);
    EXPECT_EQ(house->getGachaInfoByHouseThemeId(1001, 1)->gachaId, 203);
    // Theme and house have to match together; the right theme in another house finds nothing.
    EXPECT_EQ(house->getGachaInfoByHouseThemeId(1001, 2), nullptr);
    EXPECT_FALSE(house->existNewEventGacha());

    house->setInvisibleGachas({201});
    // A hidden gacha leaves the list and its count, but can still be looked up by its id.
    EXPECT_EQ(house->getGachaInfoSize(), 1);
    EXPECT_TRUE(house->getGachaInfoById(201));

    events.add("HOUSE_GACHA_STEP_UP", 1, R"({"gacha_id": 211})");
    // The event brings in 211 beside 203, while 201 is still hidden. That makes two again.
    EXPECT_EQ(house->getGachaInfoSize(), 2);
    EXPECT_TRUE(house->existNewEventGacha());
    events.add("GACHA_CHANGE", 2, R"({"gacha_id": 203, "event_gacha_id": 99})");
    // 203 is the first of the two that are left, and the event puts gacha 99 in its place. No such
    // gacha was loaded, so the place gives null and not the old one.
    EXPECT_EQ(house->getGachaInfo(0), nullptr) << "it puts nothing there";
    // The manager is shared by all who ask for its instance, so the lists made up here are taken
    // out again.
    house->clear();
}

} // namespace
