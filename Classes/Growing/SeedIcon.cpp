/*
 * Shows a seed, feed or tool with its stock or gem price, and moves it under the finger. pickUp(),
 * follow() and putBack() check the state of the drag and then call onDragStart(), onDrag() and
 * onDragEnd(), which do the visible work. At the start of a drag a SeedInfoUI bubble may be
 * attached under kInfoTag; that tag is the sole record of it, and the icon's own number is hidden
 * meanwhile. Lock, gem mode and stock together decide which picture, label and clip appear.
 */
#include "Growing/SeedIcon.h"

#include "Base/ScreenLog.h"
#include "Data/Item.h"
#include "Toolkit/TimeUtil.h"
#include "Toolkit/readUI.h"
#include "engine/Device.h"

namespace {

constexpr int kAxe = 100119;
constexpr int kPickaxe = 100120;
constexpr int kBareHands = 100142;

constexpr int kInfoTag = 0;
// A share of the picture's size, not a distance.
constexpr float kHitMargin = 0.2f;
constexpr float kFadeSeconds = 0.3f;

std::string stockOf(const Item& item)
{
    return item.id == kBareHands ? "∞" : std::to_string(item.getInventoryCount());
}

} // namespace

// --- The bubble --------------------------------------------------------------------------------------------

Ref<SeedInfoUI> SeedInfoUI::createFromUIFile(Item* item)
{
    auto info = readUI<SeedInfoUI>("product_info_ui_crops");
    if (info)
        info->setItem(item);
    else
        logAssert("Failed to load seed info");
    return info;
}

void SeedInfoUI::setItem(Item* item)
{
    if (!item)
        return logAssert("Item is NULL.");
    m_name->setString(item->getName());
    // An item with a use time below 1 shows its making time instead: useTime 0 and makeTime 120
    // give the text for 120.
    m_time->setString(TimeUtil::toString(item->useTime >= 1 ? item->useTime : item->makeTime));
    m_count->setString(stockOf(*item));
    m_icon->swapPicture(item->code + "_icon.png");
}

void SeedInfoUI::fadeOut()
{
    for (Node* part : std::initializer_list<Node*>{m_board, m_name, m_time})
        part->run(fadeTo(kFadeSeconds, 0));
}

// --- What the icon shows -----------------------------------------------------------------------------------

Ref<SeedIcon> SeedIcon::createFromUIFile()
{
    auto icon = readUI<SeedIcon>("seed_icon_hj");
    if (!icon)
        logAssert("Failed to load seed icon");
    return icon;
}

void SeedIcon::onUILoaded()
{
    m_particles->setVisible(false);
}

void SeedIcon::setItem(Item* item)
{
    // Null leaves the former item and picture in place.
    if (!item)
        return logAssert("item is NULL.");
    m_item = item;
    setImage();
}

void SeedIcon::setImage()
{
    // The code "corn" gives "corn_icon.png", or "corn_locked_icon.png" while locked. Without an
    // item the picture stays, so one set by file name survives setLock().
    if (m_item)
        setImage(m_item->code + (m_locked ? "_locked_icon.png" : "_icon.png"));
}

void SeedIcon::setImage(const std::string& file)
{
    m_image->swapPicture(file);
}

void SeedIcon::setCount()
{
    if (!m_item)
        return logAssert("SeedIcon's m_item is nullptr.");
    // Clears both pairs first, since an icon may change from price to stock between two calls. It
    // empties texts and hides backgrounds; whether the labels themselves are visible is left to
    // setLock().
    hideCount();
    if (isGemIconVisible()) {
        m_gemCount->setString(std::to_string(m_item->priceGem));
        m_gemBackground->setVisible(true);
    } else {
        m_count->setString(stockOf(*m_item));
        m_countBackground->setVisible(m_item->id != kBareHands);
    }
}

void SeedIcon::hideCount()
{
    m_count->setString("");
    m_gemCount->setString("");
    m_countBackground->setVisible(false);
    m_gemBackground->setVisible(false);
}

