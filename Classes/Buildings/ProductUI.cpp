/*
 * Runs the production popup of a building: its recipe pages, its queue and the dragging of recipes
 * into it. Setting the building fills the pages and cells, then a timer compares the building's
 * queue with the one last drawn. A touch picks up a recipe, opens a cell's balloon or closes the
 * popup, and a recipe dropped on a valid spot goes to the building as an order. While dragged, an
 * icon lives in the popup's parent, so each way out must bring it home through revertSelectedIcon.
 */
#include "Buildings/ProductUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Buildings/ProductionBuildings.h"
#include "Buildings/finishForGems.h"
#include "Buildings/recipePages.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/oneTapDeals.h"
#include "Platform/StatisticsMgr.h"
#include "Toolkit/JellButtonParticle.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Files.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* kRefresh = "updateFrame";
// About 33 refreshes a second.
constexpr float kRefreshSeconds = 0.03f;
constexpr float kMarginWithoutTabs = 6;

} // namespace

Ref<ProductUI> ProductUI::createFromUIFile()
{
    // The table tells the loader which class to build for each custom name in the layout; both
    // sizes of cell share one.
    auto popup = readUI<ProductUI>("product_ui_hj", ClassTable()
                                                        .add<ProductIcon>("ProductIcon")
                                                        .add<ProductSlot>("product_slot_big")
                                                        .add<ProductSlot>("product_slot_small"));
    if (!popup)
        logAssert("Failed to create ProductUI.");
    return popup;
}

ProductUI::ProductUI() = default;
ProductUI::~ProductUI() = default;

void ProductUI::onUILoaded()
{
    UILayerModaless::onUILoaded();
    on("mastery", [this] { onMastery(); });
    // Tabs are numbered from 1 in the layout and pages from 0, so tab 2 opens page 1.
    on("on_tab{n}", [this](int tab) { turnTo(tab - 1); });
}

// A building without its object counts as none, and then neither pages nor timer are started.
void ProductUI::setBuilding(Building* building)
{
    m_building = building && building->object() ? building : nullptr;
    if (!m_building)
        return;
    const Object& kind = *building->object();
    m_name->setString(kind.getName());
    const std::string portrait = kind.code + "_portrait_icon.png";
    m_portrait->swapPicture(Files::exists(portrait) ? portrait : "machine_portrait_icon.png");
    m_slots[0]->showIndicator(dynamic_cast<Bakery*>(building) != nullptr);

    const int pageCount = std::min(recipePages::count(kind), kMostPages);
    showTabs(pageCount);
    // The building remembers its last tab. A remembered 3 with two pages opens page 1, the last.
    turnTo(std::clamp(building->m_popupTab, 0, pageCount - 1));
    // The cells come before the rectangle, which is measured over the visible ones. The direct
    // update then fills the queue without waiting for the timer.
    refreshSlot();
    refreshContentsRect();
    updateFrame(0);
    schedule(kRefresh, every(kRefreshSeconds), [this](float seconds) { updateFrame(seconds); });
}

Building* ProductUI::building() const
{
    return m_building;
}

bool ProductUI::close()
{
    revertSelectedIcon(); // or it would stay behind on the stage
    unschedule(kRefresh);
    return UILayerModaless::close();
}

void ProductUI::refreshContentsRect()
{
    m_contentsRect = m_iconBackground->boundingBox().unitedWith(m_portrait->parent()->boundingBox());
    // Hidden cells are left out, so the rectangle grows when a cell is bought and has to be
    // measured again.
    for (const ProductSlot* slot : m_slots)
        if (slot->isVisible())
            m_contentsRect = m_contentsRect.unitedWith(slot->getBorderRect());
    if (m_tabs[0]->isVisible()) {
        m_contentsRect = m_contentsRect.unitedWith(m_tabs[0]->boundingBox());
    } else {
        // Widens the left side only: from x 20 and width 300 to x 14 and width 306, with the right
        // edge still at 320.
        m_contentsRect.origin.x -= kMarginWithoutTabs;
        m_contentsRect.size.width += kMarginWithoutTabs;
    }
}

