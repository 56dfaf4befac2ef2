/*
 * Fills the two gains of one kind of thing: the score bonus by its id, and a picture of what it
 * yields.
 */
#include "House/Shops/HouseObjectGains.h"

#include "House/Rooms/HouseMgr.h"
#include "Hud/IconUtil.h"

void HouseObjectGains::show(const HouseObject& kind)
{
    m_score->showBonus("HOUSE_OBJECT", kind.id);
    const HouseBuilingDecoReward* yield = HouseMgr::instance()->getBuildingDecoReward(kind.id);
    const Reward reward = yield && !yield->rewardList.empty() ? yield->rewardList.front() : Reward();
    const bool isDeco = reward.type == "HOUSE_OBJECT" || reward.type == "OBJECT";
    // Only the first reward counts. An OBJECT shows the deco picture, an ITEM the item picture;
    // another type hides the node and leaves both pictures unchanged.
    m_yield->setVisible(isDeco || reward.type == "ITEM");
    m_deco->setVisible(isDeco);
    m_item->setVisible(!isDeco);
    if (m_yield->isVisible())
        (isDeco ? m_deco : m_item)->swapPicture(IconUtil::getFromType(reward.type, reward.id, nullptr, true));
}
