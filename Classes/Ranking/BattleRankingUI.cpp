/*
 * Supplies the raid ranking window with its layout, and asks EventMgr anew on each call for the
 * running and the finished battle event.
 */
#include "Ranking/BattleRankingUI.h"

#include "Battle/BattleRankingEvent.h"
#include "Events/EventMgr.h"

Ref<BattleRankingUI> BattleRankingUI::createFromUIFile()
{
    return readUI<BattleRankingUI>("raid_board_ranking", pageClasses());
}

RankingInfo* BattleRankingUI::runningEvent() const
{
    return EventMgr::instance()->getValidBattleRankingEvent();
}

RankingInfo* BattleRankingUI::resultEvent() const
{
    return EventMgr::instance()->getValidBattleRankingViewEvent();
}
