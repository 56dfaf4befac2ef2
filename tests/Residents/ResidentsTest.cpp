// Residents on a running farm: their manager, walks, rewards, house and book.
#include "server/Residents.h"
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Comm/CommSend.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "MapObjects/ObjectBalloon.h"
#include "Modes/OutputIcon.h"
#include "Residents/Resident.h"
#include "Residents/ResidentBookUI.h"
#include "Residents/ResidentDraw.h"
#include "Residents/ResidentEditUI.h"
#include "Residents/ResidentMgr.h"
#include "Residents/yard.h"
#include "Shops/LimitedShopEvent.h"
#include "Social/VisitRewardGauge.h"
#include "Toolkit/NodeIndicator.h"
#include "host/FarmView.h"
#include "server/Actions.h"
#include "tests/FarmTest.h"

#include <map>
#include <set>

namespace {

// Drives a running farm from outside and checks what becomes of its residents. A test first sets
// up the phone, then enters through arrive(), acts by calls to the managers or by tap scripts in
// play(), and compares the managers, the wallet and the texts on screen. What concerns the first
// farm, the events or replaced server actions has to be set before arrive(). Requests are answered
// later, so settle() stands between a step that sends one and a check that needs its answer.
constexpr int kMina = 550001, kFinn = 550002, kKofi = 550003, kPierre = 550006, kLotte = 550007,
              kIsla = 550018;
constexpr int kCorn = 100002, kWheat = 100001;

// Holds the shortcuts to the game's singletons and the two ways onto a farm. The farm "grown" is
// set in the constructor, so a test that needs another one names it before arrive().
class ResidentsTest : public FarmTest
{
protected:
    ResidentsTest() { phone.setFirstFarm("grown"); }

    static ResidentMgr& all() { return *ResidentMgr::instance(); }
    // Dereferences the result at once, so the id must be one that the manager knows, whether or
    // not he has a place on the farm.
    static Resident& one(int id) { return *all().getResidentFromId(id); }
    static InventoryMgr& wallet() { return *InventoryMgr::instance(); }

