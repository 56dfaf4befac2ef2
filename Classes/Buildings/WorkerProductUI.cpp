/*
 * Adds places for workers to the production popup of a building: it shows who works there, what
 * they save and what the next place costs. setBuilding gives the building to the recipe icons and
 * queue slots, then fills the places. refreshWSlot decides which places are visible and blanks
 * them, so updateWSlot has to run after it to put the faces back. A touch on an open place leads
 * to the worker's info or to the list of candidates, while expandSlot buys a further place with
 * gems.
 */
#include "Buildings/WorkerProductUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Buildings/WorkerBuilding.h"
#include "Buildings/WorkerProductIcon.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "Inventory/oneTapDeals.h"
#include "Platform/StatisticsMgr.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "Toolkit/InfoUI.h"

#include <algorithm>

namespace {

constexpr Color kPlainTime{255, 255, 255, 255};
constexpr Color kTimeOutline{90, 58, 34, 255};

/// The first step beyond the places that are open; null at the top of the list.
const ResidentSlotPrice* nextStep(const WorkerBuilding& building)
{
    const auto& steps = building.object()->getResidentSlotPrices();
    // The search needs the steps in ascending order of slotCount. With steps for 1, 2 and 3 places
    // and 2 open, it finds the step for 3.
    const auto step =
        std::ranges::upper_bound(steps, building.workerSlotCount(), {}, &ResidentSlotPrice::slotCount);
    // A step without a positive price cannot be bought and counts as the end of the list.
    return step != steps.end() && step->price.value > 0 ? &*step : nullptr;
}

} // namespace

// --- A place -----------------------------------------------------------------------------------------------

void WorkingSlot::setWIcon(int residentId)
{
    // The picture is swapped only for a different resident. That is why setEmpty and setExpandable
    // reset the id to 0: the same worker is then drawn again after a refresh.
    if (std::exchange(m_residentId, residentId) == residentId)
        return;
    const ResidentInfo* kind = DataMgr::instance()->getResidentInfo(residentId);
    m_image->swapPicture(kind ? kind->uiFile + "_icon.png" : "dummy_blank.png");
    Player::of(this)->run("hover_loop");
}

void WorkingSlot::setEmpty()
{
    ProductSlot::setEmpty();
    m_residentId = 0;
}

void WorkingSlot::setExpandable(int price)
{
    ProductSlot::setExpandable(price);
    m_placePrice->setString(std::to_string(price));
    m_residentId = 0;
}

// Moves the rectangle one level further up, out of the parent's space, so that refreshContentsRect
// can unite it with the contents of the popup.
Rect WorkingSlot::getBorderRect() const
{
    return parent()->toParent().apply(ProductSlot::getBorderRect());
}

// --- The popup ---------------------------------------------------------------------------------------------

Ref<WorkerProductUI> WorkerProductUI::createFromUIFile()
{
    // Each name from the layout is tied to the class built for it. setBuilding relies on this, as
    // its casts pass over icons and slots of other classes.
    const auto popup =
        readUI<WorkerProductUI>("product_ui_working", ClassTable()
                                                          .add<WorkerProductIcon>("ProductIcon")
                                                          .add<WorkingProductSlot>("product_slot_big")
                                                          .add<WorkingProductSlot>("product_slot_small")
                                                          .add<WorkingSlot>("product_slot_small_working"));
    if (!popup)
        logAssert("Failed to create WorkerProductUI.");
    return popup;
}

void WorkerProductUI::onUILoaded()
{
    ProductUI::onUILoaded();
    m_saving->setTextColor(ItemInfo::kShortenedTime);
    m_time->setOutline(kTimeOutline);
}

WorkerBuilding* WorkerProductUI::workerBuilding() const
{
    return dynamic_cast<WorkerBuilding*>(building());
}

void WorkerProductUI::setBuilding(Building* building)
{
    ProductUI::setBuilding(building);
    for (ProductIcon* icon : m_icons)
        if (auto* recipe = dynamic_cast<WorkerProductIcon*>(icon))
            recipe->building = workerBuilding();
    for (ProductSlot* slot : m_slots)
        if (auto* cell = dynamic_cast<WorkingProductSlot*>(slot))
            cell->building = workerBuilding();
    updateWSlot();
}

void WorkerProductUI::refreshSlot()
{
    ProductUI::refreshSlot();
    refreshWSlot();
    const WorkerBuilding* building = workerBuilding();
    m_time->setTextColor(building && building->timeDecreaseRate() > 0 ? ItemInfo::kShortenedTime
                                                                      : kPlainTime);
}

