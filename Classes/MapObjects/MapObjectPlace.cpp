// A new object is set down: it is paid or taken from the store, counted, and told to the server. Nothing here
// waits for a reply; a refusal restarts the game.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObject.h"
#include "Progress/AchieveMgr.h"
#include "Shops/SecretShopMgr.h"
#include "Toolkit/MsgBox.h"

#include <utility>

namespace {

constexpr float kSecondsBetweenPrices = 0.6f;

bool isOrnament(const Object& kind)
{
    return kind.type == "DECORATION" || kind.type == "SIGN_DECORATION";
}

/// The stage sends the change of a house, and takes it back.
bool isHouseFront(const Object& kind)
{
    return kind.type == "HOUSE_EXTERIOR";
}

bool comesFromStore(const Object& kind)
{
    // The secret shop sells its ornaments however many the player keeps.
    const bool mayComeFromStore =
        isHouseFront(kind) || (isOrnament(kind) && !SecretShopMgr::instance()->buying);
    // Other kinds, such as fields, are bought whatever their mappable count says.
    return mayComeFromStore && InventoryMgr::instance()->getObjectCountMappable(kind.id) > 0;
}

Json::Value recordOf(MapObject& object)
{
    Json::Value record;
    object.serialize(record);
    return record;
}

void tellMissingCoins(const Object& kind)
{
    for (const Price& missing : kind.getInsufficientPrices(false)) {
        if (missing.kind != Price::Currency)
            logError("Unknown price type in onPlaced.");
        else if (MsgBox* box = MsgBox::show(STR::get("NOT_ENOUGH_COINS"), MsgBox::OK_CURRENCY_NOTITLE))
            box->setCurrency(missing.id, missing.value, payment::held(missing), true);
    }
}

} // namespace

// --- Setting down ------------------------------------------------------------------------------------------

void MapObject::onPlaced()
{
    refreshTiles();
    // An object with a time is owned already: it has merely been moved, and must not be paid
    // again.
    if (m_regTime != 0 || !m_object || !Stage::g_stage)
        return;
    // Id and time are given before paying. If the player has to be asked first, the object keeps
    // this id until objectPurchased() settles it.
    m_clientActionId = EnvMgr::instance()->clientActionId++;
    m_regTime = EnvMgr::instance()->serverNow();

    if (comesFromStore(*m_object))
        takeFromStore();
    else if (payOrAsk())
        announcePurchase(false);
    else
        return;
    // For kinds other than fields and decorations the follow-up is dropped without being run.
    // After a purchase with gems it runs for every kind.
    finishPlacement(is(Kind::Field) || is(Kind::Decoration));
}

void MapObject::takeFromStore()
{
    InventoryMgr* inventory = InventoryMgr::instance();
    // Must be asked before the count below is raised, or the sign would take itself for its twin.
    // A sign with a twin is counted but not polled.
    const bool hasTwin = isSignDecoration() && inventory->getObjectCountMapped(objectId()) > 0;
    if (replacedSign())
        Stage::g_stage->confirmSignDecoration(this, false);
    else if (isOrnament(*m_object) && !hasTwin)
        Comm::instance()->objectPoll(recordOf(*this));
    inventory->adjustObjectCount(objectId(), {.mapped = 1, .mappable = -1});
    Stage::g_stage->refreshShop(false);
}

// Both ways here, from the store and by purchase, count the object first. A count of 1 therefore
// means that this copy is the only one.
void MapObject::finishPlacement(bool withFollowUp)
{
    // Mastery belongs to the kind. Without another copy, the server knows of none.
    if (InventoryMgr::instance()->getObjectCountMapped(objectId()) == 1) {
        resetMasteryUpgrade();
        m_object->ribbonCount = 0;
    }
    // From here on sendMove() compares with this place and stays quiet until the object is moved
    // again.
    m_syncedPlace = m_place;
    if (isSignDecoration())
        takeOverAsSign();
    resetMovable();
    // The member is emptied before the call, so an action runs at most once and may itself set the
    // next one.
    if (const auto followUp = std::exchange(m_actionAfterMove, {}); followUp && withFollowUp)
        followUp(this);
    Stage::g_stage->refreshHUD(false);
    onCreated();
    doNextAni();
    if (m_map)
        m_map->makeTerrain();
}

void MapObject::callOffPlacement()
{
    // The purchase is over; otherwise the next ornament would be bought rather than taken from the
    // store.
    SecretShopMgr::instance()->buying = false;
    if (const MapObject* old = replacedSign()) {
        // Signs of one kind share their text.
        setSignId(old->m_object == m_object ? old->m_syncedSignId : m_syncedSignId);
        Stage::g_stage->revertSignDecoration();
    }
    PlacedObject::callOffPlacement();
}

MapObject* MapObject::replacedSign() const
{
    // The map may already name this very object as its sign, and that is no replacement.
    MapObject* old = isSignDecoration() && m_map ? m_map->getOldSignObject() : nullptr;
    return old != this ? old : nullptr;
}

// --- Paying ------------------------------------------------------------------------------------------------

