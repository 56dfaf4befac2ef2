#include "Tutorial/TutorialMgr.h"

#include "Engine.h"
#include "Inventory/InventoryMgr.h"

namespace {
constexpr int kLastGuidedLevel = 7;
}

std::string TutorialMgr::getCategoryForLevel(int level)
{
    switch (level) {
    case 10:
        return "UNLOCK_MASTERY";
    case 17:
        return "UNLOCK_TRAIN";
    case 22:
        return "OPEN_BUILDING500037";
    default:
        return "UNLOCK_LEVEL" + std::to_string(level);
    }
}

bool TutorialMgr::playCutscene(const std::string& category, const char* fileNamePattern, bool alwaysOn)
{
    if (!make<TutorialMgr>()->load(category, fileNamePattern, alwaysOn))
        return false;
    loadTutorial(category, true);
    readyTutorial(category);
    return true;
}

void TutorialMgr::setFlag(const std::string& name)
{
    g_tutorialFlags.insert(name);
    PENDING("tutorial: what TutorialMgr::setFlag unlocks on the stage");
}

bool TutorialMgr::isFlagSet(const std::string& name)
{
    return InventoryMgr::instance()->getLevel() > kLastGuidedLevel || g_tutorialFlags.contains(name);
}
