// The lessons of the house, for a new owner who does only what the finger shows.
#include "Base/STR.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentEditUI.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Shops/HouseShop.h"
#include "House/Visits/HouseVisitorList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/NodeUtil.h"
#include "Tutorial/TutorialMgr.h"
#include "Tutorial/TutorialScript.h"
#include "engine/Files.h"
#include "host/Pupil.h"
#include "tests/House/OwnHouseTest.h"

#include <filesystem>

namespace {

constexpr double kLessonSeconds = 60;
constexpr int kFirstGuest = 750004;

class HouseLessonsTest : public FarmTest
{
protected:
    void enterAs(const char* farm)
    {
        phone.setFirstFarm(farm);
        enterFarm();
    }
    /// Of the level at which the house opens.
    void moveIn()
    {
        enterAs("moving");
        ASSERT_TRUE(host::enterHouse(0));
    }
    void forgetLessons()
    {
        changePlayer([](Json::Value& player) {
            for (const std::string& name : player["tutorials"].getMemberNames())
                if (name.find("HOUSE") != std::string::npos && name != "UNLOCK_HOUSE")
                    player["tutorials"].removeMember(name);
        });
        restart();
    }
    static HouseTutorialMgr& lessons() { return *HouseTutorialMgr::instance(); }
    static void follow(const std::string& aim, const std::function<bool()>& isSo)
    {
        if (!host::pupil::followUntil(isSo, kLessonSeconds))
            until("the finger leads to " + aim, isSo, 0);
    }
};

TEST_F(HouseLessonsTest, TheyLeadANewOwnerToHisFirstLodgerAndHisFirstFurniture)
{
    moveIn();
    follow("the guest's room", [] { return HouseResidentMgr::instance()->getDisposedFromId(kFirstGuest); });
    follow("the shop", [] { return StageHouse::g_stageHouse->shown<HouseShop>(); });
    follow("the sofa", [] {
        const HouseObject* sofa = HouseMgr::instance()->getObject("house_sofa");
        return HouseInventoryMgr::instance()->getObjectCount(sofa->id).mapped == 1;
    });
    follow("the end", [] { return lessons().isHouseTutorialEnd("STAGE_HOUSE"); });
    follow("nothing more", [] { return !host::pupil::isLed(); });
    judge();

    ASSERT_TRUE(host::enterHouse(0));
    untilShown("Uncle");
    EXPECT_FALSE(lessons().isHouseTutorialEnd("HOUSE_ROOM_SCORE")) << "that comes with the second visit";
    picture("lesson-room-score");
    follow("the end of the score's lesson", [] { return lessons().isHouseTutorialEnd("HOUSE_ROOM_SCORE"); });
    StageHouse::g_stageHouse->openGacha();
    wait(3);
    untilShown("Uncle");
    picture("lesson-gacha");
    follow("the end of the gachas' lesson", [] { return lessons().isHouseTutorialEnd("HOUSE_GACHA"); });
}

TEST_F(HouseLessonsTest, WhoHasFurnishedBeforeThereWereLessonsHasHadThemAll)
{
    enterAs("grown");
    ASSERT_TRUE(host::enterHouse(0));
    forgetLessons();
    ASSERT_TRUE(host::enterHouse(0));
    wait(3);
    EXPECT_FALSE(host::pupil::isLed());
    EXPECT_TRUE(lessons().isFlagSet("HOUSE_RESIDENT_SHOWN"));
    EXPECT_TRUE(lessons().isFlagSet("HOUSE_DECO_INSTALLED"));
    StageHouse::g_stageHouse->openGacha();
    wait(3);
    EXPECT_FALSE(host::pupil::isLed());
}

TEST_F(HouseLessonsTest, AMissingLessonLocksNothing)
{
    moveIn();
    EXPECT_FALSE(lessons().isFlagSet("HOUSE_RESIDENT_SHOWN"));
    lessons().globalClear();
    EXPECT_TRUE(lessons().isFlagSet("HOUSE_RESIDENT_SHOWN"));
}

TEST_F(HouseLessonsTest, WhoTapsElsewhereIsLetGo)
{
    moveIn();
    const auto* doors =
        dynamic_cast<JellButton*>(NodeUtil::getNamedNode(StageHouse::g_stageHouse, "resident_btn"));
    ASSERT_TRUE(doors);
    follow("the doors", [&] { return doors->isIndicating(); });
    tap("to_visitor");
    wait(0.5);
    EXPECT_FALSE(doors->isIndicating());
    EXPECT_FALSE(StageHouse::g_stageHouse->shown<HouseVisitorList>());
    tap("to_visitor");
    wait(0.5);
    EXPECT_TRUE(StageHouse::g_stageHouse->shown<HouseVisitorList>());
}

TEST_F(HouseLessonsTest, WhoLeavesTheDoorsForADrawIsStillLedToHisGuest)
{
    moveIn();
    StageHouse* stage = StageHouse::g_stageHouse;
    follow("the doors", [=] { return stage->shown<HouseResidentEditUI>(); });
    wait(1);
    tap("Draw"); // the finger goes
    wait(0.5);
    tap("Draw");
    untilShown("Draws for your room");
    follow("the end of the gachas' lesson", [] { return lessons().isHouseTutorialEnd("HOUSE_GACHA"); });
    stage->closeAllUI();
    wait(1);
    stage->openHouseResidentUI();
    follow("the guest's room", [] { return HouseResidentMgr::instance()->getDisposedFromId(kFirstGuest); });
}

TEST_F(HouseLessonsTest, EachIsThereInBothLanguages)
{
    enterAs("moving");
    const auto folder =
        std::filesystem::path(Files::find("house_tutorial/house_tutorial_en.json")).parent_path();
    for (const std::string language : {"en", "ko"}) {
        STR::g_locale = language;
        int count = 0;
        for (const auto& file : std::filesystem::directory_iterator(folder)) {
            const std::string name = file.path().filename().string();
            const std::string ending = "_" + language + ".json";
            if (!name.ends_with(ending))
                continue;
            const std::string pattern =
                "house_tutorial/" + name.substr(0, name.size() - ending.size()) + "_%s.json";
            EXPECT_TRUE(lessons().load(name, pattern, false)) << name;
            ++count;
        }
        EXPECT_EQ(count, 10);
    }
}

} // namespace
