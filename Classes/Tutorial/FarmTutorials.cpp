/*
 * Fits the general run of tutorials to the farm. Steps come from makeStep(); holdsBack() may queue
 * a category behind another scene, and onFinished() lifts the hold of an opening cutscene. Steps
 * then ask here whether the player is at home, which screens block them, and whether their
 * condition is met already. The answers are read afresh from shared state, such as the stage, the
 * map and the static members of TutorialMgr, Building and LevelUpNotice. Without a farm map,
 * targets come out null and no building or product counts as ready.
 */
#include "Tutorial/FarmTutorials.h"

#include "Base/EnvMgr.h"
#include "Buildings/Building.h"
#include "Comm/Comm.h"
#include "Farm/Stage.h"
#include "Farm/farmMap.h"
#include "Gacha/GachaShop.h"
#include "Growing/DragIcon.h"
#include "Growing/Species.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/MailUI.h"
#include "Map/MapLayer.h"
#include "MapObjects/ObjectItem.h"
#include "MiniEvents/PuzzleEventUI.h"
#include "Progress/LevelUpNotice.h"
#include "Residents/Resident.h"
#include "Residents/ResidentCollectionUI.h"
#include "Residents/ResidentEditUI.h"
#include "Residents/ResidentMgr.h"
#include "Shops/Shop.h"
#include "Social/SocialList.h"
#include "Toolkit/UILayerModal.h"
#include "Toolkit/isAnyOf.h"
#include "Tutorial/TutSeqCondition.h"
#include "Tutorial/TutSeqCutscene.h"
#include "Tutorial/TutSeqFarm.h"
#include "Tutorial/TutSeqHandOver.h"
#include "Tutorial/TutSeqIndicate.h"
#include "Tutorial/TutorialCutscene.h"
#include "Tutorial/TutorialMgr.h"
#include "Tutorial/TutorialPopup.h"
#include "Tutorial/stepTypes.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr StepType kStepTypes[] = {
    {"farmname", step<TutSeqFarmname>, kWaitsForScreens},
    {"show_effect", step<TutSeqShowEffect>, kWaitsForScreens},
    {"notice", step<TutSeqNotice>},
    {"showmessage", step<TutSeqShowMessage>},
    {"npcopen", step<TutSeqNpcopen>},
    {"logineventopen", step<TutSeqLoginEventOpen>},
    {"gembonus", step<TutSeqGemBonus>},
    {"open_dailymission", step<TutSeqDailyMissionUI>},
    {"open_eventboard", step<TutSeqEventBoardUI>},
    {"open_ranking", step<TutSeqRankingUI>},
    {"open_contribution", step<TutSeqContributionUI>},
    {"open_secretshop", step<TutSeqSecretShopUI>},
    {"open_limitedshop", step<TutSeqLimitedShopUI>},
    {"open_puzzleevent", step<TutSeqPuzzleEventUI>},
    {"open_conposeevent", step<TutSeqComposeEventUI>},
    {"open_battle_combat", step<TutSeqBattleCombatEventUI>},
    {"open_mixgacha", step<TutSeqMixGachaEventUI>},
};

constexpr std::string_view kSavingCategories[] = {"SHOP",
                                                  "STAGE",
                                                  "GACHA",
                                                  "STAGE_UNCLE",
                                                  "UNLOCK_HOUSE",
                                                  "RESIDENT_EDIT",
                                                  "TRAIN_BOX_TICKET",
                                                  "RESIDENT_COLLECTION",
                                                  "RESIDENT_EDIT_POPUP"};

constexpr int kEgg = 100020;

/// By their names in scripts.
const std::map<std::string, std::string> kLists = {{"SHOP_ITEM", "SHOP"},
                                                   {"RESIDENT_E", "RESIDENT_EDIT"},
                                                   {"RESIDENT_C", "RESIDENT_COLLECTION"},
                                                   {"SOCIAL_ITEM", "SOCIAL"}};

} // namespace

FarmTutorials::FarmTutorials()
    : TutorialMode(TutorialMgr::g_tutorialMap, TutorialMgr::g_tutorialStateMap,
                   TutorialMgr::g_tutorialStepMap, TutorialMgr::g_tutorialOn)
{
}

