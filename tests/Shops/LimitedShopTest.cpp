// The limited shop on the farm: what it sells, what its missions count and pay, and what becomes of both when
// something happens in between.
#include "Shops/LimitedShop.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Progress/AchieveNotice.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopEventMissionUI.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "Shops/LimitedShopMissionNotice.h"
#include "server/Events.h"
#include "tests/FarmTest.h"
#include "tests/SampleData.h"

namespace {

// Product ids, as buy() takes them. getItem() goes by position instead, and the bread is at 0.
enum Product
{
    kBread = 21,
    kGazebo = 23,
    kBalloon = 24
};

class LimitedShopTest : public FarmTest
{
protected:
    // The phone must know the events and the farm before enterFarm(). The balances follow
    // afterwards, because setState() needs the user's id, and userEventGet() then brings them from
    // the server to the client.
    void enterWith(int medals, int balloons, const std::string& missions = "{}")
    {
        phone.setEvents("LIMITED_SHOP");
        phone.setFirstFarm("grown");
        enterFarm();
        setState(medals, balloons, missions);
        Comm::instance()->userEventGet(shop().eventId);
        settle();
    }
    /// At the server.
    void setState(int medals, int balloons, const std::string& missions)
    {
        // This changes the server's record alone; the client keeps its old numbers until it asks
        // for the event again.
        server().use([&](server::World& world) {
            Json::Value& state = server::eventState(world.player(EnvMgr::instance()->userId),
                                                    server::Calendar(world).running("LIMITED_SHOP").at(0));
            state["EVENT_LIMITED_SHOP_NORMAL"] = medals;
            state["EVENT_LIMITED_SHOP_RARE"] = balloons;
            state["mission"] = parsed(missions);
        });
    }

