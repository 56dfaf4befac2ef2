/*
 * Turns a kind of reward and its id into the file name of an icon and, if asked, the name to show
 * with it. getFromType() looks the kind up in kRewardKinds, where each entry holds one function
 * for the icon and one for the name. The currency kinds lead back to the public functions here,
 * which search tables by number. Icons of the house come through functions that setHouseIcons()
 * stores, so it has to be called before such an icon is asked for. A number missing from its table
 * gives an empty file name, except for share data, which falls back to the coin.
 */
#include "Toolkit/IconUtil.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Data/ResidentInfo.h"
#include "engine/Files.h"
#include "engine/Log.h"

#include <map>
#include <utility>

namespace {

// Both names are written out because neither follows from the other by a rule:
// limit_mission_item02_icon.png goes with common_icon_limit_mission_02.png.
struct IconFiles
{
    std::string normal;
    std::string small;
};

// Returns a reference into the table or to a static empty string, so the table has to outlive the
// result. A missing number is not logged here; the caller sees only the empty name.
const std::string& choose(const std::map<int, IconFiles>& table, int number, bool small)
{
    static const std::string none;
    const auto found = table.find(number);
    if (found == table.end())
        return none;
    return small ? found->second.small : found->second.normal;
}

// These two stand before the table because the globals of one file are initialised in order, and
// the table copies them.
const IconFiles kMarble{"coupon_icon.png", "common_icon_small_coupon.png"};
const IconFiles kRodTicket{"gacha_rod_ticket_icon.png", "common_icon_small_gacha_rod_ticket.png"};

const std::map<int, IconFiles> kCurrencies{
    {1, {"gem_icon.png", "common_icon_small_gem.png"}},
    {2, {"coin_icon.png", "common_icon_small_coin.png"}},
    {3, kMarble},
    {4, kMarble},
    {5, kMarble},
    {6, kMarble},
    {7, {"friendship_point_icon.png", "common_icon_small_friendship.png"}},
    {8, {"gacha_resident_ticket_icon.png", "common_icon_small_gacha_resident_ticket.png"}},
    {9, {"roulette_point_icon.png", "common_icon_small_roulette_point.png"}},
    {10, {"fishpoint_icon.png", "common_icon_small_fishpoint.png"}},
    {11, {"rod_repair_tool_icon.png", "common_icon_small_rod_repair_tool.png"}},
    {12, {"fishball_icon.png", "common_icon_small_fishball.png"}},
    {13, kRodTicket},
    {14, kRodTicket},
    {15, {"parts_repair_tool_icon.png", "common_icon_small_parts_repair_tool.png"}},
    {17, {"leaf_icon.png", "common_icon_small_leaf.png"}},
    {18, {"secretshopcoupon_icon.png", "common_icon_small_secretshopcoupon.png"}},
    {19, {"room_mission_point_icon.png", "common_icon_small_room_point.png"}},
    {20, {"train_box_ticket_icon.png", "common_icon_small_train_box_ticket.png"}},
    {1001, {"event_summer_paper_ship_icon.png", "common_icon_small_event_summer_papership_icon.png"}},
};

// The numbers overlap those of kCurrencies: 1 is the gem there and mixgahca_item_01 here. The kind
// of reward decides which table is searched.
const std::map<int, IconFiles> kEventCurrencies{
    {1, {"mixgahca_item_01_icon.png", "common_icon_mixgahca_item_01.png"}},
    {2, {"mixgahca_item_02_icon.png", "common_icon_mixgahca_item_02.png"}},
    {3, {"mixgahca_item_03_icon.png", "common_icon_mixgahca_item_03.png"}},
    {4, {"mixgahca_item_04_icon.png", "common_icon_mixgahca_item_04.png"}},
    {5, {"limit_mission_item02_icon.png", "common_icon_limit_mission_02.png"}},
    {6, {"limit_mission_item01_icon.png", "common_icon_limit_mission_01.png"}},
    {101, {"event_building_01_icon.png", "common_icon_small_event_building_01.png"}},
    {102, {"event_building_02_icon.png", "common_icon_small_event_building_02.png"}},
    {103, {"event_building_03_icon.png", "common_icon_small_event_building_03.png"}},
    {104, {"event_building_04_icon.png", "common_icon_small_event_building_04.png"}},
    {105, {"event_building_05_icon.png", "common_icon_small_event_building_05.png"}},
};
// Both ends belong to the range. getEventCurrency() builds the names of these pieces by formula,
// so they have no entries in the table.
constexpr int kFirstPuzzlePiece = 201;
constexpr int kLastPuzzlePiece = 209;

// The keys also decide which types getEventShareData() takes as known, for the name as well as the
// icon.
const std::map<int, IconFiles> kShareData{
    {10001, {"laboratory_item_01_icon.png", "common_icon_laboratory_item_01.png"}},
    {10002, {"laboratory_item_02_icon.png", "common_icon_laboratory_item_02.png"}},
    {10003, {"laboratory_item_03_icon.png", "common_icon_laboratory_item_03.png"}},
    {10004, {"laboratory_item_04_icon.png", "common_icon_laboratory_item_04.png"}},
    {10005, {"raid_summon_icon.png", "common_icon_small_raid_keyman.png"}},
};

struct HouseIcons
{
    IconUtil::HouseIcon object;
    IconUtil::HouseIcon resident;
};

// Built on first use, so it exists however early it is asked for. Both functions start out empty,
// which houseIcon() tests before it calls one.
HouseIcons& houseIcons()
{
    static HouseIcons icons;
    return icons;
}

// Gives a base name without its ending, which recordIcon() then completes.
std::string houseIcon(const IconUtil::HouseIcon& icon, int id)
{
    if (icon)
        return icon(id);
    PENDING("house: icons of its objects and residents");
    return {};
}

/// The file behind a record's base name. A missing record has none.
std::string recordIcon(const std::string& baseName, const char* kind, const char* ending = "_icon.png")
{
    // A base name of "pear" becomes pear_icon.png, unless the caller passes another ending.
    if (!baseName.empty())
        return baseName + ending;
    logAssert(make_string::format("Unknown %s type id.", kind));
    return {};
}

using IconOf = std::string (*)(int id, bool small);
using NameOf = std::string (*)(int id);

// The lambdas in the table capture nothing and so convert to these plain pointers. A kind that
// needs state has to reach it another way, as the house kinds do through houseIcons().
struct RewardKind
{
    IconOf icon;
    NameOf name;
};

// For kinds without a name to show. getFromType() calls the name function without a test, so an
// entry needs this rather than a null pointer.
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

// Kinds are matched exactly, capitals included. EVENT_SHARE_DATA has no entry because
// getFromType() hands it on before the search.
const std::map<std::string, RewardKind> kRewardKinds{
    {"ITEM",
     {[](int id, bool) {
          // A record that is not found becomes an empty base name, which recordIcon() logs and
          // answers with no file.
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
          // The id is padded to four digits: 7 gives
          // common_icon_small_gacha_pickup_ticket_0007.png.
          return small ? make_string::format("common_icon_small_gacha_pickup_ticket_%04d.png", id)
                       : make_string::format("gacha_pickup_ticket_%04d_icon.png", id);
      },
      [](int id) { return STR::getPickupTicket(id); }}},
    {"ETC",
     {[](int id, bool) {
          // The name function below repeats this test, so a new id has to be added to both.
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
          // A base name of "sofa" gives sofa_small_icon.png or sofa_icon.png.
          return recordIcon(houseIcon(houseIcons().object, id), "OBJECT",
                            small ? "_small_icon.png" : "_icon.png");
      },
      houseName}},
    {"HOUSE_RESIDENT",
     {[](int id, bool) { return recordIcon(houseIcon(houseIcons().resident, id), "RESIDENT"); }, houseName}},
    {"HOUSE_SHARE_DATA",
     {[](int id, bool small) {
          return small ? make_string::format("common_icon_small_gacha_room_ticket_%d.png", id)
                       : make_string::format("house_gacha_ticket_%d_icon.png", id);
      },
      noName}},
};

} // namespace

