/*
 * Maps the type name of a reward to the functions that draw, name and book it. The small functions
 * here are the cells of the table: they wrap the managers so that a column has one signature, and
 * find() hands out the row. Booking takes two roads: rows with book<> go through payment::credit()
 * with the kind of price fixed at compile time, the others call an inventory manager themselves.
 * Some rows have no booking function, so a caller has to know the row's way, or test the pointer,
 * before calling it.
 */
#include "Inventory/RewardKind.h"

#include "Base/STR.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Experience.h"
#include "Data/GachaInfo.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "Data/priceKinds.h"
#include "Farm/Stage.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Toolkit/currencyIcons.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"

#include <map>
#include <utility>

namespace {

constexpr const char* kStar = "star_icon.png";

// The two ids that gainExperience() can book. For others star() and experience() give empty text,
// which marks the id as unknown.
bool isExperience(int id)
{
    return id == EXPERIENCE_FARM || id == EXPERIENCE_FISHING;
}

// --- Pictures ----------------------------------------------------------------------------------------------

std::string iconOf(const auto* record, const char* ending = "_icon.png")
{
    // A manager that finds no record gives null, and the empty text made of it is what lookOf()
    // tests for.
    return record ? record->code + ending : "";
}

std::string faceOf(const auto* resident)
{
    // The picture of a resident is named after uiFile, where other records use their code.
    return resident ? resident->uiFile + "_icon.png" : "";
}

// The size is ignored, but the parameter has to stay: the functions of this column share one
// pointer type.
std::string item(int id, bool)
{
    return iconOf(DataMgr::instance()->getItem(id));
}
std::string object(int id, bool)
{
    return iconOf(DataMgr::instance()->getObject(id));
}
std::string resident(int id, bool)
{
    return faceOf(DataMgr::instance()->getResidentInfo(id));
}
// One picture stands for all residents, so the id is not looked up and the result is never empty.
std::string residentTicket(int, bool)
{
    return "gacha_rozerora_ticket_icon.png";
}
std::string houseObject(int id, bool small)
{
    return iconOf(HouseMgr::instance()->getObject(id), small ? "_small_icon.png" : "_icon.png");
}
std::string houseResident(int id, bool)
{
    return faceOf(HouseMgr::instance()->getHouseResidentInfo(id));
}
std::string star(int id, bool)
{
    return isExperience(id) ? kStar : "";
}

/// With the id in the name of the file.
template <const char* (*pattern)(bool small)>
std::string numbered(int id, bool small)
{
    // The pattern is a template argument, not a parameter, so that each instance is a plain
    // function whose address fits the table. The id is not checked, so the result is never empty:
    // pickup ticket 7 gives gacha_pickup_ticket_0007_icon.png, known or not.
    return make_string::format(pattern(small), id);
}
constexpr const char* pickupTicket(bool small)
{
    return small ? "common_icon_small_gacha_pickup_ticket_%04d.png" : "gacha_pickup_ticket_%04d_icon.png";
}
constexpr const char* houseTicket(bool small)
{
    return small ? "common_icon_small_gacha_room_ticket_%d.png" : "house_gacha_ticket_%d_icon.png";
}
constexpr const char* fish(bool)
{
    return "fish_%d_icon.png";
}
constexpr const char* rod(bool)
{
    return "tsuri_rod_%d_icon.png";
}
constexpr const char* bait(bool)
{
    return "tsuri_bait_%04d_icon.png";
}
constexpr const char* accessory(bool small)
{
    return small ? "acc_%d_small_icon.png" : "acc_%d_icon.png";
}

// --- Names -------------------------------------------------------------------------------------------------

std::string noName(int)
{
    return {};
}
std::string usualName(int id)
{
    return STR::get(id);
}
std::string itemName(int id)
{
    const Item* kind = DataMgr::instance()->getItem(id);
    // An id without a record still gets whatever the text table has for it.
    return kind ? kind->getName() : STR::get(id);
}
std::string objectName(int id)
{
    const Object* kind = DataMgr::instance()->getObject(id);
    return kind ? kind->getName() : STR::get(id);
}
std::string experience(int id)
{
    return isExperience(id) ? STR::get("EXP") : "";
}
std::string fishingName(int id)
{
    return STR::getTsuri(id);
}
std::string houseName(int id)
{
    return STR::getHouse(id);
}

// --- Booking -----------------------------------------------------------------------------------------------

template <Price::Kind kind>
bool book(int id, int value)
{
    // The kind comes from the template, because the signature of the column has room only for id
    // and value.
    return payment::credit(Price{kind, id, value});
}

/// At the last level there is nothing more to gain.
bool gainExperience(int id, int value)
{
    InventoryMgr* farmer = InventoryMgr::instance();
    TsuriInventoryMgr* angler = TsuriInventoryMgr::instance();
    if (id == EXPERIENCE_FISHING)
        return angler->getLevel() != TsuriMgr::factors().tsuriMaxLevel && angler->addExp(value, true) > 0;
    // The level is tested before addExp(), and && stops there, so at the last level nothing is
    // added and the result is false. An id that is neither of the two also ends as false.
    return id == EXPERIENCE_FARM && farmer->getLevel() != DataMgr::factors().userMaxLevel &&
           farmer->addExp(value) > 0;
}

bool storeOnFarm(int id, int count)
{
    // The count comes first: if the inventory refuses it, the object is not marked as new either.
    if (!InventoryMgr::instance()->adjustObjectCount(id, {.mappable = count}))
        return false;
    // Sets the flag and hands back its old value in one step, so the shop gets its mark only when
    // the object was not new already. The id must have a record here, as the flag is written
    // through its pointer.
    const bool wasNew = std::exchange(DataMgr::instance()->getObject(id)->isNewOnShop, true);
    if (Stage* stage = Stage::g_stage; stage && !wasNew)
        stage->setShopNewMark(1);
    return true;
}

bool storeForHouse(int id, int count)
{
    // The third argument is the count to store; allowInHouse() leaves that at 0 and uses the
    // fourth, the limit.
    if (!HouseInventoryMgr::instance()->adjustObjectCount(id, 0, count, 0))
        return false;
    HouseMgr::instance()->setObjectNew(id, true);
    return true;
}

void allowOnFarm(int id, int more)
{
    // Raises the limit alone; the count that storeOnFarm() changes stays as it is.
    InventoryMgr::instance()->adjustObjectCount(id, {.max = more});
}

void allowInHouse(int id, int more)
{
    HouseInventoryMgr::instance()->adjustObjectCount(id, 0, 0, more);
}

// --- The table ---------------------------------------------------------------------------------------------

constexpr auto AtOnce = RewardKind::AtOnce;
constexpr auto ByMail = RewardKind::ByMail;
constexpr auto WithReply = RewardKind::WithReply;

// The columns follow the order of the members in RewardKind: way, icon, name, credit, record,
// allow. What a row leaves off at the end is null, but a gap in the middle has to be written out,
// as RESIDENT does with nullptr to reach its record. The lambdas must not capture anything, or
// they would not convert to function pointers.
const std::map<std::string, RewardKind> kKinds{
    {"CURRENCY", {AtOnce, currencyIcons::ofCurrency, usualName, book<Price::Currency>}},
    {"CURRENCY_MAIL", {ByMail, currencyIcons::ofCurrency, usualName}},
    {"ITEM", {AtOnce, item, itemName, book<Price::Item>, "ITEM"}},
    {"OBJECT", {AtOnce, object, objectName, storeOnFarm, "OBJECT", allowOnFarm}},
    {"ETC", {AtOnce, star, experience, gainExperience, "ETC"}},
    {"EXP",
     {AtOnce, [](int, bool) -> std::string { return kStar; },
      [](int) -> std::string { return STR::get("EXP"); },
      [](int, int value) { return gainExperience(EXPERIENCE_FARM, value); }}},
    {"RESIDENT", {WithReply, resident, usualName, nullptr, "RESIDENT"}},
    {"RESIDENT_MAIL", {ByMail, residentTicket, usualName}},
    {"PICKUP_TICKET",
     {WithReply, numbered<pickupTicket>, [](int id) -> std::string { return STR::getPickupTicket(id); }}},

    {"EVENT_CURRENCY", {AtOnce, currencyIcons::ofEventCurrency, usualName, book<priceKinds::kEventCurrency>}},
    {"EVENT_SHARE_DATA",
     {AtOnce, currencyIcons::ofEventShareData,
      [](int id) -> std::string { return STR::getEventShareData(id); }, book<priceKinds::kEventShareData>}},

    {"FISH", {WithReply, numbered<fish>, noName}},
    {"TSURI_ROD", {WithReply, numbered<rod>, fishingName}},
    {"TSURI_BAIT",
     {AtOnce, numbered<bait>, fishingName,
      [](int id, int value) { return TsuriInventoryMgr::instance()->addBait(id, value, false), true; }}},
    {"TSURI_BOOST",
     {AtOnce, [](int, bool) -> std::string { return "exp_boost_icon.png"; }, fishingName,
      [](int id, int value) { return TsuriInventoryMgr::instance()->addBoost(id, value, 0), true; }}},
    {"TSURI_ACCESSORY",
     {AtOnce, numbered<accessory>, fishingName,
      [](int id, int value) {
          // addAccessory() takes no count, so a value of 3 means three calls.
          for (int i = 0; i < value; ++i)
              TsuriInventoryMgr::instance()->addAccessory(id);
          return true;
      }}},

    {"HOUSE_OBJECT", {ByMail, houseObject, houseName, storeForHouse, "OBJECT", allowInHouse}},
    {"HOUSE_RESIDENT", {ByMail, houseResident, houseName, nullptr, "RESIDENT"}},
    {"HOUSE_RESIDENT_MAIL", {ByMail, houseResident, houseName, nullptr, "RESIDENT"}},
    {"HOUSE_SHARE_DATA", {AtOnce, numbered<houseTicket>, houseName, book<priceKinds::kHouseShareData>}},
};

} // namespace

// The pointer leads into the constant table and stays valid while the program runs. The table is
// built during static initialisation, so initialisers of globals in other files must not rely on
// it.
const RewardKind* RewardKind::find(const std::string& type)
{
    const auto kind = kKinds.find(type);
    return kind == kKinds.end() ? nullptr : &kind->second;
}
