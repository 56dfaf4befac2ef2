// The building of an event, on the farm and on the server.
#include "EventBuilding/EventBuilding.h"

#include "EventBuilding/EventBuildingCollectionUI.h"
#include "EventBuilding/EventBuildingEditPopupUI.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "EventBuilding/EventBuildingProductUI.h"
#include "EventBuilding/EventBuildingShop.h"
#include "EventBuilding/EventBuildingShopNPC.h"
#include "Events/EventMgr.h"
#include "GemShop/BuyItemUI.h"
#include "Inventory/neededCount.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "server/EventBuilding.h"
#include "server/Events.h"
#include "server/Residents.h"
#include "tests/Buildings/BakeryTest.h"
#include "tests/FindNodes.h"

namespace {

// In the sample event, Yuna doubles the gain, Olga saves 30 % of the time, and Kofi 20 %.
constexpr int kKofi = 550003, kYuna = 550004, kOlga = 550005, kBram = 550009;
// The time for one order with no one helping; with Olga's 30 % off it is 420 seconds.
constexpr int kShellSeconds = 600;
const std::string kShells = "event_building_01";

// The tests act on the phone's side and then compare it with the server's. The helpers look up
// event and tent at each call, because a following event or a restart puts others in their place.
class EventBuildingTest : public BakeryTest
{
protected:
    void SetUp() override { phone.setFirstFarm("grown"); }

