/*
 * One stand is kept as a map from slot to listing, and the billboard as a list with its times and
 * reset count. setStand() and setBillboard() replace these from replies, while put() and erase()
 * change single slots. Each change of slots, except clearStand(), ends in recount(), which writes
 * the totals to EnvMgr for the balloon on the farm. It does so only while the stand belongs to the
 * farm on show.
 */
#include "Market/RoadsideShopMgr.h"

#include "Base/EnvMgr.h"
#include "Base/readTime.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "engine/Durations.h"
#include "engine/Json.h"

#include <algorithm>
#include <limits>
#include <ranges>

namespace {
}

RBox RBox::fromJson(const Json::Value& listing)
{
    RBox box{.clientActionId = json::integer(listing, "client_action_id"),
             .itemPrice = json::number(listing, "item_price"),
             .itemLevel = json::number(listing, "item_level"),
             .slot = json::number(listing, "slot"),
             .itemId = json::number(listing, "item_id"),
             .itemCount = json::number(listing, "item_count"),
             .regTime = readTime(listing, "reg_time"),
             .delTime = readTime(listing, "del_time")};
    // Has to come before isAd is worked out, because it fills in adRegTime.
    box.takeSale(listing);
    // A time of 0 means no advert. With a live time of 3600 and the clock at 10000, an advert from
    // 6401 still runs and one from 6400 is over.
    box.isAd = box.adRegTime != 0 &&
               box.adRegTime > EnvMgr::instance()->serverNow() - DataMgr::factors().roadShopAdLiveTime;
    return box;
}

// Replaces only the sale and the advert time. Goods, price and slot stay, and isAd is not worked
// out again.
void RBox::takeSale(const Json::Value& listing)
{
    isSold = json::flag(listing, "is_sold");
    purchaserId = json::integer(listing, "purchaser_id");
    purchaserImgUrl = json::text(listing, "purchaser_img_url");
    purchaserNickname = json::text(listing, "purchaser_nickname");
    adRegTime = readTime(listing, "ad_reg_time");
    soldTime = readTime(listing, "sold_time");
}

// --- The stand ---------------------------------------------------------------------------------------------

void RoadsideShopMgr::setStand(const Json::Value& stand)
{
    m_ownerId = json::integer(stand, "user_id");
    maxSlotCount = json::number(stand, "max_slot_count");
    slotCount = std::max(json::number(stand, "slot_count"), 0);
    slots.clear();
    // If two listings name the same slot, emplace keeps the first.
    for (const Json::Value& listing : json::list(stand, "item_list"))
        slots.emplace(json::number(listing, "slot"), RBox::fromJson(listing));
    // Needs the owner and the slots set above, since isLoaded() compares the owner with the farm
    // on show.
    recount();
}

// Doesn't recount, so the totals in EnvMgr outlive the stand and the balloon can still go by them.
void RoadsideShopMgr::clearStand()
{
    m_ownerId = 0;
    slotCount = 0;
    slots.clear();
}

bool RoadsideShopMgr::isLoaded() const
{
    return m_ownerId != 0 && m_ownerId == EnvMgr::instance()->homeUserId;
}

RBox* RoadsideShopMgr::find(int slot)
{
    const auto found = slots.find(slot);
    return found == slots.end() ? nullptr : &found->second;
}

int RoadsideShopMgr::getSaleCount() const
{
    return static_cast<int>(std::ranges::count_if(slots | std::views::values, [](const RBox& box) {
        // A sold listing stays in its slot until it is erased, so it has to be left out here.
        return box.itemId > 0 && box.itemCount > 0 && !box.isSold;
    }));
}

bool RoadsideShopMgr::canExpand() const
{
    // After clearStand() the slot count is 0, and no expansion is offered.
    return slotCount > 0 && slotCount < maxSlotCount && EnvMgr::instance()->isOwnHome();
}

void RoadsideShopMgr::put(const RBox& listing)
{
    slots[listing.slot] = listing;
    recount();
}

void RoadsideShopMgr::erase(int slot)
{
    slots.erase(slot);
    recount();
}

void RoadsideShopMgr::removeItemToRoadshopSlot(int slot)
{
    const RBox* listing = find(slot);
    if (!listing)
        return;
    // The goods go back before the erase, because listing points into the map and is invalid
    // afterwards.
    InventoryMgr::instance()->increaseCount(listing->itemId, listing->itemCount);
    erase(slot);
    if (Stage::g_stage)
        Stage::g_stage->refreshRoadsideShop(false);
}

void RoadsideShopMgr::recount() const
{
    // Without this, a change to a stand that is no longer on show would overwrite the totals of
    // another farm.
    if (!isLoaded())
        return;
    EnvMgr* env = EnvMgr::instance();
    env->roadshopRegCount = getSaleCount();
    // Counted only at home, so a visit leaves the player's own number as it was.
    if (env->isOwnHome())
        env->roadshopSoldCount = static_cast<int>(std::ranges::count_if(
            slots | std::views::values, [](const RBox& box) { return box.soldTime > 0; }));
}

// --- The billboard -----------------------------------------------------------------------------------------

void RoadsideShopMgr::setBillboard(const Json::Value& result)
{
    billboardResetCount = json::number(result, "daily_billboard_reset_use_count");
    nextPriceResetTime = readTime(result, "next_price_reset_time");
    // This also drops the visited marks and makes pointers to earlier adverts invalid.
    adverts.clear();
    for (const Json::Value& advert : json::list(result, "ad_item_list"))
        adverts.push_back({.itemId = json::number(advert, "item_id"),
                           .itemCount = json::number(advert, "item_count"),
                           .userId = json::integer(advert, "user_id"),
                           .nickname = json::text(advert, "nickname"),
                           .imgUrl = json::text(advert, "img_url"),
                           .itemPrice = json::number(advert, "item_price"),
                           .itemLevel = json::number(advert, "item_level"),
                           .isHelp = json::flag(advert, "is_help")});
}

void RoadsideShopMgr::setRefreshTime(std::int64_t time)
{
    refreshTime =
        time > 0 ? time : EnvMgr::instance()->serverNow() + DataMgr::factors().roadShopAdListRefreshTime;
}

bool RoadsideShopMgr::hasFreshAdverts() const
{
    // The list still counts as fresh in the very second of refreshTime; an empty one never does.
    return !adverts.empty() && EnvMgr::instance()->serverNow() <= refreshTime;
}

int RoadsideShopMgr::getResetGem() const
{
    const Factors& factors = DataMgr::factors();
    // With a default of 5, an increment of 2 and 3 resets used, the price is 11. The product is
    // taken in 64 bits, so it is clamped below instead of overflowing an int.
    const std::int64_t price = factors.billboardResetDefaultGem +
                               std::int64_t{factors.billboardResetGemIncrement} * billboardResetCount;
    return static_cast<int>(std::clamp<std::int64_t>(price, 0, std::numeric_limits<int>::max()));
}

std::int64_t RoadsideShopMgr::getResetRemainingTime() const
{
    // Falls to zero or below once the time has come, or when none is known.
    return std::max<std::int64_t>(nextPriceResetTime, 0) - EnvMgr::instance()->serverNow();
}

void RoadsideShopMgr::resetCountReset()
{
    billboardResetCount = 0;
    // Counts on from the old reset time, not from now, so the resets keep their rhythm.
    nextPriceResetTime += kDay;
}