/// Unless it is paid, it has left the map or waits for objectPurchased().
bool MapObject::payOrAsk()
{
    // The order matters: a missing price or an ended sale calls the placement off before
    // purchase() is tried. After a failed purchase a tree is called off with a message, while
    // other kinds leave the choice to the buying window, which answers through objectPurchased().
    if (!m_object->hasNextPrice(false)) {
        logError("No price for another " + m_object->code + ".");
        objectPurchased(false);
    } else if (!checkStillOnSale()) {
        objectPurchased(false);
    } else if (m_object->purchase(false)) {
        return true;
    } else if (m_object->type == "TREE") {
        tellMissingCoins(*m_object);
        objectPurchased(false);
        // Cleared last, since both calls above still read the record. Without it objectPurchased()
        // returns at once.
        m_object = nullptr;
    } else {
        Stage::g_stage->openBuyObjectUI(this, m_object);
    }
    return false;
}

bool MapObject::checkStillOnSale()
{
    SecretShopMgr* secretShop = SecretShopMgr::instance();
    // Whatever is not an ornament of the secret shop passes.
    if (!m_object || !isOrnament(*m_object) || !secretShop->isSecretShopObject(objectId()) ||
        secretShop->isStillSelling())
        return true;
    secretShop->buying = false;
    MsgBox::show(STR::get("COUPON_EVENT_CLOSE"));
    return false;
}

void MapObject::objectPurchased(bool paid)
{
    Stage* stage = Stage::g_stage;
    if (!stage || !m_object)
        return;
    EnvMgr* env = EnvMgr::instance();
    if (!paid) {
        stage->closeMapObjectEditUI();
        // A house front has not been placed like other objects, so the stage restores the old one
        // and callOffPlacement() is left out.
        if (isHouseFront(*m_object)) {
            m_actionAfterMove = {};
            return stage->revertHouse();
        }
        // Its id is given back, unless a later one has been handed out meanwhile.
        if (env->clientActionId == m_clientActionId + 1)
            --env->clientActionId;
        return callOffPlacement();
    }

    // The time given in onPlaced() may be old by now, as the buying window can stand open for
    // long.
    m_regTime = env->serverNow();
    m_object->decreaseExistingPrices(false);
    if (isHouseFront(*m_object)) { // it comes here without having been set down
        refreshTiles();
        m_clientActionId = env->clientActionId++;
        stage->confirmHouse(true);
    }
    announcePurchase(true);
    finishPlacement(true);
}

/// With gems: they have paid what was missing.
void MapObject::announcePurchase(bool withGems)
{
    showPriceInput(); // the price is that of the next copy, until this one is counted
    // A price that itself contains gems is announced as a gem purchase too, even if nothing was
    // missing.
    if (isOrnament(*m_object))
        announceDecoration(withGems || m_object->isPriceHasGem(false));
    else if (!isHouseFront(*m_object) && withGems)
        Comm::instance()->objectMakeCost(recordOf(*this));
    else if (!isHouseFront(*m_object))
        Comm::instance()->objectMake(recordOf(*this));
    if (isOrnament(*m_object)) // those that he keeps in store stay there
        InventoryMgr::instance()->adjustObjectCount(objectId(), {.mapped = 1});
    else
        InventoryMgr::instance()->countAsPlaced(objectId());
    AchieveMgr::instance()->onMakeObject(m_object);
    Stage::g_stage->refreshShop(true);
}

void MapObject::announceDecoration(bool withGems)
{
    // Read before anything is sent or counted, since the next price depends on the number of
    // copies.
    const PriceList paid = m_object->getNextObjectPrices(false);
    Comm* comm = Comm::instance();
    // The secret shop comes first: a sign bought there is announced as its sale even if it
    // replaces an older sign.
    if (SecretShopMgr* secretShop = SecretShopMgr::instance(); secretShop->isSecretShopObject(objectId())) {
        secretShop->checkSecretShopBuyFlag(m_object);
        withGems ? comm->secretShopBuyCost(recordOf(*this)) : comm->secretShopBuy(recordOf(*this));
    } else if (replacedSign()) {
        Stage::g_stage->confirmSignDecoration(this, withGems);
    } else {
        withGems ? comm->objectDecoMakeCost(recordOf(*this)) : comm->objectDecoMake(recordOf(*this));
    }
    // The achievement gets the full coin price, including a part that gems have covered.
    if (!paid.empty() && paid.front().kind == Price::Currency && paid.front().id == CURRENCY_COIN)
        AchieveMgr::instance()->onPurchaseDecoration(m_object, paid.front().value);
}

void MapObject::showPriceInput()
{
    if (m_object && Stage::g_stage)
        showPriceInput(*m_object, getOutputPos());
}

void MapObject::showPriceInput(const Object& kind, Point at)
{
    float wait = 0;
    for (const Price& price : kind.getNextObjectPrices(false)) {
        if (price.kind == Price::Currency)
            Stage::g_stage->showInput(at, static_cast<CURRENCY_TYPE>(price.id), price.value, wait);
        else if (Item* item = price.kind == Price::Item ? DataMgr::instance()->getItem(price.id) : nullptr)
            Stage::g_stage->showInput(at, item, price.value, wait);
        // Three prices start after 0, 0.6 and 1.2 seconds. An entry that shows nothing still takes
        // its turn.
        wait += kSecondsBetweenPrices;
    }
}
