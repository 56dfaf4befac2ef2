/*
 * Runs the animation of the score gauge and turns its arrow towards the change. Unless the run is
 * for a bonus, it then reads the room's bonuses from HouseMgr and shows a mark for those that rose
 * or fell.
 */
#include "House/Rooms/HouseScoreGauge.h"

#include "Base/ScreenLog.h"
#include "House/Rooms/HouseMgr.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

#include <string>

Ref<HouseScoreGauge> HouseScoreGauge::createFromUIFile()
{
    auto gauge = readUI<HouseScoreGauge>("house_interior_gauge");
    if (!gauge)
        logAssert("HouseScoreGauge loading failed.");
    return gauge;
}

void HouseScoreGauge::addGaugeAnimation(int from, int to, float delay, float duration, bool isBonus)
{
    ScoreGauge::addGaugeAnimation(from, to, delay, duration);
    m_arrow->setVisible(from != to);
    // With equal scores "down" is run too, but the arrow is hidden by then.
    Player::of(m_arrow)->run(from < to ? "up" : "down");
    for (Layer* mark : m_bonuses)
        mark->setVisible(false);
    if (!isBonus)
        markBonuses();
}

/// From the first place on, only those that have changed.
void HouseScoreGauge::markBonuses()
{
    int next = 0;
    for (const HouseRoomBonus& bonus : HouseMgr::instance()->m_roomBonuses) {
        if (bonus.change == 0)
            continue;
        // The index moves on only for a changed bonus, so the marks leave no gap: if just the
        // third bonus changed, it takes the first mark.
        Layer* mark = m_bonuses[next++];
        mark->setVisible(true);
        Player::of(mark)->run(bonus.kind + std::string(bonus.change < 0 ? "_debuff" : ""));
    }
}

Point HouseScoreGauge::penaltyTextWorldPos() const
{
    return m_penaltyText->parent()->toWorld(m_penaltyText->position());
}
