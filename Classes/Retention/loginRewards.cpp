/*
 * Finds the icon and the name for a login reward and puts them on the screen. Both functions use
 * lookOf(), which has three results: nothing for a type it doesn't know, an empty look for a known
 * type whose id has no data, and a full look. Only the middle case is logged there.
 */
#include "Retention/loginRewards.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Data/Reward.h"
#include "Hud/IconUtil.h"

#include <optional>

namespace loginRewards {
namespace {

constexpr int kExperienceId = 1;

/// Without an icon when the id is unknown.
struct Look
{
    std::string icon = {};
    std::string name = {};
};

Look unknown(const char* complaint)
{
    // The empty look still counts as a known type, so showIcon() answers true for it.
    logAssert(complaint);
    return {};
}

// PENDING login rewards: the comeback board and its show also know "HOUSE_OBJECT" and "HOUSE_RESIDENT"
std::optional<Look> lookOf(const Reward& reward, const char* noSuchItem)
{
    const int id = static_cast<int>(reward.id);
    if (reward.type == "ITEM") {
        const Item* item = DataMgr::instance()->getItem(id);
        return item ? Look{item->iconFile(), item->getName()} : unknown(noSuchItem);
    }
    if (reward.type == "OBJECT") {
        const Object* kind = DataMgr::instance()->getObject(id);
        return kind ? Look{kind->uiFile + "_icon.png", kind->getName()} : unknown("Unknown reward object.");
    }
    if (reward.type == "CURRENCY")
        return Look{IconUtil::get(id, false), STR::get(id)};
    if (reward.type == "RESIDENT" || reward.type == "RESIDENT_MAIL")
        return Look{"gacha_rozerora_ticket_icon.png", STR::get(id)};
    return std::nullopt;
}

} // namespace

bool showIcon(const Reward& reward, Picture* icon)
{
    const auto look = lookOf(reward, "Unknown reward item.");
    // Without an icon the picture keeps what it showed before.
    if (look && !look->icon.empty())
        icon->swapPicture(look->icon);
    return look.has_value();
}

void showInFull(const Reward& reward, Picture* icon, Label* name, Label* amount)
{
    // Cleared first, so that the early return below leaves no amount from an earlier reward.
    amount->setString("");
    auto look = lookOf(reward, reward.id == 0 ? "Unknown reward item." : "Reward item not found.");
    // "ETC" is unknown to lookOf(), so its result is replaced here. Only the id of experience has
    // a look; other ids are logged.
    if (reward.type == "ETC")
        look = reward.id == kExperienceId ? Look{"star_icon.png", STR::get("EXP")}
                                          : unknown("Unknown reward etc type.");
    if (!look || look->icon.empty())
        return;
    icon->swapPicture(look->icon);
    name->setString(look->name);
    // A value of 50 reads "+50".
    amount->setString("+" + std::to_string(reward.value));
}

} // namespace loginRewards
