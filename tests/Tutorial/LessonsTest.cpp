// The tutorial as a new player meets it. tests/play/tutorial.txt plays it straight through.
#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/NodeIndicator.h"
#include "Tutorial/TutorialMgr.h"
#include "Tutorial/VisitEventMgr.h"
#include "host/Pupil.h"
#include "tests/FarmTest.h"

namespace {

constexpr double kLessonSeconds = 120;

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
    for (int seed = 31; seed <= 36 && !isThrough(); ++seed) {
        play("monkey " + std::to_string(seed) + " 40");
        host::pupil::followUntil(isThrough, 20);
    }
    follow(isThrough, 5 * kLessonSeconds);
    judge();
}

TEST_F(LessonsTest, AtLevelFiveTheUncleInvitesHimOnce)
{
    phone.setFirstFarm("settled");
    enterFarm();
    const auto& steps = Stage::g_stage->tutorial("STAGE")->steps;
    const int invitation = (*std::ranges::find(steps, 5, &TutSeq::startLevel))->index;
    changePlayer([=](Json::Value& player) {
        player["status"]["level"] = 5;
        player["tutorials"] = {};
        player["tutorials"]["STAGE"]["step"] = std::to_string(invitation);
    });
    restart();
    follow([] { return NodeIndicator::findGlobalKey("SOCIAL"); }, kLessonSeconds);
    picture("invitation");

    VisitEventMgr::instance()->checkEventTrigger(EnvMgr::kUncleId);
    Comm::instance()->getUserHome(EnvMgr::kUncleId, false);
    follow([] { return Stage::g_stage->tutorial("STAGE_UNCLE")->finished; }, kLessonSeconds);
    Comm::instance()->getUserHome(EnvMgr::instance()->userId, false);
    until("the tutorial ends", [] { return Stage::g_stage->tutorial("STAGE")->finished; });
    restart();
    wait(3);
    EXPECT_FALSE(host::pupil::move());
}

} // namespace
