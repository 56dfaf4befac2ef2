/*
 * Plays sequences from a UI file on a small tree and looks at the nodes after a counted number of
 * frames, 30 to the second. play() wraps the sequences of a test into a file, puts the root into
 * the scene and returns its player. Keys at time 0 take effect inside run(), later ones as
 * frames() lets time pass. Marker and Caller stand in for plain nodes where a test has to see the
 * calls a node gets and not just its final state.
 */
#include "engine/Player.h"

#include "engine/Picture.h"
#include "tests/engine/UIFileFixture.h"

namespace {

/// Ignores being hidden, as a marker may that only waits to be shown.
class Marker : public Node
{
public:
    // The call is not passed on to Node, so the list tells of each call in its order, even one
    // that asks for the state the node already has.
    void setVisible(bool visible) override { calls.push_back(visible); }
    std::vector<bool> calls;
};

class Caller : public Node
{
public:
    Caller()
    {
        for (const char* name : {"first", "second", "third", "loop"})
            on(name, [this, name](Node* sender) {
                EXPECT_EQ(sender, this);
                calls.push_back(name);
            });
    }
    std::vector<std::string> calls;
};

class PlayerTest : public UIFileFixture
{
protected:
    /// A root in the scene with a child "a" at (100, 50), a child "b", and these sequences.
    Player* play(const std::string& sequences, const ClassTable& classes = {}, const char* rootClass = "")
    {
        root = read(R"({"class": ")" + std::string(rootClass) + R"(", "size": [200, 100], "children": [
            {"name": "a", "size": 20, "position": [100, 50], "class": "Marker"}, {"name": "b", "scale": 2}],
            "sequences": {)" +
                        sequences + "}}",
                    ClassTable(classes).allowUnknown());
        a = root->children()[0];
        b = root->children()[1];
        scene->addChild(root);
        return Player::of(root);
    }

    Ref<Node> root;
    Node* a = nullptr;
    Node* b = nullptr;
};

TEST_F(PlayerTest, KeysMoveNodesFromTheirLaidOutState)
{
    Player* player = play(R"(
        "go": {"a.offset": [[0, 0], [1, [30, -10]]], "b.zoom": [[1, 1.5]], "a.rotation": [[0.5, 90], [1, 0, "hold"]],
               "a.opacity": [[0, 0], [1, 100, "in"]], "b.position": [[0, "center"], [1, ["right", 0]]]})");
    ASSERT_TRUE(player->run("go"));
    EXPECT_EQ(a->opacity(), 0) << "the first keys hold at once";
    EXPECT_EQ(b->position(), (Point{100, 50}));

    // At 0.5 s the offset is half done: 100 + 15 and 50 - 5. The zoom has no key at 0, starts from
    // 1 and has come to 1.25, times the file's scale of 2. "in" gives 100 * 0.5 * 0.5 = 25.
    // "right" is the root's width of 200, so x is halfway there from 100.
    frames(15);
    EXPECT_NEAR(a->position().x, 115, 0.01f);
    EXPECT_NEAR(a->position().y, 45, 0.01f);
    EXPECT_NEAR(b->scale(), 2.5f, 0.01f);
    EXPECT_NEAR(b->position().x, 150, 0.01f);
    EXPECT_EQ(a->rotation(), 90);
    EXPECT_EQ(a->opacity(), 25);
    // "hold" keeps the 90 until the key at 1 s itself: frame 29 still shows it, frame 30 shows 0.
    frames(14);
    EXPECT_EQ(a->rotation(), 90);
    EXPECT_EQ(player->running(), "go");
    frames(1);
    EXPECT_EQ(a->position(), (Point{130, 40}));
    EXPECT_EQ(b->scale(), 3);
    EXPECT_EQ(a->rotation(), 0);
    EXPECT_EQ(player->running(), "");
}

TEST_F(PlayerTest, AReplacedSequenceReportsNoEnd)
{
    Player* player = play(R"("a": {"length": 0.1}, "b": {"length": 0.2})");
    std::vector<std::string> ends;
    player->onEnd([&] { ends.push_back("end" + player->running()); });
    player->run("a");
    player->run("b");
    frames(2);
    EXPECT_FALSE(player->run("oepn"));
    EXPECT_EQ(player->running(), "b") << "an unknown name changes nothing";
    // After these five frames "a" would have ended, as it lasts three, but "b" with its six has
    // not.
    frames(3);
    EXPECT_TRUE(ends.empty());
    frames(10);
    EXPECT_EQ(ends, std::vector<std::string>{"end"}) << "nothing runs inside the call";
}