    void arrive()
    {
        enterFarm();
        settle();
    }
    // Also leads home again, when given the player's own userId. It waits for the answer first and
    // for the end of loading second, because the residents of the new farm can be asked about only
    // then.
    static void travelTo(std::int64_t farm)
    {
        Comm::instance()->getUserHome(farm, false);
        settle();
        until("the farm", [] { return !Stage::g_stage->isLoading(); });
    }
    // Looks at placed() alone, so residents who wait in store don't count.
    static int balloons()
    {
        return static_cast<int>(std::ranges::count_if(all().placed(), &Resident::hasRewardBalloon));
    }
    // Goes as far as confirming the upgrade to house grade 7, which is the next one for a player
    // at grade 6. What the price then leads to, such as a further question about gems, is left to
    // the caller.
    void offerHouseFor(Price price)
    {
        // Overwrites the loaded master data itself. It has to happen before the UI opens, so that
        // what is offered there has this price.
        const_cast<HouseGradeInfo*>(DataMgr::instance()->getHouseInfo(7))->price = price;
        Stage::g_stage->openResidentUI();
        wait(0.5);
        shown<ResidentEditTable>()->offsetToEnd();
        play("tap upgrade_btn\n wait 0.3");
        EXPECT_TRUE(shows("2 more slots?"));
        picture("two-doors");
        play("tap upgrade\n wait 0.5");
    }
};

// Samples the tiles once a second for 14 seconds. Somebody who stands still leaves one tile in his
// set, so more than one proves that he walked, and no sampled tile may be blocked.
TEST_F(ResidentsTest, TheyWalkOnFreeGroundAndFormRowsAlsoAfterAVisit)
{
    arrive();
    EXPECT_EQ(all().getResidentCount(), 7);
    EXPECT_EQ(all().getUndisposedCount(), 7);
    // The label counts those on the farm and those in store together: 7 + 7 = 14.
    EXPECT_EQ(text("resident_count"), "14");
    EXPECT_EQ(all().getSlotCount(), 9);
    // Seven residents have the indexes 0 to 6, so 7 is the first that must give null.
    EXPECT_FALSE(all().getResidentFromIndex(7));
    std::map<int, std::set<yard::Tile>> visited;
    for (int second = 0; second < 14; ++second) {
        wait(1);
        // Positions are reduced to tiles, so small steps within one tile don't pass for a walk.
        for (const Resident* resident : all().placed())
            visited[resident->residentId()].insert(yard::whole(resident->getTilePosition()));
    }
    for (const auto& [id, tiles] : visited) {
        EXPECT_GT(tiles.size(), 1u) << id;
        EXPECT_TRUE(std::ranges::all_of(tiles, yard::isFree)) << id;
    }

    travelTo(EnvMgr::kUncleId);
    EXPECT_EQ(all().getResidentCount(), 2);
    EXPECT_EQ(balloons(), 0);
    // Coming home starts with no rows, and they must form again within 18 seconds. A play left
    // over from before the visit would show in the first check.
    travelTo(EnvMgr::instance()->userId);
    EXPECT_FALSE(all().isTrainPlayOn());
    until(
        "rows", [] { return all().isTrainPlayOn(); }, 18);
}

// Calls the check by hand rather than waiting, so the length of the play can be counted exactly.
TEST_F(ResidentsTest, ARowHoldsFiveIsCutWhereOneLeavesAndEndsWithThePlay)
{
    arrive();
    wait(1);
    while (!all().isTrainPlayOn())
        all().trainPlayCheck();
    // A copy of the list, so the numbers keep meaning the same people after keepResident() takes
    // one of them off the farm.
    const auto people = all().placed();
    // Each joins the one before him: 1 behind 0, then 2, 3 and 4. The row 0 to 4 is then five
    // long, so 5 asks to join behind 4 and stays without a leader.
    for (std::size_t i = 1; i <= 5; ++i)
        people[i]->joinTrainPlay(people[i - 1]);
    EXPECT_EQ(people[4]->leader(), people[3]);
    EXPECT_FALSE(people[5]->leader());

    // Taking out the middle one leaves 0 and 1 as a row. Those behind the gap don't close up: 3
    // has neither leader nor follower, and 4 has lost his leader as well.
    all().keepResident(people[2]);
    EXPECT_EQ(people[1]->leader(), people[0]);
    EXPECT_FALSE(people[1]->follower());
    EXPECT_FALSE(people[3]->leader() || people[3]->follower() || people[4]->leader());

    // One call stands for one second of play. The call that ends it is counted too, which makes
    // 121.
    int seconds = 0;
    for (; all().isTrainPlayOn(); ++seconds)
        all().trainPlayCheck();
    EXPECT_EQ(seconds, 121);
    EXPECT_FALSE(people[1]->leader());

    // With the rows dissolved, animateLine() lines up everybody on the farm behind the one it is
    // called on, who gets index 0. Seven lived there and one was put in store, so six have an
    // index of 0 or more.
    people[0]->animateLine();
    EXPECT_EQ(people[0]->lineIndex, 0);
    EXPECT_EQ(std::ranges::count_if(all().placed(), [](const Resident* r) { return r->lineIndex >= 0; }), 6);
}

// Uses a farm with the house in another place, so a fixed starting point would be noticed.
TEST_F(ResidentsTest, ANewcomerComesOutOfTheHouse)
{
    phone.setFirstFarm("new"); // whose house stands elsewhere
    arrive();
    // pollResident() takes the slot from m_targetSlot and not as an argument, so it must be set
    // before the call.
    all().m_targetSlot = 1;
    EXPECT_TRUE(all().pollResident(&one(kMina), true));
    EXPECT_LT(one(kMina).position().distanceTo(host::findObject("object:house")->position()), 300);
}

// Lotte's talk is opened by a real tap, while Mina is moved and made to speak by direct calls, so
// that both reasons for her silence can be tried one after the other.
TEST_F(ResidentsTest, ATapMakesOneTalkUntilHeWalksOn)
{
    arrive();
    play("wait 3\n tap resident:lotte");
    EXPECT_TRUE(one(kLotte).isTalking());
    EXPECT_EQ(one(kLotte).checkTouchVoiceCount(), 3);
    // Both places are noted before anything is moved: Lotte's to prove later that she stood still,
    // and Mina's to put her back.
    const Point place = one(kLotte).position(), minas = one(kMina).position();
    one(kMina).setPosition(place + Point{40, 0});
    one(kMina).showTalkbox();
    EXPECT_FALSE(one(kMina).isTalking()) << "their boxes would lie on each other";
    one(kMina).setPosition(minas);
    one(kMina).showTalkbox();
    EXPECT_FALSE(one(kMina).isTalking()) << "her box would lie under the popup";
    // Five seconds are time enough to take a step, yet she must still stand on exactly the same
    // point.
    wait(5);
    EXPECT_EQ(one(kLotte).position(), place);
    // Taps away from her to end the conversation. She may take up to 8 seconds to set off, and her
    // talk must be over by then.
    play("tap 110 40");
    until(
        "she walks on", [&] { return one(kLotte).position() != place; }, 8);
    EXPECT_FALSE(one(kLotte).isTalking());
}

// The wallet is read directly after the claims, with no settle() between, so the sums must come
// from the game's own booking and not from the server's answer.
TEST_F(ResidentsTest, RewardsAreBookedAtOnceAndRaiseTheLevel)
{
    arrive();
    EXPECT_EQ(balloons(), 0);
    play("clock +600\n wait 2");
    EXPECT_EQ(balloons(), 3);
    const int coins = wallet().getCurrency(CURRENCY_COIN), corn = wallet().getCount(kCorn);

    // The second claim finds nothing due. Mina brings 40 once and Pierre 300, so the coins rise by
    // 340 and not by 380.
    one(kMina).claim();
    one(kMina).claim();
    one(kPierre).claim();
    EXPECT_EQ(wallet().getCurrency(CURRENCY_COIN), coins + 40 + 300);
    // The claim fills Mina's experience, which lifts her to grade 2 and starts again from 0.
    // Pierre is at grade 5 and stays there with 0.
    EXPECT_EQ(std::pair(one(kMina).grade, one(kMina).levelUpExp), std::pair(2, 0));
    EXPECT_EQ(std::pair(one(kPierre).grade, one(kPierre).levelUpExp), std::pair(5, 0));
    // The next reward is already running when claim() returns, with the 6600 seconds that belong
    // to the new grade.
    EXPECT_EQ(one(kMina).reward.end - one(kMina).reward.start, 6600);

    // The answer to his claim still tells of his place.
    one(kFinn).claim();
    // Sent while the claim is still unanswered. If that answer were taken at its word about the
    // slot, he would be back on the farm after settle().
    all().keepResident(&one(kFinn));
    EXPECT_EQ(wallet().getCount(kCorn), corn + 1);
    settle();
    EXPECT_EQ(one(kFinn).slot, Resident::kNoSlot);
    // At grade 2 her next reward is worth 60 coins, where the first one was worth 40.
    EXPECT_EQ(one(kMina).reward.value, 60);
    judge();
}

// One claim has to bring both rewards: 2 of the event's currency and her usual 40 coins. No
// balloon may be left over for the second of them.
TEST_F(ResidentsTest, AnEventsRewardComesFirstAndHisOwnWithIt)
{
    phone.setEvents("USER_CURRENCY_RESIDENT");
    arrive();
    play("clock +601\n wait 2");
    const int coins = wallet().getCurrency(CURRENCY_COIN);
    one(kMina).claim();
    EXPECT_EQ(wallet().getCurrency(CURRENCY_EVENT), 2);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_COIN), coins + 40);
    EXPECT_FALSE(one(kMina).hasRewardBalloon());

    // In store the event's reward doesn't run, so its start goes back to 0. Placed again, she
    // needs the full time anew before the next 2 arrive, which makes 4.
    all().keepResident(&one(kMina));
    settle();
    EXPECT_EQ(one(kMina).eventReward.start, 0);
    all().m_targetSlot = 8;
    all().pollResident(&one(kMina), true);
    settle();
    play("clock +601\n wait 2");
    one(kMina).claim();
    EXPECT_EQ(wallet().getCurrency(CURRENCY_EVENT), 4);
    judge();
}

