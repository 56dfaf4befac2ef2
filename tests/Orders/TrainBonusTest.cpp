// The gift by the station: locked until a full train has left, then opened once.
#include "Base/EnvMgr.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/MassOrderBonusHelpUI.h"
#include "server/Events.h"
#include "tests/FarmTest.h"

#include <algorithm>

namespace {

// The same id stands as a plain number in the scripted reward list further down, so both must
// change together.
constexpr int kNail = 100131;
constexpr const char* kBox = "object:mass_order_bonus_box";

class TrainBonusTest : public FarmTest
{
protected:
    // The flag is set in the server's state of the running event, and the restart is what brings
    // it to the client. The event has to be switched on before the farm is entered, because at(0)
    // needs a running one.
    void enter(bool isEarned)
    {
        phone.setFirstFarm("grown");
        phone.setEvents("ORDER_MASS_BONUS");
        enterFarm();
        if (isEarned) {
            server().use([](server::World& world) {
                eventState(world.player(EnvMgr::instance()->userId),
                           server::Calendar(world).running("ORDER_MASS_BONUS").at(0))["rewardable"] = 1;
            });
            restart();
        }
        look();
    }
    void look() { play("look object:mass_order_bonus_box\n wait 0.5"); }
    // The comma makes settle() run before the count, so a request just caused by a tap is not
    // missed.
    long asked() { return settle(), std::ranges::count(server().actions(), "order_mass_random_bonus_get"); }
    // The text is pasted unescaped into the JSON, so it must be a whole array with its brackets.
    void answerNext(const std::string& rewards)
    {
        server().spoilNext({.text = R"({"error_code": 0, "result": [{"name": "order_mass_random_bonus_get",
                                "data": {"result_list": [{"result": true, "reward_list": )" +
                                    rewards + "}]}}]}",
                            .action = "order_mass_random_bonus_get"});
    }
    static int money(CURRENCY_TYPE kind) { return InventoryMgr::instance()->getCurrency(kind); }
    static bool isEarned() { return EventMgr::instance()->getValidMassOrderBonusEvent()->rewardable; }
};

TEST_F(TrainBonusTest, ALockedBoxTellsWhatItCanHold)
{
    enter(false);
    picture("train-bonus-locked");
    tap(kBox);
    wait(0.5);
    picture("train-bonus-help");
    play("tap list_btn\n wait 0.8");
    picture("train-bonus-list");
    EXPECT_TRUE(shows("Dynamite x2"));
    play("tap close_list\n wait 0.5\n tap ok_btn\n wait 0.5");
    // A locked box answers a second touch with the help again, and no touch on it may reach the
    // server.
    tap(kBox);
    EXPECT_TRUE(shown<MassOrderBonusHelpUI>());
    EXPECT_EQ(asked(), 0);
}

TEST_F(TrainBonusTest, AnEarnedOneOpensOnceAndIsBookedOnce)
{
    enter(true);
    picture("train-bonus-earned");
    tap(kBox);
    // This touch falls while the first is being answered. It must neither bring up the help nor
    // send a second request, which the count of 1 below confirms.
    tap(kBox);
    EXPECT_FALSE(shown<MassOrderBonusHelpUI>()) << "it is being opened";
    play("until tap_hint 10\n wait 0.3");
    picture("train-bonus-prize");
    // The gift counts as used while its prize is still on the screen, before the player taps it
    // away.
    EXPECT_FALSE(isEarned());
    play("tap tap_hint\n wait 2");
    EXPECT_EQ(asked(), 1);
    tap(kBox);
    EXPECT_TRUE(shown<MassOrderBonusHelpUI>());
    play("tap ok_btn\n wait 0.5");
    judge();
}

TEST_F(TrainBonusTest, EachOfSeveralIsShownAndAfterAnEmptyOneTheBoxCanBeTouched)
{
    enter(true);
    const int gems = money(CURRENCY_GEM), coins = money(CURRENCY_COIN);
    const int nails = InventoryMgr::instance()->getCount(kNail);
    // Four kinds of reward come in one answer, but only two change the stock at once: 2 nails and
    // 70 coins. The 5 of CURRENCY_MAIL are shown as "+5" and leave the gems as they were.
    answerNext(R"([{"type": "ITEM", "id": 100131, "value": 2}, {"type": "CURRENCY", "id": 2, "value": 70},
                   {"type": "CURRENCY_MAIL", "id": 1, "value": 5}, {"type": "RESIDENT", "id": 550002, "value": 1}])");
    tap(kBox);
    // The prizes appear one after the other in the order of the list, and each needs its own tap
    // before the next one comes.
    for (const char* count : {"+2", "+70", "+5", "+1"}) {
        play("until tap_hint 10");
        EXPECT_EQ(text("count"), count);
        play("tap tap_hint\n wait 0.2");
    }
    EXPECT_FALSE(shows("tap_hint"));
    EXPECT_EQ(InventoryMgr::instance()->getCount(kNail), nails + 2);
    EXPECT_EQ(money(CURRENCY_COIN), coins + 70);
    EXPECT_EQ(money(CURRENCY_GEM), gems) << "they lie in the mailbox";

    // Here the flag is raised only in the client, so the box has to be refreshed by hand to follow
    // it.
    EventMgr::instance()->getValidMassOrderBonusEvent()->rewardable = true;
    Stage::g_stage->refreshMassOrderBonus();
    answerNext(R"([{"type": "ETC", "id": 0, "value": 0}])");
    tap(kBox);
    settle();
    // The first tap used up the gift without anything to show. This one proves that the box is not
    // left waiting for a prize to be tapped away: it shows the help as a locked box does.
    tap(kBox);
    EXPECT_TRUE(shown<MassOrderBonusHelpUI>());
}

} // namespace
