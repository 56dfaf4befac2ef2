// The apiary of the grown farm: its workers, its times, and its popup.
#include "Base/STR.h"
#include "Buildings/ProductProgress.h"
#include "Buildings/WorkerBuilding.h"
#include "Buildings/WorkerCollectionUI.h"
#include "Buildings/WorkerEditPopupUI.h"
#include "Buildings/WorkerProductUI.h"
#include "Buildings/finishForGems.h"
#include "Comm/Comm.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Residents/yard.h"
#include "Toolkit/TimeUtil.h"
#include "server/Production.h"
#include "server/Residents.h"
#include "tests/Buildings/BakeryTest.h"

#include <set>

namespace {

// Olga and Bram are experts: 18 % and 12 %. Kofi brings 6 %.
constexpr int kMinaAtHome = 550001, kKofi = 550003, kOlga = 550005, kBram = 550009;
constexpr int kHoneySeconds = 7200;

using Times = std::vector<std::int64_t>;

class WorkersAtWorkTest : public BakeryTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
        settle();
    }

    static WorkerBuilding* apiary() { return dynamic_cast<WorkerBuilding*>(objectOf("apiary")); }
    static Resident* resident(int id) { return ResidentMgr::instance()->getResidentFromId(id); }
    static void makeHoney(int count)
    {
        for (int i = 0; i < count; ++i)
            ASSERT_TRUE(apiary()->makeItem(item("honey"), false, false));
    }
    static std::vector<int> workers()
    {
        std::vector<int> ids;
        for (const Resident* worker : apiary()->workers())
            ids.push_back(worker->residentId());
        return ids;
    }

    void changeOnServer(const std::function<void(server::Player, server::PlacedObject& apiary)>& change)
    {
        const std::int64_t id = apiary()->clientActionId();
        comeBackTo([&](server::Player me, auto&) { change(me, me.farm().object(id)); });
        settle();
    }
    void openAllPlaces()
    {
        changeOnServer([](server::Player me, server::PlacedObject& building) {
            building.residentSlots = 3;
            me.stores().set(item("honey")->ingredients[0].itemId, 30);
        });
    }
    void openPopup()
    {
        tap("object:apiary");
        untilShown("tobbin_slot01");
        wait(0.5);
    }

    /// How long each entry that has begun takes. The server must have the same start and end, to the second.
    Times agreedDurations()
    {
        apiary()->getRemainTime();
        settle();
        Times here, there, durations;
        for (const MapObjectItem& entry : apiary()->queue())
            if (entry.startTime != 0) {
                here.insert(here.end(), {entry.startTime, entry.endTime});
                durations.push_back(entry.endTime - entry.startTime);
            }
        server().use([&](server::World& world) {
            const server::Player me = world.player(EnvMgr::instance()->userId);
            server::PlacedObject copy = me.farm().object(apiary()->clientActionId());
            server::settleQueue(me, copy, world.now());
            for (const server::QueueEntry& entry : copy.queue)
                if (entry.startsAt != 0)
                    there.insert(there.end(), {entry.startsAt, entry.endsAt});
        });
        EXPECT_EQ(here, there);
        return durations;
    }
};

TEST_F(WorkersAtWorkTest, GameAndServerAgreeAfterEveryChangeOfWorkers)
{
    openAllPlaces();
    makeHoney(3);
    ASSERT_TRUE(apiary()->hire(resident(kOlga)));
    ASSERT_TRUE(apiary()->hire(resident(kKofi)));
    ASSERT_TRUE(apiary()->hire(resident(kBram)));
    EXPECT_EQ(agreedDurations(), Times{7200}) << "what runs keeps its end";

    skip(kHoneySeconds + 100); // the second has begun, but no tick has seen that
    ASSERT_TRUE(apiary()->dismiss(resident(kKofi)));
    EXPECT_EQ(workers(), (std::vector{kOlga, kBram}));
    EXPECT_EQ(agreedDurations(), (Times{7200, 4608}));

    skip(apiary()->getRemainTime() - 1);
    makeHoney(1); // the first is gathered; the server looks a moment ahead, and so begins the third
    ASSERT_TRUE(apiary()->dismiss(resident(kOlga)));
    skip(10);
    EXPECT_EQ(agreedDurations(), (Times{4608, 6336}));

    settle();
    skip(2 * 6336); // as if the game were closed: nothing of this is reported
    restart();
    wait(1.5);
    EXPECT_EQ(workers(), std::vector{kBram});
    EXPECT_EQ(agreedDurations(), (Times{4608, 6336, 6336}));
    judge();
}

