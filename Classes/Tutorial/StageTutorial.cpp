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
    Tutorials()
    {
        for (const Script& script : kScripts)
            byCategory[script.category] = make<TutorialMgr>();
    }

    std::map<std::string, Ref<TutorialMgr>> byCategory;
};

} // namespace

TutorialMgr* Stage::tutorial(const std::string& category)
{
    const auto& tutorials = sessionState<Tutorials>().byCategory;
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
        for (const Script& script : kScripts)
            if (TutorialMgr* own = tutorial(script.category); own != uncles)
                own->save();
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
    tutorial("STAGE")->removeAllTutPopupFromMap();
    for (const Script& script : kScripts)
        tutorial(script.category)->clear();
}

void Stage::activateTutorial(const std::string& category)
{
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
    if (category == "SHOP") {
        if (shop())
            shop()->activateIndicator(index);
    } else if (category == "SOCIAL") {
        if (SocialList* panel = SocialList::ofStage())
            panel->activateIndicator(index);
    } else if (category == "RESIDENT_EDIT") {
        if (auto* screen = shown<ResidentEditUI>())
            screen->activateIndicator(index);
    } else if (category == "RESIDENT_COLLECTION") {
        if (auto* screen = shown<ResidentCollectionUI>())
            screen->activateIndicator(index);
    } else {
        logAssert("Unknown indicator category.");
    }
}

void Stage::deactivateIndicator(const std::string& category)
{
    if (category == "SHOP") {
        if (shop())
            shop()->deactivateIndicator();
    } else if (category == "SOCIAL") {
        if (SocialList* panel = SocialList::ofStage())
            panel->deactivateIndicator();
    } else if (category == "RESIDENT_EDIT") {
        if (auto* screen = shown<ResidentEditUI>())
            screen->deactivateIndicator();
    } else if (category == "RESIDENT_COLLECTION") {
        if (auto* screen = shown<ResidentCollectionUI>())
            screen->deactivateIndicator();
    } else {
        logAssert("Unknown indicator category.");
    }
}

void Stage::showUnlockHouse()
{
    const EnvMgr* env = EnvMgr::instance();
    if (DataMgr::factors().houseingOpenFlagKr != 0 && !env->homeHouseEnabled && env->isOwnHome())
        TutorialMgr::playCutscene("UNLOCK_HOUSE", "tutorial/tutorial_house_unlock_%s.json");
}
