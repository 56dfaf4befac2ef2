/*
 * An item tapped on one of two shelves becomes an Offer, the step buttons change it, and
 * showOffer() redraws the numbers and buttons from it. registerItem() checks slot, item and stock,
 * may ask the player first, and then puts the listing on the stand, tells the server and takes the
 * goods from the stores. It doesn't wait for a reply before it closes the screen.
 */
#include "Market/RoadsideShopRegUI.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "GemShop/ConfirmSpendUI.h"
#include "Inventory/InventoryMgr.h"
#include "Market/RoadsideShopMgr.h"
#include "Progress/AchieveMgr.h"

Ref<RoadsideShopRegUI> RoadsideShopRegUI::createFromUIFile()
{
    auto screen = readUI<RoadsideShopRegUI>("freemarket_sale_hj");
    if (!screen)
        logAssert("RoadsideShopRegUI loading failed.");
    return screen;
}

void RoadsideShopRegUI::onUILoaded()
{
    ListingUI::onUILoaded();
    on("onBarn", [this] { showTab(Item::BARN); });
    on("onSilo", [this] { showTab(Item::SILO); });
    // Ties a redraw to each step, so that the buttons match the new limits. The step is copied
    // into the handler, which outlives this method.
    const auto onStep = [this](const char* selector, auto step) {
        on(selector, [this, step] {
            step();
            showOffer();
        });
    };
    onStep("onCountSub", [this] { m_offer.remove(); });
    onStep("onCountAdd", [this] { m_offer.add(); });
    // The held time is read anew at each call, so the step can grow from 1 to 10 and 100 coins.
    onStep("onCoinSub", [this] { m_offer.lower(m_coinSub->heldTime()); });
    onStep("onCoinAdd", [this] { m_offer.raise(m_coinAdd->heldTime()); });
    on("onRegister", [this] { registerItem(m_offer.itemId(), true); });

    // Both shelves are built on the same table; refresh() decides which is visible.
    for (Ref<ItemShelves>* shelves : {&m_barn, &m_silo}) {
        *shelves = make<ItemShelves>(m_table, this);
        (*shelves)->onTap([this](RoadsideShopRegItem& cell, int) { onItemSelected(&cell); });
    }
}

bool RoadsideShopRegUI::open()
{
    if (!ListingUI::open())
        return false;
    offerAdvert();
    // With nothing chosen yet, this shows the hint and turns off the step buttons and the register
    // button.
    showOffer();
    return true;
}

// --- The shelves -------------------------------------------------------------------------------------------

void RoadsideShopRegUI::showTab(Item::INVENTORY_TYPE store)
{
    m_mode = store;
    refresh();
}

void RoadsideShopRegUI::refresh()
{
    const bool isBarn = m_mode == Item::BARN;
    // The tab of the store on show is disabled, the other one enabled.
    m_barnTab->setEnabled(!isBarn);
    m_siloTab->setEnabled(isBarn);
    m_barn->setVisible(isBarn);
    m_silo->setVisible(!isBarn);
    shownShelves()->showStore(m_mode);
}

bool RoadsideShopRegUI::pbTouchBegan(Touch* touch)
{
    shownShelves()->press(touch->location());
    return true;
}

bool RoadsideShopRegUI::pbTouchEnded(Touch*)
{
    // Ended on both, so that no press is left over on the hidden shelf.
    m_barn->endPress();
    m_silo->endPress();
    return false;
}

void RoadsideShopRegUI::onItemSelected(RoadsideShopRegItem* cell)
{
    const Item* item = DataMgr::instance()->getItem(cell->itemId());
    if (!item)
        return;
    // Starts afresh, even for the same item: earlier changes to count and price are lost.
    m_offer = Offer(*item, item->getInventoryCount());
    m_selectedIcon->swapPicture(item->iconFile());
    showOffer();
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}

// --- The offer ---------------------------------------------------------------------------------------------

void RoadsideShopRegUI::showOffer()
{
    m_hint->setVisible(m_offer.itemId() == 0);
    m_count->setString(make_string::format("x%d", m_offer.count()));
    m_price->setString(std::to_string(m_offer.price()));
    m_countSub->setEnabled(m_offer.canRemove());
    m_countAdd->setEnabled(m_offer.canAdd());
    m_coinSub->setEnabled(m_offer.canLower());
    m_coinAdd->setEnabled(m_offer.canRaise());
    // An item out of stock gives an offer of 0 pieces, which can't be registered.
    m_registerBtn->setEnabled(m_offer.count() > 0);
}

// The button passes true for askFirst, a confirmed question false. The second pass repeats the
// checks, since slot and stock may have changed while the question was open.
void RoadsideShopRegUI::registerItem(int itemId, bool askFirst)
{
    const auto giveUp = [](const char* why) { ScreenLog::instance()->log(kLogTrace, "%s", why); };
    RoadsideShopMgr* market = RoadsideShopMgr::instance();
    Item* item = DataMgr::instance()->getItem(itemId);
    if (market->find(m_slot))
        return giveUp("RoadsideShop data already exists.");
    if (!item)
        return giveUp("item doesn't exist.");
    if (m_offer.count() < 1 || m_offer.count() > item->getInventoryCount())
        return giveUp("count fault.");
    if (askFirst && item->isExtinct(m_offer.count()))
        return askBeforeListing(item);

    EnvMgr* env = EnvMgr::instance();
    // The listing keeps the action id that is sent below; a later advert or deletion names the
    // listing by it.
    const RBox listing{.clientActionId = env->clientActionId++,
                       .itemPrice = m_offer.price(),
                       .isAd = wantsAdvert(),
                       .slot = m_slot,
                       .itemId = itemId,
                       .itemCount = m_offer.count(),
                       .regTime = env->serverNow()};
    // From here on the slot is taken, so a second tap before the screen closes ends at the first
    // check.
    market->put(listing);
    Comm::instance()->roadshopRegister(listing.clientActionId, listing.itemPrice, listing.isAd, m_slot,
                                       itemId, listing.itemCount, listing.regTime);
    InventoryMgr::instance()->decreaseCount(itemId, listing.itemCount);
    AchieveMgr::instance()->onRegisterRoadShop();
    // The wait runs from the registration time, the same one the server is told.
    if (listing.isAd)
        beginAdvertWait(listing.regTime);
    // Closing is left to an action, not called from within the tap or answer being handled.
    run(call([this] { close(); }));
}

void RoadsideShopRegUI::askBeforeListing(Item* item)
{
    const auto question = ConfirmSpendUI::createFromUIFile();
    if (!question)
        return logAssert("ConfirmSpendUI creation failure.");
    // Only the id is captured; count and price are read from m_offer on confirmation. Passing
    // false keeps the question from coming up again.
    question->setSpendingInfo({item}, [this, id = item->id] { registerItem(id, false); });
    addChild(question);
    question->open();
}