    // The events have to be chosen before the farm is entered. "EVENT_BUILDING@-5..3600" is one
    // that has already begun and ends after 3600 seconds; several are parted by commas.
    void enterWith(const std::string& events)
    {
        phone.setEvents(events);
        enterFarm();
        settle();
    }
    // Call this only while such an event is running, since the pointer is followed without a
    // check.
    static EventBuildingEvent& event() { return *EventMgr::instance()->getValidEventBuildingEvent(); }
    static EventBuilding* tent() { return dynamic_cast<EventBuilding*>(objectOf("event_building")); }
    static Resident* resident(int id) { return ResidentMgr::instance()->getResidentFromId(id); }
    // Gives the tent one order and tells whether it was taken. The parameter hides the fixture's
    // item(), hence the qualified call.
    static bool pack(const std::string& item = kShells)
    {
        return tent()->makeItem(BakeryTest::item(item.c_str()), false, false);
    }
    // Settles first, so that what the phone has sent is there to be seen. The tent is found by the
    // phone's own action id, so both sides speak of the same building.
    void onServer(const std::function<void(server::Player, server::PlacedObject& tent)>& work)
    {
        settle();
        server().use([&](server::World& world) {
            const server::Player me = world.player(EnvMgr::instance()->userId);
            work(me, me.farm().object(tent()->clientActionId()));
        });
    }
    // Checks the phone and the server after an event has ended. Yuna stands for all workers, so a
    // test should have hired her before, or her place in the store proves nothing.
    void expectNothingLeft()
    {
        EXPECT_FALSE(tent()->isVisible());
        EXPECT_TRUE(tent()->queue().empty());
        EXPECT_TRUE(tent()->workers().empty());
        EXPECT_EQ(tent()->workerSlotCount(), 1);
        onServer([](server::Player me, const server::PlacedObject& building) {
            EXPECT_TRUE(building.queue.empty());
            EXPECT_EQ(building.residentSlots, 1);
            EXPECT_EQ(building.slots, 3);
            EXPECT_TRUE(server::residentOf(me, kYuna).isInStore());
        });
        // The phone has to turn the order down by itself: the server must have no refusal to
        // report.
        EXPECT_FALSE(tent()->makeItem(item(kShells.c_str()), false, false));
        EXPECT_EQ(server().takeRefusals().size(), 0u);
    }
};

TEST(NeededCountTest, ChangesAreRoundedUpAndNeverTurnIntoGifts)
{
    // Half of 3 is 1.5 and becomes 2, and 3 with half more is 4.5 and becomes 5. A change of -250
    // % would turn 4 into -6, but the result stops at 0.
    for (const auto& [count, percent, needed] :
         {std::tuple{3, 0, 3}, {3, -50, 2}, {3, 50, 5}, {1, -50, 1}, {4, -100, 0}, {4, -250, 0}, {3, 100, 6}})
        EXPECT_EQ(neededCount(count, percent), needed) << count << " and " << percent << " %";
}

TEST_F(EventBuildingTest, GoodsBecomeCurrencyAndResidentsChangeWhatTheyTakeAndBring)
{
    enterWith("EVENT_BUILDING");
    // The places for workers are raised on both sides by hand, as the phone and the server each
    // keep their own number.
    tent()->setWorkerSlotCount(3);
    onServer([](server::Player, server::PlacedObject& building) { building.residentSlots = 3; });
    EXPECT_FALSE(tent()->hire(resident(550001))) << "she lives in the house";
    ASSERT_TRUE(tent()->hire(resident(kYuna)));
    ASSERT_TRUE(tent()->hire(resident(kOlga)));
    EXPECT_EQ(resident(kYuna)->parent(), nullptr) << "they are inside";
    // Two hirings, two messages: the refused one was not sent.
    EXPECT_EQ(sent("event_building_resident_poll"), 2);

    const int corn = count("corn"), exp = InventoryMgr::instance()->getExp();
    // Each order takes 3 corn, so two take 6 at once, before either is done.
    ASSERT_TRUE(pack() && pack());
    EXPECT_EQ(count("corn"), corn - 6);
    // 600 * 70 / 100 = 420 seconds. The time is that of the order at work, not of both.
    EXPECT_EQ(tent()->getRemainTime(), kShellSeconds * 70 / 100);
    // 1200 seconds are more than the 840 that both orders need, so both are ready.
    skip(2 * kShellSeconds);
    EXPECT_TRUE(tent()->gatherItem(true));
    // One call gathers one order: 2 shells, doubled by Yuna. They go straight into the purse of
    // the event, so the store of goods has none.
    EXPECT_EQ(event().getCurrency(EVENT_BUILDING_1), 4);
    EXPECT_EQ(count(kShells.c_str()), 0);
    EXPECT_EQ(InventoryMgr::instance()->getExp(), exp + 6);
    EXPECT_EQ(event().shopNoticeFlag, EventBuildingEvent::NoticeShown);

    // Only Olga leaves. Yuna still doubles the second order, which brings the purse to 8, and a
    // third gathering finds nothing.
    ASSERT_TRUE(tent()->dismiss(resident(kOlga)));
    EXPECT_TRUE(tent()->gatherItem(true));
    EXPECT_FALSE(tent()->gatherItem(true));
    judge();
    EXPECT_EQ(event().getCurrency(EVENT_BUILDING_1), 8);
    ASSERT_EQ(tent()->workers(), std::vector{resident(kYuna)});
}

TEST_F(EventBuildingTest, AllThatBelongsToTheEventGoesWithIt)
{
    enterWith("EVENT_BUILDING@-5..3600,EVENT_BUILDING@9000..12000");
    tap("object:event_building");
    tap("auto_btn");
    wait(30); // she introduces the fair
    ASSERT_TRUE(tent()->hire(resident(kYuna)));
    ASSERT_TRUE(pack() && pack());
    // After 605 seconds the first order is ready and is left lying. The event thus ends with
    // goods, a worker and an open popup about her.
    skip(kShellSeconds + 5);
    tent()->getRemainTime();
    Stage::g_stage->openEventBuildingInfoUI(resident(kYuna));
    untilShown("ok");
    // 605 and 3000 seconds lead just past the end at 3600.
    skip(3000);
    until("the popup goes", [] { return !shown<EventBuildingEditPopupUI>(); });
    until("the tent goes", [] { return !tent()->isVisible(); });
    tap("ok"); // he is told why
    expectNothingLeft();
    EXPECT_EQ(sent("event_finish"), 1);

    // By now some 9105 seconds have gone by, which is within the second event.
    skip(5500); // the next one begins while the game is open
    until("the tent is back", [] { return tent()->isVisible(); });
    EXPECT_EQ(event().getCurrency(EVENT_BUILDING_1), 0);
    wait(3);
    tap("object:event_building");
    untilShown("tobbin_slot01");
    EXPECT_EQ(event().getTutorialStep(), 201) << "he knows it from the last one, so it need not call him";
    ASSERT_TRUE(tent()->hire(resident(kYuna)));
    ASSERT_TRUE(pack());
    judge();

    // The hiring and the order must have reached the server before the game is closed, or there
    // would be nothing for it to clear away.
    settle();
    // About 13105 seconds in, the second event is over too. The restarted phone has to learn this
    // from the server, as it did not see the end itself.
    skip(4000); // the game is closed as it ends
    restart();
    expectNothingLeft();
    judge();
}

TEST_F(EventBuildingTest, AnEventThatFollowsAtOnceBeginsWithAnEmptyTentAndPurse)
{
    // The first event ends in the very second in which the other begins, so there is no time
    // without an event in which the tent could be cleared.
    enterWith("EVENT_BUILDING@-5..7200,EVENT_BUILDING@7200..20000");
    event().updateTutorial(201);
    // Kept as a number, since event() gives the next event later on.
    const int last = event().eventId;
    ASSERT_TRUE(pack());
    // Leaves 20 seconds, enough to act within the old event, while the order above is long done.
    skip(event().getRemainTime() - 20);
    settle();

    // All of this is on its way when the next one begins.
    ASSERT_TRUE(tent()->gatherItem(true));
    ASSERT_TRUE(pack());
    // She comes after the gathering, so those shells are not doubled; the 2 expected on the server
    // below rest on this order.
    ASSERT_TRUE(tent()->hire(resident(kYuna)));
    Stage::g_stage->openEventBuildingShopUI();
    ASSERT_TRUE(shown<EventBuildingShop>());
    EXPECT_EQ(findTopmost(shown<EventBuildingShop>(), "sprite_item")->opacity(), 255)
        << "what he cannot pay is not sold out";
    // From here on event() is the new one while the tent still belongs to the old. An order must
    // be refused until the tent is at work again.
    skip(event().getRemainTime());
    ASSERT_NE(event().eventId, last);
    EXPECT_FALSE(pack()) << "the tent has not changed over yet";
    until("the shop goes", [] { return !shown<EventBuildingShop>(); });
    until("the tent changes over", [] { return tent()->isAtWork(); });

    EXPECT_TRUE(tent()->queue().empty() && tent()->workers().empty());
    EXPECT_EQ(event().getCurrency(EVENT_BUILDING_1), 0);
    EXPECT_EQ(sent("event_finish"), 1);
    onServer([last](server::Player me, const server::PlacedObject& building) {
        EXPECT_TRUE(building.queue.empty());
        EXPECT_TRUE(server::residentOf(me, kYuna).isInStore());
        // The old event keeps its own purse on the server: the 2 shells are still booked there,
        // though the phone's purse starts at 0.
        const server::Event ended = server::Calendar(me.world()).event(last);
        EXPECT_EQ(server::eventState(me, ended)["EVENT_BUILDING_1"], 2);
    });
    ASSERT_TRUE(tent()->hire(resident(kYuna)));
    ASSERT_TRUE(pack());
    judge();
}

TEST_F(EventBuildingTest, NoGemsAreTakenForAnOrderThatComesTooLate)
{
    enterWith("EVENT_BUILDING@-5..7200");
    // The corn is taken away on the server, and the restart lets the phone read the empty store.
    // The id is fetched before the work on the server begins.
    onServer([corn = item("corn")->id](server::Player me, const auto&) { me.stores().set(corn, 0); });
    restart();
    const int had = gems();
    // With no corn the order is not taken; an offer to buy what is lacking opens instead.
    EXPECT_FALSE(pack());
    // The Ref keeps the popup alive after it has closed, so that it can still be asked whether it
    // is open.
    const Ref<BuyItemUI> offer = shown<BuyItemUI>();
    ASSERT_TRUE(offer);
    auto* buy = static_cast<ImageButton*>(node("buy_btn"));
    skip(event().getRemainTime());
    // Pressed through the pointer taken before the end: the offer was made during the event, but
    // the answer comes after it. The popup closes and the gems stay.
    buy->ImageButton::activate();
    EXPECT_FALSE(offer->isOpen());
    EXPECT_EQ(gems(), had);
    judge();
}

TEST_F(EventBuildingTest, WhatIsStillTooDearDoesNotLookSoldOut)
{
    enterWith("EVENT_BUILDING");
    event().updateTutorial(201);
    Stage::g_stage->openEventBuildingShopUI();
    // The purse is empty, so the goods are marked as out of reach, but their background must keep
    // its plain colour.
    untilShown("unavailable");
    EXPECT_EQ(node("sprite_bg")->color(), Color());
}

TEST_F(EventBuildingTest, TheKeeperWaitsForTheLevelAsTheTentDoes)
{
    enterWith("EVENT_BUILDING");
    // The level is changed on the server, so the phone needs the restart to know of it.
    changePlayer([](Json::Value& me) { me["status"]["level"] = 7, me["status"]["exp"] = 0; });
    restart();
    play("look object:event_building\n tap fenna\n wait 0.5");
    picture("fair-locked");
    EXPECT_TRUE(shown<BuildingUnlockInfoUI>());
    EXPECT_FALSE(shown<EventBuildingShop>());
}

TEST_F(EventBuildingTest, ThePopupsLeadFromAnEmptyPlaceToAnotherWorker)
{
    enterWith("EVENT_BUILDING@-5..9000");
    event().updateTutorial(201);
    play("look object:event_building");
    tap("object:event_building");
    tap("tobbin_slot01");
    untilShown("card_olga");
    // The list is compared in its order too, so a change in the sorting fails here.
    EXPECT_EQ(shown<EventBuildingCollectionUI>()->listed(),
              (std::vector{550018, 550007, 550006, kOlga, kYuna, kKofi, 550002, 550001}))
        << "those of the event, the rarest first";
    tap("help");
    tap("close");
    tap("card_olga");
    tap("select");
    // The change shows only some frames after the tap, so it is waited for.
    until("she works there", [] { return tent()->workers() == std::vector{resident(kOlga)}; });

    tap("object:event_building");
    untilShown("time_tobbin");
    EXPECT_EQ(text("time_tobbin"), "-30%");
    // The place is taken now, so the tap leads to "change" first and not straight to the cards as
    // it did when empty.
    tap("tobbin_slot01");
    tap("change");
    tap("card_yuna");
    tap("select");
    until("the other has come", [] { return tent()->workers() == std::vector{resident(kYuna)}; });
    tap("object:event_building");
    untilShown("time_tobbin");
    // The same label that showed Olga's saved time now shows Yuna's doubled gain.
    EXPECT_EQ(text("time_tobbin"), "x2");
    judge();
}

} // namespace
