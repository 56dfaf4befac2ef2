/*
 * Hands the building's current time decrease to the queue slots and recipe cards, with a rate of 0
 * when the building is gone.
 */
#include "Buildings/WorkerProductIcon.h"

#include "Base/ScreenLog.h"
#include "Buildings/WorkerBuilding.h"
#include "Data/Item.h"
#include "Inventory/ItemInfo.h"
#include "Toolkit/readUI.h"

int WorkingProductSlot::timeDecreaseRate() const
{
    return building ? building->timeDecreaseRate() : 0;
}

void WorkerProductInfoUI::setItem(Item* item)
{
    ProductInfoUI::setItem(item);
    if (item)
        ItemInfo::showTime(*m_time, item->makeTime, building ? building->timeDecreaseRate() : 0);
}

void WorkerProductIcon::onDragStart(Point point)
{
    // The card outlives its creation in createInfo, so it gets the icon's present building before
    // the drag begins.
    if (m_card)
        m_card->building = building;
    ProductIcon::onDragStart(point);
}

Ref<WorkerProductInfoUI> WorkerProductIcon::readInfo() const
{
    return readUI<WorkerProductInfoUI>("product_info_ui");
}

Ref<ProductInfoUI> WorkerProductIcon::createInfo()
{
    if ((m_card = readInfo()))
        m_card->building = building;
    else
        logAssert("Failed to load level ui.");
    return m_card;
}