void ProductUI::onMastery()
{
    if (!m_building)
        return;
    if (m_building->object()->masteryId != 0)
        Stage::g_stage->openMasteryUI(m_building);
    else
        Stage::g_stage->openMachineInfoUI(m_building);
}

// --- Recipes -----------------------------------------------------------------------------------------------

void ProductUI::showTabs(int pageCount)
{
    // A single page needs no tabs, so even its own is hidden.
    const bool hasTabs = pageCount > 1;
    m_menu->setVisible(hasTabs);
    for (int page = 0; page < kMostPages; ++page)
        for (Node* part :
             std::initializer_list<Node*>{m_tabs[page], m_tabBackgrounds[page], m_pageIndicators[page]})
            part->setVisible(hasTabs && page < pageCount);
}

void ProductUI::turnTo(int page)
{
    // An icon in the hand must go home before the page gives it another recipe.
    revertSelectedIcon(); // a second finger
    m_page = page;
    setPage();
    if (m_building)
        m_building->m_popupTab = page;
    // The tab of the open page is disabled, so it can't be tapped again.
    for (int other = 0; other < kMostPages; ++other)
        m_tabs[other]->setEnabled(other != page);
}

void ProductUI::setPage()
{
    if (!m_building) {
        ScreenLog::instance()->trace("ProductUI::setPage() failure.");
        return;
    }
    // A page may have fewer recipes than there are icons, and the rest must not keep those of the
    // page before.
    for (ProductIcon* icon : m_icons)
        icon->setVisible(false);
    const auto recipes = recipePages::page(*m_building->object(), m_page);
    for (std::size_t place = 0; place < recipes.size(); ++place) {
        ProductIcon* icon = m_icons[place];
        // The item goes in before the lock, which redraws the picture from it if the state
        // changes.
        icon->setItem(recipes[place].item);
        icon->setVisible(true);
        icon->setLock(recipes[place].isLocked);
        Player::of(icon)->run("touch");
    }
}

// Setting the same item again redraws picture and count, and leaves the lock as it is.
void ProductUI::refreshIcon()
{
    for (ProductIcon* icon : m_icons)
        if (icon->isVisible() && icon->item())
            icon->setItem(icon->item());
}

// --- The queue ---------------------------------------------------------------------------------------------

int ProductUI::openSlotCount() const
{
    return m_building ? std::clamp(m_building->slotCount(), 0, kMostSlots) : 0;
}

// 0 means that no cell is for sale, because there is no building, no open cell, no room left or no
// price. With 3 open cells the price asked for is that of the fourth.
int ProductUI::nextSlotPrice() const
{
    const int count = openSlotCount();
    if (count == 0 || count >= std::min(m_building->object()->slotMax, kMostSlots))
        return 0;
    return std::max(DataMgr::instance()->getObjectPriceSlot(m_building->object()->priceSlotId, count + 1), 0);
}

void ProductUI::refreshSlot()
{
    const int count = openSlotCount();
    for (int i = 0; i < kMostSlots; ++i) {
        m_slots[i]->setVisible(i < count);
        m_slots[i]->setEmpty();
    }
    if (const int price = nextSlotPrice()) {
        // A price implies that count is below kMostSlots, so the index is in range.
        m_slots[count]->setVisible(true);
        m_slots[count]->setExpandable(price);
    }
    // The cells were just emptied, so the drawn queue is forgotten. An unset value differs from
    // every queue, even an empty one, and the next update draws again.
    m_shownQueue.reset();
}

void ProductUI::updateFrame(float)
{
    if (!m_building)
        return;
    const std::int64_t left = m_building->getRemainTime();
    // This must come before m_shownQueue is read below, since it gives it a value after
    // refreshSlot has reset it.
    showQueue(m_building->getWorkingItems());
    const bool isWorking = left > 0 && !m_shownQueue->empty();
    m_time->setString(isWorking ? TimeUtil::toString(static_cast<int>(left)) : " ");
    m_slots[0]->setCompletePrice(isWorking ? m_building->getFlashGem() : 0);
}

