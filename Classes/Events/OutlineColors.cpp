/*
 * Turns the colour entries of an event's reward into a map by outline type, from which find()
 * answers.
 */
#include "Events/OutlineColors.h"

#include "Events/EventFields.h"

void OutlineColors::read(const Json::Value& reward)
{
    for (const Json::Value& entry : json::member(reward, "outline_color")) {
        traceJson("color", entry);
        const auto channel = [&](const char* key) {
            // The cast keeps the low eight bits: 255 stays 255, but 256 would become 0.
            return static_cast<std::uint8_t>(json::number(entry, key));
        };
        Color color{channel("red"), channel("green"), channel("blue")};
        // Without a numeric alpha the colour keeps the one it got when made from three channels.
        if (json::member(entry, "alpha").isNumeric())
            color.a = channel("alpha");
        m_colors.try_emplace(json::text(entry, "outlineType"), color);
    }
}

const Color* OutlineColors::find(std::string_view outlineType) const
{
    const auto found = m_colors.find(outlineType);
    // The pointer leads into the map, so it is good as long as this object keeps the entry.
    return found == m_colors.end() ? nullptr : &found->second;
}
