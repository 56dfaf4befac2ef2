/*
 * Adapts the general tutorial machinery to the fishing mode. start loads a category's script,
 * restores its progress and readies its steps; the overrides then tell the base class TutorialMode
 * which steps exist, which screens hold a lesson back, whether a condition is already met and
 * where a finger goes. Progress and flags live in maps owned by TutorialMgr, while the scripts
 * have a map of their own. What appears on screen goes through StageTsuri::g_stageTsuri, which can
 * be null.
 */
#include "Tsuri/Progress/TsuriTutorialMgr.h"

#include "Toolkit/isAnyOf.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Core/TsuriSpotListUI.h"
#include "Tsuri/Gear/TsuriRodComposeUI.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "Tsuri/Gear/TsuriToolBoxPopup.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriTutorialCutscene.h"
#include "Tsuri/Progress/TutSeqTsuri.h"
#include "Tsuri/Shops/TsuriGachaPopup.h"
#include "Tsuri/Shops/TsuriGachaShop.h"
#include "Tsuri/Shops/TsuriShop.h"
#include "Tsuri/Shops/tsuriGachas.h"
#include "Tutorial/TutSeqCondition.h"
#include "Tutorial/TutSeqCutscene.h"
#include "Tutorial/TutSeqIndicate.h"
#include "Tutorial/TutorialMgr.h"
#include "Tutorial/stepTypes.h"

#include <algorithm>
#include <map>
#include <string_view>

namespace {

// The last level at which flags are still looked up: at 5 isFlagSet asks the set, at 6 it is true
// for any name.
constexpr int kLastGuidedLevel = 5;
constexpr int kCutsceneZ = tsuriZ::kScreen + 1;
constexpr float kButtonsComeBack = 1;

constexpr TutorialDialect kDialect{.fileKey = "zev_name",
                                   .childrenKey = "ui_files",
                                   .sequencesKey = "zev_sequences",
                                   .isLastSavedStepDone = true,
                                   .liftsPopups = false};

constexpr StepType kStepTypes[] = {
    {"checkflag", step<TsuriTutSeqCheckFlag>},
    {"start_tsuri", step<TutSeqStartTsuri>},
    {"local_done", step<TutSeqLocalDone>},
};

// Compared as whole names, so TSURI_SPOT does not cover TSURI_SPOT_TOOL and each needs its own
// entry.
constexpr std::string_view kSavingCategories[] = {"TSURI_SPOT",        "TSURI_SHOP",     "STAGE_TSURI",
                                                  "TSURI_COMPOSE",     "TSURI_SPOTLIST", "TSURI_SPOT_TOOL",
                                                  "TSURI_SPOT_FAILURE"};

/// By their names in scripts, and by the keys of their fingers.
const std::map<std::string_view, const char*> kLists = {{"TSURI_AREA", "TSURI_AREA"},
                                                        {"AREA_ITEM", "TSURI_AREA"},
                                                        {"TSURI_SPOTLIST", "TSURI_SPOTLIST"},
                                                        {"SPOTLIST_ITEM", "TSURI_SPOTLIST"},
                                                        {"TSURI_SPOT_TOOL_ROD", "TSURI_SPOT_TOOL_ROD"},
                                                        {"TSURI_TOOL_ROD", "TSURI_SPOT_TOOL_ROD"},
                                                        {"TSURI_SPOT_TOOL_BAIT", "TSURI_SPOT_TOOL_BAIT"},
                                                        {"TSURI_TOOL_BAIT", "TSURI_SPOT_TOOL_BAIT"}};

bool isPlaying(const Node* child)
{
    return isAnyOf<TsuriTutorialCutscene>(child) && child->isRunning();
}

/// Lessons play over the screen that they are about.
bool isAbout(const std::string& category, const Node* screen)
{
    if (category == "TSURI_SPOTLIST")
        return isAnyOf<TsuriSpotListUI>(screen);
    if (category == "TSURI_ROD_COMPOSE")
        return isAnyOf<TsuriRodComposeUI>(screen);
    // The popup of a rod holds the list of what goes into its slots.
    return (category == "TSURI_SPOT_TOOL_POPUP" || category == "TSURI_ACCESSORY_EQUIP") &&
           isAnyOf<TsuriToolBoxPopup>(screen);
}

} // namespace

TutorialMode::Scripts& TsuriTutorialMgr::g_tutorialMap = classWide<Scripts>();

TsuriTutorialMgr::TsuriTutorialMgr()
    : TutorialMode(g_tutorialMap, TutorialMgr::g_tutorialStateMap, TutorialMgr::g_tutorialStepMap,
                   g_tutorialOn, kDialect)
{
}

// --- Scripts -----------------------------------------------------------------------------------------------

bool TsuriTutorialMgr::start(const std::string& category, const std::string& script, bool alwaysOn)
{
    // A failed load stops here, before any progress is restored. For the script tsuri_tutorial_rod
    // the path is tsuri_tutorial/tsuri_tutorial_rod_%s.json, with %s left for the language.
    if (!load(category, "tsuri_tutorial/" + script + "_%s.json", alwaysOn))
        return false;
    loadTutorial(category, true);
    readyTutorial(category);
    return true;
}

bool TsuriTutorialMgr::startLessons(const std::string& category, const std::string& script, bool alwaysOn)
{
    return start(category, "tsuri_tutorial_" + script, alwaysOn);
}

