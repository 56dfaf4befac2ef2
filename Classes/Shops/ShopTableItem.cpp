#include "Shops/ShopTableItem.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"

#include <algorithm>

namespace {

constexpr float kAmountX = 8;
constexpr float kIconToAmount = 10;
constexpr float kNameMargin = 6;
constexpr std::string_view kExterior = "HOUSE_EXTERIOR";

/// The player may have any number of these, and puts up those in store before he buys more.
constexpr std::string_view kUnlimitedTypes[] = {"BUILTIN",    "OBSTACLE",       "INVENTORY",
                                                "DECORATION", "FIXED_BUILDING", "SIGN_DECORATION"};

bool lacksPasture(const Object& animal)
{
    const ObjectCount pastures = InventoryMgr::instance()->getObjectCount(animal.parentObjectId);
    return Stage::g_stage->isPastureFull(animal.code) && pastures.mappable <= pastures.mapped;
}

} // namespace

Object* ShopTableItem::getObject() const
{
    return m_objectId != 0 ? DataMgr::instance()->getObject(m_objectId) : nullptr;
}

// --- What it shows -----------------------------------------------------------------------------------------

void ShopTableItem::setObject(const Object* object, bool bounces)
{
    m_objectId = object ? object->id : 0;
    m_bounces = bounces;
    setVisible(m_objectId != 0);
    refreshStatus();
}

ShopTableItem::Offer ShopTableItem::offerOf(const Object& object)
{
    if (!DataMgr::instance()->isUnlockedObject(object.id, InventoryMgr::instance()->getLevel()))
        return Offer::Locked;

    const ObjectCount count = InventoryMgr::instance()->getObjectCount(object.id);
    const bool isExterior = object.type == kExterior;
    if (isExterior && count.mapped > 1)
        logAssert("HOUSE_EXTERIOR mappedCount error.");
    if (isExterior && count.mapped == 1)
        return Offer::SoldOut;

    if (isExterior || std::ranges::count(kUnlimitedTypes, object.type) > 0) {
        if (count.mappable > 0)
            return Offer::Stocked;
    } else if (count.mapped >= count.max || (object.type == "ANIMAL" && lacksPasture(object))) {
        return Offer::SoldOut;
    }
    return object.hasNextPrice(false) ? Offer::ForSale : Offer::SoldOut;
}

void ShopTableItem::refreshStatus()
{
    const Object* object = getObject();
    if (!object)
        return;
    if (object->makePrices.empty())
        logError("Object make prices is not set in refreshStatus.");

    m_offer = offerOf(*object);
    showName(object->getName());
    m_image->setVisible(m_image->swapPicture(object->code + "_icon.png"));
    m_newMark->show(object->isNewOnShop && isAvailable());
    m_lockNode->setVisible(m_offer == Offer::Locked);
    m_priceNode->setVisible(m_offer == Offer::ForSale);
    m_stockNode->setVisible(m_offer == Offer::Stocked);

    switch (m_offer) {
    case Offer::Locked:
        m_unlockLevel->setString(
            make_string::format("Lv.%d", object->unlocks.empty() ? 0 : object->unlocks.front().level));
        Player::of(this)->run("locked");
        return;
    case Offer::SoldOut:
        Player::of(this)->run("soldout");
        return;
    case Offer::Stocked:
        m_stockCount->setString(make_string::format(
            "x%d",
            object->type == kExterior ? 1 : InventoryMgr::instance()->getObjectCountMappable(object->id)));
        break;
    case Offer::ForSale:
        setObjectPrice(object->getNextObjectPrices(false));
        break;
    }
    showPressed(false);
}

void ShopTableItem::showName(const std::string& name)
{
    m_name->setString(name);
    const float room = m_bg->size().width - 2 * kNameMargin;
    m_name->setScale(room / std::max(m_name->size().width, room));
}

void ShopTableItem::setObjectPrice(const PriceList& prices)
{
    if (prices.size() > kPriceSlots)
        logError("Object price can't be over 4 types.");
    for (std::size_t slot = 0; slot < kPriceSlots; ++slot) {
        Picture* icon = m_priceIcons[slot];
        Label* amount = m_prices[slot];
        icon->setVisible(false);
        amount->setVisible(slot < prices.size());
        if (slot >= prices.size())
            continue;
        IconUtil::showPrice(icon, prices[slot], true);
        amount->setString(std::to_string(prices[slot].value));
        amount->setPosition(kAmountX, amount->position().y);
        icon->setPosition(kAmountX - amount->size().width / 2 - kIconToAmount, icon->position().y);
    }
}

void ShopTableItem::showPressed(bool pressed)
{
    if (isAvailable())
        Player::of(this)->run(pressed ? "select" : m_bounces ? "bounce_loop" : "normal");
}
