/*
 * Decides how one card of the object shop looks. setObject() keeps the object's id rather than the
 * pointer, and refreshStatus() looks the object up again, so a later refresh works from current
 * data and inventory counts. stateOf() then picks the state, which showOffer() gets together with
 * the unlock level and the stored amount.
 */
#include "Shops/ShopTableItem.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"

#include <algorithm>

namespace {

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
    // For null the id becomes 0: the card is hidden and refreshStatus() returns early, leaving the
    // old texts on it unseen.
    m_objectId = object ? object->id : 0;
    m_bounces = bounces;
    setVisible(m_objectId != 0);
    refreshStatus();
}

ShopCard::State ShopTableItem::stateOf(const Object& object)
{
    // The lock is tested before the counts, so a locked object shows as Locked even if some are in
    // store.
    if (!DataMgr::instance()->isUnlockedObject(object.id, InventoryMgr::instance()->getLevel()))
        return State::Locked;

    const ObjectCount count = InventoryMgr::instance()->getObjectCount(object.id);
    const bool isExterior = object.type == kExterior;
    if (isExterior && count.mapped > 1)
        logAssert("HOUSE_EXTERIOR mappedCount error.");
    if (isExterior && count.mapped == 1)
        return State::SoldOut;

    // Unlimited types and exteriors with nothing in store go on to the price test below. Other
    // types are capped: with max 3, the third one placed means SoldOut, whatever the price list
    // says.
    if (isExterior || std::ranges::count(kUnlimitedTypes, object.type) > 0) {
        if (count.mappable > 0)
            return State::Stocked;
    } else if (count.mapped >= count.max || (object.type == "ANIMAL" && lacksPasture(object))) {
        return State::SoldOut;
    }
    return object.hasNextPrice(false) ? State::ForSale : State::SoldOut;
}

void ShopTableItem::refreshStatus()
{
    const Object* object = getObject();
    if (!object)
        return;
    if (object->makePrices.empty())
        logError("Object make prices is not set in refreshStatus.");

    showName(object->getName());
    showOffer(*object, {.state = stateOf(*object),
                        .unlockLevel = object->unlocks.empty() ? 0 : object->unlocks.front().level,
                        .stored = object->type == kExterior
                                      ? 1
                                      : InventoryMgr::instance()->getObjectCountMappable(object->id),
                        .isNew = object->isNewOnShop});
}

void ShopTableItem::showName(const std::string& name)
{
    m_name->setString(name);
    const float room = m_bg->size().width - 2 * kNameMargin;
    // Shrinks a long name and leaves a short one at scale 1. On a background 100 wide the room is
    // 88: a name of 110 gets 88 / 110 = 0.8, one of 50 gets 88 / 88 = 1.
    m_name->setScale(room / std::max(m_name->size().width, room));
}
