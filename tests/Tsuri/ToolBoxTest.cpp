// The player looks after his fishing gear.
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "Tsuri/Gear/TsuriToolBoxPopup.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriLevelUpRewardUI.h"
#include "tests/FarmTest.h"

namespace {

// Plays with the tool box as the player does, in a running farm: short scripts sail out, open the
// box and tap, and the results are read from the lists on the screen and from the inventory
// manager. What the player owns is changed before he sails or put straight into the manager before
// the box opens. The tests follow sorting and filters, the choice of a bait and its refusal by the
// server, the marks on new things, the finger of a lesson, and the screen that tells of new
// levels.
constexpr int kBread = 2;
// An id that the master data does not have. It stands for one rod and one accessory, which the box
// must leave out.
constexpr int kUnknown = 99999;

class ToolBoxTest : public FarmTest
{
protected:
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }

    static TsuriInventoryMgr& gear() { return *TsuriInventoryMgr::instance(); }
    // Looked up at each call, since the box is closed and opened again within a test. It must be
    // on the screen, as the pointer is used without a check.
    static TsuriToolBox& box() { return *shown<TsuriToolBox>(); }
    // The entries are instance ids, not kinds of rod; firstRod shows how to get from one to the
    // other.
    static const std::vector<int>& rods() { return shown<TsuriToolBoxRodTableLayer>()->entries(); }
    static int firstRod() { return gear().getRodByInstanceId(rods().front())->rod_id; }

    /// One rod of each kind. The second is worn out, and there are things that nobody knows.
    void fillBox()
    {
        changePlayer([](Json::Value& player) {
            Json::Value& fisher = player["tsuri"];
            // The rods he starts with are cleared so that the ids begin at 1. The baits are kept,
            // and Bread is needed among them.
            fisher["rods"].clear();
            int id = 0;
            // The id grows before it is used. The first rod has id 1 and level 1 + 1 % 4 = 2, the
            // fourth has level 1, and the third is the one equipped.
            const auto addRod = [&](int kind) {
                Json::Value& rod = fisher["rods"].append(Json::objectValue);
                rod["instance_id"] = ++id;
                rod["rod_id"] = kind;
                rod["level"] = 1 + id % 4;
                rod["is_equipped"] = id == 3;
                rod["create_time"] = id;
                rod["spend_durability"] = id == 2 ? 100 : 0;
            };
            for (const int kind : {10001, 10004, 11101, 11201, 11301, 11401, 11501, 11601, 12101, 12201,
                                   12301, 12402, 12502, 12601})
                addRod(kind);
            addRod(kUnknown);
            Json::Value& shrimps = fisher["baits"].append(Json::objectValue);
            shrimps["bait_id"] = 4;
            shrimps["total_count"] = 12;
            for (int kind = 102; kind <= 110; ++kind) {
                Json::Value& accessory = fisher["accessories"].append(Json::objectValue);
                accessory["client_action_id"] = kind;
                accessory["accessory_id"] = kind == 110 ? kUnknown : kind;
                accessory["create_time"] = kind;
            }
        });
    }
};

TEST_F(ToolBoxTest, RodsAreListedAsThePlayerWantsThem)
{
    fillBox();
    play("sail\n settle\n tap tool_box_btn\n wait 1");
    picture("tool-box-rods");
    EXPECT_EQ(rods().size(), 14u) << "the unknown one is left out";
    // The unknown rod has the latest time, 15, but is dropped, so 12601 with 14 comes first.
    EXPECT_EQ(firstRod(), 12601) << "the newest";

    box().setSortType(TSURI_SORT_ATTACK, true);
    EXPECT_EQ(firstRod(), 10001) << "the weakest";
    box().setSpotTypeFilter(TSURI_WATER_RIVER);
    EXPECT_EQ(rods().size(), 8u) << "with those for all waters";
    // The colour is added to the filter for rivers and does not replace it.
    tap("btn_color");
    wait(0.5);
    tap("color3");
    for (const int rod : rods())
        EXPECT_EQ(TsuriMgr::instance()->getRodInfo(gear().getRodByInstanceId(rod)->rod_id)->color_id, 3);

    // Taken before the box is shut, to compare with the list of the box that opens next.
    const std::size_t count = rods().size();
    tap("btn_back");
    play("wait 1\n tap tool_box_btn\n wait 1");
    EXPECT_EQ(rods().size(), count) << "the choice is kept";
}

