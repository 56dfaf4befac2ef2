// The event in which orders bring four kinds of item, and five of those are mixed into a prize.
#pragma once

#include "Data/Reward.h"
#include "Events/EventInfo.h"
#include "Events/OutlineColors.h"
#include "Inventory/Guarded.h"
#include "Mystery/GachaItemMixEventMgr.h"

#include <map>

class GachaItemMixEvent : public EventInfo, public EventTutorial
{
public:
    bool setInfo(const Json::Value& event) override;
    /// From the player's state.
    void setCurrency(const Json::Value& state);
    void userDataReset() override;

    /// How many of this kind one order brings: a visitor's for ORDER_NPC, a train for ORDER_MASS.
    int getCurrencyValue(int id) const;
    /// For the labels of rewards on the screen "ORDER", "ORDER_NPC" or "ORDER_MASS"; null when it has none.
    const Color* getBonusColor(std::string_view name) const { return m_outlineColors.find(name); }

    int m_normalGachaId = 0;
    int m_specialGachaId = 0; ///< drawn when a train's item is among the five
    bool m_popup = false;     ///< the first touch of the character plays a scene
    std::map<GachaItemMixEventMgr::ITEM_RANK, Guarded<int>>
        m_currencies; ///< only the kinds that the server named

private:
    OutlineColors m_outlineColors;
    std::vector<Reward> m_orderRewards;
};
