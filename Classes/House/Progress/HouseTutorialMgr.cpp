/*
 * Adapts the shared tutorial machinery of TutorialMode to the house. The base asks for level,
 * stage, steps, obstacles and targets, and the answers come from the inventory, the residents and
 * the stage. Scripts are looked up by category, while progress and flags lie in maps of
 * TutorialMgr. Deeds arrive through checkTutorialConditions and are reported to the base, and
 * isMetAlready covers what was fulfilled before a lesson asked for it. What shows on screen goes
 * through StageHouse::g_stageHouse, which can be null.
 */
#include "House/Progress/HouseTutorialMgr.h"

#include "Comm/Comm.h"
#include "Gacha/GachaStrip.h"
#include "House/Progress/HouseTutorialCutscene.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMapLayer.h"
#include "House/Rooms/HouseMapObject.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseShop.h"
#include "House/Visits/HouseVisitorList.h"
#include "Residents/ResidentEditUI.h"
#include "Residents/ResidentPicker.h"
#include "Residents/ResidentSheet.h"
#include "Toolkit/isAnyOf.h"
#include "Tutorial/TutSeqCondition.h"
#include "Tutorial/TutSeqCutscene.h"
#include "Tutorial/TutSeqIndicate.h"
#include "Tutorial/TutorialDeed.h"
#include "Tutorial/TutorialMgr.h"
#include "Tutorial/TutorialPopup.h"
#include "Tutorial/stepTypes.h"

#include <algorithm>
#include <map>
#include <string_view>

namespace {

constexpr const char* kStage = "STAGE_HOUSE";
constexpr int kCutsceneZ = stageZ::kOverlay; // a banner that is under way must not cover the talk

constexpr TutorialDialect kDialect{.fileKey = "zev_name",
                                   .childrenKey = "ui_files",
                                   .sequencesKey = "zev_sequences",
                                   .residentKey = "house_resident_id",
                                   .isLastSavedStepDone = true};

// Compared by exact spelling in isSavingCategory; a name that is not listed is answered with false
// there. The nine categories that StageHouse::onGetTutorial loads are all here, so one added to
// that table needs an entry here as well if it is to count as saving.
constexpr std::string_view kSavingCategories[] = {"SHOP_HOUSE",
                                                  "STAGE_HOUSE",
                                                  "HOUSE_GACHA",
                                                  "HOUSE_SOCIAL",
                                                  "HOUSE_ROOM_SCORE",
                                                  "HOUSE_RESIDENT_EDIT",
                                                  "HOUSE_BUILDING_TILE_DECO",
                                                  "HOUSE_ROOM_SCORE_PENALTY",
                                                  "HOUSE_RESIDENT_COLLECTION",
                                                  "HOUSE_RESIDENT_EDIT_POPUP"};

/// By their names in scripts.
const std::map<std::string_view, const char*> kLists = {{"HOUSE_RESIDENT_E", "HOUSE_RESIDENT_EDIT"},
                                                        {"HOUSE_RESIDENT_C", "HOUSE_RESIDENT_COLLECTION"},
                                                        {"HOUSE_SHOP_ITEM", "SHOP_HOUSE"}};

} // namespace

TutorialMode::Scripts& HouseTutorialMgr::g_tutorialMap = classWide<Scripts>();

// The scripts and the switch are the house's own, but the state and step maps are those of
// TutorialMgr. Whoever else uses these maps under the same category name would meet the same
// entries.
HouseTutorialMgr::HouseTutorialMgr()
    : TutorialMode(g_tutorialMap, TutorialMgr::g_tutorialStateMap, TutorialMgr::g_tutorialStepMap,
                   g_tutorialOn, kDialect)
{
}

// --- Scripts -----------------------------------------------------------------------------------------------

void HouseTutorialMgr::activateHouseTutorial(const std::string& category, bool active)
{
    // Sets the mark and nothing more: the steps do not start by it. StageHouse::activateTutorial
    // therefore readies the category right afterwards.
    if (TutorialScript* script = find(category))
        script->active = active;
}

