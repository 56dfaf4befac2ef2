// Leads new players through the game, step by step. One manager runs the script of one category.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"
#include "engine/Ref.h"

#include <map>
#include <set>
#include <string>

/// What a step may wait for. A report has only what happened.
struct TutSeqCondition
{
    int itemId = 0;
    int itemAddCount = 0;
    int itemReadyCount = 0;
    int objectId = 0;
    int objectPutCount = 0;
    int objectAddCount = 0;
    int objectReadyCount = 0;
    int userLevel = -1;
    int residentId = 0;
};

class TutorialMgr : public engine::RefCounted
{
public:
    /// Reads the script, whose name has "%s" for the language, and registers the category.
    bool load(const std::string& /*category*/, const char* /*fileNamePattern*/, bool /*alwaysOn*/)
    {
        return PENDING("tutorial: TutorialMgr::load"), false;
    }
    void save() { PENDING("tutorial: TutorialMgr::save"); }
    void clear() { PENDING("tutorial: TutorialMgr::clear"); }
    void removeAllTutPopupFromMap() { PENDING("tutorial: TutorialMgr::removeAllTutPopupFromMap"); }

    /// Loads a script into a manager of its own, and begins it. False when it cannot be read.
    static bool playCutscene(const std::string& category, const char* fileNamePattern, bool alwaysOn = false);
    /// Restores how far the category has come.
    static void loadTutorial(const std::string& /*category*/, bool /*activate*/)
    {
        PENDING("tutorial: TutorialMgr::loadTutorial");
    }
    /// Its next step runs in the next frame.
    static void readyTutorial(const std::string& /*category*/)
    {
        PENDING("tutorial: TutorialMgr::readyTutorial");
    }
    static void saveTutorial(const std::string& /*category*/)
    {
        PENDING("tutorial: TutorialMgr::saveTutorial");
    }
    static void runIndicatorGuide(const std::string& /*category*/)
    {
        PENDING("tutorial: TutorialMgr::runIndicatorGuide");
    }
    /// Reports to all tutorials what happened.
    static void checkTutorialConditions(const TutSeqCondition&)
    {
        PENDING("tutorial: TutorialMgr::checkTutorialConditions");
    }
    /// Forgets all that runs.
    static void globalClear() { PENDING("tutorial: TutorialMgr::globalClear"); }
    static std::string getCategoryForLevel(int level);

    static void setFlag(const std::string& name);
    /// Beyond the levels that the tutorials lead through, every flag counts as set.
    static bool isFlagSet(const std::string& name);

    bool active = false;

    /// How far each tutorial has come, by its name.
    static inline auto& g_tutorialStepMap = classWide<std::map<std::string, int>>();
    static inline auto& g_tutorialFlags = classWide<std::set<std::string>>();
    static inline bool& g_tutorialOn = classWide(true);
    /// The talk of a cutscene goes on by itself.
    static inline bool& g_autoRun = classWide(false);
};
