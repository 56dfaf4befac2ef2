// The lessons of the fishing mode.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <set>
#include <string>

class TsuriTutorialMgr : public Singleton<TsuriTutorialMgr>
{
public:
    static inline bool& g_tutorialOn = classWide(true);

    /// False when the category has no lessons.
    bool load(const std::string& /*category*/, const std::string& /*pathFormat*/, bool /*flag*/)
    {
        return PENDING("fishing lessons: TsuriTutorialMgr::load"), false;
    }
    void loadTutorial(const std::string& /*category*/, bool /*flag*/)
    {
        PENDING("fishing lessons: TsuriTutorialMgr::loadTutorial");
    }
    void readyTutorial(const std::string& /*category*/)
    {
        PENDING("fishing lessons: TsuriTutorialMgr::readyTutorial");
    }
    void queueTutorial(const std::string& /*category*/, const std::string& /*next*/)
    {
        PENDING("fishing lessons: TsuriTutorialMgr::queueTutorial");
    }
    void saveTutorial(const std::string& /*category*/)
    {
        PENDING("fishing lessons: TsuriTutorialMgr::saveTutorial");
    }
    void resetTutorial(const std::string& /*category*/)
    {
        PENDING("fishing lessons: TsuriTutorialMgr::resetTutorial");
    }

    /// For a screen that opens: its category goes on where the player left it. The script is "rod" for
    /// "tsuri_tutorial_rod" in the player's language. False when there are no lessons.
    bool startLessons(const std::string& category, const std::string& script, bool flag)
    {
        if (!load(category, "tsuri_tutorial/tsuri_tutorial_" + script + "_%s.json", flag))
            return false;
        loadTutorial(category, true);
        readyTutorial(category);
        return true;
    }

    void setFlag(const std::string& name) { m_flags.insert(name); }
    /// PENDING fishing lessons: above level 5, every flag counts as set
    bool isFlagSet(const std::string& name) const { return m_flags.contains(name); }

private:
    std::set<std::string> m_flags;
};
