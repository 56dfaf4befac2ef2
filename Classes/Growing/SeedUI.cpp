/*
 * Fills the tray with the recipe pages of a field, or with tools for a subclass, and sows what is
 * dragged out of it. setField() and setToolUser() choose the object, then turnTo() calls the
 * virtual setPage(), which puts items on the icons. In a drag, offerItem() serves the tray's own
 * object until that accepts; the tray then closes, which clears m_mapObject, and later moves sow
 * whatever tile is touched. A locked seed is never picked up and shows its item info instead.
 */
#include "Growing/SeedUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Buildings/recipePages.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Field.h"
#include "Inventory/ItemInfo.h"
#include "Toolkit/NodeUtil.h"

#include <algorithm>
#include <utility>

namespace {

// Must match the four marks, tabs and backgrounds in the header, because setPageCount() walks all
// of them by this number.
constexpr int kMostPages = 4;

} // namespace

Ref<SeedUI> SeedUI::createFromUIFile()
{
    auto popup = read<SeedUI>();
    if (!popup)
        logAssert("Failed to load seed ui.");
    return popup;
}

SeedUI::SeedUI() = default;
SeedUI::~SeedUI() = default;

void SeedUI::onUILoaded()
{
    UILayerModaless::onUILoaded();
    on("onBtn", [this] { onBtn(); });
    on("mastery", [this] { onPortrait(); });
    // Tabs are numbered from 1 and pages from 0, so tab 3 turns to page 2.
    on("on_tab{n}", [this](int tab) { turnTo(tab - 1); });
}

// --- What it shows -----------------------------------------------------------------------------------------

void SeedUI::setField(MapObject* object)
{
    if (!object)
        return logError("mapObject is nullptr in setField.");
    if (m_mapObject)
        logAssert("invalid map object's information");
    // close() leaves m_mapObject null, so after an orderly close this call gets null.
    Field::mark(m_mapObject, false);
    m_mapObject = object;
    Field::mark(object, true);
    if (!object->object())
        return logError("object is nullptr in setField.");
    // An object with six pages shows the first four.
    setPageCount(std::min(recipePages::count(*object->object()), kMostPages));
    // If page 3 was shown last and this object has two pages, it starts again at page 0.
    turnTo(m_page < m_pageCount ? m_page : 0);
}

void SeedUI::setToolUser(MapObject* object, const std::string& portrait)
{
    m_mapObject = object;
    player()->run("arc_03");
    setPageCount(1);
    // Reaches the subclass's setPage(), which is where the tools get onto the icons. m_mapObject
    // has to be set by then.
    turnTo(0);
    m_portrait->swapPicture(portrait);
    if (object && object->object())
        m_name->setString(object->object()->getName());
    NodeUtil::getNodeContentsRect(this, m_contentsRect, false);
    // Makes the rectangle relative to the popup: with the popup at (200, 50), a corner at (180,
    // 40) becomes (-20, -10).
    m_contentsRect.origin -= toWorld({}); // it stands where it was last used
}

MapObject* SeedUI::mapObject() const
{
    return m_mapObject;
}

void SeedUI::setPageCount(int count)
{
    m_pageCount = count;
    const bool hasTabs = count > 1;
    m_menu->setEnabled(hasTabs);
    m_menu->setVisible(hasTabs);
    // Goes through all four places, so those left over from an object with more pages are hidden.
    // A count of 3 hides the last; a count of 1 hides all.
    for (int page = 0; page < kMostPages; ++page)
        for (Node* part :
             std::initializer_list<Node*>{m_pageMarks[page], m_tabs[page], m_tabBackgrounds[page]})
            part->setVisible(hasTabs && page < count);
}

void SeedUI::turnTo(int page)
{
    // Set first, because setPage() reads it.
    m_page = page;
    setPage();
    for (int other = 0; other < m_pageCount; ++other) {
        // The tab of the current page is disabled, so a tap cannot load it again.
        m_tabs[other]->setEnabled(other != page);
        m_pageMarks[other]->swapPicture(other == page ? "product_page_on.png" : "product_page_off.png");
    }
}