// --- Scripts -----------------------------------------------------------------------------------------------

Node* FarmTutorials::stage() const
{
    return Stage::g_stage;
}

int FarmTutorials::level() const
{
    return InventoryMgr::instance()->getLevel();
}

Ref<TutSeq> FarmTutorials::makeStep(const std::string& type) const
{
    return ::makeStep(type, {kStepTypes, kStepsOfEveryMode, kStepsOnMaps});
}

bool FarmTutorials::isSavingCategory(const std::string& category) const
{
    return std::ranges::count(kSavingCategories, category) > 0;
}

// The first reason that applies decides: a building's opening cutscene, a level-up notice still
// due, an unfinished scene of a lower level. Each of these stores the category for later, so that
// it is not lost. A requested user home comes last and holds it back without storing it.
bool FarmTutorials::holdsBack(const std::string& category)
{
    if (const std::string& opening = Building::s_openCutsceneCategory; !opening.empty()) {
        // The opening cutscene must not wait for itself. It also passes by the two checks below.
        if (opening != category)
            return queue(opening, category), true;
    } else if (!LevelUpNotice::g_levelUpNoticed) {
        return LevelUpNotice::g_queuedTutorials.insert(category), true;
    } else if (const std::string scene = sceneOfLowerLevel(category); !scene.empty()) {
        return queue(scene, category), true;
    }
    return Comm::instance()->m_userHomeRequested;
}

/// Several levels may come at once. Their scenes are played one after the other, not line by line in turn.
std::string FarmTutorials::sceneOfLowerLevel(const std::string& category) const
{
    std::string first;
    // Remembers the lowest unfinished scene on the way up. At level 5, with unfinished scenes for
    // levels 2 and 4, the scene of 4 is told to wait for that of 2, while the scene of 2 gets an
    // empty string. So does a category that belongs to no level reached yet.
    for (int reached = 1; reached <= level(); ++reached) {
        const std::string scene = TutorialMgr::getCategoryForLevel(reached);
        // Compared before the scene is recorded, or a scene would be told to wait for itself.
        if (scene == category)
            return first;
        if (const TutorialScript* script = find(scene); first.empty() && script && !script->finished)
            first = scene;
    }
    return {};
}

void FarmTutorials::onFinished(const std::string& category)
{
    // While this name stands, holdsBack() queues the other categories behind it, so only its own
    // end may clear it.
    if (Building::s_openCutsceneCategory == category)
        Building::s_openCutsceneCategory.clear();
}

bool FarmTutorials::countsDeedsFor(const std::string& category) const
{
    const EnvMgr* env = EnvMgr::instance();
    return env->isOwnHome() || (env->isUnclesHome() && category == "STAGE_UNCLE");
}

// --- Steps -------------------------------------------------------------------------------------------------

bool FarmTutorials::isAtHome() const
{
    // A requested visit counts as having left, though the environment still says own home.
    return stage() && EnvMgr::instance()->isOwnHome() && !Comm::instance()->m_userHomeRequested;
}

// The screens named first are judged by isOpen() alone and block just the two stage categories: an
// open Shop stops "STAGE" but not "SHOP". Other children block every category, if they are visible
// and of a blocking type.
bool FarmTutorials::isInTheWay(Node* child, const std::string& category) const
{
    // Other tutorials and cutscenes play over these.
    if (isAnyOf<Shop, GachaShop, SocialList, ResidentEditUI, ResidentCollectionUI, MailUI>(child))
        return (category == "STAGE" || category == "STAGE_UNCLE") && static_cast<UILayer*>(child)->isOpen();
    if (!child->isVisible() || isAnyOf<PuzzleEventUI>(child))
        return false;
    // A sickle or a seed on the stage is in his hand: he may sweep to the end.
    return isAnyOf<UILayerModal, TutorialCutscene, DragIcon>(child);
}