TEST_F(WorkersAtWorkTest, AWorkerWhoRisesInGradeShortensWhatStillWaits)
{
    changeOnServer([](server::Player me, auto&) { server::residentOf(me, kOlga).gathered = 1000; });
    ASSERT_TRUE(apiary()->hire(resident(kOlga)));
    settle();
    skip(resident(kOlga)->reward.time);
    makeHoney(2);
    wait(3);
    resident(kOlga)->claim();
    wait(3);
    ASSERT_EQ(resident(kOlga)->grade, 4);
    skip(kHoneySeconds);
    EXPECT_EQ(agreedDurations(), (Times{5904, 5760}));
    judge();
}

TEST_F(WorkersAtWorkTest, SavedTimeLowersThePriceOfFinishing)
{
    openAllPlaces();
    for (const int id : {kOlga, kBram, kKofi})
        apiary()->hire(resident(id));
    makeHoney(2);
    EXPECT_EQ(apiary()->getFlashGem(), 6) << "9 gems, less 36 %";
    skip(kHoneySeconds / 4);
    EXPECT_EQ(apiary()->getFlashGem(), 4);
    const int before = gems();
    ASSERT_TRUE(finishForGems(*apiary(), nullptr));
    EXPECT_EQ(gems(), before - 4);
    EXPECT_EQ(agreedDurations().back(), 4608);

    EXPECT_EQ(sent("item_finish"), 0);
    skip(4608);
    wait(2.5);
    EXPECT_EQ(sent("item_finish"), 1) << "by itself, and once";
    judge();
}

TEST_F(WorkersAtWorkTest, OnlyFreeResidentsAreHiredAndEachHasAStandOfHisOwn)
{
    EXPECT_FALSE(apiary()->hire(resident(kMinaAtHome)));
    EXPECT_FALSE(apiary()->dismiss(resident(kOlga)));
    EXPECT_TRUE(apiary()->hire(resident(kOlga)));
    EXPECT_FALSE(apiary()->hire(resident(kBram))) << "there is one place";
    apiary()->addWorker(resident(kOlga));
    EXPECT_EQ(apiary()->timeDecreaseRate(), 18);
    EXPECT_EQ(sent("building_resident_poll"), 1);

    expectFault("index is full.");
    expectFault("all tile is occupied.");
    std::set<std::pair<float, float>> stands;
    for (const Ref<Resident>& stored : ResidentMgr::instance()->stored()) {
        apiary()->addWorker(stored);
        stands.emplace(stored->position().x, stored->position().y);
        const MapLayer* map = apiary()->mapLayer();
        const auto tiles = MapLayer::tileArrayAt(apiary()->tilePos(), apiary()->footprint());
        const Point feet = map->getMap()->toLocal(stored->toWorld({}));
        EXPECT_TRUE(std::ranges::any_of(tiles, [&](const auto& tile) {
            const Point way = map->centerOfTile(yard::point(tile)) - feet;
            return std::abs(way.x) + 2 * std::abs(way.y) <= 32.5f;
        })) << "outside the yard, what is placed there would be drawn over him";
    }
    EXPECT_EQ(stands.size(), 7u);
    EXPECT_TRUE(stands.contains({0, -64}));
    EXPECT_EQ(apiary()->getRandomPos(resident(kOlga)), Point());
    openPopup(); // with every stand taken, there is still room for a finger
}

TEST_F(WorkersAtWorkTest, AWorkerIsHiredExchangedAndReleasedFromThePopup)
{
    openPopup();
    EXPECT_FALSE(shows("tobbin_slot03"));
    tap("tobbin_slot01");
    untilShown("table_layer");
    EXPECT_EQ(shown<WorkerCollectionUI>()->listed(),
              (std::vector{kOlga, 550008, 550017, 550007, 550006, kBram, 550015, 550014, 550012, 550004,
                           kKofi, kMinaAtHome, 550010, 550002}));
    tap("card_nils"); // he lives in the house
    untilShown("ok");
    EXPECT_FALSE(shows("select"));
    play("tap ok\n expect -18%\n tap card_olga\n tap select\n until-not table_layer 2");
    EXPECT_EQ(workers(), std::vector{kOlga});

    openPopup();
    EXPECT_EQ(text("time_tobbin"), "-18%");
    play("press icon1\n wait 0.2");
    EXPECT_TRUE(shows(TimeUtil::toString(5904)));
    play("release\n tap tobbin_slot01\n tap change\n until in_working 2\n tap card_bram\n tap select");
    untilGone("table_layer");
    EXPECT_EQ(workers(), std::vector{kBram});
    EXPECT_EQ(resident(kOlga)->rewardEndTime(), 0);
    EXPECT_FALSE(resident(kOlga)->parent());

    openPopup();
    play("tap tobbin_slot01\n tap release");
    untilGone("rank");
    openPopup();
    EXPECT_TRUE(shows("vacant"));
    EXPECT_EQ(apiary()->timeDecreaseRate(), 0);
    EXPECT_EQ(sent("building_resident_keep"), 2);
    judge();
}