TEST_F(ResidentsTest, AShopEventsRewardGoesToItsPurseAndOneWithoutAStartIsNotDue)
{
    phone.setEvents("LIMITED_SHOP");
    arrive();
    // Asks for the event on each call, so the balance is the current one even if the event has
    // been replaced meanwhile.
    const auto purse = [] { return EventMgr::instance()->getValidLimitedShopEvent()->normalBalance; };
    const auto before = purse();
    play("clock +7201\n wait 2");
    one(kFinn).claim();
    EXPECT_EQ(purse(), before + 3);
    settle();
    EXPECT_EQ(std::ranges::count(server().actions(), "limited_event_resident_autogen_gather"), 1);
    // The next reward must lie in the future again. The bound of 7100 leaves some room for the
    // seconds that pass while the answer is awaited.
    EXPECT_GT(one(kFinn).eventReward.end, EnvMgr::instance()->serverNow() + 7100);
    judge();
    // The balance is compared once more after the answer, since booking it there as well would
    // give 6 instead of 3.
    EXPECT_EQ(purse(), before + 3);

    // A reward without a start time must not be taken for one that has been due for ages.
    one(kFinn).eventReward.regenerate(0);
    wait(2);
    EXPECT_FALSE(one(kFinn).hasRewardBalloon());
}

