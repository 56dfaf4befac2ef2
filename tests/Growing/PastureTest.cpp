// Animals are bought, fed and collected from, against the server.
#include "Growing/Pasture.h"
#include "Base/STR.h"
#include "Buildings/ProductProgress.h"
#include "GemShop/BuyItemUI.h"
#include "Growing/Livestock.h"
#include "Growing/PastureUI.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Progress/LevelUpNotice.h"
#include "Progress/PendingLevelUp.h"
#include "tests/Growing/GrowingTest.h"

#include <set>

using host::playing::release;

namespace {

// Where a finger meets an animal, as an offset from the animal's own origin.
constexpr Point kBody{0, 12};
constexpr Point kShelter{0, 0}; // no animal comes there

// Herds are written to the server as pastures in one row, numbered from 0 at the left, and the
// helpers take that number. Feeding and collecting are played with the finger; some tests call the
// stage directly to reach a case at once.
class PastureTest : public GrowingTest
{
protected:
    // An empty pair of braces is a herd too: three chickens that have not been fed.
    struct Herd
    {
        Species species = kChicken;
        int count = 3;
        // Below zero the animals get no product and are hungry. Zero means fed just now, and
        // acre::kLongAgo that their product is ready.
        int since = -1; ///< seconds since they were fed
    };

