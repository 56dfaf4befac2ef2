/*
 * Shows one cell of the queue and passes its button taps to the production popup above it. The
 * popup decides what the cell holds; the cell swaps picture and timeline and keeps the item for
 * its balloon. Pressing shrinks the picture and letting go makes it bounce back, both measured
 * from the scale it was loaded with.
 */
#include "Buildings/ProductSlot.h"

#include "Base/ScreenLog.h"
#include "Buildings/ProductUI.h"
#include "Data/Item.h"
#include "Inventory/ItemInfo.h"

#include <utility>

namespace {

constexpr float kPressedScale = 0.9f;
constexpr float kReleasedScale = 1.1f;

} // namespace

void ProductSlot::onUILoaded()
{
    // Read before anything scales the picture, so that repeated presses start from the same size.
    m_imageScale = m_image->scale();
    on("expandBtn", [this] { onExpandBtn(); });
    on("completeBtn", [this] { onCompleteBtn(); });
}

// --- What it shows -----------------------------------------------------------------------------------------

void ProductSlot::setIcon(Item* item, bool animate)
{
    // This runs even for an unchanged item, so a preview turns into a queued item when its recipe
    // is dropped. The looping preview below starts only on a change, as a drag asks for it at
    // every move.
    if (animate)
        Player::of(this)->run("hover");
    if (std::exchange(m_item, item) == item)
        return;
    setImage();
    if (!animate)
        Player::of(this)->run("hover_loop");
}

void ProductSlot::setImage()
{
    if (m_item)
        m_image->swapPicture(m_item->iconFile());
}

void ProductSlot::setEmpty()
{
    Player::of(this)->run("empty");
    m_item = nullptr;
    hideInfo();
}

void ProductSlot::setExpandable(int price)
{
    Player::of(this)->run("add_slot_btn");
    m_item = nullptr;
    if (m_price)
        m_price->setString(std::to_string(price));
}

void ProductSlot::setCompletePrice(int price)
{
    if (m_price)
        m_price->setString(price > 0 ? std::to_string(price) : "");
}

void ProductSlot::showIndicator(bool show)
{
    if (m_indicator)
        m_indicator->setVisible(show);
}

// The boxes are in the cell's own space, and are joined there before being converted to the
// parent's.
Rect ProductSlot::getBorderRect() const
{
    const Rect border = m_border->boundingBox();
    return toParent().apply(m_finishButton ? border.unitedWith(m_finishButton->boundingBox()) : border);
}

// --- Under the finger --------------------------------------------------------------------------------------

void ProductSlot::showInfo()
{
    // An empty cell leaves the flag untouched. A balloon already up is left alone, so this may be
    // called at every move.
    if (!m_item || std::exchange(m_showsInfo, true))
        return;
    ItemInfo::showAbove(this, toWorld({0, m_border->boundingBox().maxY()}), m_item->id, timeDecreaseRate());
    m_image->stopActions();
    m_image->run(scaleTo(0.04f, kPressedScale * m_imageScale));
}

bool ProductSlot::hideInfo()
{
    if (!std::exchange(m_showsInfo, false))
        return false;
    ItemInfo::hide(this);
    m_image->stopActions();
    // From a loaded scale of 0.5 the picture goes to 0.55, then 0.45, and rests at 0.5.
    m_image->run(sequence({scaleTo(0.06f, kReleasedScale * m_imageScale),
                           scaleTo(0.05f, kPressedScale * m_imageScale), scaleTo(0.05f, m_imageScale)}));
    return true;
}

void ProductSlot::onExpandBtn()
{
    ScreenLog::instance()->trace("expand slot btn tapped");
    if (ProductUI* owner = popup())
        owner->expandSlot(this);
}

void ProductSlot::onCompleteBtn()
{
    ScreenLog::instance()->trace("complete btn tapped");
    // The price label is optional in the layout, and a cell without it has no item to sell.
    if (!m_price)
        return logAssert("Not first slot");
    if (ProductUI* owner = popup())
        owner->completeCurItem(this);
}

// The popup need not be the direct parent, so the search climbs until it finds one.
ProductUI* ProductSlot::popup() const
{
    for (Node* above = parent(); above; above = above->parent())
        if (auto* found = dynamic_cast<ProductUI*>(above))
            return found;
    logAssert("Parent is not ProductUI");
    return nullptr;
}
