// The lessons of the house mode, one script for each category.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <string>

class HouseTutorialMgr : public Singleton<HouseTutorialMgr>
{
public:
    /// False when the category has no lessons.
    bool load(const std::string& /*category*/, const std::string& /*pathFormat*/, bool /*alwaysRun*/)
    {
        return PENDING("house lessons: HouseTutorialMgr::load"), false;
    }
    void save(const std::string& /*category*/) { PENDING("house lessons: HouseTutorialMgr::save"); }
    void clear(const std::string& /*category*/) { PENDING("house lessons: HouseTutorialMgr::clear"); }
    void removeAllTutPopupFromMap() { PENDING("house lessons: HouseTutorialMgr::removeAllTutPopupFromMap"); }
    void globalClear() { PENDING("house lessons: HouseTutorialMgr::globalClear"); }

    void loadHouseTutorial(const std::string& /*category*/, bool /*activate*/)
    {
        PENDING("house lessons: HouseTutorialMgr::loadHouseTutorial");
    }
    void readyHouseTutorial(const std::string& /*category*/)
    {
        PENDING("house lessons: HouseTutorialMgr::readyHouseTutorial");
    }
    void queueHouseTutorial(const std::string& /*category*/, const std::string& /*next*/)
    {
        PENDING("house lessons: HouseTutorialMgr::queueHouseTutorial");
    }
    void saveHouseTutorial(const std::string& /*category*/)
    {
        PENDING("house lessons: HouseTutorialMgr::saveHouseTutorial");
    }
    void resetHouseTutorial(const std::string& /*category*/)
    {
        PENDING("house lessons: HouseTutorialMgr::resetHouseTutorial");
    }
    /// Whether the player has been through it.
    bool isHouseTutorialEnd(const std::string& /*category*/) const
    {
        return PENDING("house lessons: HouseTutorialMgr::isHouseTutorialEnd"), true;
    }
    void runIndicatorGuide(const std::string& /*category*/)
    {
        PENDING("house lessons: HouseTutorialMgr::runIndicatorGuide");
    }
    /// So many more things of that kind stand in the house, for steps that wait for it.
    void checkTutorialConditions(int /*objectId*/, int /*change*/)
    {
        PENDING("house lessons: HouseTutorialMgr::checkTutorialConditions");
    }
    /// He has been given a place.
    void checkTutorialConditions(int /*houseResidentId*/)
    {
        PENDING("house lessons: HouseTutorialMgr::checkTutorialConditions");
    }

    void setFlag(const std::string& /*name*/) { PENDING("house lessons: HouseTutorialMgr::setFlag"); }
    bool isFlagSet(const std::string& /*name*/) const
    {
        return PENDING("house lessons: HouseTutorialMgr::isFlagSet"), true;
    }
};