TEST_F(WorkersAtWorkTest, WorkersStayWhileAnythingIsInTheQueue)
{
    apiary()->hire(resident(kOlga));
    makeHoney(1);
    openPopup();
    tap("tobbin_slot01");
    untilShown(STR::get("TOBBIN_SLOT_PRODUCING"));
    skip(kHoneySeconds);
    tap("tobbin_slot01");
    untilShown(STR::get("TOBBIN_SLOT_LOCKED"));
    EXPECT_FALSE(shown<WorkerEditPopupUI>());

    Stage::g_stage->openWorkerInfoUI(resident(kOlga));
    untilShown("ok");
    EXPECT_FALSE(shows("release") || shows("change"));
}

TEST_F(WorkersAtWorkTest, ATapOnAWorkerBringsHisProgressOverHim)
{
    apiary()->hire(resident(kOlga));
    wait(3);
    tap("resident:olga");
    until("his progress", [] { return shown<ProductProgress>(); });
    wait(1);
    EXPECT_NEAR(shown<ProductProgress>()->toWorld({}).x, resident(kOlga)->toWorld({}).x, 2);
}

TEST_F(WorkersAtWorkTest, PlacesAreSoldForGemsButNotWithoutAPrice)
{
    changeOnServer([](server::Player me, auto&) {
        me["currency"]["paid_gem"] = 0;
        me["currency"]["free_gem"] = 34;
    });
    openPopup();
    EXPECT_EQ(text("label_gem_tobbin"), "10");
    tap("place_btn");
    untilShown("tobbin_slot03");
    EXPECT_EQ(text("label_gem_tobbin"), "25");
    wait(0.5);
    tap("place_btn");
    until("the offer of gems", [] { return shown<InsufficientDiaUI>(); });
    EXPECT_EQ(gems(), 24);
    EXPECT_EQ(apiary()->workerSlotCount(), 2);
    play("tap no\n wait 0.5");

    apiary()->object()->residentSlotPrices.back().price = {};
    openPopup();
    EXPECT_FALSE(shows("tobbin_slot03"));
    judge();
}

TEST_F(WorkersAtWorkTest, ANewApiaryOpensWithItsFirstPlace)
{
    changeOnServer([](server::Player me, server::PlacedObject& site) {
        site.isOpen = false;
        site.openedAt = 0;
        site.openableAt = me.world().now();
    });
    apiary()->setWorkerSlotCount(0); // as when it has just been bought
    tap("object:apiary");
    wait(3);
    EXPECT_TRUE(apiary()->isOpen());
    EXPECT_EQ(apiary()->workerSlotCount(), 1);
}

TEST_F(WorkersAtWorkTest, AVisitorSeesTheWorkersAndChangesNothing)
{
    server().use([](server::World& world) {
        const server::Player uncle = world.player(200);
        const server::Id id = uncle.farm().objects().idsWith("object_id", apiary()->objectId()).at(0);
        server::grantResident(uncle, kOlga).building = id;
        server::enqueue(uncle, uncle.farm().object(id), uncle.nextClientId(), item("honey")->id, world.now());
    });
    Comm::instance()->getUserHome(200, false);
    until("the uncle's farm", [] { return !EnvMgr::instance()->isOwnHome() && apiary(); });
    wait(3);
    ASSERT_FALSE(workers().empty());
    EXPECT_FALSE(apiary()->dismiss(apiary()->workers()[0]));
    tap("object:apiary");
    skip(2 * kHoneySeconds);
    wait(2.5);
    EXPECT_FALSE(shows("tobbin_slot01"));
    EXPECT_TRUE(apiary()->queue().at(0).finishReported);
    EXPECT_EQ(sent("item_finish"), 0);
}

} // namespace
