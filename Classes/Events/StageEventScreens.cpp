// The stage: the screens of events.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Battle/BattleCombatCollectionUI.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "EventBuilding/EventBuilding.h"
#include "EventBuilding/EventBuildingCollectionUI.h"
#include "EventBuilding/EventBuildingEditPopupUI.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "EventBuilding/EventBuildingShop.h"
#include "Events/EventBoardNotice.h"
#include "Events/EventBoardUI.h"
#include "Events/EventMgr.h"
#include "Events/EventPresences.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemGetEventUI.h"
#include "MiniEvents/BingoUI.h"
#include "MiniEvents/ComposeEvent.h"
#include "MiniEvents/ComposeUI.h"
#include "MiniEvents/PuzzleEvent.h"
#include "MiniEvents/PuzzleEventUI.h"
#include "Ranking/BattleRankingUI.h"
#include "Ranking/ContributionNotice.h"
#include "Ranking/ContributionUI.h"
#include "Ranking/RankingUI.h"
#include "Residents/Resident.h"
#include "Shops/LimitedShop.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopEventMissionUI.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMgr.h"
#include "Shops/SecretShopMissionUI.h"
#include "Shops/SecretShopUI.h"
#include "engine/Log.h"

namespace {

// Opening the combat collection for this slot turns supporter mode on, and for a higher one turns
// it off; lower ones are refused.
constexpr int kSupporterSlot = 1;

} // namespace

void Stage::openEventBoardUI()
{
    present(EventBoardUI::createFromUIFile());
}

void Stage::showEventBoardNotice(const std::string& type)
{
    EventBoardNotice::show(*this, type);
}

// Goes round present: the address is set before the popup joins the stage, and open comes last,
// when the popup already has both its address and its place.
void Stage::openItemGetEventUI(const std::string& url)
{
    if (const auto popup = ItemGetEventUI::createFromUIFile()) {
        popup->setEventURL(url);
        addChild(popup, stageZ::kScreen);
        popup->open(); // now or later
    }
}

void Stage::openRankingUI()
{
    present(RankingUI::createFromUIFile());
}

// May be called at any time: shown gives null when the screen is not up, and then nothing happens.
// The other refresh methods here rest on the same test.
void Stage::refreshRankingUI()
{
    if (auto* screen = shown<RankingUI>())
        screen->refresh();
}

void Stage::openContributionUI()
{
    present(ContributionUI::createFromUIFile());
}

void Stage::refreshContributionUI()
{
    if (auto* screen = shown<ContributionUI>())
        screen->refresh();
}

void Stage::closeContributionUI()
{
    if (auto* screen = shown<ContributionUI>())
        screen->close();
}

void Stage::showContributionNotice()
{
    if (const auto notice = ContributionNotice::createFromUIFile()) {
        addChild(notice);
        notice->run();
    }
}

void Stage::openBingoUI()
{
    if (expectEvent(EventMgr::instance()->getValidBingoEvent()))
        present(BingoUI::createFromUIFile());
}

void Stage::refreshBingoUI()
{
    if (auto* screen = shown<BingoUI>())
        screen->refresh();
}

// Two screens share this entry. With a valid event, shopOpenState decides: the shop itself on the
// shop layer when it is open, otherwise the missions.
void Stage::openSecretShopUI()
{
    if (!expectEvent(EventMgr::instance()->getValidSecretShopEvent()))
        return;
    if (SecretShopMgr::instance()->shopOpenState())
        present(SecretShopUI::createUIFile(), stageZ::kShop);
    else
        present(SecretShopMissionUI::createFromUIFile());
}

// Here the caller chooses between shop and missions, while openSecretShopUI asks its manager. The
// shop goes through presentOnTop, the missions through present.
void Stage::openLimitedShopUI(bool shop)
{
    if (!expectEvent(EventMgr::instance()->getValidLimitedShopEvent()))
        return;
    if (shop)
        presentOnTop(LimitedShop::createFromUIFile());
    else
        present(LimitedShopEventMissionUI::createFromUIFile());
}

