/*
 * Shows the percentage badge only when the running ranking gives this resident a bonus; the score
 * is asked for only then, so a null ranking is never used.
 */
#include "Residents/ResidentBonusUI.h"

#include "Events/EventMgr.h"
#include "Ranking/RankingEvent.h"
#include "engine/Player.h"

void ResidentBonusUI::showRankingBonus(int residentId, int level)
{
    const RankingEvent* ranking = EventMgr::instance()->getValidRankingEvent();
    setVisible(ranking && ranking->getResidentBonusById(residentId) > 0);
    if (isVisible())
        setScore(ranking->getResidentScore(residentId, level));
}

void ResidentBonusUI::showScore(const std::string& text)
{
    m_score->setString(text);
    Player::of(this)->run("Default Timeline");
}
