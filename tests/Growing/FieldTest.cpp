// Sowing, growing and harvesting, played against the server.
#include "Buildings/ProductProgress.h"
#include "Comm/Comm.h"
#include "GemShop/BuyItemUI.h"
#include "Growing/HarvestUI.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Progress/PendingLevelUp.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"
#include "tests/Growing/GrowingTest.h"

#include <ranges>
#include <thread>

using acre::fields;
using acre::sweep;
using host::playing::release;

namespace {

// The tests set up the farm on the server with enterFields, press an icon with take, move the
// finger by sweep or leapOverAll, and lift it with release. Fields are named by their place in
// fields(), so [0] is the first of the swipe.
class FieldTest : public GrowingTest
{
protected:
    /// With wheat in the silo, and if wanted on the fields.
    void enterFields(int count, int wheat, const char* crop = nullptr, int since = acre::kLongAgo)
    {
        // enterAcre empties the stores before this runs and restarts the game after it, so the
        // game loads exactly this amount of wheat and these fields.
        enterAcre([=](server::Player me) {
            acre::placeFields(me, count, crop, since);
            give(me, "wheat", wheat);
        });
        acre::lookAtFields();
    }
    static int inState(Field::STATE state)
    {
        // The list is fetched anew on each call, because a restart replaces the Field objects and
        // older pointers would dangle.
        return static_cast<int>(std::ranges::count(fields(), state, &Field::state));
    }
    static void take(const char* icon)
    {
        // The tap opens the popup for fields().front(), which makes that one the chosen field. The
        // finger stays down on the icon afterwards, so the caller has to release it.
        tapAt(fields().front());
        pickUp(icon);
    }
    /// The finger is on the first field in one frame, and on the last in the next.
    static void leapOverAll() { sweep(std::array{fields().front(), fields().back()}); }
    static void takeSickle() { take("harvest_icon"); }
    static void takeWheat() { take("icon1"); }
};

// --- Sowing ------------------------------------------------------------------------------------------------

TEST_F(FieldTest, TheQuickestSwipeSowsFieldByFieldAsFarAsTheSeedsGo)
{
    // Five fields and three seeds: the finger touches only the first and the last, yet the fields
    // between must be sown in order. Fields 0, 1 and 2 get a seed, field 3 is the first to go
    // without.
    enterFields(5, 3);
    takeWheat();
    leapOverAll();
    EXPECT_FALSE(shown<BuyItemUI>()) << "only the chosen field offers to buy";
    release();
    EXPECT_EQ(inState(Field::GROWING), 3);
    EXPECT_EQ(fields()[3]->state(), Field::EMPTY);
    EXPECT_EQ(stock("wheat"), 0);
    judge();
}

TEST_F(FieldTest, TheChosenFieldIsSownForGemsWhenSeedsAreShort)
{
    enterFields(2, 0);
    const int before = gems();
    takeWheat();
    sweep(fields());
    release();
    tap("buy_btn");
    wait(1);
    EXPECT_EQ(fields()[0]->state(), Field::GROWING);
    // The finger passed over this field too, but the purchase covers only the chosen one.
    EXPECT_EQ(fields()[1]->state(), Field::EMPTY);
    EXPECT_LT(gems(), before);
    // Sowing for gems is an action of its own and takes the place of the ordinary one, so the
    // other count stays at zero.
    EXPECT_EQ(sent("item_make_cost"), 1);
    EXPECT_EQ(sent("item_make"), 0);
    judge();
}

// --- Growing -----------------------------------------------------------------------------------------------

TEST_F(FieldTest, ACropGrowsByThirdsOfItsTime)
{
    enterFields(1, 1);
    Item* wheat = DataMgr::instance()->getItem("wheat");
    Field* field = fields().front();
    field->makeItem(wheat, false, false);
    // The ages below are measured from the start time in the queue, not from the moment the test
    // began.
    const std::int64_t start = field->queue().front().startTime;
    const int third = wheat->makeTime / 3;
    EXPECT_EQ(field->shownStep(), 1);
    // The ages lie just before and on each border. With a makeTime of 120 a third is 40, and the
    // steps are checked at 37, 40, 80 and 117 seconds. The three seconds of margin absorb the time
    // that skip itself waits.
    for (const auto& [age, step] :
         {std::pair{third - 3, 1}, {third, 2}, {2 * third, 3}, {3 * third - 3, 3}}) {
        // The distance is worked out afresh against the server's clock in every round, so the
        // waits of earlier rounds do not add up.
        skip(static_cast<int>(start + age - EnvMgr::instance()->serverNow()));
        EXPECT_EQ(field->shownStep(), step) << age;
        EXPECT_EQ(field->state(), Field::GROWING);
    }
    skip(3);
    EXPECT_EQ(field->state(), Field::RIPE);
    EXPECT_EQ(field->shownStep(), 4);
}

TEST_F(FieldTest, GemsRipenOneFieldAfterTheOtherAndThenTheSickleComes)
{
    // Corn that was sown five seconds ago is still in its first step, and both fields need gems to
    // ripen now.
    enterFields(2, 0, "corn", 5);
    EXPECT_EQ(fields()[0]->shownStep(), 1);
    tapAt(fields()[0]);
    picture("field_progress");
    tap("gem_button");
    wait(0.1);
    tap("gem_button"); // a second tap of the same moment
    wait(0.5);
    // Two taps came 0.1 seconds apart, and only one field may have been paid for. Otherwise a
    // double tap would spend gems on the next field unasked.
    EXPECT_EQ(inState(Field::RIPE), 1);
    EXPECT_EQ(fields()[0]->state(), Field::RIPE);
    // No field is tapped in between: the popup has moved on to the second field by itself, and
    // gives way to the sickle once nothing is left to ripen.
    tap("gem_button");
    untilShown("harvest_icon");
    EXPECT_EQ(inState(Field::RIPE), 2);
    judge();
}

TEST_F(FieldTest, TheProgressGivesWayToTheSickleWhenTheTimeIsUp)
{
    enterFields(1, 0, "wheat", 5);
    tapAt(fields()[0]);
    ASSERT_TRUE(shown<ProductProgress>());
    // The popup is open while the clock passes the end of the growing time, so it has to notice
    // the change by itself.
    skip(200);
    EXPECT_FALSE(shown<ProductProgress>());
    pickUp("harvest_icon");
    sweep(fields());
    release();
    EXPECT_EQ(stock("wheat"), 2);
    judge();
}

// --- Harvesting --------------------------------------------------------------------------------------------

TEST_F(FieldTest, TwoHundredFieldsAreHarvestedAndSownInOneActionEach)
{
    // Twenty rows of ten. Each crop gives 2 wheat and 1 experience, which makes the 400 and 200
    // expected below, and both are counted before the finger lifts.
    enterFields(200, 0, "wheat");
    const std::size_t before = server().actions().size();
    takeSickle();
    picture("sickle");
    sweep(fields());
    picture("harvest");
    EXPECT_EQ(stock("wheat"), 400);
    EXPECT_EQ(experience(), 200);
    settle();
    EXPECT_EQ(server().actions().size(), before) << "nothing leaves while the finger is down";
    release();
    // A field is HARVESTING for a moment before it becomes EMPTY and can be sown.
    wait(1);
    EXPECT_EQ(inState(Field::EMPTY), 200);

    takeWheat();
    sweep(fields());
    release();
    EXPECT_EQ(inState(Field::GROWING), 200);
    // The 200 fields of one swipe travel together, so there is one action for the harvest and one
    // for the sowing.
    EXPECT_EQ(sent("item_gather"), 1);
    EXPECT_EQ(sent("item_make"), 1);
    judge();
}

TEST_F(FieldTest, TheSickleStaysForItsFieldAndComesHomeHoweverTheDragEnds)
{
    enterFields(3, 0, "wheat");
    tapAt(fields()[0]);
    HarvestUI* popup = shown<HarvestUI>();
    const Node* sickle = node("harvest_icon");
    // Remembered before the drag, because the icon leaves this parent while it is carried and must
    // be back under it at the end.
    const Node* plate = sickle->parent();
    tapAt(fields()[0]);
    EXPECT_TRUE(popup->isOpen());

    pickUp("harvest_icon");
    sweep(fields() | std::views::take(1));
    EXPECT_FALSE(popup->isOpen());
    // The popup closes with the first harvested field but keeps its code until the drag is over,
    // since the sickle still has to know what it was taken for.
    EXPECT_EQ(popup->getObjectCode(), "field");
    EXPECT_EQ(fields()[0]->state(), Field::HARVESTING);
    // A field that is still being harvested refuses a new crop.
    EXPECT_FALSE(fields()[0]->makeItem(DataMgr::instance()->getItem("wheat"), false, false));
    // A cancelled touch must finish the drag as a lifted finger does: the icon goes home, the code
    // is emptied and the harvest is sent.
    popup->pbTouchCancelled(nullptr);
    EXPECT_EQ(sickle->parent(), plate);
    EXPECT_EQ(popup->getObjectCode(), "");
    EXPECT_EQ(sent("item_gather"), 1);
    // The cancel was called directly on the popup, so the simulated finger is still down and has
    // to be lifted for what follows.
    release();
    judge();
}

TEST_F(FieldTest, ASickleThatWasTakenForAnotherKindPassesOver)
{
    enterFields(2, 0, "wheat");
    // The popup is opened for the silo, so its sickle belongs to that kind although it looks the
    // same. It can be carried over ripe fields without cutting them.
    Stage::g_stage->openHarvestUI(map().getMapObjectByObjectId(DataMgr::instance()->getObject("silo")->id));
    acre::lookAtFields();
    pickUp("harvest_icon");
    sweep(fields());
    EXPECT_TRUE(static_cast<HarvestIcon*>(node("harvest_icon"))->isPickedUp());
    release();
    EXPECT_EQ(inState(Field::RIPE), 2);
}

TEST_F(FieldTest, AFullSiloLeavesTheRestStanding)
{
    // From 645 wheat, two crops of 2 bring the silo to 649 and the third no longer fits. Two of
    // the four fields therefore stay ripe, the last one among them.
    enterFields(4, 650 - 5, "wheat");
    takeSickle();
    leapOverAll();
    release();
    EXPECT_TRUE(shown<InventoryFullNoticeUI>());
    EXPECT_EQ(inState(Field::RIPE), 2);
    EXPECT_EQ(fields().back()->state(), Field::RIPE);
    EXPECT_FALSE(shows("harvest_icon"));
    EXPECT_EQ(sent("item_gather"), 1);
    tap("close");
    judge();
}

TEST_F(FieldTest, TheHarvestThatBringsALevelIsSentAtOnceAndIsTheLast)
{
    enterAcre([](server::Player me) {
        acre::placeFields(me, 4, "wheat");
        me["status"]["level"] = 20;
        // Two points short of the next level at 1 point a field: the second crop brings the level
        // and the other two fields must stay ripe.
        me["status"]["exp"] = me.world().data().expNeeded(20) - 2;
    });
    acre::lookAtFields();
    takeSickle();
    sweep(fields());
    EXPECT_TRUE(Stage::g_stage->farmState<PendingLevelUp>().isSet);
    EXPECT_EQ(inState(Field::RIPE), 2);
    // The finger has not been lifted here, so this harvest did not wait for the end of the swipe
    // as others do.
    EXPECT_EQ(sent("item_gather"), 1);
    EXPECT_EQ(player()["status"]["level"], 21);
}

TEST_F(FieldTest, APromisedFindComesWithTheNextCrop)
{
    enterFields(20, 0, "wheat");
    takeSickle();
    sweep(fields() | std::views::take(15));
    release();
    settle();
    // The first fields are already empty and would not offer the sickle, so take() cannot be used
    // and a ripe field at the end is tapped.
    tapAt(fields().back());
    pickUp("harvest_icon");
    sweep(fields() | std::views::drop(15));
    EXPECT_EQ(sent("item_collection_add"), 1);
    release();
    judge();
}

TEST_F(FieldTest, AClearedFarmForgetsItsDrag)
{
    enterFields(2, 0, "wheat");
    takeSickle();
    sweep(fields());
    // The farm goes while the finger is down and harvested fields are still waiting to be sent.
    // Nothing of that drag may be left for harvestAll afterwards.
    Stage::g_stage->clear();
    EXPECT_FALSE(Field::harvestAll());
    EXPECT_FALSE(shows("harvest_icon"));
}

// --- Beginners ---------------------------------------------------------------------------------------------

TEST_F(FieldTest, AFieldOpensNothingBeforeTheTutorialHasShownTheBarn)
{
    enterAcre([](server::Player me) {
        acre::placeFields(me, 1, "wheat");
        me["status"]["level"] = 7;
    });
    // With the flags gone the tap opens nothing. Inserting BARN_OPEN below is the only change
    // before the second tap, which then opens the popup.
    TutorialMgr::globalClear();
    acre::lookAtFields();
    tapAt(fields()[0]);
    EXPECT_FALSE(shown<HarvestUI>());
    TutorialMgr::g_tutorialFlags.insert("BARN_OPEN");
    tapAt(fields()[0]);
    EXPECT_TRUE(shown<HarvestUI>());
}

// --- Sudden ends -------------------------------------------------------------------------------------------

class HarvestCrashTest : public FieldTest
{
protected:
    static constexpr int kFields = 6;
    // The order matters: expectEachCropOnce takes every moment from ReplyLost on as one where the
    // server has already done the harvest.
    enum Moment
    {
        Swiping,
        Waiting,   ///< the finger has lifted, the action has not left
        ReplyLost, ///< the server has done it, and the game does not know
        Confirmed
    };
    static constexpr Moment kMoments[] = {Swiping, Waiting, ReplyLost, Confirmed};

