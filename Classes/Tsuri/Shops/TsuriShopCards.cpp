/*
 * Fills the cards of the three shop tabs from a shop id. Each setItem() looks the offer up in
 * TsuriMgr at that moment, so a card holds no pointer to an item that a later list could replace.
 * Rod and bait cards add the data of the goods and leave price, sale and mark to the shared
 * showOffer(); the fish ball card hands its values to ExchangeCard.
 */
#include "Tsuri/Shops/TsuriShopCards.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Hud/IconUtil.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/RodLook.h"

// --- Rods and baits ----------------------------------------------------------------------------------------

void TsuriShopTableItem::showPressed(bool isPressed)
{
    Player::of(this)->run(isPressed ? "select" : "normal");
}

void TsuriShopTableItem::showOffer(const TsuriShopItem& item)
{
    // Icon and number both follow the price asked now. With a default of 100, a sale price of 70
    // and a percentage of 30, the card shows 70 and "-30%"; the percentage is taken as sent, not
    // worked out from the prices.
    IconUtil::showPrice(m_priceIcon, item.priceOf(), true);
    m_price->setString(make_string::formatNumber(item.price()));
    m_sale->setVisible(item.price_sale != 0);
    m_salePercent->setString(make_string::format("-%d%%", item.sale_percent));
    m_new->show(item.tag_category == "NEW");
    // Puts the card back to its normal look, in case it was pressed when it got another offer.
    showPressed(false);
}

void TsuriShopRodItem::setItem(int shopId)
{
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(shopId);
    const RodInfo* rod = item ? TsuriMgr::instance()->getRodInfo(static_cast<int>(item->goods.id)) : nullptr;
    // Without an offer or its rod the card keeps what it showed before.
    if (!rod)
        return;
    RodLook::of(*rod).show({.image = m_item,
                            .backdrop = m_rarityBg,
                            .grade = m_grade,
                            .color = m_color,
                            .name = m_name,
                            .water = m_type,
                            .attack = m_attack,
                            .critical = m_critical});
    m_level->setString(fillText(STR::get("TSURI_ROD_MOST_LEVEL_LONG"),
                                {TsuriMgr::instance()->getRodMaxLevel(rod->rank_id)}));
    showOffer(*item);
}

void TsuriShopBaitItem::setItem(int shopId)
{
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(shopId);
    const BaitInfo* bait =
        item ? TsuriMgr::instance()->getBaitInfo(static_cast<int>(item->goods.id)) : nullptr;
    if (!bait)
        return;
    m_item->swapPicture(IconUtil::getFromType(item->goods.type, item->goods.id, nullptr, false));
    // Only 0 hides the count; a single bait does show "x1".
    m_count->setVisible(item->goods.value != 0);
    m_count->setString("x" + std::to_string(item->goods.value));
    m_name->setString(bait->getName());
    m_type->setString(bait->getAreaDescription());
    m_description->setString(bait->getDescription());
    showOffer(*item);
}

// --- For fish balls ----------------------------------------------------------------------------------------

void TsuriShopFishBallItem::setItem(int shopId)
{
    const TsuriMgr* data = TsuriMgr::instance();
    // The manager knows what is left, the card wants what is used up: with a limit of 5 and 2
    // left, 3 have been bought.
    if (const TsuriShopItem* item = data->getShopItem(shopId))
        show({.id = shopId,
              .product = item->goods,
              .prices = {item->priceOf()},
              .limitCount = item->goods_limit,
              .boughtCount = item->goods_limit - data->getFishBallLeftCount(*item)});
}
