/*
 * Draws a recipe, lets it follow the finger, and fills the card that lists its ingredients. The
 * item has to be set first, since picture, count and card are drawn from it. The start of a drag
 * creates the card if there is none yet, then fills and places it; moving away hides it, and the
 * end of the drag stops the particles. The lock state picks the picture and decides whether the
 * icon follows.
 */
#include "Buildings/ProductIcon.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/TimeUtil.h"
#include "Toolkit/readUI.h"
#include "engine/Device.h"
#include "engine/Player.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr Color kEnough{255, 255, 255, 255};
constexpr Color kTooFew{255, 100, 85, 255}; // a darker red drowns in the outline
constexpr int kTrailZ = 10;

} // namespace

// --- The card ----------------------------------------------------------------------------------------------

Ref<ProductInfoUI> ProductInfoUI::createFromUIFile(Item* item)
{
    auto info = readUI<ProductInfoUI>("product_info_ui");
    if (info)
        info->setItem(item);
    else
        logAssert("Failed to load level ui.");
    return info;
}

// The layout has four fixed rows, so those past the recipe's ingredients are hidden, and a fifth
// ingredient would not be listed. With two ingredients, rows 0 and 1 show and the "half" timeline
// runs.
void ProductInfoUI::setItem(Item* item)
{
    if (!item)
        return logAssert("Item is NULL.");
    const auto count = std::ssize(item->ingredients);
    for (int i = 0; i < kMostIngredients; ++i) {
        for (Node* part : std::initializer_list<Node*>{m_icons[i], m_stocks[i], m_slashes[i], m_needs[i]})
            part->setVisible(i < count);
        if (i >= count)
            continue;
        const int id = item->ingredients[i].itemId;
        const int stock = InventoryMgr::instance()->getCount(id);
        const int need = neededCount(item->ingredients[i].count);
        const Item* ingredient = DataMgr::instance()->getItem(id);
        m_icons[i]->swapPicture(ingredient ? ingredient->iconFile() : "dummy_blank.png");
        m_stocks[i]->setString(std::to_string(stock));
        // A stock equal to the need is enough: 3 of 3 stays white, 2 of 3 turns red.
        m_stocks[i]->setTextColor(stock < need ? kTooFew : kEnough);
        m_needs[i]->setString(std::to_string(need));
    }
    Player::of(this)->run(count == 1 ? "one" : count == 2 ? "half" : "Default Timeline");
    m_name->setString(item->getName() + (item->makeCount > 1 ? " x" + std::to_string(item->makeCount) : ""));
    m_time->setString(TimeUtil::toString(item->makeTime));
}

// --- What the icon shows -----------------------------------------------------------------------------------

void ProductIcon::onUILoaded()
{
    // The particles are drawn through a batch of their own texture, laid over the icon, and rest
    // until a drag starts them.
    auto batch = make<ParticleBatch>(m_particles->texture());
    m_particles->moveInto(batch);
    addChild(batch, kTrailZ);
    m_particles->stop();
}

void ProductIcon::setItem(Item* item)
{
    m_item = item;
    setImage();
    showCount();
}

// Relies on the picture already matching the old state, which setItem sees to; hence nothing is
// redrawn when the state stays the same.
void ProductIcon::setLock(bool locked)
{
    if (locked == m_locked)
        return;
    m_locked = locked;
    setImage();
    m_count->setVisible(!locked);
}

void ProductIcon::setImage()
{
    if (!m_item)
        return logAssert("m_item is NULL.");
    m_image->swapPicture(m_locked ? m_item->code + "_locked_icon.png" : m_item->iconFile());
}

void ProductIcon::showCount()
{
    if (m_item)
        m_count->setString(std::to_string(m_item->getInventoryCount()));
}

// --- Under the finger --------------------------------------------------------------------------------------

void ProductIcon::onDragStart(Point point)
{
    if (!m_item)
        return;
    Player::of(this)->run("drag");
    // The card is kept after the first drag and refilled at each later one, so its stocks are
    // current.
    if (!m_info && (m_info = createInfo()))
        addChild(m_info, kTrailZ + 1);
    if (m_info) {
        m_info->setVisible(true);
        m_info->setItem(m_item);
        adjustProductInfoUIPosition(*m_info, point);
    }
    m_dragStart = point;
    m_particles->restart();
}

// The card is a child of the icon, so its place is an offset from it. With a board 240 by 200, an
// image 80 high, a view 640 high and the icon at (50, 500), it would sit 140 above, but only 40
// are left below the top edge; it also moves 70 right, to keep its left edge in view.
void ProductIcon::adjustProductInfoUIPosition(ProductInfoUI& info, Point point) const
{
    const Size board = info.boardSize();
    const Point world = parent()->toWorld(point);
    const float above = (board.height + imageSize().height) / 2;
    const float highest = View::visibleSize().height - board.height / 2 - world.y;
    info.setPosition(std::max(board.width / 2 - world.x, 0.f), std::min(above, highest));
}

void ProductIcon::onDrag(Point point)
{
    if (!m_locked)
        setPosition(point);
    // A trembling finger keeps the card, for an unlocked icon hides it only beyond the tap limit.
    // A locked one stays put, so there it counts whether the finger has left the picture.
    if (m_locked ? !isSelected(parent()->toWorld(point)) : point.distanceTo(m_dragStart) > Device::tapLimit())
        hideInfo();
}

void ProductIcon::onDragEnd()
{
    hideInfo();
    if (!m_locked) {
        Player::of(this)->run("touch");
        showCount();
    }
    m_particles->stop();
}

void ProductIcon::hideInfo()
{
    if (m_info)
        m_info->setVisible(false);
}
