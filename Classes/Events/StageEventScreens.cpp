// The stage: the screens of events.
#include "Farm/Stage.h"

#include "Events/EventBoardNotice.h"
#include "Farm/StageLayout.h"
#include "Ranking/ContributionNotice.h"
#include "engine/Log.h"

void Stage::openEventBoardUI()
{
    PENDING("events: Stage::openEventBoardUI");
}

void Stage::showEventBoardNotice(const std::string& type)
{
    if (const auto notice = EventBoardNotice::createFromUIFile(type)) {
        notice->setInfo(type);
        addChild(notice, stageZ::kEventNotice);
        notice->run();
    }
}

void Stage::openItemGetEventUI(const std::string&)
{
    PENDING("events: Stage::openItemGetEventUI");
}

void Stage::openRankingUI()
{
    PENDING("events: Stage::openRankingUI");
}

void Stage::refreshRankingUI()
{
    PENDING("events: Stage::refreshRankingUI");
}

void Stage::openContributionUI()
{
    PENDING("events: Stage::openContributionUI");
}

void Stage::refreshContributionUI()
{
    PENDING("events: Stage::refreshContributionUI");
}

void Stage::closeContributionUI()
{
    PENDING("events: Stage::closeContributionUI");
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
    PENDING("events: Stage::openBingoUI");
}

void Stage::refreshBingoUI()
{
    PENDING("events: Stage::refreshBingoUI");
}

void Stage::openSecretShopUI()
{
    PENDING("events: Stage::openSecretShopUI");
}

void Stage::openLimitedShopUI(bool)
{
    PENDING("events: Stage::openLimitedShopUI");
}

void Stage::showLimitedShopEffect()
{
    PENDING("events: Stage::showLimitedShopEffect");
}

void Stage::openEventBuildingShopUI()
{
    PENDING("events: Stage::openEventBuildingShopUI");
}

void Stage::openEventBuildingInfoUI(Resident*)
{
    PENDING("events: Stage::openEventBuildingInfoUI");
}

void Stage::openEventBuildingCollectionUI(int, EventBuilding*)
{
    PENDING("events: Stage::openEventBuildingCollectionUI");
}

int Stage::getEventBuildingCollectionUISlot() const
{
    PENDING("events: Stage::getEventBuildingCollectionUISlot");
    return 0;
}

void Stage::closeEventBuildingCollectionUI()
{
    PENDING("events: Stage::closeEventBuildingCollectionUI");
}

void Stage::openPuzzleEventUI()
{
    PENDING("events: Stage::openPuzzleEventUI");
}

void Stage::refreshPuzzleEventUI()
{
    PENDING("events: Stage::refreshPuzzleEventUI");
}

void Stage::showPuzzleEventAlarm()
{
    PENDING("events: PuzzleEventObject::showAlarm(true), when the board is on the map");
}

void Stage::openComposeUI()
{
    PENDING("events: Stage::openComposeUI");
}

void Stage::openBattleCombatCollectionUI(int, const std::string&, int)
{
    PENDING("events: Stage::openBattleCombatCollectionUI");
}

void Stage::refreshBattleCombatCollection()
{
    PENDING("events: Stage::refreshBattleCombatCollection");
}

void Stage::closeBattleCombatCollectionUI()
{
    PENDING("events: Stage::closeBattleCombatCollectionUI");
}

void Stage::openBattleRankingUI()
{
    PENDING("events: Stage::openBattleRankingUI");
}

void Stage::refreshBattleRanKingUI()
{
    PENDING("events: Stage::refreshBattleRanKingUI");
}