std::string IconUtil::get(int currency, bool small)
{
    // Only this value falls back to the coin. Another number without an entry gives an empty file
    // name.
    if (currency == CURRENCY_NONE) {
        logAssert("Invalid currency type");
        return "coin_icon.png";
    }
    return choose(kCurrencies, currency, small);
}

std::string IconUtil::getEventCurrency(int currency, bool small)
{
    if (currency == 0) {
        logAssert("Invalid EventCurrency type");
        return "coin_icon.png";
    }
    if (currency >= kFirstPuzzlePiece && currency <= kLastPuzzlePiece) {
        // Pieces count from 1: currency 203 is piece 3, with puzzle_03_icon.png as its normal
        // icon.
        const int piece = currency - kFirstPuzzlePiece + 1;
        return small ? make_string::format("common_icon_puzzle_%02d.png", piece)
                     : make_string::format("puzzle_%02d_icon.png", piece);
    }
    return choose(kEventCurrencies, currency, small);
}

std::string IconUtil::getEventShareData(int type, std::string* name, bool small)
{
    const bool isKnown = kShareData.contains(type);
    if (!isKnown)
        logAssert("Invalid EventShareData icon type");
    // The name may be null when only the icon is wanted. An unknown type gets the coin's name here
    // and its icon below, so the two still match.
    if (name)
        *name = isKnown ? STR::getEventShareData(type) : STR::get(CURRENCY_COIN);
    return isKnown ? choose(kShareData, type, small) : get(CURRENCY_COIN, small);
}

std::string IconUtil::getFromType(const std::string& type, std::int64_t id, std::string* name, bool small)
{
    const int number = static_cast<int>(id);
    if (type == "EVENT_SHARE_DATA")
        return getEventShareData(number, name, small);
    const auto kind = kRewardKinds.find(type);
    // Written for an unknown kind too, as an empty string, so the caller does not go on showing
    // the name of an earlier reward.
    if (name)
        *name = kind == kRewardKinds.end() ? std::string() : kind->second.name(number);
    if (kind != kRewardKinds.end())
        return kind->second.icon(number, small);
    logAssert("Unknown type.");
    return {};
}

// Changes gem_icon.png to gem_icon_disabled.png. Only the first ".png" is replaced, and a path
// without one stays as it is. A file that does not exist is logged, but its path is returned all
// the same.
std::string IconUtil::getDisabledPath(std::string path)
{
    const std::string ending = ".png";
    if (const auto at = path.find(ending); at != std::string::npos)
        path.replace(at, ending.size(), "_disabled.png");
    if (!Files::exists(path))
        logAssert("Disabled icon not found.");
    return path;
}

// Replaces both functions together, so a caller that wants to change one has to pass the other
// again.
void IconUtil::setHouseIcons(HouseIcon object, HouseIcon resident)
{
    houseIcons() = {std::move(object), std::move(resident)};
}