    /// Side by side, from left to right.
    static void placeHerds(server::Player me, const std::vector<Herd>& herds)
    {
        int x = acre::kLeft;
        for (const auto& [species, count, since] : herds) {
            // The step comes before the use, so the first pasture stands at 21 + 4 = 25 and the
            // second at 29. pasture() works out the same tiles and must be changed along with
            // this.
            const server::Id home = acre::place(me, species.pastureCode, x += 4, acre::kTop).id;
            // An animal has no tile of its own that counts: it is placed at 0, 0 and belongs to
            // its pasture through the id alone.
            for (int n = 0; n < count; ++n)
                acre::place(me, species.code, 0, 0, since < 0 ? nullptr : species.productCode, since)
                    .pasture = home;
        }
    }
    void enterHerds(const std::vector<Herd>& herds, const std::function<void(server::Player)>& more = {})
    {
        enterAcre([&](server::Player me) {
            placeHerds(me, herds);
            if (more)
                more(me);
        });
        // The opening zoom moves the map by itself, so centring on the pasture has to wait until
        // it is over.
        until("the opening zoom", [] { return map().m_defaultZoomDone; });
        Stage::g_stage->centerMapPos(pasture(), {}, 0);
        wait(0.2);
    }
    static Pasture* pasture(int number = 0)
    {
        // Found by its tile, and null when no pasture stands there.
        return dynamic_cast<Pasture*>(
            map().getMapObject(Point{acre::kLeft + 4.f * static_cast<float>(number + 1), acre::kTop}));
    }
    static int inState(Livestock::STATE state, int number = 0)
    {
        return static_cast<int>(std::ranges::count(pasture(number)->animals(), state, &Livestock::state));
    }
    /// Twice: where two stand close, the first takes the move.
    static void dragOver(const char* icon, std::initializer_list<int> pastures = {0})
    {
        // The tap must miss the animals, because tapping one would choose it and open its progress
        // as well.
        tapAt(pasture(), kShelter);
        pickUp(icon);
        for (const int number : pastures)
            for (const float x : {0.f, 1.f})
                acre::sweep(pasture(number)->animals(), kBody + Point{x, 0});
        release();
    }
    static int animalsOnMap()
    {
        // Counts only animals that hang directly on the map. Those in a pasture are not among
        // them, so 0 is right even when pastures are full.
        return static_cast<int>(std::ranges::count_if(map().getMap()->children(), [](const Ref<Node>& child) {
            return dynamic_cast<Livestock*>(child.get()) != nullptr;
        }));
    }
    static bool isRed(const Node& node)
    {
        // The whole tree below the node is searched, since the colour may be set on a part of the
        // animal and not on the node itself.
        return node.color() == Color{255, 0, 0} ||
               std::ranges::any_of(node.children(), [](const Ref<Node>& child) { return isRed(*child); });
    }
    static void takeAllCoins(server::Player me) { me["currency"]["coin"] = 0; }
};

// --- Feeding and collecting --------------------------------------------------------------------------------

TEST_F(PastureTest, EachKindIsFedAndGivesItsProduct)
{
    for (const Species& species : {kChicken, kCow, kPig, kSheep}) {
        SCOPED_TRACE(species.code);
        // Four portions for three animals: one is left over, and the popup has to show that 1
        // while the animals are at work.
        enterHerds({{species}}, [&](server::Player me) { give(me, species.feedCode, 4); });
        dragOver("feed_icon");
        EXPECT_EQ(inState(Livestock::WORKING), 3);
        EXPECT_EQ(stock(species.feedCode), 1);

        tapAt(pasture(), kShelter);
        EXPECT_EQ(text("feed_icon"), "1");
        EXPECT_FALSE(shows("collect_icon"));
        skip(DataMgr::instance()->getItem(species.productCode)->makeTime);
        EXPECT_TRUE(shows("collect_icon"));
        picture(std::string("pasture_") + species.code);
        dragOver("collect_icon");
        EXPECT_EQ(stock(species.productCode), 3);
        // The animals need a moment after collecting before they are HUNGRY again.
        wait(1.2);
        EXPECT_EQ(inState(Livestock::HUNGRY), 3);
        judge();
    }
}

TEST_F(PastureTest, FeedAndToolServeAllPasturesOfTheirKindAndNoOther)
{
    constexpr int kDone = acre::kLongAgo;
    // Pastures 0 and 1 hold three cows with milk, pasture 2 two pigs that are ready, and pasture 3
    // one hungry pig. The wrong kind is thus there for both the collecting and the feeding.
    enterHerds({{kCow, 1, kDone}, {kCow, 2, kDone}, {kPig, 2, kDone}, {kPig, 1}},
               [](server::Player me) { give(me, "cow_feed", 9); });
    dragOver("collect_icon", {0, 1, 2});
    EXPECT_EQ(stock("milk"), 3);
    // The tool for milk went over these pigs as well and must have left their product alone.
    EXPECT_EQ(inState(Livestock::GIVING, 2), 2);
    dragOver("feed_icon", {0, 1, 3});
    // Three cows take three of the nine portions, and the pig that was passed over takes none.
    EXPECT_EQ(stock("cow_feed"), 6);
    EXPECT_EQ(inState(Livestock::HUNGRY, 3), 1);
    judge();
}

TEST_F(PastureTest, MissingFeedIsOfferedOnceAndBoughtForOneAnimal)
{
    enterHerds({{}});
    dragOver("feed_icon");
    // The finger passes three hungry animals, and each of them twice, but the offer comes once.
    // Buying feeds one animal and must not bring up a second offer.
    tap("buy_btn");
    wait(1);
    EXPECT_FALSE(shown<BuyItemUI>());
    EXPECT_EQ(inState(Livestock::WORKING), 1);
    EXPECT_EQ(sent("item_make_cost"), 1);
    judge();
}

TEST_F(PastureTest, AFullBarnOrANewLevelEndsTheCollecting)
{
    const std::vector<Herd> ready{{kChicken, 3, acre::kLongAgo}};
    enterHerds(ready, [](server::Player me) {
        // Room for a single product, so the first animal is collected from and the other two keep
        // theirs.
        give(me, "bread", static_cast<int>(me.stores().capacity("BARN")) - 1);
    });
    dragOver("collect_icon");
    EXPECT_TRUE(shown<InventoryFullNoticeUI>());
    EXPECT_EQ(inState(Livestock::GIVING), 2);

    enterHerds(ready, [](server::Player me) {
        me["status"]["level"] = 20;
        // One point short of the level, so the first product brings it and the collecting stops
        // there with two animals still GIVING.
        me["status"]["exp"] = me.world().data().expNeeded(20) - 1;
    });
    dragOver("collect_icon");
    EXPECT_TRUE(Stage::g_stage->farmState<PendingLevelUp>().isSet);
    EXPECT_EQ(inState(Livestock::GIVING), 2);
}

TEST_F(PastureTest, TheChosenAnimalStandsStillAndGemsGoFromOneToTheNext)
{
    enterHerds({{kCow, 2, 0}});
    const Item* milk = DataMgr::instance()->getItem("milk");
    skip(milk->makeTime / 2);
    tapAt(pasture()->animals()[0], kBody);
    Livestock* first = shown<ProductProgress>()->livestock();
    const Point place = first->position();
    // Long enough for an animal to set out on a walk, which the chosen one must not do while its
    // progress is shown.
    wait(8);
    EXPECT_EQ(first->position(), place);
    // Half of the time has passed, so half of the price is taken off, rounded down. A full price
    // of 5 would leave 5 - 2 = 3.
    EXPECT_EQ(text("label_gem"), std::to_string(milk->flashGem - milk->flashGem / 2));
    picture("animal_progress");

    tap("gem_button");
    wait(0.8);
    EXPECT_EQ(first->state(), Livestock::GIVING);
    // The popup goes on to the other cow by itself, so the next tap on the button pays for that
    // one.
    EXPECT_NE(shown<ProductProgress>()->livestock(), first);
    EXPECT_TRUE(shows("collect_icon"));
    tap("gem_button");
    wait(0.5);
    EXPECT_EQ(text("time"), STR::get("READY_TO_COLLECT"));
    EXPECT_EQ(sent("item_finish_cost"), 2);
    judge();
}

TEST_F(PastureTest, TheProgressOfAFieldGivesWayToThatOfAnAnimal)
{
    enterHerds({{kCow, 1, 0}}, [](server::Player me) { acre::placeFields(me, 1, "wheat", 0); });
    Livestock* cow = pasture()->animals()[0];
    Stage::g_stage->openProgressUI(acre::fields()[0]);
    // Both popups are asked for without a frame in between. They share one type, so the later must
    // replace the earlier and not be taken for it.
    Stage::g_stage->openPastureUI(pasture(), cow);
    wait(0.5);
    ASSERT_TRUE(shown<ProductProgress>());
    EXPECT_EQ(shown<ProductProgress>()->livestock(), cow);
}

TEST_F(PastureTest, AnAnimalsProgressClosesWithThePopupOfItsPasture)
{
    enterHerds({{kCow, 1}});
    tapAt(pasture()->animals()[0], kBody);
    EXPECT_EQ(text("time"), STR::get("HUNGRY"));
    picture("animal_hungry");
    tap("icon_level");
    EXPECT_FALSE(shown<PastureUI>());
    // The tap outside has to close both, as the animal's progress belongs to the popup of its
    // pasture.
    EXPECT_FALSE(shown<ProductProgress>());
}

// --- Spots -------------------------------------------------------------------------------------------------

TEST_F(PastureTest, AnimalsWalkWithoutSharingASpotAndStayWhenNoneIsFree)
{
    // Five pigs leave spots free to walk to, while eight fill their pasture and have nowhere to
    // go.
    enterHerds({{kPig, 5, 0}, {kPig, 8, 0}});
    wait(10); // the first have set out while there was still room
    const Point walker = pasture(0)->animals()[0]->position(), packed = pasture(1)->animals()[0]->position();
    bool hasWalked = false;
    for (int second = 0; second < 20; ++second) {
        wait(1);
        // One change seen in any of the twenty seconds is enough, since an animal may be resting
        // at the moment of a look.
        hasWalked |= pasture(0)->animals()[0]->position() != walker;
        std::set<int> spots;
        for (const Livestock* pig : pasture(0)->animals())
            spots.insert(pig->spot());
        // Five different spots for five pigs, checked every second, because two could meet on one
        // while they walk.
        EXPECT_EQ(spots.size(), 5u);
    }
    EXPECT_TRUE(hasWalked);
    EXPECT_EQ(pasture(1)->animals()[0]->position(), packed);
}

TEST_F(PastureTest, ALoadedAnimalKeepsItsTimeAndOneWithoutPastureStaysOffTheMap)
{
    // No object has this id, so the cow belongs to a pasture that does not exist and must not turn
    // up loose on the map.
    enterHerds({{}}, [](server::Player me) { acre::place(me, "cow", 0, 0).pasture = 999'999; });
    // The time that acre::place has written as placedAt, not the time of loading.
    EXPECT_EQ(pasture()->animals()[0]->regTime(), 1'600'000'000);
    EXPECT_EQ(animalsOnMap(), 0);
    EXPECT_TRUE(pasture()->covers(acre::kLeft + 4, acre::kTop)) << "or something could be built there";
}

// --- Buying ------------------------------------------------------------------------------------------------

TEST_F(PastureTest, AnEmptyPastureLeadsToTheShopAndGetsTheAnimal)
{
    phone.setEvents("BINGO_MISSION"); // whose card counts what is built, and an animal is not
    enterHerds({{kChicken, 1}, {kChicken, 0}});
    Stage::g_stage->centerMapPos(pasture(1), {}, 0);
    const int before = coins();
    // A reference into the game's own data, so the change holds for everyone until it is undone
    // below. Level 99 is above the player's 45, which makes the chicken locked.
    int& soldFrom = DataMgr::instance()->getObject("chicken")->unlocks.front().level;
    const int itsLevel = std::exchange(soldFrom, 99);
    tapAt(pasture(1));
    EXPECT_TRUE(shows("Unlocks at level 99"));
    soldFrom = itsLevel;
    wait(1);

    tapAt(pasture(1));
    picture("buy_animal");
    tap("yes");
    wait(1);
    tap(kindOf("chicken")->getName());
    tap("buy_btn");
    wait(1.5);
    // The hen must land in the empty pasture that was tapped, although the first one has room for
    // her too.
    EXPECT_EQ(inState(Livestock::HUNGRY, 1), 1);
    EXPECT_LT(coins(), before);
    judge();
}

TEST_F(PastureTest, AFullPasturePassesTheAnimalOn)
{
    enterHerds({{kChicken, 5}, {kChicken, 4}, {kCow, 0}});
    // The last touched pasture is preferred but already has its five, so the hen goes to the next
    // of her kind. That one had four and is now full.
    Stage::g_stage->setLastTouchedPasture(pasture(0));
    EXPECT_TRUE(Stage::g_stage->addActorToEmptyPasture("chicken"));
    EXPECT_TRUE(pasture(1)->isFull());
    // With both chicken pastures full the purchase fails. The empty one for cows is no way out,
    // and no hen may be left standing on the map.
    EXPECT_FALSE(Stage::g_stage->addActorToEmptyPasture("chicken"));
    EXPECT_FALSE(pasture(2)->hasAnimals());
    EXPECT_EQ(animalsOnMap(), 0);
}

TEST_F(PastureTest, TheShopAsksForAnotherPastureFirst)
{
    enterHerds({{kChicken, 5}});
    Stage::g_stage->openShopObject(kindOf("chicken")->id);
    wait(1);
    tap(kindOf("chicken")->getName());
    wait(0.3);
    EXPECT_TRUE(shows(STR::get("NEED_MORE_PASTURE")));
}

TEST_F(PastureTest, MissingCoinsArePaidInGemsOrTheAnimalGoesAgain)
{
    enterHerds({{kCow, 1}}, takeAllCoins);
    std::int64_t& nextId = EnvMgr::instance()->clientActionId;
    // The animal takes one id before its payment fails. If no other id was taken since, it is
    // given back and the counter is at its old value. With one taken meanwhile both stay used, so
    // it stands 2 higher.
    for (const int idsTakenMeanwhile : {0, 1}) {
        const std::int64_t before = nextId;
        int calls = 0;
        EXPECT_FALSE(Stage::g_stage->addActorToEmptyPasture("cow", [&] { ++calls; }));
        nextId += idsTakenMeanwhile;
        tap("close");
        wait(1);
        EXPECT_EQ(pasture()->animals().size(), 1u);
        EXPECT_EQ(nextId, before + 2 * idsTakenMeanwhile);
        // The caller is told once that the matter is over, even though the animal was not bought.
        EXPECT_EQ(calls, 1);
    }
    Stage::g_stage->addActorToEmptyPasture("cow");
    tap("buy_btn");
    wait(1);
    EXPECT_EQ(inState(Livestock::HUNGRY), 2);
    EXPECT_EQ(sent("object_make_cost"), 1);
    judge();
}

TEST_F(PastureTest, ACarriedAnimalIsTakenOnlyWellInsideAPastureOfItsKindWithRoom)
{
    enterHerds({{kChicken, 0}, {kCow, 0}, {kChicken, 5}});
    struct Drop
    {
        int pasture;
        Point at;
        bool isTaken;
    };
    // Offsets from the pasture's origin. The second lies at the same height as the middle but too
    // far to the side to count as inside.
    constexpr Point kMiddle{0, -48}, kOnFence{124, -48};
    const auto carryHen = [](Point to) {
        host::playing::press({90, 160});
        // The Ref keeps the hen alive after she is turned away, so that her state and her missing
        // parent can still be checked.
        const Ref<Livestock> hen = Stage::g_stage->addActor("chicken", {});
        Stage::g_stage->setFocusedLayer(hen);
        host::playing::move(to, 0.1);
        return hen;
    };
    // Wrong kind, no room, too near the edge twice, and at last a good spot. Only that last drop
    // may reach the server, hence the single object_make.
    for (const auto& [number, at, isTaken] : {Drop{1, kMiddle, false},
                                              {2, kMiddle, false},
                                              {0, kShelter, false},
                                              {0, kOnFence, false},
                                              {0, kMiddle, true}}) {
        const Ref<Livestock> hen = carryHen(pasture(number)->toWorld(at));
        // The colour has to warn before the finger lifts, and must agree with what release then
        // does.
        EXPECT_NE(isRed(*hen), isTaken);
        release();
        EXPECT_EQ(hen->isPlaced(), isTaken);
        // A hen that is not taken has to leave the scene altogether.
        EXPECT_EQ(hen->parent() != nullptr, isTaken);
    }
    EXPECT_EQ(sent("object_make"), 1);
    judge();

    const int level = InventoryMgr::instance()->getLevel();
    // Enough experience for the next level is on its way as a star when the hen is set down, and
    // the notice of that level must still appear.
    Stage::g_stage->showExpEffect(Point{}, DataMgr::instance()->getNeedExp(level), 60);
    carryHen(pasture(0)->toWorld(kMiddle));
    release();
    EXPECT_TRUE(shown<LevelUpNotice>()) << "the level of a star that is still on its way";
}

} // namespace