TEST_F(PlayerTest, ACallbackServesOneEnd)
{
    Player* player = play(R"("turn": {"length": 0.1, "next": "turn"})");
    int once = 0, again = 0, every = 0;
    player->run("turn");
    player->onEnd([&] { ++once; });
    frames(9);
    EXPECT_EQ(once, 1);

    // It sets itself again from within its own call. That must survive the return of the call, or
    // the count would stop at 1.
    std::function<void()> repeat = [&] {
        ++again;
        player->onEnd(repeat);
    };
    player->onEnd(repeat);
    frames(9);
    EXPECT_EQ(again, 3);

    // This also takes the place of the repeat that is still waiting, which therefore stays at 3.
    player->onEveryEnd([&] { ++every; });
    frames(9);
    EXPECT_EQ(every, 3);
    EXPECT_EQ(again, 3);
}

TEST_F(PlayerTest, LoopsKeepTheirBeat)
{
    // A turn lasts 7.5 frames, so every other end falls between two frames and the time left over
    // must count for the next turn. If each turn began on a whole frame it would take 8, and 295
    // frames would hold just 36 turns.
    Player* player = play(R"("turn": {"next": "turn", "a.rotation": [[0, 0], [0.25, 360]]})");
    int turns = 0;
    player->run("turn");
    player->onEveryEnd([&] { ++turns; });
    frames(10 * 30 - 5);
    EXPECT_EQ(turns, 39);
    EXPECT_NEAR(a->rotation(), 360 / 0.25 * (1.0 / 12), 0.1) << "9 5/6 s are 39 1/3 turns";
}

