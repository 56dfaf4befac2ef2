// A building from its site to its products, with the server beside it.
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "MapObjects/ObjectBalloon.h"
#include "Progress/PendingLevelUp.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Player.h"
#include "tests/Buildings/BakeryTest.h"
#include "tests/SampleData.h"

namespace {

// Lets the bakery make, finish and hand out products while the clocks jump and replies go astray,
// and checks that game and server reach the same result without being told it. Its helpers read
// the queue and the nodes afresh at each call, since a restart replaces the building and old
// pointers to it would not hold. Most tests bake first, then move time, then call
// expectServerAgrees(), which compares the state from before and after judge().
class BuildingTest : public BakeryTest
{
protected:
    using Times = std::vector<std::pair<std::int64_t, std::int64_t>>;

    static Node* part(const char* name) { return NodeUtil::getNamedNode(bakery(), name); }
    static std::string siteSequence()
    {
        // Needs the site's node, so it may be called only while the bakery is still under
        // construction.
        return Player::of(bakery()->firstChild<UnderConstruction>())->running();
    }
    static std::vector<float> shownIcons()
    {
        std::vector<float> places;
        for (const Ref<Node>& icon : part("output_pos")->children())
            if (icon->isShown())
                places.push_back(icon->position().x);
        // The nodes may stand in any order among the children, so the places are sorted to make
        // lists comparable.
        std::ranges::sort(places);
        return places;
    }
    static Times times()
    {
        Times all;
        for (const MapObjectItem& entry : bakery()->queue())
            all.emplace_back(entry.startTime, entry.endTime);
        return all;
    }
    /// A new start shows what the game has counted by itself.
    void expectServerAgrees()
    {
        const auto state = [] { return std::tuple(times(), count("wheat"), count("bread"), gems()); };
        // A little over a second, so that the building's tick has counted what is due before the
        // state is taken.
        wait(1.1);
        const auto before = state();
        judge();
        EXPECT_EQ(state(), before);
    }
    void stockWheat(int amount)
    {
        comeBackTo([=](server::Player me, auto&) { me.stores().set(item("wheat")->id, amount); });
    }
};

// --- The queue ---------------------------------------------------------------------------------------------

TEST_F(BuildingTest, BakesThroughTheBackgroundAndIsGatheredByTaps)
{
    // Stocks and time are noted before the first make, as everything below is reckoned from them.
    const int wheat = count("wheat"), bread = count("bread"), seconds = item("bread")->makeTime;
    const std::int64_t start = now();
    ASSERT_TRUE(bake() && bake() && bake());
    // All three take their wheat at once, though two of them have yet to begin.
    EXPECT_EQ(count("wheat"), wheat - 3 * item("bread")->ingredients[0].count);
    EXPECT_EQ(bakery()->animationManager()->running(), "work");
    EXPECT_EQ(bakery()->getWorkingItems(), std::vector(3, item("bread")));

    // Long enough for two breads and 20 seconds of the third. The entries must be chained without
    // a gap: the third runs from twice to three times the make time after the start, however late
    // the game wakes up.
    play("away " + std::to_string(2 * seconds + 20) + "\n wait 1.1");
    EXPECT_EQ(times().at(2), std::pair(start + 2 * seconds, start + 3 * seconds));
    EXPECT_EQ(shownIcons(), (std::vector<float>{0, 20}));
    picture("building_products");
    tap("object:bakery");
    EXPECT_EQ(count("bread"), bread + 1);
    expectServerAgrees();
    EXPECT_EQ(shownIcons(), std::vector<float>{0});

    skip(seconds);
    wait(1.1);
    EXPECT_TRUE(bakery()->isAllItemsCompleted());
    // With everything finished the building has nothing to count and must stop its tick.
    EXPECT_FALSE(bakery()->isScheduled("tick"));
    EXPECT_NE(bakery()->animationManager()->running(), "work");
}

TEST_F(BuildingTest, GatheringBeforeTheTickCostsTheNextEntryNoTime)
{
    const std::int64_t start = now();
    const int seconds = item("bread")->makeTime;
    bake();
    bake();
    // Only the game's clock is moved, and no frame runs, so gatherItem() itself has to finish the
    // first bread. The second then starts when the first ended, not 40 seconds later at the tap.
    EnvMgr::instance()->serverTimeOffset += seconds + 40;
    ASSERT_TRUE(bakery()->gatherItem(true));
    EXPECT_EQ(times(), (Times{{start + seconds, start + 2 * seconds}}));
    // The server is moved by the same amount, or the comparison would run against two different
    // times.
    server().advanceClock(seconds + 40);
    expectServerAgrees();
}

TEST_F(BuildingTest, AgreesWithTheServerOnAWrongClockAndAfterALostReply)
{
    settle();
    server().advanceClock(-3 * 86400 - 17); // as if the phone were so far ahead
    // With the server's clock turned back, the bakery would have been placed and opened in the
    // future. Both times are set to the server's present.
    comeBackTo([](server::Player me, server::PlacedObject& oven) {
        oven.placedAt = oven.openedAt = me.world().now();
    });
    // The request arrives but its reply is lost, or never gets through; either way the two makes
    // must count once each. The gathering below is treated alike, so of two breads one remains.
    server().spoilNext({.dropped = true, .action = "item_make"});
    bake();
    bake();
    settle();
    skip(item("bread")->makeTime);
    server().spoilNext({.dropped = true, .action = "item_gather"});
    ASSERT_TRUE(bakery()->gatherItem(true));
    expectServerAgrees();
    EXPECT_EQ(bakery()->queue().size(), 1u);
}

TEST_F(BuildingTest, AFullQueueAndTooManyProductsTakeNothing)
{
    stockWheat(45);
    for (int i = 0; i < bakery()->slotCount(); ++i)
        ASSERT_TRUE(bake());
    int wheat = count("wheat");
    EXPECT_FALSE(bake());
    EXPECT_TRUE(shows(STR::get("PRODUCTION_QUEUE_IS_FULL")));
    EXPECT_EQ(count("wheat"), wheat);

    bool& isLevelUpPending = Stage::g_stage->farmState<PendingLevelUp>().isSet;
    // Finished products stay where they are while a level is pending, so they pile up beside the
    // queue until the limit refuses another make.
    isLevelUpPending = true; // nothing is gathered meanwhile
    for (int i = 0; i < DataMgr::factors().productExcessMaxCount; ++i) {
        skip(3600);
        ASSERT_TRUE(bake());
    }
    skip(3600);
    wheat = count("wheat");
    EXPECT_FALSE(bake());
    EXPECT_TRUE(shows(STR::get("PRODUCE_LIMIT")));
    EXPECT_EQ(count("wheat"), wheat);
    EXPECT_EQ(shownIcons(), (std::vector<float>{-20, 0, 20}));

    // Once gathering is allowed again, the make that was just refused succeeds by gathering the
    // oldest product first.
    isLevelUpPending = false;
    EXPECT_TRUE(bake()) << "the oldest product makes room";
    EXPECT_EQ(shownIcons(), (std::vector<float>{-20, 0, 40}));
    EXPECT_EQ(sent("item_finish"), DataMgr::factors().productExcessMaxCount + 1);
    expectServerAgrees();
}

TEST_F(BuildingTest, AFullBarnKeepsTheProductAndALevelStopsTheNext)
{
    bake();
    bake();
    skip(3600);
    InventoryMgr* inventory = InventoryMgr::instance();
    // Eggs fill the barn to its last place, so the bread has to stay in the bakery. They are taken
    // away again before the next part.
    const int room = inventory->getBarnMaxCount() - inventory->getBarnCount();
    inventory->increaseCount(item("egg")->id, room);
    EXPECT_FALSE(bakery()->gatherItem(false));
    inventory->decreaseCount(item("egg")->id, room);

    // One point short of the next level, so that the first bread brings it. The second gathering
    // must then be refused, and only one item_gather may reach the server.
    inventory->addExp(DataMgr::instance()->getNeedExp(inventory->getLevel()) - inventory->getExp() - 1);
    EventMgr::instance()->gameCenterEventActive = true;
    EXPECT_TRUE(bakery()->gatherItem(false));
    EXPECT_FALSE(bakery()->gatherItem(false));
    EXPECT_EQ(sent("item_gather"), 1);
    EXPECT_GE(sent("achieve_increment"), 1);
}

TEST_F(BuildingTest, AsksBeforeTheLastCropGoesAndSellsWhatIsMissing)
{
    const int needed = item("bread")->ingredients[0].count;
    comeBackTo([&](server::Player me, auto&) {
        // Exactly enough for one bread, and the fields are emptied too, so no wheat is left
        // growing. This is the case in which the player is asked first.
        me.stores().set(item("wheat")->id, needed);
        for (const server::Id field : me.farm().objects().idsWith("object_id", 500001))
            me.farm().object(field).queue.clear();
    });
    // The last argument asks for that question; bake() passes false and goes without it. Until
    // use_btn is tapped nothing is taken.
    EXPECT_FALSE(bakery()->makeItem(item("bread"), false, true));
    EXPECT_EQ(count("wheat"), needed);
    tap("use_btn");
    untilGone("use_btn");
    EXPECT_EQ(bakery()->queue().size(), 1u);

    const int before = gems();
    // The wheat is gone now, so the make fails and offers the missing amount for gems: the whole
    // need, at the price of each.
    EXPECT_FALSE(bake());
    tap("buy_btn");
    untilGone("buy_btn");
    EXPECT_EQ(gems(), before - needed * item("wheat")->priceGem);
    EXPECT_EQ(sent("item_make_cost"), 1);
    expectServerAgrees();
}

TEST_F(BuildingTest, ARefusedMakeStartsTheSessionAnew)
{
    const int wheat = count("wheat");
    server().refuseNext("item_make");
    bake();
    settle();
    EXPECT_NE(story().find("ItemMake failure."), std::string::npos);
    // The game had already taken the wheat on its own. The new session loads the server's stock,
    // in which the refused make took nothing.
    restart();
    EXPECT_EQ(count("wheat"), wheat);
}

TEST_F(BuildingTest, AGuestSeesNoProducts)
{
    bake();
    // The bakery belongs to somebody else while the bread gets finished. The own id is put back
    // before the check, and no icon may have been put up meanwhile.
    const std::int64_t own = std::exchange(EnvMgr::instance()->homeUserId, 201);
    skip(3600);
    wait(1.1);
    EnvMgr::instance()->homeUserId = own;
    EXPECT_TRUE(shownIcons().empty());
}

// --- The site ----------------------------------------------------------------------------------------------

TEST_F(BuildingTest, ASiteWaitsItsTimeAndOpensOnceByATap)
{
    makeItASite(40);
    EXPECT_EQ(siteSequence(), "build_idle");
    EXPECT_FALSE(bakery()->topNode()->isVisible());
    EXPECT_FALSE(bakery()->getUiPosNode());
    // The site refuses to make anything until it has been opened.
    EXPECT_FALSE(bake());
    skip(40);
    until(
        "the parcel appears", [] { return siteSequence() == "complete_change"; }, 1.2);
    wait(3);
    EXPECT_EQ(siteSequence(), "complete_idle");

    // The category is shared by all buildings: while it is filled, a touch opens nothing. It has
    // to be emptied again, or the tap below would be refused as well.
    Building::s_openCutsceneCategory = "OPEN_BUILDING500009";
    bakery()->onTouched(nullptr);
    EXPECT_FALSE(bakery()->isOpen()) << "another cutscene plays";
    Building::s_openCutsceneCategory.clear();

    // Set to 0 so that the slots counted below can only come from the opening itself.
    bakery()->setSlotCount(0);
    tap("object:bakery");
    // A second touch during the opening must not open again; the server hears of it once.
    bakery()->onTouched(nullptr);
    until(
        "the building stands", [] { return bakery()->topNode()->isVisible(); }, 1);
    wait(0.2);
    picture("building_opened");
    EXPECT_FALSE(bakery()->firstChild<UnderConstruction>());
    EXPECT_EQ(bakery()->slotCount(), bakery()->object()->slotMin);
    EXPECT_EQ(sent("object_open"), 1);
    EXPECT_TRUE(bake());
    expectServerAgrees();
    EXPECT_EQ(bakery()->getOpenCutscenePath(), "build_cutscene/bakery_%s.json");
}

TEST_F(BuildingTest, WhatIsQueuedWhileItOpensIsStillFinished)
{
    // No time is left from the beginning, so the site shows its idle parcel without the change
    // that comes before it otherwise.
    makeItASite(0);
    EXPECT_EQ(siteSequence(), "complete_idle");
    bakery()->onTouched(nullptr);
    // Made while the opening still plays. When that ends, the building must go on counting, or the
    // bread would never be finished.
    ASSERT_TRUE(bake());
    wait(1);
    skip(3600);
    wait(1.1);
    EXPECT_EQ(shownIcons().size(), 1u);
}

TEST_F(BuildingTest, AFlipTakesSiteBalloonAndSignAlong)
{
    makeItASite(40);
    Node* sign = part("mastery_sign_pos");
    const float x = sign->position().x;
    // A sign in the middle would look the same after a flip, so its place must be off centre. The
    // point below is moved to 12 for the same reason.
    ASSERT_LT(x, 0);
    part("mastery_pos")->setPosition(12, 50);
    // Flipping twice to the same side must change nothing the second time. A place that is merely
    // negated at each call would come out wrong there.
    for (const bool flipped : {true, true, false}) {
        const float side = flipped ? -1 : 1;
        bakery()->setFlip(flipped);
        EXPECT_EQ(bakery()->firstChild<UnderConstruction>()->scaleX(), side);
        EXPECT_EQ(part("mastery_pos")->position().x, 12 * side);
        EXPECT_EQ(sign->position().x, x * side);
        EXPECT_EQ(sign->scaleX(), -side);
    }
}

TEST_F(BuildingTest, EverySiteAndRuinHasItsSequences)
{
    for (int type = 0; type <= UnderConstruction::FISHING_BOAT; ++type) {
        const auto site = UnderConstruction::createFromUIFile(UnderConstruction::CONSTRUCTION_TYPE{type});
        for (const char* name :
             {"build_new", "build_idle", "build_click", "complete_change", "complete_idle", "complete_click"})
            EXPECT_TRUE(site && Player::of(site)->has(name)) << type << name;
    }
    for (int type = 0; type <= BeforeConstruction::FISHING_BOAT; ++type) {
        const auto ruin = BeforeConstruction::createFromUIFile(BeforeConstruction::CONSTRUCTION_TYPE{type});
        EXPECT_TRUE(ruin && Player::of(ruin)->has("idle") && Player::of(ruin)->has("click")) << type;
    }
    // No site can be made for type 6: the answer is null, and the fault is reported.
    expectFault("UnderConstruction creation failure.");
    EXPECT_FALSE(UnderConstruction::createFromUIFile(UnderConstruction::CONSTRUCTION_TYPE{6}));
}

// --- Mastery and balloons ----------------------------------------------------------------------------------

TEST_F(BuildingTest, TheBalloonOffersAGradeThatShortensWhatHasNotBegun)
{
    const server::Trouble accepted{.text = R"({"error_code": 0, "result": []})",
                                   .action = "object_mastery_upgrade"};
    // Four empty grades come first, so grade 5 stands at index 4, where a building of grade 4
    // finds its next one. It asks for 3 ribbons and halves the make time.
    DataMgr::instance()->setMasteryTemplate(parsed(R"([{"template_id": 77, "grade_info": [{}, {}, {}, {},
        {"grade": 5, "need_ribon_count": 3, "bonus_type": "ITEM_MAKE_TIME", "bonus_value": -50}, {"grade": 6}]}])"));
    Object& kind = *bakery()->object();
    kind.masteryId = 77;
    kind.masteryGrade = 4;
    kind.ribbonCount = 2;
    EXPECT_FALSE(bakery()->checkEnableUpgradeMastery());
    kind.ribbonCount = 3;
    EXPECT_TRUE(bakery()->checkEnableUpgradeMastery());
    // Asked twice on purpose: the offer stays, but only one balloon may hang there.
    EXPECT_TRUE(bakery()->checkEnableUpgradeMastery());
    EXPECT_EQ(part("mastery_pos")->children().size(), 1u);

    // Noted before the upgrade, since the ends expected below are made of old and new make times.
    const int plain = item("bread")->makeTime;
    const std::int64_t start = now();
    ASSERT_TRUE(bake() && bake() && bake());
    wait(3);
    picture("building_balloon");
    // The first bread is done and the second has begun, so the upgrade finds one entry of each
    // sort: finished, running and waiting.
    skip(plain);
    server().spoilNext(accepted);
    tap("object:bakery");
    EXPECT_EQ(kind.masteryGrade, 5);
    EXPECT_EQ(bakery()->queue().size(), 3u) << "that tap gathers nothing";
    EXPECT_EQ(sent("item_finish"), 1);
    EXPECT_EQ(sent("object_mastery_upgrade"), 1);
    EXPECT_FALSE(bakery()->checkEnableUpgradeMastery());

    skip(plain * 3 / 4);
    EXPECT_EQ(bakery()->getFlashGem(), 1) << "the shorter make time is over, but gems are never paid back";
    skip(3600);
    wait(1.1);
    // The first two keep their full time and only the third is halved, rounded up. With a make
    // time of 61 it would take 31, and the last end would be 122 + 31 = 153 after the start.
    EXPECT_EQ(times().back().second, start + 2 * plain + (plain + 1) / 2);
    server().takeRefusals();
}