// Gives Pierre a reward of 2 in one currency after another, then looks twice: at once for the
// game's booking, and after three seconds for an answer that would add it again.
TEST_F(ResidentsTest, EachCurrencyIsCreditedOnce)
{
    arrive();
    for (const CURRENCY_TYPE currency : {CURRENCY_GEM, CURRENCY_BLUE_MARBLE, CURRENCY_FRIENDSHIP_POINT}) {
        const int before = wallet().getCurrency(currency);
        Resident& pierre = one(kPierre);
        pierre.reward.id = currency;
        pierre.reward.value = 2;
        pierre.showReward();
        // The server keeps its own time for his reward. Setting it to 1 puts it far in the past,
        // so the claim is due there too.
        server().use([](server::World& world) {
            server::residentOf(world.player(EnvMgr::instance()->userId), kPierre).rewardAt = 1;
        });
        // A bonus could fall into the same currency and spoil the sum, so it is cleared.
        pierre.bonusReward = {};
        pierre.claimReward();
        EXPECT_EQ(wallet().getCurrency(currency), before + 2) << currency;
        wait(3);
        EXPECT_EQ(wallet().getCurrency(currency), before + 2) << currency;
    }
}

// Covers refusals on one's own farm first and then on a visit. The faults that the game reports on
// the way are announced beforehand.
TEST_F(ResidentsTest, NobodyMovesWhereHeCannot)
{
    expectFault("pollResident failure.");
    expectFault("keepResident failure.");
    expectFault("my house only.");
    arrive();
    for (const int slot : {-1, 0, 1, 9}) {
        all().m_targetSlot = slot;
        EXPECT_FALSE(all().pollResident(&one(kKofi), true)) << slot;
    }
    // After the refusals above Kofi still has no place, so there is nothing to take him from.
    EXPECT_FALSE(all().keepResident(&one(kKofi)));
    EXPECT_FALSE(all().addResident(0, 0, 1, 0) || all().addResident(7, 0, 1, 0));
    // Nothing was sent for any of these: the game refuses by itself, without asking the server.
    EXPECT_TRUE(Comm::instance()->isIdle());

    travelTo(201);
    EXPECT_FALSE(all().keepResident(all().getResidentFromIndex(0)));
    EXPECT_FALSE(Comm::instance()->buildingResidentPoll(kKofi, 1));
    travelTo(EnvMgr::instance()->userId);
    judge();
}

