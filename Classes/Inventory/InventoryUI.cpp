/*
 * Shows the contents and the filling of one store, silo or barn, in a modal screen.
 * createFromUIFile sets the type, and refresh needs it to choose the animation, the shelves, the
 * counts and the expand button. The items themselves are left to ItemShelves, to which touches are
 * passed on.
 */
#include "Inventory/InventoryUI.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"

#include <algorithm>

namespace {
constexpr float kNarrowestBar = 10;
constexpr float kBarGrowth = 125;
} // namespace

Ref<InventoryUI> InventoryUI::createFromUIFile(Item::INVENTORY_TYPE type)
{
    auto screen = readUI<InventoryUI>("inventory_ui");
    if (screen)
        screen->setType(type);
    else
        logAssert("Failed to load inventory_ui.");
    return screen;
}

void InventoryUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onExpand", [this] { onExpandBtn(); });
    m_shelves = make<ItemShelves>(m_tableLayer, this);
}

void InventoryUI::refresh()
{
    // A screen whose type was never set still has NO_INVENTORY and stops here.
    if (m_type != Item::SILO && m_type != Item::BARN)
        return logAssert("Unknown inventory in InventoryUI's refresh.");
    player()->run(m_type == Item::BARN ? "barn" : "silo");
    m_shelves->showStore(m_type);
    showFilling();
    // Without unlock items for this store there is nothing to expand with, so the button is
    // disabled.
    m_expandBtn->setEnabled(DataMgr::instance()->getInventoryUnlockItems(m_type) != nullptr);
}

void InventoryUI::showFilling()
{
    const int count = InventoryMgr::instance()->getStoreCount(m_type);
    const int capacity = InventoryMgr::instance()->getStoreMaxCount(m_type);
    m_count->setString(make_string::format("%d / %d", count, capacity));
    // The test for a capacity above zero also guards the division below. The bar runs from 10 to
    // 135: 50 of 100 gives 10 + 0.5 * 125 = 72.5, and an overfull store stays at 135.
    m_gauge->setVisible(count > 0 && capacity > 0);
    if (m_gauge->isVisible())
        m_gauge->setWidth(kNarrowestBar +
                          std::min(static_cast<float>(count) / static_cast<float>(capacity), 1.0f) *
                              kBarGrowth);
}

void InventoryUI::onExpandBtn()
{
    close();
    if (StageInterface* stage = StageInterface::m_instance)
        m_type == Item::SILO ? stage->openSiloExpandUI() : stage->openBarnExpandUI();
}

// --- The finger on an item ---------------------------------------------------------------------------------

bool InventoryUI::pbTouchBegan(Touch* touch)
{
    m_shelves->press(touch->location());
    return true;
}

bool InventoryUI::pbTouchEnded(Touch*)
{
    // A cancelled touch ends up here too, so a press never outlasts its finger.
    m_shelves->endPress();
    return false;
}
