/*
 * Turns an attachment's type and id into an icon, a name and an amount for three places: a row, a
 * letter and a prize. Each public function chooses by type through small(), large() or prize(),
 * and sets the amount last. Rows use a shared icon for items, objects and residents, while letters
 * and prizes look up the item or object itself. What cannot be resolved ends in an empty look, in
 * some cases with a logged complaint.
 */
#include "Mail/attachLooks.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Data/Object.h"
#include "House/HouseMgr.h"
#include "Hud/IconUtil.h"

namespace attachLooks {
namespace {

constexpr int kExperienceId = 1;
constexpr const char* kResidentTicket = "gacha_rozerora_ticket_icon.png";

AttachLook unknown(const char* complaint)
{
    // The empty look lets the caller go on after the complaint.
    logAssert(complaint);
    return {};
}

AttachLook experience(int id, const char* icon)
{
    // Id 1 is the only one known under ETC; any other is complained of.
    return id == kExperienceId ? AttachLook{icon, STR::get("EXP")} : unknown("Unknown attach etc type.");
}

AttachLook item(int id, const char* complaint)
{
    const Item* kind = DataMgr::instance()->getItem(id);
    return kind ? AttachLook{kind->iconFile(), kind->getName()} : unknown(complaint);
}

AttachLook object(int id, const char* complaint)
{
    const Object* kind = DataMgr::instance()->getObject(id);
    // The file name is built from the code: "barn" would give "barn_icon.png".
    return kind ? AttachLook{kind->code + "_icon.png", kind->getName()} : unknown(complaint);
}

AttachLook houseObject(int id, const char* complaint)
{
    const HouseObject* kind = HouseMgr::instance()->getObject(id);
    return kind ? AttachLook{kind->code + "_icon.png", kind->getName()} : unknown(complaint);
}

AttachLook ofHouse(const std::string& type, int id)
{
    // IconUtil is given no place to write a name, since the name comes from the house texts
    // instead.
    return {IconUtil::getFromType(type, id, nullptr, false), STR::getHouse(id)};
}

AttachLook pickupTicket(int id, bool small)
{
    // The id leads to a list entry, and that entry's ticketNumber to the icon; the same call
    // receives the address of the name. An unknown id gives an empty look and logs nothing here.
    AttachLook look;
    if (const GachaTicketListInfo* ticket = DataMgr::instance()->getGachaTickectListInfo(id))
        look.icon = IconUtil::getFromType("PICKUP_TICKET", ticket->ticketNumber, &look.name, small);
    return look;
}

AttachLook small(const std::string& type, int id)
{
    if (type == "ETC")
        return experience(id, "common_icon_small_exp.png");
    // Items and objects are not looked up in the data for a row, so an unknown id still gets the
    // shared icon and no complaint from here.
    if (type == "ITEM")
        return {"common_icon_small_item.png", STR::get(id)};
    if (type == "OBJECT")
        return {"common_icon_small_deco.png", STR::get(id)};
    if (type == "CURRENCY")
        return {IconUtil::get(id, true), STR::get(id)};
    if (type == "RESIDENT")
        return {"common_icon_small_gacha_rozerora_ticket.png", STR::get(id)};
    if (type == "HOUSE_OBJECT" || type == "HOUSE_RESIDENT")
        return {"common_icon_small_deco.png", STR::getHouse(id)};
    if (type == "HOUSE_SHARE_DATA")
        return ofHouse(type, id);
    return type == "PICKUP_TICKET" ? pickupTicket(id, true) : unknown("Unknown attach type.");
}

AttachLook large(const std::string& type, int id)
{
    if (type == "ETC")
        return experience(id, "star_icon.png");
    if (type == "ITEM")
        return item(id, "Unknown attach item.");
    if (type == "OBJECT")
        return object(id, "Unknown attach object.");
    if (type == "CURRENCY")
        return {IconUtil::get(id, false), STR::get(id)};
    if (type == "RESIDENT")
        return {kResidentTicket, STR::get(id)};
    if (type == "HOUSE_OBJECT")
        return houseObject(id, "Unknown attach object.");
    if (type == "HOUSE_RESIDENT" || type == "HOUSE_SHARE_DATA")
        return ofHouse(type, id);
    if (type == "PICKUP_TICKET")
        return pickupTicket(id, false);
    // RESIDENT_MAIL alone is complained of. Another type without a branch, such as GACHA_MAIL,
    // gets an empty look silently.
    return type == "RESIDENT_MAIL" ? unknown("Invalid attach type. (RESIDENT_MAIL)") : AttachLook();
}

AttachLook prize(const std::string& type, int id)
{
    if (type == "ITEM")
        return item(id, "Unknown reward item.");
    if (type == "OBJECT")
        return object(id, "Unknown reward object.");
    // The two types ending in _MAIL are handed on under their plain names, because large() has no
    // branch that draws them.
    if (type == "CURRENCY" || type == "CURRENCY_MAIL")
        return large("CURRENCY", id);
    if (type == "RESIDENT" || type == "RESIDENT_MAIL")
        return large("RESIDENT", id);
    if (type == "HOUSE_OBJECT")
        return houseObject(id, "Unknow reward HouseObject.");
    return type == "HOUSE_RESIDENT" ? ofHouse(type, id) : unknown("Unknown reward type.");
}

/// Of a front for the house the player has one, or none.
AttachLook counted(AttachLook look, const Reward& attach)
{
    const Object* kind =
        attach.type == "OBJECT" ? DataMgr::instance()->getObject(static_cast<int>(attach.id)) : nullptr;
    // A value of 3 shows as 3 for a common object but as 1 for a house exterior. An id with no
    // object behind it keeps the value.
    look.amount = kind && kind->type == "HOUSE_EXTERIOR" ? 1 : attach.value;
    return look;
}

} // namespace

AttachLook inRow(const Reward& attach)
{
    return counted(small(attach.type, static_cast<int>(attach.id)), attach);
}

AttachLook inLetter(const Reward& attach)
{
    return counted(large(attach.type, static_cast<int>(attach.id)), attach);
}

AttachLook asPrize(const Reward& reward)
{
    // A prize does not go through counted(): it shows the reward's value unchanged, for a house
    // exterior too.
    AttachLook look = prize(reward.type, static_cast<int>(reward.id));
    look.amount = reward.value;
    return look;
}

} // namespace attachLooks