// Replaces the three actions by one that notes what it is sent, then compares the text of the
// requests with what is expected.
TEST_F(ResidentsTest, RequestsAboutTheRoomsNameThePlaceAndAreNotSentOnAVisit)
{
    // Declared before the replaced actions because they write into it by reference, so it outlives
    // them.
    std::map<std::string, Json::Value> heard;
    const auto note = [&heard](const server::Call& call) {
        heard[call.name] = call.data;
        return server::record({{"result_list", Json::arrayValue}});
    };
    // The server is stopped while its actions are exchanged and started again before the farm is
    // entered.
    phone.stopServer();
    const server::ReplaceActions listening{{"house_resident_poll", note},
                                           {"house_resident_keep", note},
                                           {"resident_event_autogen_gather_house", note}};
    phone.startServer();
    phone.setFirstFarm("settled");
    arrive();
    Comm& comm = *Comm::instance();
    // Read just before the requests, because reg_time is compared to the second.
    const std::string now = std::to_string(EnvMgr::instance()->serverNow());
    const std::string me = std::to_string(EnvMgr::instance()->userId);
    comm.residentEventAutogenGatherHouse(50, 12, 3, 1234);
    EXPECT_TRUE(comm.pollHouseResident(12, 3, 7) && comm.keepHouseResident(12, 4, 7));
    settle();
    // Takes the first entry of the list in the request and writes it compactly. The keys come out
    // in alphabetical order whatever order they were set in, and a line break follows.
    const auto only = [&](const char* action, const char* list) {
        return json::compact(heard[action][list][0]);
    };
    EXPECT_EQ(only("house_resident_poll", "house_resident_list"),
              R"({"house_id":7,"house_resident_id":12,"reg_time":)" + now + R"(,"slot":3,"user_id":)" + me +
                  "}\n");
    EXPECT_EQ(only("house_resident_keep", "house_resident_list"),
              R"({"house_id":7,"house_resident_id":12,"slot":4,"user_id":)" + me + "}\n");
    EXPECT_EQ(only("resident_event_autogen_gather_house", "resident_list"),
              R"({"event_id":50,"gather_time":1234,"resident_id":12,"slot":3})"
              "\n");

    expectFault("my house only.");
    // Changing whose home is shown is enough for the refusal, so no journey is needed here.
    EnvMgr::instance()->homeUserId = EnvMgr::kUncleId;
    EXPECT_FALSE(comm.pollHouseResident(12, 3, 7) || comm.keepHouseResident(12, 4, 7));
    EXPECT_TRUE(comm.isIdle());
}

// A gift is worth 10 hearts. The first comes from farm 201 and the second from 202 at the edge of
// the limit, so 20 have been added on coming home.
TEST_F(ResidentsTest, NeighboursGiveHeartsUpToTheDaysLimit)
{
    arrive();
    const int hearts = wallet().getCurrency(CURRENCY_FRIENDSHIP_POINT);
    travelTo(201);
    ASSERT_GE(balloons(), 1);
    EXPECT_LE(balloons(), 3);
    EXPECT_TRUE(all().getResidentFromIndex(0)->claimVisitReward());
    EXPECT_FALSE(all().getResidentFromIndex(0)->claimVisitReward());
    settle();
    EXPECT_EQ(all().visitRewardToday(), 10);

    // Leaves room for exactly one more gift: 290 + 10 = 300. With the day's limit reached, the
    // other balloons vanish and farm 201 shows none either.
    changePlayer([](Json::Value& player) { player["visit_rewards"]["points"] = 290; });
    travelTo(EnvMgr::instance()->userId);
    travelTo(202);
    all().getResidentFromIndex(0)->claimVisitReward();
    EXPECT_EQ(balloons(), 0);
    play("until ok 5\n tap ok");
    travelTo(201);
    EXPECT_EQ(balloons(), 0);
    travelTo(EnvMgr::instance()->userId);
    EXPECT_EQ(wallet().getCurrency(CURRENCY_FRIENDSHIP_POINT), hearts + 20);
    judge();
}

