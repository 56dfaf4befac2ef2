// While it runs, some things and residents are worth more in a room's score.
#pragma once

#include "Events/EventInfo.h"

#include <json/forwards.h>

#include <string>
#include <vector>

class HouseScoreBonusEvent : public EventInfo
{
public:
    bool setInfo(const Json::Value& event) override;
    /// What it has brought the player.
    void setData(const Json::Value& state);

    /// In percent; the type is "HOUSE_OBJECT" or "HOUSE_RESIDENT".
    int getBonus(const std::string& type, int id) const;
    bool isEventGacha(int gachaId) const;
    /// 0 without any.
    int firstGacha() const { return m_gachaIds.empty() ? 0 : m_gachaIds.front(); }

    int scoreBonus = 0;
    std::vector<int> invisibleGachaIds; ///< not offered while it runs

private:
    struct HouseScoreBonusItem
    {
        std::string type;
        int id;
        int scoreBonus;
    };

    std::vector<HouseScoreBonusItem> m_items;
    std::vector<int> m_gachaIds;
};
