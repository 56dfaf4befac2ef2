/*
 * Sells a ribbon order for gems: setMapObject() takes the building's id and the price, open()
 * shows the popup, and onOk() closes it, takes the gems and asks Comm for the order in the slot
 * that chooseSlot() picks. The one instance is kept and used again, so setMapObject() and
 * setOwner() belong before each opening, or the last building's id and screen would stay.
 */
#include "Progress/MasteryOrderBuyPopup.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/Payment.h"
#include "MapObjects/MapObject.h"
#include "Orders/OrderBoardUI.h"
#include "Orders/OrderMgr.h"
#include "Platform/StatisticsMgr.h"
#include "engine/Clock.h"

#include <vector>

Ref<MasteryOrderBuyPopup> MasteryOrderBuyPopup::createFromUIFile()
{
    if (!g_MasteryOrderBuyPopup)
        g_MasteryOrderBuyPopup = readUI<MasteryOrderBuyPopup>("mastery_call_quest");
    if (!g_MasteryOrderBuyPopup)
        logError("The object should not be nullptr");
    return g_MasteryOrderBuyPopup;
}

void MasteryOrderBuyPopup::onUILoaded()
{
    on("ok", [this] { onOk(); });
    on("cancel", [this] { close(); });
}

void MasteryOrderBuyPopup::setMapObject(const MapObject* building)
{
    m_buildingId = building->clientActionId();
    m_price = DataMgr::factors().orderMakeRibonGem;
    m_priceLabel->setString(std::to_string(m_price));
    // The instance is used again, so a button could still carry the animation or scale of its last
    // press.
    for (JellButton* button : {m_buyBtn.get(), m_cancelBtn.get()}) {
        button->stopActions();
        button->revertScale();
    }
}

bool MasteryOrderBuyPopup::open()
{
    player()->run("open");
    return UILayerModal::open();
}

int MasteryOrderBuyPopup::chooseSlot()
{
    OrderMgr* board = OrderMgr::instance();
    std::vector<int> slots;
    for (int slot = 1; slot <= board->getActiveOrderCount(); ++slot)
        if (!board->boardOrder(slot).haveRibbonReward()) // it may have cost gems, too
            slots.push_back(slot);
    // The status is the outer loop, so it outweighs the place: with slot 1 SHORT and slot 4
    // NOT_AVAILABLE, 4 is taken.
    for (const Order::Status status : {Order::NOT_AVAILABLE, Order::SHORT})
        for (const int slot : slots)
            if (board->boardOrder(slot).getStatus() == status)
                return slot;
    return slots.empty() ? 1 : slots[Random::below(slots.size())];
}

void MasteryOrderBuyPopup::onOk()
{
    Stage* stage = Stage::g_stage;
    // Without a stage, close() is not reached and the popup stays; without a price it closes and
    // nothing is bought.
    if (!stage || !close() || m_price <= 0)
        return;
    const bool isPaid =
        payment::pay({payment::currency(CURRENCY_GEM, m_price)}, [](CURRENCY_TYPE currency, int amount) {
            StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_MASTERY_RIBBON_ORDER_MAKE_MasteryRibbonOrderMake,
                                     currency, amount);
        });
    if (!isPaid)
        return stage->openInsufficientDiaUI();
    const int slot = chooseSlot();
    OrderBoardUI::setSelectedSlot(slot);
    Comm::instance()->makeRibbonOrderCost(m_buildingId, slot);
    stage->refreshHUD(false);
    if (m_owner)
        m_owner->close();
}
