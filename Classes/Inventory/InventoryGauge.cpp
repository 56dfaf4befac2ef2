#include "Inventory/InventoryGauge.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Farm/Flight.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/readUI.h"
#include "engine/Clock.h"

#include <algorithm>

namespace {

constexpr float kEmptyBar = 6;
constexpr float kBarGrowth = 152;
constexpr float kArrivalSeconds = 0.4f;
constexpr std::int64_t kLingerSeconds = 4;
constexpr const char* kCounting = "count";

} // namespace

Ref<InventoryGauge> InventoryGauge::createFromUIFile()
{
    auto gauge = readUI<InventoryGauge>("inventory_gauge");
    if (!gauge)
        logAssert("InventoryGauge loading failed.");
    return gauge;
}

Point InventoryGauge::targetOn(const Node* stage)
{
    const auto* gauge = stage->firstChild<InventoryGauge>();
    return Flight::target(stage, gauge ? gauge->getIconWorldPos() : Point{});
}

int InventoryGauge::countFor(const Item& item)
{
    if (item.inventoryType == Item::SILO || item.inventoryType == Item::BARN)
        return InventoryMgr::instance()->getStoreCount(item.inventoryType);
    logAssert("Unknown inventory_type.");
    return 0;
}

void InventoryGauge::addGaugeAnimation(Item::INVENTORY_TYPE store, int from, int to, float wait, bool isFind)
{
    if (from >= to)
        return logAssert("to count is lower than from.");
    const bool isFirst = m_onTheWay++ == 0;
    m_closeTime = std::max(m_closeTime, Clock::seconds() + static_cast<int>(wait) + kLingerSeconds);
    ScreenLog::instance()->log(kLogTrace, "InventoryGauge addGaugeAnimation : %d, %d, %f, %s", from, to,
                               static_cast<double>(wait), isFirst ? "First" : "Not First");
    const GaugeAniInfo gain{store, from, to, isFind};
    run(sequence({delay(wait + kArrivalSeconds), call([this, gain] { addAnimation(gain); })}));
    if (!isFirst)
        return;

    showStore(store, from);
    m_hold = wait;
    if (wait > 0 || !isCounting())
        m_top->setVisible(false);
    if (wait <= 0)
        showGauge();
    schedule(kCounting, everyFrame(), [this](float seconds) { updateFrame(seconds); });
}

bool InventoryGauge::isCounting() const
{
    return isScheduled(kCounting);
}

void InventoryGauge::addAnimation(const GaugeAniInfo& gain)
{
    --m_onTheWay;
    if (gain.store != m_store && !gain.isFind)
        showStore(gain.store, gain.from);
    if (!gain.isFind || m_store == Item::BARN)
        m_target = std::max(m_target, gain.to);
    m_icon->highlight();
}

void InventoryGauge::updateFrame(float seconds)
{
    if (m_hold > 0) {
        m_hold -= seconds;
        if (m_hold <= 0)
            showGauge();
        return;
    }
    if (m_shown < m_target) {
        ++m_shown;
        showCount();
    }
    if (m_onTheWay == 0 && Clock::seconds() >= m_closeTime)
        close();
}

void InventoryGauge::showStore(Item::INVENTORY_TYPE store, int count)
{
    const bool isBarn = store == Item::BARN;
    m_store = store;
    m_shown = m_target = count;
    m_capacity = InventoryMgr::instance()->getStoreMaxCount(isBarn ? Item::BARN : Item::SILO);
    if (auto* picture = dynamic_cast<Picture*>(m_icon->disabledImage()))
        picture->swapPicture(isBarn ? "common_inventory_gauge_barn_icon.png"
                                    : "common_inventory_gauge_silo_icon.png");
    showCount();
}

void InventoryGauge::showCount()
{
    const float filled = m_capacity > 0 ? static_cast<float>(m_shown) / static_cast<float>(m_capacity) : 1;
    m_gauge->setWidth(kEmptyBar + std::min(filled, 1.0f) * kBarGrowth);
    m_count->setString(make_string::format("%d / %d", m_shown, m_capacity));
}

void InventoryGauge::showGauge()
{
    if (m_top->isVisible())
        return;
    m_top->setVisible(true);
    player()->run("Default Timeline");
}

bool InventoryGauge::close()
{
    if (!UILayerModaless::close())
        return false;
    m_onTheWay = 0;
    unschedule(kCounting);
    stopActions();
    m_icon->stopActions();
    m_icon->revertScale();
    return true;
}

Point InventoryGauge::getIconWorldPos() const
{
    return m_icon->parent()->toWorld(m_icon->position());
}
