/*
 * Works out the picture, name and count of a reward and puts them on the widgets of a screen.
 * of(), withFace() and small() differ in the type and size they ask for; all three go through
 * lookOf(), which takes the row from RewardKind::find() and decides what a missing picture means.
 * show() then applies the finished look and needs nothing else.
 */
#include "Inventory/RewardLook.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Data/Object.h"
#include "Inventory/RewardKind.h"
#include "engine/Label.h"
#include "engine/Picture.h"

#include <algorithm>
#include <map>

namespace {

/// In a row these only tell what kind of thing it is.
const std::map<std::string, const char*> kIconsOfRows{
    {"ETC", "common_icon_small_exp.png"},
    {"ITEM", "common_icon_small_item.png"},
    {"OBJECT", "common_icon_small_deco.png"},
    {"HOUSE_OBJECT", "common_icon_small_deco.png"},
    {"HOUSE_RESIDENT", "common_icon_small_deco.png"},
    {"RESIDENT", "common_icon_small_gacha_rozerora_ticket.png"},
    {"RESIDENT_MAIL", "common_icon_small_gacha_rozerora_ticket.png"}};

/// Of a front for the house the player has one, or none.
int amountOf(const Reward& reward)
{
    const Object* kind =
        reward.type == "OBJECT" ? DataMgr::instance()->getObject(static_cast<int>(reward.id)) : nullptr;
    // A front with a value of 5 still shows as 1.
    return kind && kind->type == "HOUSE_EXTERIOR" ? 1 : reward.value;
}

/// A pickup ticket is named by the list that it draws from.
int numberOf(const Reward& reward)
{
    const int id = static_cast<int>(reward.id);
    const auto* ticket =
        reward.type == "PICKUP_TICKET" ? DataMgr::instance()->getGachaTickectListInfo(id) : nullptr;
    // Without a record of the list, the id itself serves as the number.
    return ticket ? ticket->ticketNumber : id;
}

void complain(const char* record)
{
    // ITEM becomes "Unknown reward item.", and ETC "Unknown reward etc type." The letter is taken
    // as unsigned char because tolower() is undefined for negative values.
    std::string word = record;
    std::ranges::transform(word, word.begin(), [](unsigned char letter) { return std::tolower(letter); });
    logAssert("Unknown reward " + word + (word == "etc" ? " type." : "."));
}

// The type is passed apart from the reward because of() and withFace() swap the two resident
// types. Number and amount still go by the reward's own type.
RewardLook lookOf(const Reward& reward, const std::string& type, bool small)
{
    const RewardKind* kind = RewardKind::find(type);
    if (!kind) {
        logAssert("Unknown reward type.");
        return {};
    }
    const int id = numberOf(reward);
    const std::string icon = kind->icon(id, small);
    // This has to come before the test of the record: HOUSE_OBJECT has one too, and would be
    // logged as unknown instead of shown as a surprise box.
    if (icon.empty() && type.starts_with("HOUSE_")) // its records come only once the house is open
        return {"random_box.png", STR::get("GACHA_HOUSE_PRIZE"), amountOf(reward)};
    if (icon.empty() && kind->record) {
        complain(kind->record);
        return {};
    }
    // A kind that names no record, such as CURRENCY, may get here with an empty icon; it keeps its
    // name and amount.
    return {icon, kind->name(id), amountOf(reward)};
}

} // namespace

RewardLook RewardLook::of(const Reward& reward)
{
    return lookOf(reward, reward.type == "RESIDENT" ? "RESIDENT_MAIL" : reward.type, false);
}

RewardLook RewardLook::withFace(const Reward& reward)
{
    return lookOf(reward, reward.type == "RESIDENT_MAIL" ? "RESIDENT" : reward.type, false);
}

RewardLook RewardLook::small(const Reward& reward)
{
    RewardLook look = lookOf(reward, reward.type, true);
    // An empty icon is left empty, so that an unknown reward does not pass for a known one. Name
    // and amount stay those of the reward.
    if (const auto icon = kIconsOfRows.find(reward.type); icon != kIconsOfRows.end() && !look.icon.empty())
        look.icon = icon->second;
    return look;
}

void RewardLook::show(Picture* picture, Label* nameLabel, Label* countLabel) const
{
    // An empty name never reaches swapPicture(), and a picture that cannot be swapped in is hidden
    // as well.
    picture->setVisible(!icon.empty() && picture->swapPicture(icon));
    if (nameLabel)
        nameLabel->setString(name);
    if (countLabel)
        countLabel->setString(amount > 0 ? "+" + std::to_string(amount) : "");
}