TEST_F(BuildingTest, ABalloonOpensOnceAndIsHitOnlyWhileItShows)
{
    const auto balloon = ObjectBalloon::createFromUIFile<ResidentReward>("resident_reward");
    Stage::g_stage->addChild(balloon);
    const Player* player = Player::of(balloon);
    EXPECT_FALSE(balloon->isPlayed());
    balloon->play("bread");
    EXPECT_EQ(player->running(), "open");
    wait(0.5);
    // The balloon already shows, so another picture must not open it a second time.
    balloon->play("egg");
    EXPECT_EQ(player->running(), "normal");

    Node* icon = NodeUtil::getNamedNode(balloon, "icon");
    const Point middle = icon->toWorld({10, 10});
    EXPECT_TRUE(balloon->isSelected(middle));
    EXPECT_FALSE(balloon->isSelected(middle + Point{60, 0}));
    // The very point that was hit before must miss once the balloon is hidden.
    balloon->setVisible(false);
    EXPECT_FALSE(balloon->isSelected(middle));
    balloon->playByImageName("star.png");
    EXPECT_EQ(player->running(), "open");
    EXPECT_TRUE(balloon->isPlayed());
}

// --- Entries -----------------------------------------------------------------------------------------------

TEST_F(BuildingTest, AnEntryIsTimedOnceWithItsWorkersAndPricedByWhatIsLeft)
{
    Item thing;
    thing.makeTime = 60;
    thing.useTime = 300;
    // The rate is a percentage taken off the 60 seconds: 15 leaves 51, and 33 leaves 40.2, which
    // is cut to 40.
    for (const auto& [rate, seconds] : {std::pair(0, 60), {15, 51}, {33, 40}}) {
        MapObjectItem entry;
        entry.initialize(1, &thing);
        entry.timeDecreaseRate = rate;
        entry.setStartTime(1000);
        // The second start must be ignored, so the end is still counted from 1000. With
        // usesUseTime the 300 seconds count in full, whatever the rate.
        entry.setStartTime(2000);
        EXPECT_EQ(entry.getEndTime(), 1000 + seconds);
        entry.usesUseTime = true;
        EXPECT_EQ(entry.getEndTime(), 1300);
    }

    item("bread")->makeTime = 100;
    item("bread")->flashGem = 12;
    bake();
    const std::int64_t start = now();
    // The price follows the time left: 12 * 75 / 100 is 9 after 25 seconds. After 99 it would be
    // 0.12, but an unfinished entry costs at least 1.
    for (const auto& [elapsed, price] : {std::pair(0, 12), {25, 9}, {99, 1}}) {
        // Adds only what is lacking to the wanted second, so neither the earlier rounds nor the
        // time the test itself takes are counted twice.
        EnvMgr::instance()->serverTimeOffset += start + elapsed - now();
        EXPECT_EQ(bakery()->getFlashGem(), price);
        EXPECT_EQ(bakery()->getRemainTime(), 100 - elapsed);
    }
}

} // namespace
