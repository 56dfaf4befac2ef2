// The stage: tutorials.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Residents/ResidentCollectionUI.h"
#include "Residents/ResidentEditUI.h"
#include "Shops/Shop.h"
#include "Social/SocialList.h"
#include "Toolkit/UILayerEventMgr.h"
#include "Tutorial/TutorialMgr.h"
#include "Tutorial/VisitEventMgr.h"
#include "engine/Log.h"

namespace {

struct Script
{
    const char* category;
    const char* file;
    bool alwaysOn = false;
};

// Tutorials makes a manager for each row, and the loops below load, save and clear them by the
// same table.
constexpr Script kScripts[] = {
    {"STAGE", "tutorial/tutorial_%s.json"},
    {"SHOP", "tutorial/tutorial_shop_%s.json"},
    {"GACHA", "tutorial/tutorial_gacha_%s.json", true},
    {"RESIDENT_EDIT", "tutorial/tutorial_resident_edit_%s.json"},
    {"RESIDENT_COLLECTION", "tutorial/tutorial_resident_collection_%s.json"},
    {"RESIDENT_EDIT_POPUP", "tutorial/tutorial_resident_edit_popup_%s.json"},
    {"STAGE_UNCLE", "tutorial/tutorial_uncle_%s.json"},
};

struct Tutorials
{
    // Makes all the managers at once, so that tutorial() finds one for each row of kScripts. The
    // look-ups by a fixed name below, such as "STAGE", rely on this and do not check for null.
    Tutorials()
    {
        for (const Script& script : kScripts)
            byCategory[script.category] = make<TutorialMgr>();
    }

    std::map<std::string, Ref<TutorialMgr>> byCategory;
};

/// For the screens in whose lists a lesson points. Nothing happens while that screen is not there.
void onScreenOf(Stage& stage, const std::string& category, const auto& act)
{
    // A screen that is not there comes as a null pointer and is passed over; only an unknown
    // category is reported.
    const auto on = [&act](auto* screen) {
        if (screen)
            act(*screen);
    };
    if (category == "SHOP")
        on(stage.shop());
    else if (category == "SOCIAL")
        on(SocialList::ofStage());
    else if (category == "RESIDENT_EDIT")
        on(stage.shown<ResidentEditUI>());
    else if (category == "RESIDENT_COLLECTION")
        on(stage.shown<ResidentCollectionUI>());
    else
        logAssert("Unknown indicator category.");
}

} // namespace

// Null for a category without a row in kScripts, such as "SOCIAL".
TutorialMgr* Stage::tutorial(const std::string& category)
{
    const auto& tutorials = stageState<Tutorials>().byCategory;
    const auto found = tutorials.find(category);
    return found != tutorials.end() ? found->second.get() : nullptr;
}

void Stage::initTutorial()
{
    for (const Script& script : kScripts)
        tutorial(script.category)->load(script.category, script.file, script.alwaysOn);
}

void Stage::loadTutorials()
{
    // On anybody else's farm neither branch applies, and no tutorial is loaded.
    if (EnvMgr::instance()->isOwnHome()) {
        TutorialMgr::loadTutorial("STAGE", true);
        for (const char* category : {"SHOP", "GACHA", "RESIDENT_EDIT", "RESIDENT_COLLECTION"})
            TutorialMgr::loadTutorial(category, false);
    } else if (EnvMgr::instance()->isUnclesHome()) {
        TutorialMgr::loadTutorial("STAGE_UNCLE", true);
    }
}

void Stage::saveTutorials()
{
    TutorialMgr* uncles = tutorial("STAGE_UNCLE");
    if (EnvMgr::instance()->isOwnHome()) {
        // The uncle's tutorial is left out here and saved only on his farm, where it is loaded.
        for (const Script& script : kScripts)
            if (TutorialMgr* own = tutorial(script.category); own != uncles)
                own->save();
        // Only the stage tutorial is switched off here; the flags of the others stay as they are.
        tutorial("STAGE")->active = false;
    } else if (EnvMgr::instance()->isUnclesHome()) {
        uncles->save();
        uncles->active = false;
    }
}

void Stage::uninitTutorial()
{
    VisitEventMgr::instance()->clear();
    UILayerEventMgr::instance()->clear();
    // The popups are taken off the map first, before the managers are cleared.
    tutorial("STAGE")->removeAllTutPopupFromMap();
    for (const Script& script : kScripts)
        tutorial(script.category)->clear();
}

void Stage::activateTutorial(const std::string& category)
{
    // "SOCIAL" has no manager here and goes straight on to readyTutorial(). "RESIDENT_EDIT_POPUP"
    // has one but is refused like an unknown name.
    if (category != "SOCIAL") { // the social panel keeps its own
        TutorialMgr* manager = category != "RESIDENT_EDIT_POPUP" ? tutorial(category) : nullptr;
        if (!manager)
            return logError("Unknown tutorial category.");
        manager->active = true;
    }
    TutorialMgr::readyTutorial(category);
}

void Stage::activateIndicator(const std::string& category, int index)
{
    onScreenOf(*this, category, [index](auto& screen) { screen.activateIndicator(index); });
}

void Stage::deactivateIndicator(const std::string& category)
{
    onScreenOf(*this, category, [](auto& screen) { screen.deactivateIndicator(); });
}

void Stage::showUnlockHouse()
{
    const EnvMgr* env = EnvMgr::instance();
    // The cutscene needs all three: the flag set in the factors, the house not yet enabled, and
    // the player in his own home.
    if (DataMgr::factors().houseingOpenFlagKr != 0 && !env->homeHouseEnabled && env->isOwnHome())
        TutorialMgr::playCutsceneIfAny("UNLOCK_HOUSE", "tutorial/tutorial_house_unlock_%s.json");
}