TEST_F(PlayerTest, TheEndMayReleaseThePlayer)
{
    Player* player = play(R"("out": {"length": 0.1, "next": "out"})");
    player->run("out");
    player->removeAtEnd(a);
    // Scene, attachment and fixture let go of the tree while the player is still busy with this
    // end, with a removal and a next sequence pending. Afterwards the bare pointers player, a and
    // b must not be used.
    player->onEnd([this] {
        EXPECT_EQ(a->parent(), root) << "the call comes before the removal";
        scene->removeAllChildren();
        root->setAttachment(nullptr);
        root = nullptr;
    });
    frames(10);
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(PlayerTest, AStateReplacesTheLastOneWhole)
{
    Player* player =
        play(R"("sold": {"a.visible": false, "b.scale": [[0, 3], [1, 3]]}, "open": {"b.opacity": 99},
                             "*": {"b.opacity": 50, "length": 1})");
    player->run("sold");
    EXPECT_FALSE(a->isVisible());
    EXPECT_EQ(b->scale(), 3);
    EXPECT_EQ(b->opacity(), 50) << "all have this in common";
    b->setScale(5);
    a->setPosition(1, 1);
    frames(3);
    EXPECT_EQ(b->scale(), 5) << "what the program sets holds until the next key";
    // "open" has no key for a.visible or b.scale, yet both return to the file's values, true and
    // 2, because "sold" changes them. Its own opacity of 99 wins over the 50 of "*".
    player->run("open");
    EXPECT_TRUE(a->isVisible());
    EXPECT_EQ(b->opacity(), 99);
    EXPECT_EQ(b->scale(), 2);
    EXPECT_EQ(a->position(), (Point{1, 1})) << "no sequence moves it";
}

TEST_F(PlayerTest, EachVisibilityKeyCallsTheNode)
{
    Player* player = play(R"("end": {"a.visible": [[0, false], [0.501, true], [0.51, false], [1, true]]})",
                          ClassTable().add<Marker>("Marker"));
    auto& marker = dynamic_cast<Marker&>(*a);
    player->run("end");
    EXPECT_EQ(marker.calls, std::vector<bool>{false});
    // Frame 15 is at 0.5 s and frame 16 at 0.533 s, so the keys at 0.501 and 0.51 fall into the
    // same step.
    frames(16);
    EXPECT_EQ(marker.calls, (std::vector<bool>{false, true, false})) << "also those within one frame";
    frames(20);
    EXPECT_EQ(marker.calls.size(), 4u);
}

TEST_F(PlayerTest, AChainHoldsForOnePlayer)
{
    Ref<Player> first =
        play(R"("come": {"length": 0.1, "next": "wait"}, "wait": {"length": 9}, "leave": {"length": 9})");
    const Ref<Node> other = UIFile::read("test", ClassTable().allowUnknown());
    scene->addChild(other);
    first->chain("come", "leave");
    first->run("come");
    Player::of(other)->run("come");
    frames(4);
    EXPECT_EQ(first->running(), "leave");
    EXPECT_EQ(Player::of(other)->running(), "wait");
}

TEST_F(PlayerTest, NodesAreMovedWhereverTheyStandNow)
{
    Player* player = play(R"("go": {"a.position": [[2, ["right", 50]]]})");
    auto batch = inScene<PictureBatch>();
    player->run("go");
    a->moveInto(batch);
    // The batch is the parent by now, but "right" is still measured on the root: 200 less the
    // node's own width of 20.
    frames(60);
    EXPECT_EQ(a->position(), (Point{180, 50})) << "still from the parent of the file";
}

TEST_F(PlayerTest, SequencesWaitOutsideTheScene)
{
    Player* player = play(R"("go": {"a.offset": [[1, [30, 0]]]})");
    player->run("go");
    frames(15);
    // The reference in root keeps the tree alive meanwhile. Sixty frames are more than the half
    // second still to go, so an unchanged 115 proves that time stood still.
    scene->removeChild(root);
    frames(60);
    EXPECT_NEAR(a->position().x, 115, 0.01f);
    scene->addChild(root);
    root->setVisible(false);
    frames(15);
    EXPECT_EQ(a->position().x, 130) << "hidden nodes go on";
}

TEST_F(PlayerTest, CallsComeInTimeAndFirstOnesWithTheNextStep)
{
    Player* player = play(R"("go": {"calls": [[0.2, "third"], [0, "first"], [0.1, "second"]], "next": "loop"},
                             "loop": {"length": 0, "calls": [[0, "loop"]]})",
                          ClassTable().add<Caller>("Caller"), "Caller");
    auto& caller = dynamic_cast<Caller&>(*root);
    // The calls are listed out of order and come by time. Even the one at 0 waits for the first
    // frame. Frame 6 reaches 0.2 s, the end of "go", and "loop" makes its call and ends in frame
    // 7.
    player->run("go");
    EXPECT_TRUE(caller.calls.empty());
    frames(1);
    EXPECT_EQ(caller.calls, std::vector<std::string>{"first"});
    frames(5);
    EXPECT_EQ(caller.calls, (std::vector<std::string>{"first", "second", "third"}));
    frames(1);
    EXPECT_EQ(caller.calls.size(), 4u) << "a sequence without length ends in the frame after its start";
    EXPECT_EQ(player->running(), "");
}

TEST_F(PlayerTest, AutoPlayStartsWithTheRead)
{
    Player* player =
        play(R"("idle": {"autoPlay": true, "a.visible": false, "length": 0.1}, "x": {"length": 3})");
    int ends = 0;
    player->onEnd([&] { ++ends; });
    EXPECT_FALSE(a->isVisible());
    frames(4);
    EXPECT_EQ(ends, 1);
    player->run("x", 2);
    player->runAutoPlay();
    EXPECT_EQ(player->running(), "idle");
    // 3 s at speed 2 take 1.5 s, which are 45 frames.
    player->run("x", 2);
    frames(44);
    EXPECT_EQ(player->running(), "x");
    frames(1);
    EXPECT_EQ(player->running(), "") << "at double speed";
}

TEST_F(PlayerTest, RootKeysFollowANewRootAndActionsGoOn)
{
    Player* player = play(R"("jump": {"self.zoom": [[0, 2], [0.5, 1]]})");
    root->run(moveTo(1, {30, 0}));
    player->run("jump");
    player->setRoot(b);
    player->run("jump");
    // "self" now means b: its scale of 2 from the file times the zoom of 2.
    EXPECT_EQ(b->scale(), 4);
    frames(16);
    EXPECT_EQ(root->scale(), 2) << "left as it was";
    EXPECT_TRUE(root->hasActions());
    player->setRoot(root);
    player->runAlone("absent");
    EXPECT_TRUE(root->hasActions());
    player->runAlone("jump");
    EXPECT_FALSE(root->hasActions());
}

} // namespace
