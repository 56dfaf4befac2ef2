/*
 * Plays the life of an apple tree on the player's own farm and on those of neighbours: bearing,
 * withering, calling for help and being cut. The tests write the tree straight into the server's
 * data with plant, which then restarts the game or visits the owner so that the game loads it.
 * From there short scripts tap and drag, and the outcome is read from tree() in the game and
 * onServer() on the server. Races between helpers are staged by refusing an action or by changing
 * the server's data after the game has loaded the farm.
 */
#include "tests/FarmTest.h"
#include "tests/FindNodes.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Growing/FruitTree.h"
#include "Growing/TreeHelpUI.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Progress/AchieveMgr.h"
#include "Social/VisitButton.h"
#include "server/Actions.h"
#include "server/Train.h"

#include <map>
#include <ranges>

namespace {

constexpr int kAppleTree = 500021;
constexpr int kApple = 100090;
constexpr int kAppleSeconds = 7200;
// The id is fixed so that the tree can be found on whichever farm is loaded. The two ids after it
// are used for its neighbours in one test.
constexpr server::Id kTree = 900;
constexpr server::Id kMina = 201, kKofi = 202, kLotte = 203;

class FruitTreeTest : public FarmTest
{
protected:
    void SetUp() override
    {
        enterFarm();
        // Has to be set before plant and onServer are used, since both take it when the owner is
        // 0.
        m_me = EnvMgr::instance()->userId;
        server().use([this](server::World& world) { world.player(m_me)["status"]["level"] = 30; });
    }

    /// The only apple tree of that farm; 0 is the player's. The game is on that farm afterwards.
    void plant(server::PlacedObject tree, server::Id owner = 0)
    {
        server().use([&](server::World& world) {
            const server::Farm farm = world.player(owner != 0 ? owner : m_me).farm();
            // The scripts address the tree by its kind, object:apple_tree, so no other tree of
            // that kind may be left on the farm.
            for (const server::Id other : farm.objects().idsWith("object_id", kAppleTree))
                farm.objects().erase(other);
            // These fields are overwritten whatever the caller passed. Tests therefore give only
            // what matters to them, such as the age and the helper.
            tree.id = kTree, tree.kind = kAppleTree, tree.placedAt = 1, tree.x = 31, tree.y = 56;
            farm.objects().put(kTree, tree);
        });
        owner == 0 ? restart() : visit(owner);
        play("look object:apple_tree");
    }

    void visit(server::Id owner)
    {
        Comm::instance()->getUserHome(owner, false);
        until("the farm is there",
              [=] { return EnvMgr::instance()->homeUserId == owner && !Stage::g_stage->isLoading(); });
        wait(2);
    }

    // Looked up on each call, because a restart or a visit builds the map anew. The tree must be
    // there; where it may have gone, the tests ask getMapObject themselves.
    static FruitTree& tree()
    {
        return dynamic_cast<FruitTree&>(*Stage::g_stage->mapLayer()->getMapObject(kTree));
    }
    // A copy as of this moment: changing it does not change the server, and later changes there
    // need another call.
    server::PlacedObject onServer(server::Id owner = 0)
    {
        return server().use([&](server::World& world) {
            return world.player(owner != 0 ? owner : m_me).farm().object(kTree);
        });
    }
    void letPass(int seconds) { play("clock +" + std::to_string(seconds) + "\n wait 0.6"); }
    void dragOnto(const std::string& icon)
    {
        play("tap object:apple_tree\n wait 0.8\n drag " + icon + " object:apple_tree 0.3\n wait 0.3");
    }

