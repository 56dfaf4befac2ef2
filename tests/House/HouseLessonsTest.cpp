// The lessons of the house, for a new owner who does only what the finger shows.
#include "Base/STR.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Residents/HouseTutorialMgr.h"
#include "House/Shops/HouseShop.h"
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
    void SetUp() override
    {
        phone.setFirstFarm("grown");
        enterFarm();
    }
    /// As if he had never had a house.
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
    forgetLessons();
    ASSERT_TRUE(host::enterHouse(0));
    follow("the guest's room", [] { return HouseResidentMgr::instance()->getDisposedFromId(kFirstGuest); });
    follow("the shop", [] { return StageHouse::g_stageHouse->shown<HouseShop>(); });
    follow("the sofa", [] {
        const HouseObject* sofa = HouseMgr::instance()->getObject("house_sofa");
        return HouseInventoryMgr::instance()->getObjectCount(sofa->id).mapped == 1;
    });
    follow("the end", [] { return lessons().isHouseTutorialEnd("STAGE_HOUSE"); });
    follow("nothing more", [] { return !host::pupil::isLed(); });
    judge();
}

} // namespace
