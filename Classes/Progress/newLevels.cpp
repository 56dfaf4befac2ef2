#include "Progress/newLevels.h"

#include "Base/EnvMgr.h"
#include "Base/Singleton.h"
#include "Battle/BattleCombatMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/orderRequests.h"
#include "Platform/AdjustCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Progress/LevelUpNotice.h"
#include "Progress/PendingLevelUp.h"
#include "Shops/SecretShopMgr.h"
#include "Shops/Shop.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <string>

namespace {

struct NewLevels
{
    int reported = 0; ///< 0 until the server has told a level
    int answered = 0; ///< whose notice the player has closed
};
NewLevels& g_told = classWide<NewLevels>();

/// A file named after his level keeps the last one that he was told of. When he has risen further elsewhere
/// by the next start, it is not asked for any more.
const std::string kUntoldFolder = "new_levels";

/// The steps of a newcomer's way into the game, by the level that ends them.
const std::map<int, const char*> kInflowSteps = {{2, "TUTORIAL_01"}, {3, "TUTORIAL_03"}, {4, "TUTORIAL_08"},
                                                 {5, "TUTORIAL_11"}, {6, "TUTORIAL_13"}, {7, "TUTORIAL_16"},
                                                 {8, "TUTORIAL_19"}, {9, "TUTORIAL_23"}, {10, "TUTORIAL_24"}};

void reportLevel(int level)
{
    for (const Reward* reward : DataMgr::instance()->getLevelRewards(level)) {
        PlumvexCaller::MONEY_TAG tag{};
        int paidAfter = 0;
        int freeAfter = 0;
        if (StatisticsMgr::plumvex_MakeTagAndValue(*reward, tag, paidAfter, freeAfter, 0))
            PlumvexCaller::MONEY_G_LEVEL_UP_REWARD_LevelUpReward(level, tag, std::to_string(level), "", 0,
                                                                 paidAfter, reward->value, freeAfter);
    }
    if (const auto step = kInflowSteps.find(level); step != kInflowSteps.end())
        PlumvexCaller::getInstance()->INFLOW_TRACE(step->second);
    AdjustCaller::Instance()->sendLevelAchieved(level);
}

void refreshAfterLevels(Stage& stage)
{
    DataMgr::instance()->setShopList();
    if (Shop* shop = stage.shop())
        shop->refreshOnLevelup();
    if (const EnvMgr* env = EnvMgr::instance(); env->isOwnHome()) {
        requestBoardOrders(InventoryMgr::instance()->getLevel()); // a lesson leads to the board
        TutorialMgr::readyTutorial("STAGE");
    } else if (env->isUnclesHome())
        TutorialMgr::readyTutorial("STAGE_UNCLE");
    AchieveMgr::instance()->onLevelup();
    DeliveryMgr::instance()->refreshItemList();
    stage.refreshLoginStampEvent();
    stage.refreshLimitedShopEvent();
    // These call nobody before he may answer.
    stage.refreshBillboardEvent();
    stage.refreshPuzzleEvent();
    BattleCombatMgr::instance()->showBattleCombatObjectReady();
    stage.refreshResidentEventReward();
    stage.refreshOrderRewardEvent();
    SecretShopMgr::instance()->set();    // its keeper waits for a level
    Comm::instance()->userEventAllGet(); // and packages, pedlar and welcome missions for theirs
}

void showNextNotice(Stage& stage, int level)
{
    const auto notice = LevelUpNotice::createFromUIFile(level);
    if (!notice)
        stage.farmState<PendingLevelUp>().isSet = false; // nobody else would
    // As the current screen it would shut what he has open, and only then wait.
    stage.presentOnTop(notice, stageZ::kLevelUp);
}

} // namespace

void keepForNextStart(int level)
{
    const std::string name = std::to_string(level);
    if (g_told.answered < level)
        FileMgr::instance()->saveFile(kUntoldFolder, name, std::to_string(g_told.answered));
    else
        FileMgr::instance()->removeFile(kUntoldFolder + '/' + name);
}

void beginNewLevelsAfter(int level)
{
    if (g_told.reported != 0)
        return;
    const std::string told = FileMgr::instance()->loadFile(kUntoldFolder + '/' + std::to_string(level));
    g_told = {level, told.empty() ? level : std::atoi(told.c_str())};
}

void tellOfNewLevels(Stage& stage)
{
    const int level = InventoryMgr::instance()->getLevel();
    // A game that has lost touch with the server may have counted too far.
    g_told = {std::min(g_told.reported, level), std::min(g_told.answered, level)};

    // The notice comes first, for it holds back the lessons that the level begins.
    if (g_told.answered < level && !stage.firstChild<LevelUpNotice>())
        showNextNotice(stage, g_told.answered + 1);
    if (g_told.reported == level)
        return;
    refreshAfterLevels(stage);
    while (g_told.reported < level)
        reportLevel(++g_told.reported);
    keepForNextStart(level);
}

void onLevelNoticeAnswered(Stage& stage, int level)
{
    g_told.answered = std::max(g_told.answered, level);
    keepForNextStart(InventoryMgr::instance()->getLevel());
    tellOfNewLevels(stage);
}

void forgetToldLevels(bool isSamePlayer)
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    // What he reaches on another phone is told there.
    if (!isSamePlayer || (g_told.answered >= wallet->getLevel() && !wallet->checkLevelUp(0)))
        g_told = {};
}