    // Needs a running shop, since the event is dereferenced as it comes.
    static LimitedShopEvent& shop() { return *EventMgr::instance()->getValidLimitedShopEvent(); }
    static LimitedShopMissionMgr& missions() { return *LimitedShopMissionMgr::instance(); }
    static LimitedShop* openShop()
    {
        // With true the shop itself opens; claimAll() further down passes false to get to the
        // missions and their rewards.
        Stage::g_stage->openLimitedShopUI(true);
        return shown<LimitedShop>();
    }
    static std::vector<std::int64_t> balances() { return {shop().normalBalance, shop().rareBalance}; }
    using Balances = std::vector<std::int64_t>;
};

TEST_F(LimitedShopTest, APurchaseIsPaidAtOnceAndWhatItBringsIsCountedWithTheReplyWhateverIsClosed)
{
    enterWith(100, 5);
    openShop()->buy(kBalloon);
    // The price of 30 is gone before the reply, 100 to 70, while the balloon it buys is not
    // counted yet.
    EXPECT_EQ(balances(), (Balances{70, 5}));
    // The screen that sent the purchase is closed before the reply, which must still raise the
    // balloons from 5 to 6.
    shown<LimitedShop>()->close();
    settle();
    EXPECT_EQ(balances(), (Balances{70, 6}));
    EXPECT_FALSE(shows(STR::get("JEWEL_EXCHANGE_COMPLETE"))) << "nothing is in the mailbox";
    tap("ok");

    openShop()->buy(kBalloon);
    settle();
    EXPECT_EQ(balances(), (Balances{40, 7}));
    tap("ok");
    wait(3);
    EXPECT_EQ(balances(), (Balances{40, 7})) << "its flight is only a picture";

    shown<LimitedShop>()->buy(kBread);
    settle();
    // Bread costs 15 medals, 40 to 25, and leaves the balloons alone.
    EXPECT_EQ(balances(), (Balances{25, 7}));
    tap("ok");
    judge();
    EXPECT_EQ(shop().getItem(0)->boughtCount, 1);
}

TEST_F(LimitedShopTest, WhatThePopupOfferedIsLookedAtOnceMore)
{
    enterWith(100, 8);
    openShop()->buy(kGazebo);
    settle();
    tap("ok");
    // The gazebo has used up the 8 balloons. No purchase after this may reach the server, which
    // the count of its actions proves at the end.
    const std::size_t sent = server().actions().size();
    shown<LimitedShop>()->buy(kGazebo); // there was one
    shown<LimitedShop>()->buy(404);
    // The price is set to 0 for a single try, and the old one is kept to be put back.
    const int price = std::exchange(shop().getItem(0)->priceValue, 0);
    shown<LimitedShop>()->buy(kBread); // nothing is for free
    shop().getItem(0)->priceValue = price;

    Resident* grown = ResidentMgr::instance()->getResidentFromIndex(0);
    grown->grade = grown->info()->maxGrade;
    // A copy is kept because the item itself is turned into a resident who is already at the
    // highest grade, and is restored after the refusal.
    const LimitedShopEventItem bread = *shop().getItem(0);
    shop().getItem(0)->productType = "RESIDENT";
    shop().getItem(0)->productId = grown->residentId();
    shown<LimitedShop>()->buy(kBread);
    EXPECT_TRUE(shows(STR::get("MAIL_RESIDENT_LEVEL_MAX"))) << "he has nothing left to learn";
    tap("ok");
    *shop().getItem(0) = bread;

    // One medal short of the bread's price of 15: nothing is sent and nothing is taken.
    shop().normalBalance = 14;
    shown<LimitedShop>()->buy(kBread);
    settle();
    EXPECT_EQ(server().actions().size(), sent);
    EXPECT_EQ(balances(), (Balances{14, 0}));

    // The event counts as over from here on, so the test calls neither shop() nor balances() any
    // more and holds on to the screen itself.
    shop().endTime = 1;
    Ref<LimitedShop> screen = shown<LimitedShop>();
    screen->buy(kBread);
    EXPECT_TRUE(shows(STR::get("COUPON_EVENT_CLOSE")));
    settle();
    EXPECT_EQ(server().actions().size(), sent);
}

TEST_F(LimitedShopTest, EachDeedCountsForItsOwnMissions)
{
    enterWith(0, 0);
    const DataMgr& data = *DataMgr::instance();
    const auto gather = [&](const char* maker, const char* item) {
        missions().onGatherItem(data.getObject(std::string(maker)), data.getItem(std::string(item)));
    };
    // Each row names a deed and the progress it must leave behind; a mission missing from the map
    // must stay at 0. Wheat from a field counts for none, and an order mass of 35,999 misses
    // mission 12, which 36,000 meets.
    const struct
    {
        std::function<void()> deed;
        std::map<int, int> counted; ///< by mission
    } cases[] = {
        {[&] { gather("field", "wheat"); }, {}},
        {[&] { gather("bakery", "bagel"); }, {{4, 1}}},
        {[&] { missions().onOrderDelivered({data.getItem(std::string("wheat"))->id}); }, {{2, 1}}},
        {[&] {
             // Three items are still one order: it counts once for mission 2 and once for mission
             // 3, which an order of wheat alone does not touch.
             missions().onOrderDelivered({data.getItem(std::string("wheat"))->id,
                                          data.getItem(std::string("bread"))->id,
                                          data.getItem(std::string("butter"))->id});
         },
         {{2, 1}, {3, 1}}},
        {[&] { missions().onOrderMass(35'999); }, {{11, 1}}},
        {[&] { missions().onOrderMass(36'000); }, {{11, 1}, {12, 1}}},
        {[&] { missions().onVisitResidentRewardPoint(5); }, {{9, 5}}},
        {[&] { missions().onLogin(); }, {{1, 1}}},
        {[&] { missions().onGacha(); }, {{10, 1}}},
        {[&] { missions().onHelpTreeCount(); }, {{8, 1}}},
        {[&] { missions().onHelpOrderMassCount(); }, {{13, 1}}},
        {[&] { missions().onResidentReward(); }, {{7, 1}}},
    };
    for (const auto& [deed, counted] : cases) {
        // The missions are shared by all rows, so what the previous deed left has to be wiped
        // first.
        for (LimitedShopEventMission& mission : shop().missions)
            mission.progress = 0;
        deed();
        std::map<int, int> found;
        for (const LimitedShopEventMission& mission : shop().missions)
            if (mission.progress != 0)
                found[mission.missionId] = mission.progress;
        EXPECT_EQ(found, counted) << &deed - &cases[0].deed;
    }
}

TEST_F(LimitedShopTest, ARewardIsClaimedForEachTimeThatTheGoalWasReached)
{
    enterWith(0, 0, R"({"2": 11, "3": 7})"); // 5 orders without end, and 3 with food three times
    EXPECT_TRUE(missions().isMissionComplete());
    EXPECT_EQ(missions().getFirstMissionId(), 1);
    const auto claimAll = [&] {
        Stage::g_stage->openLimitedShopUI(false);
        // Each tap claims one reward, and the loop ends when no mission has reached its goal any
        // more.
        while (missions().isMissionComplete())
            tap("reward_btn");
        return std::vector{missions().getMission(2)->progress, missions().getMission(3)->progress};
    };
    // A claim takes the goal off the progress: 11 falls by 5 twice to 1, and 7 falls by 3 twice to
    // 1. Two rewards of 8 and two of 10 make 36 medals.
    EXPECT_EQ(claimAll(), (std::vector{1, 1}));
    EXPECT_EQ(balances(), (Balances{2 * 8 + 2 * 10, 0}));
    judge();

    // The new state replaces progress and balances, but the two claims for mission 3 still stand.
    // So 8 brings just its third and last reward of 10, and the progress stays at 8 instead of
    // falling to 5. Mission 2 is one short of its goal with 4.
    setState(0, 0, R"({"2": 4, "3": 8})");
    Comm::instance()->userEventGet(shop().eventId);
    settle();
    EXPECT_EQ(claimAll(), (std::vector{4, 8})) << "the last one ends the mission";
    EXPECT_EQ(balances(), (Balances{10, 0}));
    judge();
}

TEST_F(LimitedShopTest, NoticesComeOneAfterTheOtherAndNotForWhatIsClaimedByThen)
{
    enterWith(0, 0, R"({"2": 4})");
    const auto notice = AchieveNotice::createFromUIFile();
    notice->setVisible(true);
    Stage::g_stage->addChild(notice);
    // The order lifts mission 2 from 4 to its goal of 5, and the next two calls complete missions
    // 1 and 10, so three notices wait while the achievement is visible.
    missions().onOrderDelivered({});
    missions().onLogin();
    missions().onGacha();
    wait(0.5);
    EXPECT_FALSE(shown<LimitedShopMissionNotice>()) << "an achievement goes first";
    notice->removeFromParent();
    untilShown(missions().getText(*missions().getMission(2)));
    // Mission 1 is marked as claimed while its notice is still waiting, so the test looks for that
    // of mission 10 next.
    missions().getMission(1)->allClaimed = true;
    untilShown(missions().getText(*missions().getMission(10)));
    EXPECT_TRUE(shows(STR::get("BINGO_MISSION_COMPLETED")));
    untilGone(STR::get("BINGO_MISSION_COMPLETED"));
}

} // namespace
