/*
 * Fits the popup of a worker building to the event. Recipes and queue places show the currency
 * that the goods become, and the workers' abilities change the needed ingredients and the gain.
 * The popup names the classes for the nodes of its layout when it is read, and later finds its
 * queue places again by cast. Factors are refreshed with each updateFrame, the workers' saving
 * with each updateWSlot. The running event is looked up at each use and may be null.
 */
#include "EventBuilding/EventBuildingProductUI.h"

#include "Base/ScreenLog.h"
#include "Data/Item.h"
#include "EventBuilding/EventBuilding.h"
#include "EventBuilding/EventBuildingBonusUI.h"
#include "EventBuilding/EventBuildingEvent.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Farm/Stage.h"
#include "Hud/IconUtil.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/neededCount.h"
#include "Residents/Resident.h"
#include "Toolkit/readUI.h"

namespace {

const EventBuildingEvent* runningEvent()
{
    return EventMgr::instance()->getValidEventBuildingEvent();
}

/// What the goods are worth to the player; an item that the event does not name keeps its picture.
void showCurrency(Picture& picture, const Item* item)
{
    const EventBuildingEvent* event = item ? runningEvent() : nullptr;
    // EVENT_CURRENCY_NONE counts as false, so a null item, an ended event and an unlisted item all
    // leave the picture alone.
    if (const auto currency = event ? event->getItemToCurrency(item->id) : EVENT_CURRENCY_NONE)
        picture.swapPicture(IconUtil::getEventCurrency(currency, false));
}

// A null building, or one of another class, fails the cast and gives 0, which the callers take as
// no change.
int abilityOf(const WorkerBuilding* building, const char* effectType)
{
    const auto* eventBuilding = dynamic_cast<const EventBuilding*>(building);
    return eventBuilding ? eventBuilding->ability(effectType) : 0;
}

} // namespace

// --- A recipe ----------------------------------------------------------------------------------------------

int EventBuildingProductInfoUI::moreIngredients() const
{
    return abilityOf(building.get(), EventBuilding::kNeedIngredient);
}

int EventBuildingProductInfoUI::neededCount(int byRecipe) const
{
    // The leading :: is needed: the bare name would find this method, which takes one argument,
    // and hide the free function.
    return ::neededCount(byRecipe, moreIngredients());
}

void EventBuildingProductInfoUI::setItem(Item* item)
{
    WorkerProductInfoUI::setItem(item);
    // The sign is not looked at: counts are marked whether the workers make them smaller or
    // larger.
    for (Label* need : m_needs)
        ItemInfo::highlight(*need, moreIngredients() != 0);
}

void EventBuildingProductIcon::setImage()
{
    if (m_item)
        showCurrency(*m_image, m_item);
    else
        logAssert("m_item is NULL.");
}

void EventBuildingProductIcon::showCount()
{
    const EventBuildingEvent* event = m_item ? runningEvent() : nullptr;
    // Shows what the player owns, not what the recipe yields. Without a currency for the item, the
    // label keeps its text.
    if (const auto currency = event ? event->getItemToCurrency(m_item->id) : EVENT_CURRENCY_NONE)
        m_count->setString(std::to_string(event->getCurrency(currency)));
}

Ref<WorkerProductInfoUI> EventBuildingProductIcon::readInfo() const
{
    // The panel has to be of this class, because its neededCount is what brings the workers'
    // ability into the counts.
    return readUI<EventBuildingProductInfoUI>("product_info_ui");
}

// --- A place in the queue ----------------------------------------------------------------------------------

void EventBuildingSlot::setImage()
{
    showCurrency(*m_image, m_item);
}

void EventBuildingSlot::showFactor(int factor)
{
    // The text is set even for a factor of 1, but the label is hidden then.
    m_double->setVisible(factor > 1);
    m_double->setString("x" + std::to_string(factor));
}

// --- The popup ---------------------------------------------------------------------------------------------

Ref<EventBuildingProductUI> EventBuildingProductUI::createFromUIFile()
{
    // updateFrame recognises queue places by the class EventBuildingSlot. The big and the small
    // slot must stay mapped to it, or their factor would not be shown.
    const auto popup = readUI<EventBuildingProductUI>("event_product_ui_working",
                                                      ClassTable()
                                                          .add<EventBuildingProductIcon>("ProductIcon")
                                                          .add<EventBuildingSlot>("product_slot_big")
                                                          .add<EventBuildingSlot>("product_slot_small")
                                                          .add<WorkingSlot>("product_slot_small_working"));
    if (!popup)
        logAssert("Failed to create EventBuildingProductUI.");
    return popup;
}

bool EventBuildingProductUI::open()
{
    if (!WorkerProductUI::open())
        return false;
    if (const EventBuildingEvent* event = runningEvent())
        showTimeLeft(*m_timeLeft, event->getRemainTime());
    return true;
}

void EventBuildingProductUI::updateFrame(float seconds)
{
    WorkerProductUI::updateFrame(seconds);
    const int factor = EventBuilding::factorOf(abilityOf(workerBuilding(), EventBuilding::kGatherItem));
    const int working = workerBuilding() ? workerBuilding()->getWorkingItemCount() : 0;
    // Places beyond the goods in work get 1, which also removes a factor shown earlier. With two
    // goods in work and a factor of 2, places 0 and 1 show "x2" and place 2 shows nothing.
    for (int i = 0; i < m_slots.size(); ++i)
        if (auto* slot = dynamic_cast<EventBuildingSlot*>(m_slots[i]))
            slot->showFactor(i < working ? factor : 1);
}

void EventBuildingProductUI::updateWSlot()
{
    WorkerProductUI::updateWSlot();
    // Cleared first, because an early return or workers without a bonus would otherwise leave the
    // last saving on the screen.
    m_saving->setString("");
    m_savingIcon->setVisible(false);
    const EventBuildingEvent* event = runningEvent();
    const WorkerBuilding* building = workerBuilding();
    if (!event || !building)
        return;
    // There is one label for all workers, so when several have a bonus, the last of them is the
    // one shown.
    for (const Resident* worker : building->workers())
        if (const auto* bonus = event->getResidentBonus(building->objectId(), worker->residentId())) {
            m_savingIcon->setVisible(true);
            m_savingIcon->swapPicture(EventBuildingBonusUI::iconOf(*bonus));
            m_saving->setString(EventBuildingBonusUI::textOf(*bonus));
        }
}

// A null worker means an empty place. The list then gets 0 where the edit popup passes the
// resident it is about.
void EventBuildingProductUI::openPlace(Resident* worker)
{
    if (worker)
        Stage::g_stage->openEventBuildingInfoUI(worker);
    else
        Stage::g_stage->openEventBuildingCollectionUI(0, dynamic_cast<EventBuilding*>(workerBuilding()));
}