bool HouseTutorialMgr::isHouseTutorialEnd(const std::string& category) const
{
    const TutorialScript* script = find(category);
    const auto step = steps.find(category);
    // The saved number is an index, and reaching the last one is enough: of four steps, 0 to 3,
    // the category has ended from 3 on. Without a script or without saved progress it has not
    // ended. The signed size matters for an empty script, where the bound becomes -1 instead of
    // wrapping round to a huge number.
    return script && step != steps.end() && step->second >= std::ssize(script->steps) - 1;
}

Node* HouseTutorialMgr::stage() const
{
    return StageHouse::g_stageHouse;
}

int HouseTutorialMgr::level() const
{
    return HouseInventoryMgr::instance()->getLevel();
}

Ref<TutSeq> HouseTutorialMgr::makeStep(const std::string& type) const
{
    // The leading colons pick the free function; without them the name would find this very
    // method. The two tables decide which step types a house script may use.
    return ::makeStep(type, {kStepsOfEveryMode, kStepsOnMaps});
}

const char* HouseTutorialMgr::indicatorGuideFile() const
{
    return "house_tutorial/house_tutorial_indicator_guide_%s.json";
}

bool HouseTutorialMgr::isSavingCategory(const std::string& category) const
{
    return std::ranges::count(kSavingCategories, category) > 0;
}

bool HouseTutorialMgr::holdsBack(const std::string&)
{
    // The category plays no part: while Comm has this flag set, the lessons of the house are all
    // held back alike.
    return Comm::instance()->m_houseRequested;
}

// --- What the player does and has been shown ---------------------------------------------------------------

bool HouseTutorialMgr::countsDeedsFor(const std::string&) const
{
    return StageHouse::isOwnHouse();
}

// The change is what has just been added, not the total. Totals are looked at in isMetAlready.
void HouseTutorialMgr::checkTutorialConditions(int objectId, int change)
{
    report({.objectId = objectId, .objectAddCount = change});
}

// Mind the overloads: a single number is a resident, while an object needs its change beside it.
// Leaving out the change still compiles and reports the wrong kind of deed.
void HouseTutorialMgr::checkTutorialConditions(int houseResidentId)
{
    report({.residentId = houseResidentId});
}

bool HouseTutorialMgr::isMetAlready(const TutSeqCondition& condition) const
{
    const TutorialDeed& awaited = condition.awaited;
    // -1 stands for no level asked. It has to be excluded first, since any ordinary level is at
    // least -1 and the condition would be met at once.
    if (awaited.userLevel != -1 && level() >= awaited.userLevel)
        return true;
    // Only things that stand in the house count, not those in store. If 3 are wanted and 2 stand
    // there, the test falls through to the residents. A wanted count of 0 is excluded because an
    // empty house would satisfy it.
    if (awaited.objectId > 0 && condition.objectMappedCount > 0 &&
        HouseInventoryMgr::instance()->getObjectCount(awaited.objectId).mapped >= condition.objectMappedCount)
        return true;
    const HouseResidentMgr* lodgers = HouseResidentMgr::instance();
    // Handled before the test for a positive id below, so that the marker is not taken for a
    // particular resident. With a count of 1 nobody has been added yet; 2 meets the condition.
    if (awaited.residentId == TutSeqCondition::kAnybody)
        return lodgers->getHouseResidentCount() > 1; // one comes with the house
    return awaited.residentId > 0 && lodgers->getDisposedFromId(awaited.residentId);
}

void HouseTutorialMgr::setFlag(const std::string& name)
{
    // Inserted before the refresh, so that a display asking isFlagSet while it is redrawn already
    // finds the flag. Setting it twice leaves one entry, though the refresh runs again.
    TutorialMgr::g_tutorialFlags.insert(name);
    if (StageHouse* stage = StageHouse::g_stageHouse; stage && (name == "GEM_OPEN" || name == "COIN_OPEN"))
        stage->refreshHUD(false);
}