    void harvestUntil(Moment moment)
    {
        enterFields(kFields, 0, "wheat");
        takeSickle();
        // Swiping stops after three of the six fields and returns with the finger still down, so
        // the tests have to release it themselves.
        sweep(fields() | std::views::take(moment == Swiping ? kFields / 2 : kFields));
        if (moment == Swiping)
            return;
        release();
        if (moment == Confirmed)
            return settle();
        if (moment == ReplyLost) {
            server().spoilNext({.dropped = true, .action = "item_gather"});
            Comm::instance()->flush();
            // Experience starts at 0, so a value on the server proves that the action was carried
            // out. The game cannot tell, because its reply is dropped.
            while (json::integer(player()["status"], "exp") == 0)
                std::this_thread::yield();
        }
    }

    /// On a farm that has just been loaded.
    static void expectEachCropOnce(Moment moment)
    {
        // How much was gathered may differ by moment, but fields, wheat and experience must agree:
        // three missing crops mean 6 wheat and 3 experience.
        const int gathered = kFields - inState(Field::RIPE);
        EXPECT_EQ(stock("wheat"), 2 * gathered);
        EXPECT_EQ(experience(), gathered);
        if (moment >= ReplyLost) {
            EXPECT_EQ(gathered, kFields);
        }
    }
};

TEST_F(HarvestCrashTest, TheGameIsKilled)
{
    for (const Moment moment : kMoments) {
        SCOPED_TRACE(moment);
        harvestUntil(moment);
        // The game shares this process with the test, so its queue and stacked harvest would
        // outlive the kill unless both are emptied by hand.
        Comm::instance()->cleanQ(); // it has no time for last words
        Field::clearStackedItems();
        enterFarm();
        // The finger may still be down from Swiping. It is lifted only after the new farm has
        // loaded, so that lifting it does not finish the old swipe.
        release();
        expectEachCropOnce(moment);
    }
}

TEST_F(HarvestCrashTest, TheServerGoesAndComesBack)
{
    for (const Moment moment : kMoments) {
        SCOPED_TRACE(moment);
        harvestUntil(moment);
        phone.startServer(); // in place of the one that ran; only its disk is left
        release();
        restart();
        expectEachCropOnce(moment);
        // The game survives here and keeps its harvest, so three of six fields stay ripe after
        // Swiping and none otherwise. After ReplyLost the repeated action must not count a second
        // time.
        EXPECT_EQ(inState(Field::RIPE), moment == Swiping ? kFields / 2 : 0) << "the game has sent it again";
    }
}

} // namespace
