/*
 * Holds one constant table with a row for each currency, which all() hands out whole and find()
 * searches by type. The rows live as long as the program, so pointers to them may be kept.
 * Exchange rates are stored as functions rather than numbers, so each call reads the factors as
 * they are at that moment.
 */
#include "Data/CurrencyInfo.h"

#include "Data/Factors.h"
#include "Platform/PlumvexCaller.h"
#include "Tsuri/Core/TsuriMgr.h"

#include <algorithm>

namespace {

using Caller = PlumvexCaller;
constexpr auto Farm = CurrencyInfo::Farm;
constexpr auto Fishing = CurrencyInfo::Fishing;

// Turns a member of Factors into a plain function that fits gemsPerThousand:
// factor<&Factors::exchangeRateGemCoin> returns that member of the factors it is given.
template <int Factors::*rate>
int factor(const Factors& factors)
{
    return factors.*rate;
}

// Ignores its argument, because this rate lies in the factors of TsuriMgr; the parameter is there
// to fit gemsPerThousand.
int rateOfFishCoins(const Factors&)
{
    return TsuriMgr::factors().exchangeRateGemFishCoin;
}

// These two give names to the bare flags in the rows below, where position alone tells
// waitsForReply from countsUp.
constexpr bool kWaits = true;
constexpr bool kCountsUp = true;

// Cells follow the order of the fields, and those left out at the end take their defaults. The
// yellow marble stops after its key, so it has tag 0, both flags false and no rate. Check
// gemsPerThousand for null before calling it: gems themselves have none either.
const CurrencyInfo kCurrencies[] = {
    {CURRENCY_GEM, Farm, "free_gem", Caller::TAG_GEM, kWaits, kCountsUp},
    {CURRENCY_COIN, Farm, "coin", Caller::TAG_COIN, kWaits, kCountsUp, factor<&Factors::exchangeRateGemCoin>},
    {CURRENCY_BLUE_MARBLE, Farm, "blue_marble", Caller::TAG_BLUE_MARBLE, kWaits, false,
     factor<&Factors::exchangeRateGemBlueMarble>},
    {CURRENCY_YELLOW_MARBLE, Farm, "yellow_marble"},
    {CURRENCY_RED_MARBLE, Farm, "red_marble"},
    {CURRENCY_RAINBOW_MARBLE, Farm, "rainbow_marble"},
    {CURRENCY_FRIENDSHIP_POINT, Farm, "friendship_point", Caller::TAG_FRIENDSHIP_POINT, kWaits, false,
     factor<&Factors::exchangeRateGemFriendshipPoint>},
    {CURRENCY_GACHA_RESIDENT_TICKET, Farm, "gacha_resident_ticket", Caller::TAG_GACHA_RESIDENT_TICKET, kWaits,
     false, factor<&Factors::exchangeRateGemGachaResidentTicket>},
    {CURRENCY_DAILY_MISSION_POINT, Farm, "daily_mission_point", Caller::TAG_DAILY_MISSION_POINT, false, false,
     factor<&Factors::exchangeRateGemDailyMissionPoint>},
    {CURRENCY_FISH_COIN, Fishing, "fish_coin", Caller::TAG_FISH_COIN, kWaits, kCountsUp, rateOfFishCoins},
    {CURRENCY_ROD_REPAIR_TOOL, Fishing, "tsuri_rod_repair_tool", Caller::TAG_ROD_REPAIR_TOOL},
    {CURRENCY_FISH_BALL, Fishing, "tsuri_fish_ball", Caller::TAG_FISH_BALL, kWaits, kCountsUp},
    {CURRENCY_RIVER_GACHA_TICKET, Fishing, "tsuri_gacha_river_ticket", Caller::TAG_RIVER_GACHA_TICKET,
     kWaits},
    {CURRENCY_SEA_GACHA_TICKET, Fishing, "tsuri_gacha_sea_ticket", Caller::TAG_SEA_GACHA_TICKET, kWaits},
    {CURRENCY_ACCESSORY_REPAIR_TOOL, Fishing, "tsuri_accessory_repair_tool",
     Caller::TAG_ACCESSORY_REPAIR_TOOL},
    {CURRENCY_LEAF, Farm, "leaf", Caller::TAG_LEAF, kWaits, kCountsUp, factor<&Factors::exchangeRateGemLeaf>},
    {CURRENCY_SECRET_COUPON, Farm, "secret_coupon", Caller::TAG_SECRET_COUPON, false, false,
     factor<&Factors::exchangeRateGemSecretCoupon>},
    {CURRENCY_ROOM_COIN, Farm, "room_coin", Caller::TAG_ROOM_COIN, kWaits, kCountsUp},
    {CURRENCY_TRAIN_COUPON, Farm, "train_coupon", Caller::TAG_TRAIN_COUPON},
    {CURRENCY_EVENT, Farm, "event_one"},
};

} // namespace

std::span<const CurrencyInfo> CurrencyInfo::all()
{
    return kCurrencies;
}

const CurrencyInfo* CurrencyInfo::find(int type)
{
    const auto found = std::ranges::find(kCurrencies, type, &CurrencyInfo::type);
    // The end of the table is no row, so it must not reach the caller.
    return found == std::end(kCurrencies) ? nullptr : found;
}
