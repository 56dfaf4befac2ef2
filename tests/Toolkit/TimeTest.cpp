/*
 * Checks the timers that call back by the server's clock, and the texts for durations, time limits
 * and dates. The timer tests put the one shared timer on a stage, add callbacks that append a word
 * to the story and let frames pass; the story then shows which ran and in what order. The text
 * tests compare tables of seconds with the expected words.
 */
#include "Base/EnvMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Durations.h"
#include "tests/Toolkit/WidgetTest.h"

namespace {

class TimerTest : public StageTest
{
protected:
    void SetUp() override
    {
        StageTest::SetUp();
        // The timer only runs as part of a stage, so the stage has to exist first.
        timer->moveInto(stage);
    }
    void TearDown() override
    {
        // The timer and the clock's offset outlive the fixture; entries left behind would call
        // into a test that is gone.
        timer->cleanUp();
        timer->removeFromParent();
        EnvMgr::instance()->serverTimeOffset = 0;
        StageTest::TearDown();
    }
    void add(float delay, const std::string& what, const std::string& name = {})
    {
        // The word is copied into the callback, which runs long after this call has returned.
        timer->addTimer(
            scene, delay, [this, what] { story += what; }, name);
    }
    // One frame more than the full seconds, so that a timer due exactly at the end has had its
    // turn.
    static void seconds(int count) { frames(30 * count + 1); }

    SimpleTimer* const timer = SimpleTimer::instance();
};

TEST_F(TimerTest, CallsInOrderByTheServersClock)
{
    add(-1, "never");
    add(2, "c");
    // Fractions do not count: 0.4 is due in the first frame just like 0, and the order of adding
    // decides. A negative delay is never called.
    add(0.4f, "a");
    add(0, "b");
    frames(1);
    EXPECT_EQ(told(), "ab");
    seconds(1);
    EXPECT_EQ(told(), "");
    // About one second has passed; moving the server's clock on by another makes the two-second
    // timer due without waiting.
    EnvMgr::instance()->serverTimeOffset = 1;
    frames(1);
    EXPECT_EQ(told(), "c");
}

TEST_F(TimerTest, ANameIsOnlyBroughtForward)
{
    // For one owner, a repeated name keeps the first callback and takes only an earlier time: 100
    // is ignored, and 10 replaces 60, so "first" comes within eleven seconds.
    add(60, "first", "harvest");
    add(100, "later", "harvest");
    add(10, "sooner", "harvest");
    add(5, "a");
    add(5, "b");
    // An empty name matches nothing, so the two unnamed timers stay.
    timer->removeTimer("");
    seconds(11);
    EXPECT_EQ(told(), "abfirst");
    seconds(100);
    EXPECT_EQ(told(), "");
}

TEST_F(TimerTest, ATimerEndsWithItsOwner)
{
    const auto set = [this](Node* owner, float delay, const char* what, const char* name) {
        timer->addTimer(
            owner, delay, [this, what] { story += what; }, name);
    };
    set(make<Node>(), 0, "let go in this frame ", "");
    set(make<Node>(), 2, "long gone ", "");
    // Nobody keeps the two owners above, so their timers fall silent. These two are kept but share
    // a name: the second owner takes it over with its own callback and its later time, and nothing
    // is called after one second.
    const auto closed = make<Node>(), reopened = make<Node>();
    set(closed, 1, "closed ", "refresh");
    set(reopened, 3, "reopened ", "refresh");
    seconds(2);
    EXPECT_EQ(told(), "");
    seconds(1);
    EXPECT_EQ(told(), "reopened ");
}

TEST_F(TimerTest, CallbacksMayChangeOtherTimers)
{
    timer->addTimer(scene, 1, [this] {
        story += "first ";
        // All three are due in the same pass. One removed during the pass is not called any more,
        // and one added with no delay waits for the next frame.
        timer->removeTimer("second");
        add(0, "next frame ");
    });
    add(1, "second ", "second");
    add(1, "third ", "third");
    seconds(1);
    EXPECT_EQ(told(), "first third ");
    frames(1);
    EXPECT_EQ(told(), "next frame ");
}

TEST_F(TimerTest, WaitsForTheNextStage)
{
    add(1, "rang");
    // Time runs on without a stage, so the overdue timer rings in the first frame on the next one.
    stage->removeFromParent();
    seconds(5);
    EXPECT_EQ(told(), "");
    const auto next = inScene<TestStage>(story);
    timer->moveInto(next);
    frames(1);
    EXPECT_EQ(told(), "rang");
    timer->removeFromParent();
}

// --- Texts -------------------------------------------------------------------------------------------------

TEST(TimeTextTest, LargestUnitsFirst)
{
    const PackagedContent content;
    struct Case
    {
        int seconds;
        const char* duration;
        const char* limit;
        const char* detail;
    };
    // A duration shows up to two units and leaves out a zero; a limit shows one, with minutes as
    // the smallest above zero days and hours; the detailed limit adds minutes to hours only. One
    // day, one hour and 61 seconds thus become "1d 1h", "1d left" and "1d left".
    const Case cases[] = {
        {0, "0s", "0m left", "0s left"},
        {59, "59s", "0m left", "59s left"},
        {60, "1m", "1m left", "1m left"},
        {kHour - 1, "59m 59s", "59m left", "59m left"},
        {kHour, "1h", "1h left", "1h left"},
        {kHour + 60, "1h 1m", "1h left", "1h 1m left"},
        {kDay - 1, "23h 59m", "23h left", "23h 59m left"},
        {kDay, "1d", "1d left", "1d left"},
        {kDay + kHour + 61, "1d 1h", "1d left", "1d left"},
    };
    for (const Case& expected : cases) {
        EXPECT_EQ(TimeUtil::toString(expected.seconds), expected.duration);
        EXPECT_EQ(TimeUtil::toLimitString(expected.seconds), expected.limit);
        EXPECT_EQ(TimeUtil::toLimitStringDetail(expected.seconds), expected.detail);
    }
    EXPECT_EQ(TimeUtil::toString(-70), "-10s");

    Clock::setTimeZone("Asia/Seoul");
    // The moment is five past midnight in UTC, nine hours behind Seoul. Month and day stay
    // unpadded, while the time gets two digits throughout.
    EXPECT_EQ(TimeUtil::toTimeString(1'551'917'100), "2019/3/7 09:05:00");
}

} // namespace