TEST_F(ResidentsTest, HeartsFlyToTheGaugeAndTheDaysEndIsToldOnce)
{
    arrive();
    changePlayer([](Json::Value& player) {
        // The number of the current day goes with the points, since points noted for another day
        // wouldn't count towards today's limit.
        player["visit_rewards"]["day"] = EnvMgr::instance()->serverNow() / 86'400;
        player["visit_rewards"]["points"] = 280;
    });
    travelTo(EnvMgr::instance()->userId);
    travelTo(201);
    // How many balloons appear by themselves varies, so all are hidden and two are shown on
    // purpose. Their gifts of 10 bring 280 to the limit of 300.
    all().hideAllVisitReward();
    for (int index : {0, 1}) {
        all().getResidentFromIndex(index)->showVisitReward();
        all().getResidentFromIndex(index)->claimVisitReward();
    }
    const auto* gauge = Stage::g_stage->firstChild<VisitRewardGauge>();
    until(
        "a heart is at the gauge",
        [&] {
            const Node* heart = shown<OutputIcon>();
            // The heart's position is relative to its parent, so it is turned into world
            // coordinates before it is measured against the gauge. Until a heart is in flight
            // there is none to ask, hence the null check.
            return heart &&
                   heart->parent()->toWorld(heart->position()).distanceTo(gauge->getIconWorldPos()) < 8;
        },
        2);
    picture("heart_flight");
    wait(0.5);
    EXPECT_EQ(text("count"), "300/300");
    EXPECT_EQ(text("friendship"), "5,020");
    // Both gifts were claimed in a row, but the notice about the limit may come up just once.
    play("wait 3\n tap ok\n wait 1\n expect-not ok");
}

TEST_F(ResidentsTest, WhileTheTutorialPointsAtADoorNoOtherAnswers)
{
    arrive();
    Stage::g_stage->openResidentUI();
    wait(0.5);
    Stage::g_stage->activateIndicator("RESIDENT_EDIT", 7);
    wait(0.2);
    ASSERT_TRUE(NodeIndicator::findGlobalKey("RESIDENT_E"));
    // The map's at() throws for a missing key, which is why the assertion stands before it.
    const Node* finger = NodeIndicator::getIndicatorMap().at("RESIDENT_E");
    // Climbs from the pointer through its parents. The loop stops at door_8 or runs out at null,
    // so a pointer that remains proves that it hangs on that door.
    while (finger && finger != node("door_8"))
        finger = finger->parent();
    EXPECT_TRUE(finger);
    picture("residents_pointer");
    // Neither an occupied door nor the upgrade may react while the pointer is there. The pointed
    // door then works through to the choice of a resident.
    play("tap door_7\n wait 0.5\n expect-not release\n tap upgrade_btn\n wait 0.5\n expect-not upgrade");
    play("tap door_8\n tap unlocked_button\n tap select\n until-not select 2");
    EXPECT_TRUE(all().getResidentFromSlot(8));

    Stage::g_stage->deactivateIndicator("RESIDENT_EDIT");
    EXPECT_FALSE(NodeIndicator::findGlobalKey("RESIDENT_E"));
    // The same door that was dead before must answer once the pointer is gone.
    play("tap door_7\n until release 2");
}