void ProductUI::showQueue(std::vector<Item*> items)
{
    // Without this check the cells would replay their animation at every tick of the timer.
    if (items == m_shownQueue)
        return;
    for (int i = 0; i < openSlotCount(); ++i) {
        if (i < std::ssize(items))
            m_slots[i]->setIcon(items[i], true);
        else
            m_slots[i]->setEmpty();
    }
    m_shownQueue = std::move(items);
}

// --- Gems --------------------------------------------------------------------------------------------------

void ProductUI::completeCurItem(Node* cell)
{
    // The update follows at once, so the finished item leaves its cell without waiting for the
    // timer.
    if (m_building && m_building->getWorkingItemCount() > 0 && finishForGems(*m_building, cell))
        updateFrame(0);
}

// Price, pause and gems are checked before anything changes. The price is taken before the slot
// count grows, as afterwards it would be that of the following cell.
void ProductUI::expandSlot(Node* cell)
{
    const int price = nextSlotPrice();
    if (price == 0)
        return logAssert("Slot range error in expandSlot.");
    // A purchase starts this pause, so a quick second tap doesn't buy another cell.
    if (oneTapDeals::areResting())
        return;
    Stage* stage = Stage::g_stage;
    InventoryMgr* wallet = InventoryMgr::instance();
    if (wallet->getCurrency(CURRENCY_GEM) < price)
        return stage->openInsufficientDiaUI();

    StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_OBJECT_SLOT_EXPAND_ObjectSlotExpand, CURRENCY_GEM, price,
                             m_building->object()->code);
    m_building->setSlotCount(m_building->slotCount() + 1);
    wallet->addCurrency(CURRENCY_GEM, -price);
    stage->refreshHUD(false);
    Comm::instance()->objectSlotExpandCost(m_building->clientActionId());
    showPurchase(cell, price);
}

void ProductUI::showPurchase(Node* cell, int gems)
{
    oneTapDeals::rest();
    // The new cell has to be visible before the rectangle is measured, and the rectangle is up to
    // date before popup and map are moved.
    refreshSlot();
    refreshContentsRect();
    updateFrame(0);
    Stage::g_stage->adjustUIAndMapPos(this, m_building.get());
    if (const auto sparks = JellButtonParticle::createFromUIFile())
        sparks->play(cell, gems);
}

// --- Touches -----------------------------------------------------------------------------------------------

ProductSlot* ProductUI::slotAt(Point world) const
{
    for (ProductSlot* slot : m_slots)
        if (slot->isSelected(world))
            return slot;
    return nullptr;
}

bool ProductUI::isOnPopupOrBuilding(Point world)
{
    return NodeUtil::getSelectedRect(this, world, nullptr) || (m_building && m_building->isSelected(world));
}

// Recipes are tried first, then cells, then the rest of the popup and the building. A touch
// elsewhere closes the popup and is not claimed.
bool ProductUI::pbTouchBegan(Touch* touch)
{
    m_isTouchClaimed = false;
    if (!isOpen())
        return false;
    revertSelectedIcon();
    const Point world = touch->location();
    for (ProductIcon* icon : m_icons)
        if (!m_selected && icon->isSelected(world))
            m_selected = icon;

    if (m_selected && m_selected->isLocked()) {
        // A locked recipe shows its balloon but isn't picked up.
        ItemInfo::showAbove(this, m_selected->toWorld({0, m_selected->imageSize().height / 2}),
                            m_selected->item()->id);
    } else if (m_selected) {
        pickUp(touch);
    } else if ((m_touchedSlot = slotAt(world))) {
        m_touchedSlot->showInfo();
    } else if (!isOnPopupOrBuilding(world)) {
        close();
        return false;
    }
    return m_isTouchClaimed = true;
}