TEST_F(ToolBoxTest, ABaitGoesOnTheHookWhereItHelps)
{
    fillBox();
    play("sail 11\n settle\n tap tool_box_btn\n wait 1");
    picture("tool-box-at-spot");
    play("tap btn_bait\n wait 0.5");
    picture("tool-box-baits");
    // Both taps must leave the bait as it was: neither Shrimp nor Spoon helps at spot 11 now.
    tap("Shrimp"); // for the sea
    tap("Spoon");  // for the boss, who is not here
    EXPECT_EQ(gear().getSelectedBait()->bait_id, kBread);
    tap("Fly");
    EXPECT_EQ(gear().getSelectedBait()->bait_id, 5);
    // Lets the request for Fly finish first, so that the refusal below meets the one for Bread.
    settle();

    expectFault("processTsuriBaitEquip failed");
    play("refuse tsuri_bait_equip");
    tap("Bread");
    settle();
    // The choice of Bread is taken back after the refusal, and Fly, the last one the server
    // accepted, is on the hook again.
    EXPECT_EQ(gear().getSelectedBait()->bait_id, 5) << "as the server has it";
    tap("OK"); // he is told
    play("tap btn_acc\n wait 0.5");
    picture("tool-box-accessories");
    play("tap btn_back\n wait 1");
    judge();
}

TEST_F(ToolBoxTest, WhatIsNewIsShownUntilTheBoxIsShutByHand)
{
    play("sail\n settle");
    gear().addRod({.level = 1, .instance_id = 70, .rod_id = 11601});
    // Added after the rod, so the bait is the newest thing and the box opens at the baits.
    gear().addBait(9, 2, false);
    play("tap tool_box_btn\n wait 1");
    EXPECT_TRUE(shows("Glowing lure")) << "it opens where the newest thing is";
    picture("tool-box-new");
    // Closing from code keeps the marks. Only the back button, tapped below, counts as having seen
    // the new things, and it clears the marks of bait and rod alike.
    box().close();
    EXPECT_TRUE(gear().getBaitByInstanceId(9)->is_new);
    play("wait 1\n tap tool_box_btn\n wait 1\n tap btn_back");
    EXPECT_FALSE(gear().getBaitByInstanceId(9)->is_new);
    EXPECT_FALSE(gear().getRodByInstanceId(70)->is_new);
}

TEST_F(ToolBoxTest, TheFingerOfALessonStaysWithItsRodAndTheOthersStayOpen)
{
    play("sail\n settle\n tap tool_box_btn\n wait 1");
    // These two names hide the fixture's functions box() and rods() for the rest of the test.
    TsuriToolBox* box = StageTsuri::g_stageTsuri->getToolbox();
    const auto* rods = shown<TsuriToolBoxRodTableLayer>();
    box->setSortType(TSURI_SORT_ATTACK, true);
    const int first = rods->entries().front();
    // The lesson names a kind of rod, while the list holds instances, hence the way through the
    // inventory.
    box->indicateRod(gear().getRodByInstanceId(first)->rod_id);
    EXPECT_EQ(rods->pointedAt(), 0);
    box->setSortType(TSURI_SORT_ATTACK, false);
    // Turning the order round moves the weakest rod away from the front, and the finger's index
    // must move with it.
    const int index = rods->pointedAt();
    // An ASSERT, because a negative index would become a huge one in the cast below, and the tap
    // needs a card before this one.
    ASSERT_GT(index, 0);
    EXPECT_EQ(rods->entries()[static_cast<std::size_t>(index)], first);
    wait(1);
    picture("tool-box-lesson");
    host::playing::tap(rods->card(index - 1)->toWorld({40, 40}));
    wait(1);
    EXPECT_TRUE(shown<TsuriToolBoxPopup>());
}

TEST_F(ToolBoxTest, EachOfSeveralLevelsTellsWhatItBrings)
{
    play("sail\n settle");
    gear().setLevel(5);
    // He was at level 3 and is now at 5, so there are two pages, for 4 and for 5. The first OK
    // turns the page; only the second closes the screen and calls the selector, once.
    const auto screen = TsuriLevelUpRewardUI::createFromUIFile(3);
    int closings = 0;
    screen->setSelector([&closings] { ++closings; });
    Scene::running()->addChild(screen);
    screen->open();
    wait(1);
    EXPECT_EQ(text("level"), "LEVEL 4");
    tap("btn_ok");
    wait(1);
    picture("fishing-level");
    EXPECT_EQ(text("level"), "LEVEL 5");
    EXPECT_TRUE(shows("+70"));
    EXPECT_EQ(closings, 0);
    tap("btn_ok");
    EXPECT_EQ(closings, 1);
    EXPECT_FALSE(shows("btn_ok"));
}

} // namespace
