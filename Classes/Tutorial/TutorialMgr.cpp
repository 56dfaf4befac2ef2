/*
 * Gives the farm's tutorials a static front: each call names a category and is passed to the one
 * FarmTutorials, which finds the script and acts on it. A cutscene goes through load, restore and
 * ready in this order, since loading zeroes the progress that restoring then fills in, and its
 * steps run only in a later frame. Deeds of the player, unless a farm that is loading causes them,
 * go on to the loaded scripts. The flags gathered here tell the rest of the game what the player
 * has been shown.
 */
#include "Tutorial/TutorialMgr.h"

#include "Base/EnvMgr.h"
#include "Buildings/Building.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "Tutorial/FarmTutorials.h"
#include "Tutorial/TutSeq.h"

namespace {

constexpr int kLastGuidedLevel = 7;

// Built at the first call and kept until the program ends, because managers hold a reference to
// it.
TutorialMode& farm()
{
    static FarmTutorials mode; // all that it knows stands in the statics of TutorialMgr
    return mode;
}

} // namespace

TutorialMgr::TutorialMgr() : TutorialScript(farm()) {}

bool TutorialMgr::playCutscene(const std::string& category, const char* fileNamePattern, bool alwaysOn)
{
    // If the category was loaded before, load returns true without reading anything and the new
    // manager is dropped. What follows therefore goes through find, which gives the script that is
    // registered.
    if (!make<TutorialMgr>()->load(category, fileNamePattern, alwaysOn) || farm().find(category)->finished)
        return false;
    farm().find(category)->isOfHome = EnvMgr::instance()->isOwnHome(); // he may leave while it waits
    loadTutorial(category, true);
    readyTutorial(category);
    // It shows nothing when it is over by the server's record, or rests at its last step since an earlier
    // event.
    const TutorialScript& script = *farm().find(category);
    return !script.steps.empty() && script.savedIndex <= script.steps.back()->index &&
           !script.steps.back()->executed;
}

bool TutorialMgr::playCutsceneIfAny(const std::string& category, const std::string& fileNamePattern)
{
    return exists(fileNamePattern.c_str()) && playCutscene(category, fileNamePattern.c_str());
}

void TutorialMgr::loadTutorial(const std::string& category, bool activate)
{
    farm().restore(category, activate);
    if (TutorialScript* script = farm().find(category); script && category == "STAGE")
        script->makeIndicatorGuide();
}

void TutorialMgr::readyTutorial(const std::string& category)
{
    farm().ready(category);
}

void TutorialMgr::queueTutorial(const std::string& category, const std::string& followUp)
{
    farm().queue(category, followUp);
}

void TutorialMgr::saveTutorial(const std::string& category)
{
    farm().saveAndRest(category);
}

void TutorialMgr::runIndicatorGuide(const std::string& category)
{
    farm().runIndicatorGuide(category);
}

void TutorialMgr::checkTutorialConditions(const TutorialDeed& deed)
{
    // A farm that is loaded counts its objects and items up, which is nothing that the player does.
    const bool isLoading = Stage::g_stage && Stage::g_stage->isLoading();
    if (!isLoading || (deed.itemAddCount == 0 && deed.objectAddCount == 0))
        farm().report(deed);
}

void TutorialMgr::globalClear()
{
    // Comes before the maps are emptied: clearing a script saves it, which compares its progress
    // with them and tells the server only of a difference.
    farm().clear();
    TsuriTutorialMgr::instance()->globalClear();
    HouseTutorialMgr::instance()->globalClear();
    g_tutorialStateMap.clear();
    g_tutorialStepMap.clear();
    g_tutorialFlags.clear();
    g_tutorialOn = true;
    Building::s_openCutsceneCategory.clear(); // nothing is left that would end it
}

std::string TutorialMgr::getCategoryForLevel(int level)
{
    switch (level) {
    case 10:
        return "UNLOCK_MASTERY";
    case 14:
        return "UNLOCK_HOUSE";
    case 17:
        return "UNLOCK_TRAIN";
    case 22:
        return "OPEN_BUILDING500037";
    case 24:
        return "UNLOCK_MINE";
    default:
        return "UNLOCK_LEVEL" + std::to_string(level);
    }
}

void TutorialMgr::setFlag(const std::string& name)
{
    // Set even without a stage, and before the calls below, so that whatever asks for the flag
    // during them gets the new answer.
    g_tutorialFlags.insert(name);
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    if (name == "GEM_OPEN" || name == "COIN_OPEN")
        stage->refreshHUD(false);
    if (name == "GEM_OPEN")
        Comm::instance()->checkPlayStart();
    if (name == "UNCLE_OPEN")
        stage->unlockSocialBtn();
}

bool TutorialMgr::isFlagSet(const std::string& name)
{
    // At level 7 the flag is still needed; from level 8 on the answer is true whatever the set
    // holds.
    return InventoryMgr::instance()->getLevel() > kLastGuidedLevel || g_tutorialFlags.contains(name);
}
