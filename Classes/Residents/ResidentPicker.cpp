/*
 * Shows residents on cards that are used again, and leads a tap on one to the choice of the
 * derived screen. reloadAllTableData() keeps only the ids; fill() fetches the facts when a card is
 * filled, and onTapped() fetches them once more before choose() gets them. open() and close() ask
 * the base class first whether it agrees, and only then call onOpened() or onClosed().
 */
#include "Residents/ResidentPicker.h"

#include "Data/DataMgr.h"
#include "Residents/ResidentMgr.h"
#include "Tutorial/TutorialMgr.h"

#include <algorithm>

namespace {

constexpr const char* kTutorial = "RESIDENT_COLLECTION";
constexpr const char* kIndicatorKey = "RESIDENT_C";
constexpr Point kFeet{0, -40};
constexpr int kPerRow = 4;
constexpr int kLeastRows = 2;

} // namespace

// --- A card ------------------------------------------------------------------------------------------------

void ResidentTableItem::onUILoaded()
{
    on("onUnlocked", [this] { onUnlocked(); });
    // A locked card can be tapped as well. The facts that choose() receives tell whether the
    // player has the resident.
    on("onLocked", [this] { onUnlocked(); });
}

void ResidentTableItem::onUnlocked()
{
    if (const auto tapped = onTapped) // it may fill this card anew
        tapped();
}

void ResidentTableItem::setResidentInfo(const ResidentFacts& resident)
{
    m_residentId = resident.id;
    setName("card_" + resident.uiFile);
    Player::of(this)->run(resident.isOwned ? "unlocked" : "locked");
    if (resident.isOwned) {
        resident.showFigure(m_figure, kFeet);
        m_level->setString("Lv." + std::to_string(resident.level));
        m_stars->showPicture(rankStarsFile(resident.rank));
    } else {
        // The card may have shown another resident before, whose figure would otherwise stay in
        // it.
        m_figure->removeAllChildren();
        m_lockedImage->swapPicture(resident.uiFile + "_locked_icon.png");
        m_lockedStars->showPicture(rankStarsFile(resident.rank, true));
    }
    m_inUse->setVisible(resident.isPlaced);
    // A place in the house goes before work: when both are true, only in_use shows.
    m_inWorking->setVisible(resident.isWorking && !resident.isPlaced);
    m_newMark->show(resident.isNew);
    // Hidden until showBonus() decides. fill() must therefore call that after this method, not
    // before.
    m_bonus->setVisible(false);
}

// --- The screen --------------------------------------------------------------------------------------------

void ResidentPicker::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("on_close_btn", [this] { close(); });
    const Cards look = cards();
    m_list = make<ItemList<ResidentTableItem>>(
        m_tableLayer,
        ListLayout{.item = look.file, .classes = look.classes, .perRow = kPerRow, .leastRows = kLeastRows},
        look.card);
}

bool ResidentPicker::open()
{
    if (!UILayerModal::open())
        return false;
    reloadAllTableData();
    player()->run("window_open");
    // With the ids 7, 3, 9 and 9 just won, the list scrolls to index 2; with nobody new it scrolls
    // to 0.
    const auto won = std::ranges::find_if(m_ids, [this](int id) { return isJustWon(id); });
    m_list->scrollTo(won == m_ids.end() ? 0 : static_cast<int>(won - m_ids.begin()));
    onOpened();
    return true;
}

bool ResidentPicker::close()
{
    player()->run("close");
    if (!UILayerModal::close())
        return false;
    onClosed();
    return true;
}

bool ResidentPicker::isSelected(Point world)
{
    return isOpen() && m_background->hit(world);
}

void ResidentPicker::reloadAllTableData()
{
    m_ids = listResidents();
    if (m_nobody)
        m_nobody->setVisible(m_ids.empty());
    // One place more, so that the list ends with room to spare.
    m_list->show(m_ids.size() + 1, [this](ResidentTableItem& item, int index) { fill(item, index); });
}

void ResidentPicker::fill(ResidentTableItem& item, int index)
{
    // With 5 ids the place added at the end has index 5 and its card is hidden, as is that of an
    // id without facts.
    const auto resident = index < std::ssize(m_ids) ? factsOf(m_ids[index]) : std::nullopt;
    item.setVisible(resident.has_value());
    if (!resident)
        return;
    item.setResidentInfo(*resident);
    showBonus(item.bonus(), *resident);
    // The card may outlive the screen, so it holds it weakly. It keeps the index rather than the
    // facts, which could be out of date by the time of the tap.
    item.onTapped = [screen = Weak(this), index] {
        if (screen)
            screen->onTapped(index);
    };
}

void ResidentPicker::onTapped(int index)
{
    const ResidentTableItem* item = m_list->item(index);
    // The index dates from the filling of the card, and the list may have become shorter since.
    if (!isOpen() || index >= std::ssize(m_ids) || !item || !ItemListBase::admits(item))
        return;
    if (const auto resident = factsOf(m_ids[index]))
        choose(*resident);
}

void ResidentPicker::activateIndicator(int index)
{
    m_list->pointAt(index, kIndicatorKey, this);
}

void ResidentPicker::indicatorDissappeared()
{
    NodeIndicator::hideWithGlobalKey(kIndicatorKey);
}

// --- On the farm -------------------------------------------------------------------------------------------

bool ResidentPicker::isJustWon(int id) const
{
    const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(id);
    return kind && kind->isNew;
}

void ResidentPicker::onOpened()
{
    TutorialMgr::loadTutorial(kTutorial, true);
    TutorialMgr::readyTutorial(kTutorial);
}

void ResidentPicker::onClosed()
{
    // The flags go only at closing, so open() can still find the one just won.
    ResidentMgr::instance()->cleanNewFlag();
    TutorialMgr::saveTutorial(kTutorial);
}

void ResidentPicker::showIndicatorGuide()
{
    TutorialMgr::runIndicatorGuide(kTutorial);
}

std::vector<int> ResidentPicker::inTutorialOrder(std::vector<int> ids)
{
    // Until the flag is set, 1, 2, 3 becomes 3, 2, 1, which puts the last of the list in first
    // place.
    if (!TutorialMgr::isFlagSet("HERO_SHOWN"))
        std::ranges::reverse(ids);
    return ids;
}