void SeedIcon::setLock(bool locked)
{
    // Must be set before setImage(), which picks the file by it.
    m_locked = locked;
    setImage();
    const bool showsPrice = !locked && isGemIconVisible();
    m_gemBackground->setVisible(showsPrice);
    m_gemCount->setVisible(showsPrice);
    m_countBackground->setVisible(!locked);
    m_count->setVisible(!locked);
}

bool SeedIcon::isGemIconVisible() const
{
    // In gem mode an axe with stock 0 shows its price; with stock 1 it shows the 1. The answer
    // follows the inventory, so it can change between two calls.
    return m_gemPriceMode && m_item && (m_item->id == kAxe || m_item->id == kPickaxe) &&
           m_item->getInventoryCount() <= 0;
}

void SeedIcon::runTouchAnimation()
{
    runAnimation(isGemIconVisible() ? "touch_gem" : "touch");
}

void SeedIcon::runDragAnimation()
{
    runAnimation(isGemIconVisible() ? "drag_gem" : "drag");
}

// --- Under the finger --------------------------------------------------------------------------------------

bool SeedIcon::isSelected(Point world) const
{
    // Tested in the picture's own space, so the margins scale with the picture.
    const Point point = m_image->toLocal(world);
    const Size size = m_image->size();
    // A picture 100 wide takes x from -20 to 100; the right and top edges get no margin.
    return point.x >= -kHitMargin * size.width && point.x <= size.width &&
           point.y >= -kHitMargin * size.height && point.y <= size.height;
}

void SeedIcon::pickUp(Touch* touch, Node* popup, bool showInfo)
{
    if (leavePopup(touch, popup))
        onDragStart(position(), showInfo);
}

void SeedIcon::follow(Touch* touch)
{
    if (isPickedUp())
        onDrag(placeFor(touch));
}

void SeedIcon::putBack()
{
    if (goHome())
        onDragEnd();
}

void SeedIcon::onDragStart(Point point, bool showInfo)
{
    runDragAnimation();
    setPosition(point);
    // Stays fixed for the whole drag; onDrag() measures from it.
    m_dragStart = point;
    if (!m_item) {
        m_countBackground->setVisible(false);
        m_gemBackground->setVisible(false);
        return;
    }
    // A bubble that is still attached is kept, so there is never a second one under the tag.
    if (!showInfo || childByTag(kInfoTag))
        return;
    if (const auto info = SeedInfoUI::createFromUIFile(m_item)) {
        addChild(info, 0, kInfoTag);
        adjustSeedInfoUIPosition(*info);
        // The bubble shows the stock itself; removeSeedInfo() brings the number back.
        m_number->setVisible(false);
    }
}

void SeedIcon::onDrag(Point point)
{
    // A locked icon does not move; it just loses its bubble.
    if (m_locked)
        return removeChildByTag(kInfoTag);
    setPosition(point);
    // Small tremors within the tap limit keep the bubble. Once gone it does not return in this
    // drag, even if the finger comes back to the start.
    if (point.distanceTo(m_dragStart) > Device::tapLimit())
        removeSeedInfo();
    // Looked up after the removal above, so it is null when the bubble has just gone.
    if (auto* info = dynamic_cast<SeedInfoUI*>(childByTag(kInfoTag)))
        adjustSeedInfoUIPosition(*info);
}

void SeedIcon::onDragEnd()
{
    runTouchAnimation();
    removeSeedInfo();
    m_particles->stop();
}

void SeedIcon::adjustSeedInfoUIPosition(SeedInfoUI& info) const
{
    // Half of each height puts the board right on top of the picture if both are centred: heights
    // 80 and 120 give y = 100, so the board reaches from 40 to 160 and the picture ends at 40.
    info.setPosition(0, (imageSize().height + info.boardSize().height) / 2);
}

void SeedIcon::removeSeedInfo()
{
    removeChildByTag(kInfoTag);
    m_number->setVisible(true);
}
