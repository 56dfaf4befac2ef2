/*
 * Lets the bar of a store catch up with a stock that has already grown. wayOf gives a flight whose
 * callback calls countOn; that opens the gauge of the stage and passes the numbers to
 * addGaugeAnimation, which raises the target of the count. showStore switches between silo and
 * barn, and showCount draws a single state.
 */
#include "Inventory/InventoryGauge.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/readUI.h"

#include <algorithm>

namespace {

constexpr float kEmptyBar = 6;
constexpr float kBarGrowth = 152;

} // namespace

Ref<InventoryGauge> InventoryGauge::createFromUIFile()
{
    auto gauge = readUI<InventoryGauge>("inventory_gauge");
    if (!gauge)
        logAssert("InventoryGauge loading failed.");
    return gauge;
}

int InventoryGauge::countFor(const Item& item)
{
    if (item.inventoryType == Item::SILO || item.inventoryType == Item::BARN)
        return InventoryMgr::instance()->getStoreCount(item.inventoryType);
    logAssert("Unknown inventory_type.");
    return 0;
}

Flight InventoryGauge::wayOf(const Node* stage, const Reward& items, bool isFind)
{
    const auto* gauge = stage->firstChild<InventoryGauge>();
    const Item* item = DataMgr::instance()->getItem(static_cast<int>(items.id));
    const int stored = item ? countFor(*item) : 0;
    // The stock already holds the items: with 30 stored and 5 in flight it counts from 25 to 30.
    // The id is captured and the item looked up again when the callback runs.
    const auto countUp = [=, id = static_cast<int>(items.id), before = std::max(stored - items.value, 0)] {
        if (const Item* known = DataMgr::instance()->getItem(id))
            countOn(stage, *known, before, stored, 0, isFind);
    };
    return {.to = Flight::target(stage, gauge ? gauge->getIconWorldPos() : Point{}),
            .sound = kOutputSound,
            .onTheWay = call(countUp)};
}

void InventoryGauge::countOn(const Node* stage, const Item& item, int from, int to, float wait, bool isFind)
{
    if (auto* gauge = stage->firstChild<InventoryGauge>()) {
        gauge->open();
        gauge->addGaugeAnimation(item.inventoryType, from, to, wait, isFind);
    }
}

void InventoryGauge::addGaugeAnimation(Item::INVENTORY_TYPE store, int from, int to, float wait, bool isFind)
{
    // Found items leave the shown store as it is, and raise the target just when that is the barn.
    // The maximum keeps a late arrival from lowering it: 30 and then 25 stays 30.
    const auto arrived = [=, this] {
        if (store != m_store && !isFind)
            showStore(store, from);
        if (!isFind || m_store == Item::BARN)
            m_target = std::max(m_target, to);
    };
    if (expect({from, to, wait}, arrived))
        showStore(store, from);
}

void InventoryGauge::onExpanded()
{
    // showStore reads the capacity anew whenever it runs, so a gauge at rest needs nothing here.
    if (isCounting())
        showStore(m_store, InventoryMgr::instance()->getStoreCount(m_store));
}

void InventoryGauge::showStore(Item::INVENTORY_TYPE store, int count)
{
    const bool isBarn = store == Item::BARN;
    m_store = store;
    // showCount divides by the capacity, so it is set before the gauge is put at its count.
    m_capacity = InventoryMgr::instance()->getStoreMaxCount(isBarn ? Item::BARN : Item::SILO);
    if (auto* picture = dynamic_cast<Picture*>(m_icon->disabledImage()))
        picture->swapPicture(isBarn ? "common_inventory_gauge_barn_icon.png"
                                    : "common_inventory_gauge_silo_icon.png");
    standAt(count);
}

void InventoryGauge::showCount(int count)
{
    // The bar grows from 6 to 158 and is 82 wide at half. Above the capacity it stops at full,
    // while the text tells the real count, such as 60 / 50; a capacity of 0 looks full.
    const float filled = m_capacity > 0 ? static_cast<float>(count) / static_cast<float>(m_capacity) : 1;
    m_gauge->setWidth(kEmptyBar + std::min(filled, 1.0f) * kBarGrowth);
    m_count->setString(make_string::format("%d / %d", count, m_capacity));
}