Node* TsuriTutorialMgr::stage() const
{
    return StageTsuri::g_stageTsuri;
}

int TsuriTutorialMgr::level() const
{
    return TsuriInventoryMgr::instance()->getLevel();
}

Ref<TutSeq> TsuriTutorialMgr::makeStep(const std::string& type) const
{
    return ::makeStep(type, {kStepTypes, kStepsOfEveryMode});
}

const char* TsuriTutorialMgr::indicatorGuideFile() const
{
    return "tsuri_tutorial/tsuri_tutorial_indicator_guide_%s.json";
}

bool TsuriTutorialMgr::isSavingCategory(const std::string& category) const
{
    return std::ranges::count(kSavingCategories, category) > 0;
}

void TsuriTutorialMgr::setFlag(const std::string& name)
{
    TutorialMgr::g_tutorialFlags.insert(name);
}

bool TsuriTutorialMgr::isFlagSet(const std::string& name) const
{
    return level() > kLastGuidedLevel || TutorialMgr::g_tutorialFlags.contains(name);
}

// --- Screens -----------------------------------------------------------------------------------------------

bool TsuriTutorialMgr::isInTheWay(Node* child, const std::string& category) const
{
    if (!child->isVisible())
        return false;
    if (const auto* spot = dynamic_cast<TsuriSpot*>(child))
        return !spot->isAtRest();
    // This goes before the general check below, which would count those that are modal as
    // obstacles. Lessons may play over the shops and the toolbox, and isAbout adds the screen that
    // belongs to the category: a TsuriSpotListUI lets TSURI_SPOTLIST through, but not
    // TSURI_ROD_COMPOSE if it is modal.
    if (isAnyOf<TsuriShop, TsuriGachaShop, TsuriGachaPopup, TsuriToolBox>(child) || isAbout(category, child))
        return false;
    return isAnyOf<UILayerModal, TsuriTutorialCutscene>(child);
}

bool TsuriTutorialMgr::isMetAlready(const TutSeqCondition& condition) const
{
    // Without a gacha that a ticket pays for, there is nothing to wait for at that popup, so the
    // condition counts as met.
    if (condition.classId == "TsuriGachaPopup" && !tsuriGachas::paidByTicket())
        return true;
    // -1 stands for no awaited level. An awaited level of 3 is met at 3 and above.
    return condition.awaited.userLevel != -1 && level() >= condition.awaited.userLevel;
}

Ref<CutscenePlayer> TsuriTutorialMgr::putUpCutscene(TutSeqCutscene& step)
{
    const auto screen = TsuriTutorialCutscene::createFromUIFile(step.shot.uxfName, &step);
    if (screen)
        StageTsuri::g_stageTsuri->addChild(screen, kCutsceneZ);
    return screen;
}

void TsuriTutorialMgr::showMainUI(bool show)
{
    const StageTsuri* stage = StageTsuri::g_stageTsuri;
    // Hiding is done at once, but showing is refused while a cutscene child is still running, so
    // that the end of one does not bring the controls back over another.
    if (!stage || (show && std::ranges::any_of(stage->children(), isPlaying)))
        return;
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        show ? hud->restore() : hud->hide();
    if (TsuriSpot* spot = stage->getSpot())
        spot->turnCutsceneMode(!show, show ? kButtonsComeBack : 0);
}

// --- Fingers -----------------------------------------------------------------------------------------------

/// No lesson leads to a draw that costs gems.
bool TsuriTutorialMgr::indicateButton(const std::string& key, bool show)
{
    const StageTsuri* stage = StageTsuri::g_stageTsuri;
    // This key is dealt with here whether or not the shop is open. pointAt receives null when the
    // finger is to go or when no gacha can be paid by ticket.
    if (key == "FREE_DRAW") {
        if (auto* shop = stage ? stage->shown<TsuriGachaShop>() : nullptr)
            shop->pointAt(show ? tsuriGachas::paidByTicket() : nullptr, key);
        return true;
    }
    // For buy_btn the answer is true only while the popup offers another gacha than the one a
    // ticket pays for. That claims the key as dealt with, without a finger being shown. With show
    // false there is no popup to ask, and the answer is false.
    const auto* popup = stage && key == "buy_btn" && show ? stage->shown<TsuriGachaPopup>() : nullptr;
    return popup && popup->gachaInfo() != tsuriGachas::paidByTicket();
}

std::string TsuriTutorialMgr::listNamed(const std::string& name) const
{
    // Two names can lead to one list: AREA_ITEM and TSURI_AREA both give TSURI_AREA. An unknown
    // name gives an empty string.
    const auto found = kLists.find(name);
    return found != kLists.end() ? found->second : "";
}

void TsuriTutorialMgr::indicateRow(const TutSeqIndicate& step)
{
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    // A positive objectId picks a rod in the toolbox. When the toolbox is not there, or the step
    // has no such id, the finger goes to the step's row in the category's list.
    if (TsuriToolBox* box = stage && step.objectId > 0 ? stage->getToolbox() : nullptr)
        box->indicateRod(step.objectId);
    else if (stage)
        stage->activateIndicator(step.category, step.row);
}

void TsuriTutorialMgr::hideRowIndicator(const std::string& list)
{
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->deactivateIndicator(list);
}
