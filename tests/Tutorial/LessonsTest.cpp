// The tutorial as a new player meets it. tests/play/tutorial.txt plays it straight through.
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Tutorial/TutorialMgr.h"
#include "host/Pupil.h"
#include "tests/FarmTest.h"

namespace {

constexpr double kLessonSeconds = 120;
const int S = getenv("S") ? atoi(getenv("S")) : 1;

class LessonsTest : public FarmTest
{
protected:
    void SetUp() override { phone.setFirstFarm("new"); }

    static bool isThrough() { return TutorialMgr::g_tutorialFlags.contains("INTRO_END"); }
    static int savePoint() { return Stage::g_stage->tutorial("STAGE")->savedIndex; }

    void follow(const std::function<bool()>& isSo, double seconds)
    {
        if (!host::pupil::followUntil(isSo, seconds))
            until("the finger leads on from step " + std::to_string(savePoint()), isSo, 0);
    }
};

TEST_F(LessonsTest, Pictures)
{
    if (const char* l = getenv("TL")) phone.options.language = l;
    enterFarm();
    for (int i = 0, n = 0, idle = 0; i < 400 && !isThrough(); ++i) {
        wait(0.7);
        if (shows("more")) wait(5);
        if (n >= 5) picture("t" + std::to_string(995 + n));
        if (host::pupil::move())
            ++n, idle = 0;
        else if (++idle > 41) break;
        if (n > 110) break;
    }
}

TEST_F(LessonsTest, TheyEndAlsoWithARestartAtEverySavePoint)
{
    enterFarm();
    int restarts = 0;
    for (; !isThrough(); ++restarts) {
        const int from = savePoint();
        follow([from] { return savePoint() > from; }, kLessonSeconds);
        restart();
    }
    EXPECT_GT(restarts, 20);
    EXPECT_EQ(InventoryMgr::instance()->getLevel(), 4);
    wait(3);
    EXPECT_FALSE(host::pupil::move()) << "no finger is left";
    judge();
}

TEST_F(LessonsTest, TheyCanBeFinishedAfterTheMonkey)
{
    enterFarm();
    for (int seed = S; seed <= S + 5 && !isThrough(); ++seed) {
        play("monkey " + std::to_string(seed) + " 40");
        host::pupil::followUntil(isThrough, 20);
    }
    follow(isThrough, 5 * kLessonSeconds);
    judge();
}

} // namespace
