// The tutorials and cutscenes of the farm. One manager runs the script of one category; the game finds it by
// the category's name, reports what the player does, and asks by flags what he has been shown.
#pragma once

#include "Base/Singleton.h"
#include "Tutorial/TutorialScript.h"
#include "engine/Log.h"

#include <set>
#include <string>

class TutorialMgr : public TutorialScript
{
public:
    TutorialMgr();

    /// Loads a script into a manager of its own, and begins it. False when it cannot be read, or is over.
    static bool playCutscene(const std::string& category, const char* fileNamePattern, bool alwaysOn = true);
    /// For what only some levels or buildings have: that there is no such script is nothing to warn of.
    static bool playCutsceneIfAny(const std::string& category, const std::string& fileNamePattern);
    /// Restores how far the category has come.
    static void loadTutorial(const std::string& category, bool activate);
    /// Its loop runs in the next frame.
    static void readyTutorial(const std::string& category);
    /// Readies the follow-up when the category has finished.
    static void queueTutorial(const std::string& category, const std::string& followUp);
    /// It rests until it is activated again.
    static void saveTutorial(const std::string& category);
    /// Answers a touch for which the tutorial is not ready.
    static void runIndicatorGuide(const std::string& category);
    using TutorialScript::runIndicatorGuide;
    /// Reports to all tutorials what happened.
    static void checkTutorialConditions(const TutorialDeed& deed);
    /// Saves and forgets all tutorials, of every mode.
    static void globalClear();
    static std::string getCategoryForLevel(int level);

    static void setFlag(const std::string& name);
    /// Beyond the levels that the tutorials lead through, every flag counts as set.
    static bool isFlagSet(const std::string& name);

    static inline auto& g_tutorialMap = classWide<TutorialMode::Scripts>();
    /// How far each category has come, as the server knows it.
    static inline auto& g_tutorialStateMap = classWide<TutorialMode::States>();
    static inline auto& g_tutorialStepMap = classWide<TutorialMode::Steps>();
    static inline auto& g_tutorialFlags = classWide<std::set<std::string>>();
    static inline bool& g_tutorialOn = classWide(true);
    /// The talk of a cutscene goes on by itself, after so many seconds.
    static inline bool& g_autoRun = classWide(false);
    static inline float& g_autoWait = classWide(0.5f);
};