void SeedUI::setPage()
{
    if (!m_mapObject)
        return logError("m_mapObject is nullptr in setPage.");
    if (!m_mapObject->object())
        return logError("object is nullptr in setPage.");
    const auto seeds = recipePages::page(*m_mapObject->object(), m_page);
    // Hidden first, so a page with four seeds leaves the last two icons empty. A page may hold no
    // more than the six icons.
    for (SeedIcon* icon : m_icons)
        icon->setVisible(false);
    for (std::size_t place = 0; place < seeds.size(); ++place)
        showItem(*m_icons[place], seeds[place].item, seeds[place].isLocked);
}

void SeedUI::showTools(const std::array<int, 3>& itemIds)
{
    for (SeedIcon* icon : m_icons)
        icon->setVisible(false);
    // An id without an item leaves a gap; later tools keep their places.
    for (std::size_t place = 0; place < itemIds.size(); ++place)
        if (Item* tool = DataMgr::instance()->getItem(itemIds[place]))
            showItem(*m_icons[place], tool, false);
}

void SeedUI::showItem(SeedIcon& icon, Item* item, bool isLocked)
{
    // The order matters: setCount() needs the item, and setLock() must follow setCount(), which
    // may show a background that a locked icon has to hide.
    icon.setItem(item);
    icon.setCount();
    icon.setVisible(true);
    icon.setLock(isLocked);
    icon.runTouchAnimation();
}

void SeedUI::onPortrait()
{
    if (m_mapObject)
        Stage::g_stage->openMachineInfoUI(m_mapObject);
}

bool SeedUI::close()
{
    if (!UILayerModaless::close())
        return false;
    // Runs only if the popup really closed. The object is forgotten and unmarked in one step,
    // which keeps mapObject() null while closed.
    Field::mark(std::exchange(m_mapObject, nullptr), false);
    return true;
}

// --- The drag ----------------------------------------------------------------------------------------------

SeedIcon* SeedUI::getIconSelected(Point world) const
{
    for (SeedIcon* icon : m_icons)
        if (icon->isVisible() && icon->isSelected(world))
            return icon;
    return nullptr;
}

bool SeedUI::isOnSubject(Touch* touch)
{
    return NodeUtil::getSelectedRect(this, touch->location(), nullptr) ||
           (m_mapObject && m_mapObject->isSelected(touch->location()));
}

void SeedUI::onIconTaken(Touch* touch)
{
    SeedIcon* seed = heldSeed();
    // The info opens above the icon, and the seed stays in the tray; putBack() hides the info
    // again.
    if (seed->isLocked()) {
        ItemInfo::showAbove(this, seed->toWorld({0, seed->imageSize().height / 2}), seed->item()->id);
        return;
    }
    seed->pickUp(touch, this, true);
    SoundMgr::instance()->playEff("common_input_item_touch.mp3");
    // Each drag offers its seed to the tray's own object first.
    m_isOwnFieldPlanted = false;
}

void SeedUI::onIconDragged(Touch* touch)
{
    SeedIcon* seed = heldSeed();
    if (seed->isLocked())
        return;
    seed->follow(touch);
    offerItem(touch, seed->item());
    // Comes after the offer, so that seeds just sown are already taken off.
    seed->setCount();
}

void SeedUI::offerItem(Touch* touch, Item* item)
{
    // If the object refuses the first move and accepts the second, the second closes the tray and
    // the third goes to sowAt(). The held icon has to outlive that close().
    if (!m_isOwnFieldPlanted && m_mapObject) {
        m_isOwnFieldPlanted = m_mapObject->onDragItem(touch, item);
        if (m_isOwnFieldPlanted)
            close();
    } else if (Stage::g_stage->refreshTouchedTilePos(touch->location())) {
        Field::sowAt(touch, item);
    }
}

void SeedUI::putBack(DragIcon& icon)
{
    ItemInfo::hide(this);
    Field::onDragEndMake();
    // Does nothing for a locked seed, which was never picked up.
    static_cast<SeedIcon&>(icon).putBack();
}
