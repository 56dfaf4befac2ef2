// The colours by which the screens of orders mark what an event adds to a reward.
#pragma once

#include "Engine.h"
#include "engine/Geometry.h"
#include "engine/Json.h"

#include <map>
#include <string>
#include <string_view>

class OutlineColors
{
public:
    /// From the "reward" of an event's detail. Of two for the same screen, the first counts.
    void read(const Json::Value& reward);
    /// For "ORDER", "ORDER_NPC" or "ORDER_MASS"; null when the event names none.
    const Color* find(std::string_view outlineType) const;

private:
    std::map<std::string, Color, std::less<>> m_colors;
};
