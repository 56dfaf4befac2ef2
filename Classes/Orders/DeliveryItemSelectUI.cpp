/*
 * Lets the player pick one item for the errand boy to look for. Two shelves share one table, and
 * the tab decides which of them is visible. A tap on a cell stores the item's id and enables the
 * register button, and onOk() hands that id to DeliveryMgr. A timer started in open() repaints the
 * remaining hire time and closes the screen once the hire is over.
 */
#include "Orders/DeliveryItemSelectUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Orders/DeliveryMgr.h"
#include "Toolkit/TimeUtil.h"

namespace {

constexpr float kPopScale = 1.2f, kPopSeconds = 0.06f;

} // namespace

Ref<DeliveryItemSelectUI> DeliveryItemSelectUI::createFromUIFile()
{
    auto screen = readUI<DeliveryItemSelectUI>("delivery_item_select_ui");
    if (!screen)
        logAssert("DeliveryItemSelectUI loading failed.");
    return screen;
}

void DeliveryItemSelectUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onBarn", [this] { showTab(Item::BARN); });
    on("onSilo", [this] { showTab(Item::SILO); });
    on("onOk", [this] { onOk(); });
    for (Ref<ItemShelves>* shelves : {&m_barn, &m_silo}) {
        *shelves = make<ItemShelves>(m_table, this);
        (*shelves)->onTap([this](InventoryIcon& cell, int) { select(cell.itemId()); });
    }
}

bool DeliveryItemSelectUI::open()
{
    if (isVisible())
        return false;
    DeliveryMgr* service = DeliveryMgr::instance();
    // Level and stock may have changed since the last opening, so the lists are rebuilt before
    // refresh() copies them to the shelves.
    service->refreshItemList();
    refresh();
    setVisible(true);
    // onOk() sends m_selectedId as it stands, so the button waits until select() has stored an id.
    m_registerBtn->setEnabled(false);
    m_premiumTitle->setVisible(service->m_isPremium);
    m_normalTitle->setVisible(!service->m_isPremium);
    schedule("remainTime", every(1), [this](float) { showRemainTime(); });
    showRemainTime();
    return true;
}

void DeliveryItemSelectUI::showRemainTime()
{
    DeliveryMgr* service = DeliveryMgr::instance();
    m_remainTime->setString(STR::get("REMAIN_TIME") + " " +
                            TimeUtil::toString(service->getRemainEmployTime()));
    // When this returns true the player has been told and the hire has been ended, so only the
    // screen is left to close.
    if (service->endIfTimeIsUp())
        close();
}

void DeliveryItemSelectUI::showTab(Item::INVENTORY_TYPE store)
{
    m_mode = store;
    refresh();
}

void DeliveryItemSelectUI::refresh()
{
    const bool isBarn = m_mode == Item::BARN;
    m_barnTab->setEnabled(!isBarn);
    m_siloTab->setEnabled(isBarn);
    m_barn->setVisible(isBarn);
    m_silo->setVisible(!isBarn);

    const DeliveryMgr* service = DeliveryMgr::instance();
    std::vector<ItemCount> stock;
    for (const auto& [item, count] : isBarn ? service->m_barnItems : service->m_siloItems)
        stock.push_back({item->id, count});
    shownShelves()->showStock(stock);
}

bool DeliveryItemSelectUI::pbTouchBegan(Touch* touch)
{
    shownShelves()->press(touch->location());
    return true;
}

bool DeliveryItemSelectUI::pbTouchEnded(Touch*)
{
    // Both are released, since the tab may have changed after the press began.
    m_barn->endPress();
    m_silo->endPress();
    return false;
}

void DeliveryItemSelectUI::select(int itemId)
{
    const Item* item = DataMgr::instance()->getItem(itemId);
    if (!item)
        return;
    m_selectedId = itemId;
    m_hint->setVisible(false);
    m_selectedIcon->setVisible(true);
    m_selectedIcon->swapPicture(item->iconFile());
    // Grows to 1.2 times its size in 0.06 seconds and shrinks back in as long.
    m_selectedIcon->run(sequence({scaleTo(kPopSeconds, kPopScale), scaleTo(kPopSeconds, 1)}));
    m_itemName->setString(item->getName());
    m_registerBtn->setEnabled(true);
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
}

void DeliveryItemSelectUI::onOk()
{
    // The hire may have run out since the last tick; then no errand is sent.
    if (DeliveryMgr* service = DeliveryMgr::instance(); !service->endIfTimeIsUp())
        service->deliverySelect(m_selectedId);
    close();
}
