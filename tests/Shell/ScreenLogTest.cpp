/*
 * Checks the log drawn over a scene: where its lines stand, how many stay and for how long, which
 * ones it takes, and logging from several threads. The tests log first and run a frame or more
 * before they compare label texts.
 */
#include "Base/ScreenLog.h"

#include "tests/EngineTest.h"

#include <thread>

namespace {

class ScreenLogTest : public EngineTest
{
protected:
    // A log without a scene refuses lines, so the tests start with an attached one.
    ScreenLogTest() { log->attachToScene(scene); }

    std::vector<std::string> lines() const
    {
        std::vector<std::string> texts;
        for (const Ref<Node>& child : log->children())
            texts.push_back(dynamic_cast<Label&>(*child).text());
        return texts;
    }

    Ref<ScreenLog> log = make<ScreenLog>();
};

} // namespace

TEST_F(ScreenLogTest, NewLinesPushTheOthersUp)
{
    const screenLogMessage* first = log->log(kLogTrace, "%s %d", "first", 1);
    const screenLogMessage* second = log->log(kLogError, "two\nlines");
    const screenLogMessage* third = log->log(kLogTrace, "%s", "");
    frames(1);
    EXPECT_EQ(lines(), (std::vector<std::string>{"first 1", "two\nlines", "_"}));
    // The newest line lies at 0 and older ones rest on the heights below them. The second text is
    // two lines tall, so a fixed step would not do.
    EXPECT_EQ(third->label->position().y, 0);
    EXPECT_EQ(second->label->position().y, third->label->size().height);
    EXPECT_EQ(first->label->position().y, third->label->size().height + second->label->size().height);
}

TEST_F(ScreenLogTest, OldLinesGo)
{
    for (int i = 0; i < 32; ++i)
        log->trace("line %d", i);
    frames(1);
    ASSERT_EQ(lines().size(), 30u);
    EXPECT_EQ(lines().front(), "line 2");

    // In the end the 30 lines are 61 old and have gone, while "late" is 11 old and stays.
    Clock::advance(50);
    log->trace("late");
    Clock::advance(11);
    frames(1);
    EXPECT_EQ(lines(), std::vector<std::string>{"late"});
}

TEST_F(ScreenLogTest, KeepsWhatPassesWhileItIsShown)
{
    EXPECT_TRUE(log->log(128, "high"));
    EXPECT_FALSE(log->log(256, "too high"));
    log->setLevelMask(kLogError);
    EXPECT_FALSE(log->log(kLogTrace, "masked"));
    // The mask has just refused this level through log(), but trace() gets past it.
    EXPECT_TRUE(log->trace("always"));
    EXPECT_EQ(log->trace("%s", std::string(10'000, 'x').c_str())->text.size(), 8190u);

    log->attachToScene(nullptr);
    EXPECT_FALSE(log->log(kLogError, "nobody looks"));
    log->attachToScene(scene);
    EXPECT_TRUE(log->log(kLogError, "again"));
    Scene::show(make<Scene>());
    frames(2);
    EXPECT_FALSE(log->log(kLogError, "its scene has gone"));
}

TEST_F(ScreenLogTest, EveryThreadMayLog)
{
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([this] {
            for (int line = 0; line < 200; ++line)
                log->log(kLogTrace, "line %d", line);
        });
    frames(5);
    // Clearing the vector joins the threads, so the last frame comes after all 800 lines.
    threads.clear();
    frames(1);
    EXPECT_EQ(lines().size(), 30u);
}