void Stage::showLimitedShopEffect()
{
    if (auto* screen = shown<LimitedShop>())
        screen->showEffect();
}

void Stage::openEventBuildingShopUI()
{
    if (expectEvent(EventMgr::instance()->getValidEventBuildingEvent()))
        present(EventBuildingShop::createFromUIFile());
}

void Stage::openEventBuildingInfoUI(Resident* worker)
{
    // A null worker leaves the popup null too, so nothing opens and the pointer is not followed.
    if (const auto popup = worker ? EventBuildingEditPopupUI::createFromUIFile(false) : nullptr)
        popup->openFor(*worker);
}

void Stage::openEventBuildingCollectionUI(int residentId, EventBuilding* building)
{
    if (const auto screen = EventBuildingCollectionUI::createFromUIFile())
        screen->openFor(residentId, building);
}

int Stage::getEventBuildingCollectionUISlot() const
{
    return getWorkerCollectionUISlot();
}

void Stage::closeEventBuildingCollectionUI()
{
    closeWorkerCollectionUI();
}

void Stage::openPuzzleEventUI()
{
    // The second test keeps a repeated call from opening the puzzle a second time.
    if (expectEvent(EventMgr::instance()->getValidPuzzleEvent()) && !shown<PuzzleEventUI>())
        present(PuzzleEventUI::createFromUIFile());
}

void Stage::refreshPuzzleEventUI()
{
    if (auto* screen = shown<PuzzleEventUI>())
        screen->refresh();
}

void Stage::showPuzzleEventAlarm()
{
    const PuzzleEvent* event = EventMgr::instance()->getValidPuzzleEvent();
    const auto board = farmState<EventPresences>().puzzleEventObject;
    // The level needed is included: with conditionLevel 10, a player at 9 gets no alarm and one at
    // 10 does. Nothing happens either while refreshPuzzleEvent has placed no board.
    if (board && event && InventoryMgr::instance()->getLevel() >= event->conditionLevel)
        board->showAlarm(true);
}

void Stage::openComposeUI()
{
    if (expectEvent(EventMgr::instance()->getValidComposeEvent()))
        present(ComposeUI::createFromUIFile());
}

void Stage::openBattleCombatCollectionUI(int slot, const std::string& attribute, int mode)
{
    // Refused before the party is touched, so a bad slot leaves the former choice as it was.
    if (slot < 1)
        return logAssert("BattleCombat slot " + std::to_string(slot) + " is not vaild.");
    // The choice is left in the shared party before the screen is created, so the screen can find
    // it there from the start. Slot 1 gives supporter mode; slot 3 gives none and selects 3. It
    // stays set even when the screen cannot be created.
    BattleCombatResidentMgr* party = BattleCombatResidentMgr::instance();
    party->m_isSupporterMode = slot == kSupporterSlot;
    party->m_attribute = attribute;
    party->m_selectedSlot = slot;
    if (const auto screen = BattleCombatCollectionUI::createFromUIFile()) {
        screen->m_openType = mode;
        presentOnTop(screen, stageZ::kDialog);
    }
}

void Stage::refreshBattleCombatCollection()
{
    if (auto* screen = shown<BattleCombatCollectionUI>())
        screen->refreshAllTableData();
}

void Stage::closeBattleCombatCollectionUI()
{
    // Unlike the refresh above, a missing screen does not pass in silence here: closeOrAssert gets
    // null together with the text of the condition.
    closeOrAssert(shown<BattleCombatCollectionUI>(), "m_battleCombatCollectionUI != nullptr");
}

void Stage::openBattleRankingUI()
{
    // While the ComposeUI is up, the ranking is laid over it through presentOnTop instead of going
    // through present.
    if (shown<ComposeUI>())
        presentOnTop(BattleRankingUI::createFromUIFile(), stageZ::kDialog);
    else
        present(BattleRankingUI::createFromUIFile(), stageZ::kDialog);
}

void Stage::refreshBattleRanKingUI()
{
    if (auto* screen = shown<BattleRankingUI>())
        screen->refresh();
}