void ProductUI::pickUp(Touch* touch)
{
    // The home is noted in the space of the icon root before the icon changes parents, as
    // revertSelectedIcon needs it there.
    m_iconHome = m_selected->position();
    const Point start = parent()->toLocal(m_iconRoot->toWorld(m_iconHome));
    // Keeps the icon from jumping to the finger. Picked up at (100, 200) by a finger at (110,
    // 190), the offset is (-10, 10), and a finger at (150, 250) puts the icon at (140, 260).
    m_fromFinger = start - parent()->toLocal(touch->location());
    m_selected->moveInto(parent(), stageZ::kProductPopup);
    m_selected->setPosition(start);
    // Comes after the move, because the icon places its card through its parent, which is now the
    // popup's.
    m_selected->onDragStart(start);
    SoundMgr::instance()->playEff("common_input_item_touch.mp3");
}

bool ProductUI::pbTouchMoved(Touch* touch)
{
    if (!m_isTouchClaimed)
        return false;
    if (m_selected) {
        // Here the touch holds neither recipe nor cell, so moving it closes the popup and gives
        // the touch up.
        drag(touch);
    } else if (!m_touchedSlot) {
        close();
        m_isTouchClaimed = false;
    } else if (m_touchedSlot->isSelected(touch->location())) {
        m_touchedSlot->showInfo();
    } else {
        // Between cells the last one is remembered without its balloon, so returning to it shows
        // the balloon again.
        m_touchedSlot->hideInfo();
        if (ProductSlot* other = slotAt(touch->location()))
            (m_touchedSlot = other)->showInfo();
    }
    return m_isTouchClaimed;
}

void ProductUI::drag(Touch* touch)
{
    if (m_selected->isLocked() || !parent() || !m_building)
        return;
    const Point world = touch->location();
    m_selected->onDrag(parent()->toLocal(world) + m_fromFinger);
    // The building may stand behind the recipes, and a finger that trembles there must make nothing.
    m_isHovering = m_dropArea->hit(world) || slotAt(world) ||
                   (!m_iconBackground->hit(world) && m_building->onDragItem(touch, m_selected->item()));
    showPreview(m_isHovering);
}

// The preview takes the first cell after the queue: with 2 items in 4 open cells, the one at index
// 2. A full queue has no place for it.
void ProductUI::showPreview(bool show)
{
    if (!m_shownQueue || std::ssize(*m_shownQueue) >= openSlotCount())
        return;
    ProductSlot* firstFree = m_slots[m_shownQueue->size()];
    if (show)
        firstFree->setIcon(m_selected->item(), false);
    else if (firstFree->item())
        firstFree->setEmpty();
}

bool ProductUI::pbTouchEnded(Touch* touch)
{
    if (!std::exchange(m_isTouchClaimed, false))
        return false;
    // Both facts are read before revertSelectedIcon clears the members they depend on.
    const bool wasOnNothing = !m_selected && !m_touchedSlot;
    Item* dropped = m_isHovering ? m_selected->item() : nullptr;
    revertSelectedIcon();
    // The order is placed once the preview is gone and the icon is back home.
    if (dropped && m_building)
        m_building->makeItem(dropped, false, true);
    else if (wasOnNothing && !isOnPopupOrBuilding(touch->location()))
        close();
    return true;
}

bool ProductUI::pbTouchCancelled(Touch*)
{
    Stage::g_stage->setFocusedLayer(nullptr);
    onTouchLost();
    return false;
}

// Closing sends a dragged icon home without ordering anything.
void ProductUI::onTouchLost()
{
    m_isTouchClaimed = false;
    close();
}

// The members are emptied first, so a repeated call does nothing. It runs at the start and end of
// touches, on turning a page and on closing.
void ProductUI::revertSelectedIcon()
{
    if (ProductSlot* slot = std::exchange(m_touchedSlot, nullptr))
        slot->hideInfo();
    ProductIcon* icon = std::exchange(m_selected, nullptr);
    if (!icon)
        return;
    // A locked icon never left its place, so only its balloon has to go.
    if (icon->isLocked())
        return ItemInfo::hide(this);
    m_isHovering = false;
    // m_selected is already empty here, which is fine because hiding the preview doesn't read it.
    showPreview(false);
    // The parent changes first, as the noted home is a position within the icon root.
    icon->moveInto(m_iconRoot, 0);
    icon->setPosition(m_iconHome);
    icon->onDragEnd();
}