bool HouseTutorialMgr::isFlagSet(const std::string& name) const
{
    // Only the script of the stage itself is asked for. As long as it is not loaded, each flag
    // therefore reads as set, even one that was never inserted.
    return !isOn || !find(kStage) || TutorialMgr::g_tutorialFlags.contains(name);
}

// --- Screens -----------------------------------------------------------------------------------------------

bool HouseTutorialMgr::isInTheWay(Node* child, const std::string& category) const
{
    // These two are judged by whether they are open, and before visibility is looked at. They
    // hinder the lessons of the stage alone: a lesson that belongs to the shop must be able to run
    // while the shop is open.
    if (isAnyOf<HouseShop, HouseVisitorList>(child))
        return category == kStage && static_cast<UILayer*>(child)->isOpen();
    // This exemption has to come before the test for modal layers, which would otherwise catch any
    // of these screens that is one.
    if (!child->isVisible() || isAnyOf<GachaStrip, ResidentEditUI, ResidentSheet, ResidentPicker>(child))
        return false;
    return isAnyOf<UILayerModal, CutscenePlayer>(child);
}

Ref<CutscenePlayer> HouseTutorialMgr::putUpCutscene(TutSeqCutscene& step)
{
    // If the file yields no screen, nothing is added and the caller receives null.
    const auto screen = HouseTutorialCutscene::createFromUIFile(step.shot.uxfName, &step);
    if (screen)
        StageHouse::g_stageHouse->addChild(screen, kCutsceneZ);
    return screen;
}

void HouseTutorialMgr::showMainUI(bool show)
{
    // Hiding goes through at any time, but a wish to show is dropped while a cutscene plays. It is
    // not remembered, so somebody has to ask again after the talk.
    if (StageHouse::g_stageHouse && !(show && CutscenePlayer::isPlaying()))
        StageHouse::g_stageHouse->showMainUI(show);
}

void HouseTutorialMgr::enableMenu(bool enable)
{
    if (StageHouse::g_stageHouse)
        StageHouse::g_stageHouse->enableMenu(enable);
}

// --- Fingers and popups ------------------------------------------------------------------------------------

bool HouseTutorialMgr::indicateButton(const std::string& key, bool show)
{
    // The result tells whether the key is known here, not whether a finger appeared: a known key
    // gives true even when there is no stage.
    if (key != "HOUSE_SHOP" && key != "HOUSE_RESIDENT")
        return false;
    if (StageHouse* stage = StageHouse::g_stageHouse)
        key == "HOUSE_SHOP" ? stage->showShopBtnIndicator(show) : stage->showResidentBtnIndicator(show);
    return true;
}

std::string HouseTutorialMgr::listNamed(const std::string& name) const
{
    // Turns a script's word into the category that StageHouse::activateIndicator understands, as
    // HOUSE_SHOP_ITEM into SHOP_HOUSE. An unknown word gives an empty string.
    const auto found = kLists.find(name);
    return found != kLists.end() ? found->second : "";
}

void HouseTutorialMgr::indicateRow(const TutSeqIndicate& step)
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->activateIndicator(step.category, step.objectId, step.row);
}

void HouseTutorialMgr::hideRowIndicator(const std::string& list)
{
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->deactivateIndicator(list);
}

MapView* HouseTutorialMgr::map() const
{
    return StageHouse::g_stageHouse ? StageHouse::g_stageHouse->mapLayer() : nullptr;
}

Node* HouseTutorialMgr::targetOf(const TutSeqPopup& step) const
{
    // Filled in by getObjectNode through its second argument. It starts as null, which is the
    // answer when there is no stage, no map, or a destination of 0.
    HouseMapObject* thing = nullptr;
    const StageHouse* stage = StageHouse::g_stageHouse;
    if (stage && stage->mapLayer() && step.destinationObjectId != 0)
        stage->mapLayer()->getObjectNode(step.destinationObjectId, thing);
    return thing;
}