// Shows the open places and, if there is one to buy, those up to the next step with its price.
// With 1 place open and a next step of 2, the first place is blank, the second carries the price
// and the rest are hidden. Without a further step, the open places are shown up to the maximum of
// the object.
void WorkerProductUI::refreshWSlot()
{
    const WorkerBuilding* building = workerBuilding();
    if (!building)
        return;
    const int open = building->workerSlotCount();
    const ResidentSlotPrice* step = nextStep(*building);
    const int shown = step ? step->slotCount : std::min(open, building->object()->getMaxResidentSlotCount());
    for (int i = 0; i < m_places.size(); ++i) {
        m_places[i]->setVisible(i < shown);
        if (step && i >= open)
            m_places[i]->setExpandable(static_cast<int>(step->price.value));
        else
            m_places[i]->setEmpty();
    }
    player()->run(open == 3 ? "install_3tobbin" : open == 2 ? "install_2tobbin" : "default");
}

// Puts the workers into the places in the order of their coming and writes the saving, so that a
// rate of 25 reads "-25%" and a rate of 0 leaves the text blank.
void WorkerProductUI::updateWSlot()
{
    const WorkerBuilding* building = workerBuilding();
    if (!building)
        return;
    const std::vector<Resident*> workers = building->workers();
    for (int i = 0; i < m_places.size() && i < std::ssize(workers); ++i)
        m_places[i]->setWIcon(workers[i]->residentId());
    const int rate = building->timeDecreaseRate();
    m_saving->setString(rate != 0 ? "-" + std::to_string(rate) + "%" : "");
}

void WorkerProductUI::refreshContentsRect()
{
    ProductUI::refreshContentsRect();
    // Hidden places must not widen the area.
    for (const WorkingSlot* place : m_places)
        if (place->isVisible())
            m_contentsRect = m_contentsRect.unitedWith(place->getBorderRect());
}

// --- What the player does ----------------------------------------------------------------------------------

bool WorkerProductUI::pbTouchBegan(Touch* touch)
{
    for (int i = 0; i < m_places.size() && isOpen() && workerBuilding(); ++i) {
        if (!m_places[i]->isSelected(touch->location()))
            continue;
        revertSelectedIcon();
        m_touchedSlot = m_places[i];
        // A place that is not open yet is only remembered as the touched slot; the touch is
        // claimed all the same.
        if (i < workerBuilding()->workerSlotCount())
            onPlaceTouched(*m_places[i], touch->location());
        return m_isTouchClaimed = true;
    }
    return ProductUI::pbTouchBegan(touch);
}

void WorkerProductUI::onPlaceTouched(const WorkingSlot& place, Point world)
{
    // Workers cannot be changed while anything is in the queue, even finished goods. The text
    // depends on whether time is still running.
    if (!building()->queue().empty())
        return InfoUI::say(world, STR::get(building()->getRemainTime() > 0 ? "TOBBIN_SLOT_PRODUCING"
                                                                           : "TOBBIN_SLOT_LOCKED"));
    SoundMgr::instance()->playEff("ui_common_touch.mp3");
    // Comes before close, since openPlace still needs the building of this popup.
    openPlace(ResidentMgr::instance()->getResidentFromId(place.residentId()));
    close();
}

void WorkerProductUI::openPlace(Resident* worker)
{
    // The 0 stands for an empty place, with no worker to make room.
    if (worker)
        Stage::g_stage->openWorkerInfoUI(worker);
    else
        Stage::g_stage->openWorkerCollectionUI(0, workerBuilding());
}

void WorkerProductUI::expandSlot(Node* cell)
{
    if (dynamic_cast<WorkingSlot*>(cell))
        buyPlace(cell);
    else
        ProductUI::expandSlot(cell);
    // A refresh of the places on the way blanks the faces, so they are set again at the end.
    updateWSlot();
}

void WorkerProductUI::buyPlace(Node* cell)
{
    WorkerBuilding* building = workerBuilding();
    const ResidentSlotPrice* step = building ? nextStep(*building) : nullptr;
    if (!step)
        return logAssert("Slot range error in expandSlot.");
    if (oneTapDeals::areResting())
        return;
    const int gems = static_cast<int>(step->price.value);
    const auto report = [building](CURRENCY_TYPE currency, int amount) {
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_OBJECT_TOBBIN_SLOT_EXPAND_ObjectTobbinSlotExpand,
                                 currency, amount, building->object()->code);
    };
    // The place opens only after the payment succeeds. A failed one leads to the gem shop and
    // leaves the slot count and the server untouched.
    if (!payment::pay({payment::currency(CURRENCY_GEM, gems)}, report))
        return Stage::g_stage->openInsufficientDiaUI();
    // Raised before showPurchase, so that whatever is drawn from here on finds the new place open.
    building->setWorkerSlotCount(building->workerSlotCount() + 1);
    Stage::g_stage->refreshHUD(false);
    Comm::instance()->buildingResidentSlotUpgradeCost(building->clientActionId());
    showPurchase(cell, gems);
}
