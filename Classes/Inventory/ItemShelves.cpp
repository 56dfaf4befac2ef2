/*
 * Fills shelves with item icons and opens a balloon for the icon under a finger. showStore() sorts
 * what a store holds and passes it to showStock(), which fills the icons through the list's own
 * show(). press() finds the icon, puts the balloon on the screen and remembers the icon in
 * m_pressed; endPress() undoes both. Scrolling and a new press go through endPress() too, so one
 * icon at most is pressed at a time.
 */
#include "Inventory/ItemShelves.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "engine/View.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kPerShelf = 3;
constexpr int kLeastShelves = 3;
constexpr float kShelfMargin = 0.05f; // of its width
// ItemInfo::hide() looks for the balloon under the tag 100, so this number must stay the same as
// the one there.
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
    // A balloon 200 wide for an item from x = 50 to 130 would have its middle at -60 on the left
    // and reach to -160, so it goes right, to 240.
    const bool goesRight = prefersRight ? right + halfWidth <= screen.width : left - halfWidth < 0;
    // The lower limit leaves room for the time plate. std::clamp needs its limits in order, so
    // balloon and plate together must be no taller than the screen.
    return {goesRight ? right : left,
            std::clamp(item.center().y, halfHeight + kTimePlateHeight, screen.height - halfHeight)};
}

} // namespace

// --- An item -----------------------------------------------------------------------------------------------

void InventoryIcon::setInfo(int itemId, int count)
{
    const Item* item = DataMgr::instance()->getItem(itemId);
    // With 0 here isSelected() is false, so an icon without a known item cannot be pressed.
    m_itemId = item ? itemId : 0;
    m_top->setVisible(item != nullptr);
    if (!item) {
        ScreenLog::instance()->log(kLogTrace, "item not found in %s.", "setInfo");
        return;
    }
    setName(item->code);
    m_image->swapPicture(item->iconFile());
    m_count->setString(std::to_string(count));
}

Rect InventoryIcon::imageArea() const
{
    return {m_image->toWorld({}), m_image->size()};
}

void InventoryIcon::touchBegan()
{
    // A quick tap may start this while the last bounce still runs, and two scalings at once would
    // work against each other.
    m_top->stopActions();
    m_top->run(scaleTo(0.1f, 0.8f));
}

void InventoryIcon::touchEnded()
{
    m_top->stopActions();
    // The last step returns to scale 1, whatever size the icon had when the touch ended.
    m_top->run(sequence({scaleTo(0.1f, 1.1f), scaleTo(0.1f, 0.9f), scaleTo(0.2f, 1)}));
}

// --- The shelves -------------------------------------------------------------------------------------------

ItemShelves::ItemShelves(Node* holder, Node* screen)
    : ItemList(holder, {.item = "inventory_icon",
                        .perRow = kPerShelf,
                        .margin = holder->size().width * kShelfMargin,
                        .backdrop = "inventory_shelf",
                        .leastRows = kLeastShelves}),
      m_screen(screen)
{
    // The balloon is placed once, beside where the icon was, and would not follow it.
    onScroll([this] { endPress(); });
}

void ItemShelves::showStore(Item::INVENTORY_TYPE store)
{
    std::vector<ItemCount> stock;
    for (const auto& [id, count] : InventoryMgr::instance()->getStoreItems(store))
        stock.push_back({id, count});
    // Stable, so items with equal counts keep the order in which the store gave them.
    std::ranges::stable_sort(stock, std::greater(), &ItemCount::count);
    showStock(stock);
}

void ItemShelves::showStock(const std::vector<ItemCount>& stock)
{
    // The list is captured by copy, as the one in showStore() is gone once that returns.
    show(stock.size(), [stock](InventoryIcon& icon, int i) {
        const ItemCount& held = stock[static_cast<std::size_t>(i)];
        icon.setInfo(held.itemId, held.count);
    });
}

void ItemShelves::press(Point world)
{
    endPress();
    const int index = indexAt(world);
    InventoryIcon* icon = item(index);
    const auto balloon = icon && icon->isSelected(world) ? ItemInfo::createFromUIFile() : nullptr;
    if (!balloon)
        return;
    // Indexes 2, 5 and 8 end their rows; their balloons try the right side first, the others the
    // left.
    const bool isLastOfRow = index % kPerShelf == kPerShelf - 1;
    m_screen->addChild(balloon, 0, kBalloonTag);
    balloon->setPosition(
        m_screen->toLocal(placeOfBalloon(balloon->boardSize(), icon->imageArea(), isLastOfRow)));
    balloon->refresh(icon->itemId(), 0);
    icon->touchBegan();
    m_pressed = icon;
}

void ItemShelves::endPress()
{
    // Clearing m_pressed first makes a second call do nothing, so it hides no balloon that another
    // opened.
    if (const auto icon = std::exchange(m_pressed, nullptr)) {
        ItemInfo::hide(m_screen);
        icon->touchEnded();
    }
}