// Finds out whether the awaited thing is already there, so that the step need not wait for it to
// happen again. The checks run from top to bottom, and fields left unset are passed over.
bool FarmTutorials::isMetAlready(const TutSeqCondition& condition) const
{
    if (condition.awaited.userLevel != -1 && level() >= condition.awaited.userLevel)
        return true;
    const auto hasMaker = [](int item, int status) {
        Node* maker = nullptr;
        return farmMap() && farmMap()->getObjectNodeFromItem(item, status, maker);
    };
    // It may have got ready while the game was closed.
    if (condition.awaited.itemReadyCount == 1 && hasMaker(condition.awaited.itemId, ObjectItem::FINISHED))
        return true;
    // A hen that was fed before her lesson takes nothing until she has laid.
    if (condition.awaited.itemId == kChicken.feedId && farmMap() && !hasMaker(kEgg, ObjectItem::UNALLOCATED))
        return true;
    // A resident who is found settles the matter either way; only an id that finds nobody goes on
    // to the object checks.
    if (condition.awaited.residentId > 0)
        if (const Resident* resident =
                ResidentMgr::instance()->getResidentFromId(condition.awaited.residentId))
            return resident->slot != Resident::kNoSlot;
    const int kind = condition.awaited.objectId;
    if (kind <= 0)
        return false;
    if (condition.objectMappedCount > 0 &&
        InventoryMgr::instance()->getObjectCountMapped(kind) >= condition.objectMappedCount)
        return true;
    if (condition.awaited.objectReadyCount <= 0 || !farmMap())
        return false;
    // The cast gives null for a missing object and for one that is no Building; both count as not
    // ready.
    const auto* building = dynamic_cast<Building*>(farmMap()->getMapObjectByObjectId(kind));
    return building && building->isOpen();
}

void FarmTutorials::setFlag(const std::string& name)
{
    TutorialMgr::setFlag(name);
}

bool FarmTutorials::isFlagSet(const std::string& name) const
{
    return TutorialMgr::isFlagSet(name);
}

// --- Cutscenes ---------------------------------------------------------------------------------------------

Ref<CutscenePlayer> FarmTutorials::putUpCutscene(TutSeqCutscene& step)
{
    // May come out null, which is passed on without adding anything to the stage.
    const auto screen = TutorialCutscene::createFromUIFile(step.shot.uxfName, &step);
    if (screen)
        Stage::g_stage->addChild(screen, stageZ::kCutscene);
    return screen;
}

void FarmTutorials::showMainUI(bool show)
{
    // Hiding is passed on at any time, but a request to show is dropped while a cutscene plays.
    if (Stage::g_stage && !(show && CutscenePlayer::isPlaying()))
        Stage::g_stage->showMainUI(show);
}

void FarmTutorials::enableMenu(bool enable)
{
    if (Stage* farm = Stage::g_stage)
        enable ? farm->enableMenu() : farm->disableMenu();
}

// --- Fingers -----------------------------------------------------------------------------------------------

bool FarmTutorials::indicateButton(const std::string& key, bool show)
{
    if (key != "SHOP" && key != "GACHA")
        return false;
    if (Stage* farm = Stage::g_stage)
        key == "SHOP" ? farm->showShopBtnIndicator(show) : farm->showGachaBtnIndicator(show);
    // True means that the key is one of the two buttons, even if no stage was there.
    return true;
}

// Turns a script's name into a list's category, "SHOP_ITEM" into "SHOP"; an unknown name gives an
// empty string.
std::string FarmTutorials::listNamed(const std::string& name) const
{
    const auto found = kLists.find(name);
    return found != kLists.end() ? found->second : std::string();
}

void FarmTutorials::indicateRow(const TutSeqIndicate& step)
{
    if (Stage::g_stage)
        Stage::g_stage->activateIndicator(step.category, step.row);
}

void FarmTutorials::hideRowIndicator(const std::string& list)
{
    if (Stage::g_stage)
        Stage::g_stage->deactivateIndicator(list);
}

// --- Popups ------------------------------------------------------------------------------------------------

MapView* FarmTutorials::map() const
{
    return farmMap();
}

Node* FarmTutorials::targetOf(const TutSeqPopup& step) const
{
    // Stays null without a farm map or when the step names neither target; an object id goes
    // before an item id.
    Node* target = nullptr;
    if (farmMap() && step.destinationObjectId != 0)
        farmMap()->getObjectNode(step.destinationObjectId, target);
    else if (farmMap() && step.destinationItemId != 0)
        farmMap()->getObjectNodeFromItem(step.destinationItemId, step.destinationItemStatus, target);
    return target;
}