    server::Id m_me = 0;
};

TEST_F(FruitTreeTest, ItBearsThreeTimesAndThenTheServerLetsItBearNoMore)
{
    plant({}); // as if its first fruit had never been reported
    for (int harvest = 1; harvest <= 3; ++harvest) {
        EXPECT_EQ(tree().state(), FruitTree::GROWN);
        // Three quarters of 7200 seconds are 5400, when the tree blooms. The remaining 1800 make
        // the fruit ripe.
        letPass(kAppleSeconds * 3 / 4);
        EXPECT_EQ(tree().state(), FruitTree::IN_BLOOM);
        letPass(kAppleSeconds / 4);
        ASSERT_EQ(tree().state(), FruitTree::RIPE);
        dragOnto("harvest_icon");
        EXPECT_EQ(tree().age(), harvest);
        // Gives the tree time to start on its next fruit, since the following round expects it to
        // be GROWN at once.
        wait(2);
    }
    EXPECT_EQ(tree().state(), FruitTree::WITHERED);
    judge();

    // Sent past the tree's own state, so that it is the server that has to turn down a fourth
    // fruit. The empty queue shows that it did.
    tree().sendItemMake(DataMgr::instance()->getItem(kApple), false);
    settle();
    EXPECT_TRUE(onServer().queue.empty());
}

TEST_F(FruitTreeTest, HelpIsAcceptedOnceAlsoByPickingTheTreeUp)
{
    // The name is far too wide for its label and ends in a format specifier, so it has to be
    // shortened and must be shown as plain text.
    plant({.age = 3, .asksForHelp = true, .helper = kMina, .helperName = std::string(200, 'W') + "%s"});
    EXPECT_LE(node("name")->size().width, 100);
    tree().setMovable();
    // The help is accepted from the popup while the tree is picked up, and putting the tree down
    // follows. The age must rise from 3 to 4 and not to 5.
    shown<TreeHelpUI>()->replyHelp();
    tree().confirmMovable();
    wait(2);
    EXPECT_FALSE(Stage::g_stage->firstChild<TreeHelpUI>()) << "it has left the scene";
    EXPECT_EQ(tree().state(), FruitTree::GROWN);
    EXPECT_EQ(tree().age(), 4);
    judge();
}

TEST_F(FruitTreeTest, OfHelpersSideBySideEachIsNamedWhoHasRoom)
{
    plant({.age = 3, .asksForHelp = true, .helper = kMina, .helperName = "Wilhelmina"});
    server().use([this](server::World& world) {
        const server::Farm farm = world.player(m_me).farm();
        for (const int place : {1, 2}) {
            server::PlacedObject next = farm.object(kTree);
            // Two copies stand at (33, 54) and (35, 52) beside the tree at (31, 56), close enough
            // for their popups to compete for room.
            next.id += place, next.x += 2 * place, next.y -= 2 * place;
            farm.objects().put(next.id, next);
        }
    });
    restart();
    play("look object:apple_tree\n pinch 0.5\n wait 1");
    picture("tree-helpers");
    // Keyed by the horizontal position, so the map sorts the popups whatever their order among the
    // children of the stage.
    std::map<float, bool> isNamed; // from left to right
    for (const Ref<Node>& child : Stage::g_stage->children())
        if (auto* popup = dynamic_cast<TreeHelpUI*>(child.get()))
            isNamed[popup->position().x] = isShown(popup, "name");
    const auto names = isNamed | std::views::values;
    // The outer two show their names, and the one between them has no room for his.
    EXPECT_EQ(std::vector<bool>(names.begin(), names.end()), (std::vector{true, false, true}));
}

TEST_F(FruitTreeTest, ThanksWithoutTheirFruitAreMadeGoodAtTheNextLogin)
{
    // The thanks are recorded but the tree has neither aged nor started a fruit. The restart
    // inside plant is the login that has to complete both.
    plant({.age = 3, .asksForHelp = true, .helper = kMina, .hasThanked = true});
    settle();
    EXPECT_EQ(onServer().age, 4);
    EXPECT_EQ(onServer().queue.size(), 1);
}

TEST_F(FruitTreeTest, ACallingTreeIsCutOnlyUnderItsLock)
{
    server().use([this](server::World& world) { world.player(m_me).stores().set(100119, 1); });
    plant({.age = 3, .asksForHelp = true});
    // The first attempt fails at the lock, so the tree must still stand after the message is
    // closed. The second attempt is granted and removes it.
    server().refuseNext("object_tree_lock");
    dragOnto("icon");
    tap("ok");
    EXPECT_EQ(tree().state(), FruitTree::WITHERED);
    server().takeRefusals();

    wait(0.5);
    dragOnto("icon");
    until("it has gone", [] { return !Stage::g_stage->mapLayer()->getMapObject(kTree); });
    judge();
}

TEST_F(FruitTreeTest, AVisitorHealsOnlyUnderTheLockAndSeesWhoWasQuicker)
{
    plant({.age = 3, .asksForHelp = true}, kMina);
    server().refuseNext("object_tree_lock");
    play("tap object:apple_tree");
    tap("ok");
    // Without the lock nothing is healed, and the tree has to go on calling so that the next tap
    // can try again.
    EXPECT_TRUE(tree().isWaitingForHelp());

    play("wait 0.5\n tap object:apple_tree\n wait 2\n settle");
    EXPECT_EQ(tree().state(), FruitTree::GROWN);
    EXPECT_FALSE(shown<TreeHelpUI>());
    EXPECT_EQ(onServer(kMina).helper, m_me);

    // Help that comes too late does not count.
    AchieveInfo& helps = *AchieveMgr::instance()->getAchieveInfoByIndex(0);
    // The achievement is turned into one that counts helped trees, whatever it was before, so that
    // the calls below concern it.
    helps.type = "HELP_TREE_COUNT";
    const int onTheServer = helps.value;
    // This tree has already been helped. Whatever onHelpTree adds in the game has to be gone again
    // once the server has answered.
    Comm::instance()->objectTreeHelp(kTree);
    AchieveMgr::instance()->onHelpTree();
    settle();
    EXPECT_EQ(helps.value, onTheServer);

    plant({.age = 3, .asksForHelp = true, .helper = kMina}, kKofi);
    EXPECT_EQ(tree().state(), FruitTree::GROWN);
    EXPECT_FALSE(shows("letter"));
    EXPECT_FALSE(shows("help_sign"));
    tap("tree_helper");
    ASSERT_TRUE(shown<VisitButton>());
    EXPECT_EQ(shown<VisitButton>()->userId, kMina);

    plant({.age = 3, .asksForHelp = true}, kLotte);
    EXPECT_TRUE(shows("help_sign"));
    // Changed after the farm was loaded, so the game still shows the sign and lets the player tap.
    // It learns only from the server's answer that another was quicker.
    server().use([](server::World& world) { world.player(kLotte).farm().object(kTree).helper = kMina; });
    play("tap object:apple_tree");
    tap("ok");
    settle();
    EXPECT_EQ(tree().state(), FruitTree::GROWN);
}

TEST_F(FruitTreeTest, ASampleNeighboursTreeBearsAfterHisThanksAndLaterNeedsHelpAgain)
{
    plant({.age = 3, .asksForHelp = true}, kMina);
    play("tap object:apple_tree\n wait 2\n settle\n clock +60");
    visit(kMina);
    EXPECT_EQ(std::pair(tree().state(), tree().age()), std::pair(FruitTree::GROWN, 4));
    // Six hours are 21600 seconds, three times the 7200 of one fruit, after which the neighbour's
    // tree is withered and calls again.
    letPass(6 * 3600);
    visit(kMina);
    EXPECT_EQ(tree().state(), FruitTree::WITHERED);
    EXPECT_TRUE(tree().isWaitingForHelp());
}

TEST_F(FruitTreeTest, WhatBecameOfACallingTreeIsSeenOnComingBack)
{
    // The change is made behind the running game, which then goes away and comes back. No restart
    // or visit is made, so coming back alone must bring the news.
    const auto meanwhile = [this](server::Id owner, const auto& change) {
        server().use([&](server::World& world) { change(world.player(owner).farm()); });
        play("away 5\n settle\n wait 0.5");
    };
    plant({.age = 3, .asksForHelp = true});
    meanwhile(m_me, [](server::Farm farm) { farm.object(kTree).helper = kMina; });
    EXPECT_TRUE(shows("tree_helper"));

    server().use([](server::World& world) { // no train calls
        world.player(kLotte)["status"]["level"] = 9;
        world.player(kLotte).state<server::Train>() = {};
    });
    plant({.age = 3, .asksForHelp = true}, kLotte);
    EXPECT_TRUE(shows("other_help_requested"));
    meanwhile(kLotte, [](server::Farm farm) { farm.objects().erase(kTree); });
    until("it has gone", [] { return !Stage::g_stage->mapLayer()->getMapObject(kTree); });
    EXPECT_FALSE(shows("other_help_requested"));
    // The game only takes the tree off its own map. Sending a deletion of its own would be wrong,
    // as the owner's farm no longer has it.
    EXPECT_EQ(std::ranges::count(server().actions(), "object_delete"), 0);
}

} // namespace