TEST_F(ResidentsTest, GemsMakeUpForMissingCoinsOfALargerHouse)
{
    arrive();
    // One thousand short of the price of 600,000, so all the coins go and gems cover the rest.
    play("restart 599000 coins\n settle");
    offerHouseFor({Price::Currency, CURRENCY_COIN, 600'000});
    play("tap buy_btn\n until door_11 2");
    EXPECT_EQ(wallet().getCurrency(CURRENCY_COIN), 0);
    EXPECT_EQ(text("locked_level"), "Lv.48");
    tap("close");
    judge();
}

// The price is one gem more than the player has, the closest case that must fail. Neither the gems
// nor the house grade may change.
TEST_F(ResidentsTest, TooFewGemsBuyNoHouse)
{
    arrive();
    const int gems = wallet().getCurrency(CURRENCY_GEM);
    offerHouseFor({Price::Currency, CURRENCY_GEM, gems + 1});
    EXPECT_EQ(wallet().getCurrency(CURRENCY_GEM), gems);
    EXPECT_EQ(EnvMgr::instance()->myHouseGrade, 6);
}

TEST_F(ResidentsTest, APriceInItemsIsTakenFromTheStore)
{
    arrive();
    const int wheat = wallet().getCount(kWheat);
    offerHouseFor({Price::Item, kWheat, 5});
    EXPECT_EQ(wallet().getCount(kWheat), wheat - 5);
    EXPECT_EQ(EnvMgr::instance()->myHouseGrade, 7);
}

// Compares three pages: Nils, at whom the book opens, Lotte with a third bonus, and Isla without
// one, where the icon's background has to be hidden as well.
TEST_F(ResidentsTest, TheBookOpensAtTheRarestWhoLivesHere)
{
    arrive();
    play("tap resident_btn\n until book_isla 2");
    EXPECT_EQ(text("name"), "Nils");
    tap("book_lotte");
    wait(0.3);
    EXPECT_EQ(text("reward_time"), "1h 40m");
    EXPECT_TRUE(shows("bonus_icon3"));
    tap("book_isla");
    wait(0.3);
    EXPECT_EQ(shown<ResidentBookUI>()->shownId(), kIsla);
    EXPECT_EQ(text("lbl_reward5"), "+42");
    EXPECT_FALSE(shows("bonus_icon3") || shows("bonus_icon_bg3"));
}

// Text that can't be parsed fails the test and is printed, but the test goes on with whatever
// value came out.
Json::Value parsed(const std::string& text)
{
    Json::Value value;
    EXPECT_TRUE(json::parse(text, value)) << text;
    return value;
}

// Tries how a drawn or granted resident is traced to his source from the attachments of the batch
// and the is_gacha_get mark of the result.
TEST_F(ResidentsTest, TheRequestsOfTheBatchTellWhichScreenPresentsHim)
{
    phone.setEvents("GACHA_ITEM_MIX,GACHA_CHOICE");
    arrive();
    using enum ResidentDraw::Source;
    const struct
    {
        // The inside of a JSON array, with commas between several attachments. An empty text gives
        // an empty batch.
        std::string attachments;
        bool isDrawn;
        ResidentDraw::Source source;
        int gachaId;
    } cases[] = {
        {"", false, Grant, 0},
        {"", true, Gacha, 0},
        {R"({"gacha_id": 99})", true, Gacha, 0},
        {R"({"gacha_id": 21})", true, ItemMix, 21},
        {R"({"gacha_id": 22}, {"lock": 1})", true, ItemMix, 22},
        {R"({"gacha_id": 22})", false, Grant, 22},
        {R"({"gacha_id": 17})", true, Choice, 17},
        {R"({"gacha_id": 17}, {"lock": 1})", true, Choice, 17},
        {R"({"is_secretshop": true}, {"lock": 1})", false, SecretShop, 0},
        {R"({"is_secretshop": true})", true, Gacha, 0},
    };
    // An id alone doesn't make a draw: 22 without the mark is a Grant, though gachaId() still
    // tells 22. The unknown 99 falls back to a plain Gacha with id 0, and a drawn result outranks
    // the secret shop.
    for (const auto& [attachments, isDrawn, source, gachaId] : cases) {
        const ResidentDraw draw(parsed(R"({"batch_attachments": [)" + attachments + "]}"));
        EXPECT_EQ(draw.sourceOf(server::record({{"is_gacha_get", isDrawn}})), source) << attachments;
        EXPECT_EQ(draw.gachaId(), gachaId) << attachments;
    }

    // The pairs are grade and experience, before and after. From {1, 2} to {2, 0} the experience
    // falls, yet the grade decides. Where nothing has changed, he is presented as new.
    EXPECT_EQ(ResidentDraw::modeFor({}, {2, 1}), ResidentDetailUI::MODE_NEW);
    EXPECT_EQ(ResidentDraw::modeFor({1, 2}, {2, 0}), ResidentDetailUI::MODE_LEVEL_UP);
    EXPECT_EQ(ResidentDraw::modeFor({1, 1}, {1, 2}), ResidentDetailUI::MODE_EXP_UP);
    EXPECT_EQ(ResidentDraw::modeFor({1, 1}, {1, 1}), ResidentDetailUI::MODE_NEW);
}

TEST_F(ResidentsTest, OneWhoIsBoughtWaitsInStoreAsNew)
{
    // Stands in for the purchase: the server grants Isla and sends her along in its answer.
    const server::ReplaceActions sale{server::once("house_upgrade", [](const server::Call& call) {
        server::grantResident(call.player, kIsla);
        return server::withResident({}, call.player, kIsla);
    })};
    arrive();
    Stage::g_stage->showPacketLoading();
    sendAttached("house_upgrade", {}, server::record({{"is_secretshop", true}}));
    settle();
    EXPECT_EQ(text("resident_count"), "15");
    EXPECT_TRUE(all().existNewResident());
    play("until prize_close 2\n tap prize_close\n until-not prize_close 2");
    // Leaves and returns so that the map is built anew. The call at the list must come back, since
    // nobody has looked at the newcomer yet.
    travelTo(EnvMgr::kUncleId);
    travelTo(EnvMgr::instance()->userId);
    EXPECT_TRUE(Stage::g_stage->mapLayer()->m_residentList->firstChild<ResidentReward>())
        << "he calls no more";
    // Opening and closing the list counts as having seen her, which clears the mark in both
    // places.
    play("tap object:resident_list\n until door_1 2\n tap close\n until-not door_1 2");
    EXPECT_FALSE(all().existNewResident() || DataMgr::instance()->getResidentInfo(kIsla)->isNew);
    judge();
    // The game and the server stop here, while the replaced action that they may still call
    // exists.
    phone.endGame();
    phone.stopServer();
}

TEST_F(ResidentsTest, ADuplicateAtItsTopChangesNothingAndTheOthersStillCome)
{
    // The upgrade's answer is followed by two residents. Pierre is marked as being at his top,
    // with a grade of 1 that must not replace his 5, and Isla is really new and comes without a
    // slot.
    const server::ReplaceActions draw{server::once("house_upgrade", [](const server::Call&) {
        return server::followedBy({}, "overlap_resident_get", parsed(R"({"result_list": [
            {"result": true, "is_max_level": true, "resident_id": 550006, "grade": 1},
            {"result": true, "is_gacha_get": true, "resident_id": 550018, "grade": 1, "slot": -1}]})"));
    })};
    arrive();
    Stage::g_stage->showPacketLoading();
    Comm::instance()->houseUpgrade();
    settle();
    wait(0.5);
    EXPECT_TRUE(shows(STR::getDescription("GACHA_COMPLETE")));
    EXPECT_EQ(one(kPierre).grade, 5);
    EXPECT_TRUE(one(kIsla).info()->isNew);
    // The notice about Pierre comes first. Isla's presentation must still follow when it is
    // closed.
    play("tap ok\n until prize_close 4\n tap prize_close\n until-not prize_close 2");

    play("tap object:resident_list\n until door_1 2\n tap close\n until-not door_1 2");
    EXPECT_FALSE(one(kIsla).info()->isNew);
    phone.endGame();
    phone.stopServer();
}

} // namespace
