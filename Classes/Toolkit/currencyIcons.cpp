/*
 * Turns the number of a currency into the name of its picture file, in a normal and a small form.
 * Currencies, event currencies and share data are numbered apart, so each has its own table and
 * its own function, and all three share one lookup. Puzzle pieces are the exception: their names
 * are built from the number. The tables are filled while the program starts, so initialisers of
 * globals in other files must not rely on them.
 */
#include "Toolkit/currencyIcons.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"

#include <map>

namespace {

struct IconFiles
{
    std::string normal;
    std::string small;
};

// Returns a reference into the table, or to the empty text for a number that is not there; nothing
// is logged for that.
const std::string& choose(const std::map<int, IconFiles>& table, int number, bool small)
{
    // Static because the caller gets a reference to it, which must outlive the call.
    static const std::string none;
    const auto found = table.find(number);
    if (found == table.end())
        return none;
    return small ? found->second.small : found->second.normal;
}

// Shared by currencies 3 to 6. It has to stand before the table, which copies it while globals are
// set up in the order of the file.
const IconFiles kMarble{"coupon_icon.png", "common_icon_small_coupon.png"};

// The numbers have gaps: 16, for one, has no entry and gives an empty text.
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
    {13, {"gacha_rod_ticket_icon.png", "common_icon_small_gacha_rod_ticket.png"}},
    {14, {"gacha_sea_rod_ticket_icon.png", "common_icon_small_gacha_sea_rod_ticket.png"}},
    {15, {"parts_repair_tool_icon.png", "common_icon_small_parts_repair_tool.png"}},
    {17, {"leaf_icon.png", "common_icon_small_leaf.png"}},
    {18, {"secretshopcoupon_icon.png", "common_icon_small_secretshopcoupon.png"}},
    {19, {"room_mission_point_icon.png", "common_icon_small_room_point.png"}},
    {20, {"train_box_ticket_icon.png", "common_icon_small_train_box_ticket.png"}},
    {1001, {"event_summer_paper_ship_icon.png", "common_icon_small_event_summer_papership_icon.png"}},
};

// The same number means something else here than above: 1 is the gem there and the first mixgahca
// item here.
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
// Both ends belong to the range, which makes nine pieces; none of them may get an entry in the
// table, as the range is checked first.
constexpr int kFirstPuzzlePiece = 201;
constexpr int kLastPuzzlePiece = 209;

const std::map<int, IconFiles> kShareData{
    {10001, {"laboratory_item_01_icon.png", "common_icon_laboratory_item_01.png"}},
    {10002, {"laboratory_item_02_icon.png", "common_icon_laboratory_item_02.png"}},
    {10003, {"laboratory_item_03_icon.png", "common_icon_laboratory_item_03.png"}},
    {10004, {"laboratory_item_04_icon.png", "common_icon_laboratory_item_04.png"}},
    {10005, {"raid_summon_icon.png", "common_icon_small_raid_keyman.png"}},
};

} // namespace

std::string currencyIcons::ofCurrency(int currency, bool small)
{
    // Zero is logged and still gets a picture, unlike other numbers without an entry.
    if (currency == 0) {
        logAssert("Invalid currency type");
        return "coin_icon.png";
    }
    return choose(kCurrencies, currency, small);
}

std::string currencyIcons::ofEventCurrency(int currency, bool small)
{
    if (currency == 0) {
        logAssert("Invalid EventCurrency type");
        return "coin_icon.png";
    }
    if (currency >= kFirstPuzzlePiece && currency <= kLastPuzzlePiece) {
        // Pieces count from 1 and are written with two digits: 205 is piece 5, so
        // puzzle_05_icon.png, or common_icon_puzzle_05.png when small.
        const int piece = currency - kFirstPuzzlePiece + 1;
        return small ? make_string::format("common_icon_puzzle_%02d.png", piece)
                     : make_string::format("puzzle_%02d_icon.png", piece);
    }
    return choose(kEventCurrencies, currency, small);
}

std::string currencyIcons::ofEventShareData(int type, bool small)
{
    // Zero gets no special treatment here: like any number without an entry it gives an empty
    // text.
    return choose(kShareData, type, small);
}
