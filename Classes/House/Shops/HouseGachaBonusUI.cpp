/*
 * Takes the extra score for a type and id from the valid score event and hides the badge unless it
 * is above zero.
 */
#include "House/Shops/HouseGachaBonusUI.h"

#include "Events/EventMgr.h"
#include "House/Rooms/HouseScoreBonusEvent.h"

void HouseGachaBonusUI::showBonus(const std::string& type, int id)
{
    const HouseScoreBonusEvent* event = EventMgr::instance()->getValidHouseScoreBonusEvent();
    const int bonus = event ? event->getBonus(type, id) : 0;
    setVisible(bonus > 0);
    if (bonus > 0) {
        setIcon("house_interior_point_icon.png");
        setScore(bonus);
    }
}
