#include "Inventory/InventoryUI.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "engine/View.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kPerShelf = 3;
constexpr int kLeastShelves = 3;
constexpr float kShelfMargin = 0.05f; // of its width
constexpr float kNarrowestBar = 10;
constexpr float kBarGrowth = 125;
constexpr int kBalloonTag = 100;
constexpr float kBalloonGap = 10;
constexpr float kTimePlateHeight = 20; // hangs below the balloon's board

/// On the preferred side of the item when the screen has room there, else on the other.
Point placeOfBalloon(Size balloon, const Rect& item, bool prefersRight)
{
    const Size screen = View::designSize();
    const float halfWidth = balloon.width / 2, halfHeight = balloon.height / 2;
    const float left = item.minX() - kBalloonGap - halfWidth;
    const float right = item.maxX() + kBalloonGap + halfWidth;
    const bool goesRight = prefersRight ? right + halfWidth <= screen.width : left - halfWidth < 0;
    return {goesRight ? right : left,
            std::clamp(item.center().y, halfHeight + kTimePlateHeight, screen.height - halfHeight)};
}

} // namespace

// --- An item -----------------------------------------------------------------------------------------------

void InventoryIcon::setInfo(int itemId, int count)
{
    const Item* item = DataMgr::instance()->getItem(itemId);
    m_itemId = item ? itemId : 0;
    m_top->setVisible(item != nullptr);
    if (!item) {
        ScreenLog::instance()->log(kLogTrace, "item not found in %s.", "setInfo");
        return;
    }
    m_image->swapPicture(item->iconFile());
    m_count->setString(std::to_string(count));
}

Rect InventoryIcon::imageArea() const
{
    return {m_image->toWorld({}), m_image->size()};
}

void InventoryIcon::touchBegan()
{
    m_top->stopActions();
    m_top->run(scaleTo(0.1f, 0.8f));
}

void InventoryIcon::touchEnded()
{
    m_top->stopActions();
    m_top->run(sequence({scaleTo(0.1f, 1.1f), scaleTo(0.1f, 0.9f), scaleTo(0.2f, 1)}));
}

// --- The screen --------------------------------------------------------------------------------------------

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
    m_shelves = make<ItemList<InventoryIcon>>(m_tableLayer,
                                              ListLayout{.item = "inventory_icon",
                                                         .perRow = kPerShelf,
                                                         .margin = m_tableLayer->size().width * kShelfMargin,
                                                         .backdrop = "inventory_shelf",
                                                         .leastRows = kLeastShelves});
    m_shelves->onScroll([this] { endPress(); });
}

void InventoryUI::refresh()
{
    if (m_type != Item::SILO && m_type != Item::BARN)
        return logAssert("Unknown inventory in InventoryUI's refresh.");
    player()->run(m_type == Item::BARN ? "barn" : "silo");
    showShelves();
    showFilling();
    m_expandBtn->setEnabled(DataMgr::instance()->getInventoryUnlockItems(m_type) != nullptr);
}

void InventoryUI::showShelves()
{
    std::vector<ItemCount> stock;
    for (const auto& [id, count] : InventoryMgr::instance()->getStoreItems(m_type))
        stock.push_back({id, count});
    std::ranges::stable_sort(stock, std::greater(), &ItemCount::count);
    m_shelves->show(stock.size(), [stock](InventoryIcon& icon, int i) {
        const ItemCount& held = stock[static_cast<std::size_t>(i)];
        icon.setInfo(held.itemId, held.count);
    });
}

void InventoryUI::showFilling()
{
    const int count = InventoryMgr::instance()->getStoreCount(m_type);
    const int capacity = InventoryMgr::instance()->getStoreMaxCount(m_type);
    m_count->setString(make_string::format("%d / %d", count, capacity));
    m_gauge->setVisible(count > 0 && capacity > 0);
    if (m_gauge->isVisible())
        m_gauge->setWidth(kNarrowestBar +
                          std::min(static_cast<float>(count) / static_cast<float>(capacity), 1.0f) *
                              kBarGrowth);
}

void InventoryUI::onExpandBtn()
{
    close();
    if (Stage* stage = Stage::g_stage)
        m_type == Item::SILO ? stage->openSiloExpandUI() : stage->openBarnExpandUI();
}

// --- The finger on an item ---------------------------------------------------------------------------------

bool InventoryUI::pbTouchBegan(Touch* touch)
{
    endPress();
    const int index = m_shelves->indexAt(touch->location());
    if (InventoryIcon* icon = m_shelves->item(index); icon && icon->isSelected(touch->location()))
        press(*icon, index % kPerShelf == kPerShelf - 1);
    return true;
}

bool InventoryUI::pbTouchEnded(Touch*)
{
    endPress();
    return false;
}

void InventoryUI::press(InventoryIcon& icon, bool isLastOfRow)
{
    const auto balloon = ItemInfo::createFromUIFile();
    if (!balloon)
        return;
    addChild(balloon, 0, kBalloonTag);
    balloon->setPosition(toLocal(placeOfBalloon(balloon->boardSize(), icon.imageArea(), isLastOfRow)));
    balloon->refresh(icon.itemId(), 0);
    icon.touchBegan();
    m_pressed = &icon;
}

void InventoryUI::endPress()
{
    if (const auto icon = std::exchange(m_pressed, nullptr)) {
        ItemInfo::hide(this);
        icon->touchEnded();
    }
}
