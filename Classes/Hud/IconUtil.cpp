#include "Hud/IconUtil.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "House/HouseMgr.h"
#include "engine/Files.h"
#include "engine/Picture.h"

#include <map>
#include <utility>

namespace {

/// The file behind a record's base name. A missing record has none.
std::string recordIcon(const std::string& baseName, const char* kind, const char* ending = "_icon.png")
{
    if (!baseName.empty())
        return baseName + ending;
    logAssert(make_string::format("Unknown %s type id.", kind));
    return {};
}

using IconOf = std::string (*)(int id, bool small);
using NameOf = std::string (*)(int id);

struct RewardKind
{
    IconOf icon;
    NameOf name;
};

std::string noName(int)
{
    return {};
}
std::string usualName(int id)
{
    return STR::get(id);
}
std::string fishingName(int id)
{
    return STR::getTsuri(id);
}
std::string houseName(int id)
{
    return STR::getHouse(id);
}

const std::map<std::string, RewardKind> kRewardKinds{
    {"ITEM",
     {[](int id, bool) {
          const Item* item = DataMgr::instance()->getItem(id);
          return recordIcon(item ? item->code : "", "ITEM");
      },
      usualName}},
    {"OBJECT",
     {[](int id, bool) {
          const Object* object = DataMgr::instance()->getObject(id);
          return recordIcon(object ? object->code : "", "OBJECT");
      },
      usualName}},
    {"RESIDENT",
     {[](int id, bool) {
          const ResidentInfo* resident = DataMgr::instance()->getResidentInfo(id);
          return recordIcon(resident ? resident->uiFile : "", "RESIDENT");
      },
      usualName}},
    {"CURRENCY", {[](int id, bool small) { return IconUtil::get(id, small); }, usualName}},
    {"EVENT_CURRENCY", {[](int id, bool small) { return IconUtil::getEventCurrency(id, small); }, usualName}},
    {"RESIDENT_MAIL", {[](int, bool) { return std::string("gacha_rozerora_ticket_icon.png"); }, usualName}},
    {"PICKUP_TICKET",
     {[](int id, bool small) {
          return small ? make_string::format("common_icon_small_gacha_pickup_ticket_%04d.png", id)
                       : make_string::format("gacha_pickup_ticket_%04d_icon.png", id);
      },
      [](int id) { return STR::getPickupTicket(id); }}},
    {"ETC",
     {[](int id, bool) {
          if (id == 1 || id == 3)
              return std::string("star_icon.png");
          logAssert("Unknown ETC type id.");
          return std::string();
      },
      [](int id) { return id == 1 || id == 3 ? STR::get("EXP") : std::string(); }}},
    {"FISH", {[](int id, bool) { return make_string::format("fish_%d_icon.png", id); }, noName}},
    {"TSURI_ROD",
     {[](int id, bool) { return make_string::format("tsuri_rod_%d_icon.png", id); }, fishingName}},
    {"TSURI_BAIT",
     {[](int id, bool) { return make_string::format("tsuri_bait_%04d_icon.png", id); }, fishingName}},
    {"TSURI_BOOST", {[](int, bool) { return std::string("exp_boost_icon.png"); }, fishingName}},
    {"TSURI_ACCESSORY",
     {[](int id, bool small) {
          return make_string::format(small ? "acc_%d_small_icon.png" : "acc_%d_icon.png", id);
      },
      fishingName}},
    {"HOUSE_OBJECT",
     {[](int id, bool small) {
          const HouseObject* object = HouseMgr::instance()->getObject(id);
          return recordIcon(object ? object->code : "", "OBJECT", small ? "_small_icon.png" : "_icon.png");
      },
      houseName}},
    {"HOUSE_RESIDENT",
     {[](int id, bool) {
          const HouseResidentInfo* resident = HouseMgr::instance()->getHouseResidentInfo(id);
          return recordIcon(resident ? resident->uiFile : "", "RESIDENT");
      },
      houseName}},
    {"HOUSE_SHARE_DATA",
     {[](int id, bool small) {
          return small ? make_string::format("common_icon_small_gacha_room_ticket_%d.png", id)
                       : make_string::format("house_gacha_ticket_%d_icon.png", id);
      },
      noName}},
};

} // namespace

std::string IconUtil::getEventShareData(int type, std::string* name, bool small)
{
    const std::string icon = currencyIcons::ofEventShareData(type, small);
    const bool isKnown = !icon.empty();
    if (!isKnown)
        logAssert("Invalid EventShareData icon type");
    if (name)
        *name = isKnown ? STR::getEventShareData(type) : STR::get(CURRENCY_COIN);
    return isKnown ? icon : get(CURRENCY_COIN, small);
}

std::string IconUtil::getFromType(const std::string& type, std::int64_t id, std::string* name, bool small)
{
    const int number = static_cast<int>(id);
    if (type == "EVENT_SHARE_DATA")
        return getEventShareData(number, name, small);
    const auto kind = kRewardKinds.find(type);
    if (name)
        *name = kind == kRewardKinds.end() ? std::string() : kind->second.name(number);
    if (kind != kRewardKinds.end())
        return kind->second.icon(number, small);
    logAssert("Unknown type.");
    return {};
}

void IconUtil::showPrice(Picture* picture, const Price& price, bool small)
{
    std::string file;
    if (price.kind == Price::Currency)
        file = get(price.id, small);
    else if (const Item* item = DataMgr::instance()->getItem(price.id))
        file = item->code + "_icon.png";
    picture->setVisible(!file.empty() && picture->swapPicture(file));
}

std::string IconUtil::getDisabledPath(std::string path)
{
    const std::string ending = ".png";
    if (const auto at = path.find(ending); at != std::string::npos)
        path.replace(at, ending.size(), "_disabled.png");
    if (!Files::exists(path))
        logAssert("Disabled icon not found.");
    return path;
}
