/*
 * Shows the time left for one busy subject, be it a maker, an animal, a building site or a
 * resident, and sells its finish for gems where that applies. Each setter releases the previous
 * subject, stores the new one and then starts the display, which looks at the stored subject to
 * choose its buttons. Time and price are read from that subject again as the display refreshes.
 * Closing releases the subject, so code that needs it afterwards takes its own reference first.
 */
#include "Buildings/ProductProgress.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Buildings/Fisher.h"
#include "Buildings/ProductionBuildings.h"
#include "Buildings/finishForGems.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Field.h"
#include "Growing/Livestock.h"
#include "Growing/Pasture.h"
#include "Map/MapLayer.h"
#include "Residents/Resident.h"

#include <algorithm>

namespace {

constexpr float kBesideButton = 72;

} // namespace

Ref<ProductProgress> ProductProgress::createFromUIFile()
{
    Ref<ProductProgress> popup = readUI<ProductProgress>("product_progress_hj");
    if (!popup)
        logAssert("ProductProgress loading failed.");
    return popup;
}

ProductProgress::ProductProgress() = default;
ProductProgress::~ProductProgress() = default;

// The base class sets up its part before the two buttons are bound.
void ProductProgress::onUILoaded()
{
    ProgressPopup::onUILoaded();
    on("gem_btn", [this] { onGemBtn(); });
    on("info_btn", [this] { onInfoBtn(); });
}

// --- Its subject -------------------------------------------------------------------------------------------

bool ProductProgress::setMapObject(MapObject* object)
{
    if (!object || !object->object())
        return false;
    // A site still under construction is taken before any item is asked for, because what it shows
    // is its build time.
    if (auto* site = dynamic_cast<Building*>(object);
        site && !site->isOpen() && !site->isConstructionDone()) {
        releaseSubject(site);
        m_site = site;
        startShowing(site->object()->getName(), site->object()->buildTime,
                     dynamic_cast<Bakery*>(site) && m_indicator->getIndicatorKey() == "FLASH_BAKERY");
        return true;
    }

    // The item is looked up before the old subject is released, so a failure leaves the popup with
    // what it had.
    const Item* item = object->getMakingItem();
    if (!item) {
        logError("getMakingItem failture in setMapObject");
        return false;
    }
    releaseSubject(object);
    m_maker = object;
    Field::mark(object, true);
    // A mine shows how long its item is used and a general caption, where other makers show the
    // item's name and make time.
    const bool isMine = object->is(MapObjectKind::Mine);
    if (auto* fisher = dynamic_cast<Fisher*>(object))
        startShowing(STR::get("IN_FISHING"), fisher->getMakeTime(), false);
    else
        startShowing(isMine ? STR::get("IN_MINING") : item->getName(),
                     isMine ? item->useTime : item->makeTime,
                     dynamic_cast<Bakery*>(object) && m_indicator->getIndicatorKey() == "FLASH_BAKERY");
    return true;
}

// An animal without an item still becomes the subject, with an empty name and a total of 0.
void ProductProgress::setLivestock(Livestock* animal)
{
    if (!animal)
        return;
    releaseSubject(animal);
    m_animal = animal;
    const Item* item = animal->getItem();
    startShowing(item ? item->getName() : "", item ? item->makeTime : 0,
                 dynamic_cast<Chicken*>(animal) && m_indicator->getIndicatorKey() == "FLASH_EGG");
}

void ProductProgress::setResident(Resident* resident)
{
    if (!resident)
        return;
    releaseSubject(resident);
    m_resident = resident;
    // The total is the whole span between the reward's start and end, so a reward from second 1000
    // to 1600 gives 600.
    startShowing(STR::get(resident->residentId()), resident->rewardEndTime() - resident->rewardStartTime(),
                 false);
}

// Each member is emptied before its old subject is told, so calling this again finds nothing more
// to release. A subject that is kept is not told that it was deselected, but its member is emptied
// too, and the caller has to set it again.
void ProductProgress::releaseSubject(const Node* kept)
{
    if (const Ref<MapObject> maker = std::exchange(m_maker, nullptr); maker.get() != kept)
        Field::mark(maker, false);
    if (const Ref<Livestock> animal = std::exchange(m_animal, nullptr); animal && animal.get() != kept) {
        animal->onSelectedEnd();
        // An animal still at work is set back to it once its selection has ended.
        if (animal->state() == Livestock::WORKING)
            animal->doWorker();
    }
    if (const Ref<Resident> resident = std::exchange(m_resident, nullptr); resident && resident.get() != kept)
        resident->resumeMoving();
    m_site = nullptr;
}

// Runs after the subject is stored, as m_resident decides here between the gem button and the info
// button.
void ProductProgress::startShowing(const std::string& name, std::int64_t total, bool indicates)
{
    m_indicator->setVisible(indicates);
    offerGems(!m_resident);
    m_infoButton->setVisible(m_resident != nullptr);
    ProgressPopup::startShowing(name, total);
}

bool ProductProgress::open()
{
    const bool isOpened = ProgressPopup::open();
    // The resident stands still while the popup is open; releaseSubject lets it walk on.
    if (m_resident)
        m_resident->stopMoving();
    // A button still in the middle of an animation would otherwise open at the wrong scale.
    m_gemButton->stopActions();
    m_gemButton->revertScale();
    return isOpened;
}

// The base class closes first, while the subject is still set.
bool ProductProgress::close()
{
    const bool isClosed = ProgressPopup::close();
    releaseSubject();
    return isClosed;
}

// --- Time --------------------------------------------------------------------------------------------------

std::int64_t ProductProgress::showTimeLeft()
{
    const std::int64_t left = ProgressPopup::showTimeLeft();
    if (left > 0) {
        // The button is offered again here because showIdleAnimal may have taken it away before
        // the animal went back to work.
        offerGems(!m_resident);
        // The label shows at least 1 while time is left, even where the computed price is 0.
        m_gemPrice->setString(std::to_string(std::max(finishPrice(), 1)));
    }
    return left;
}

// Makers and animals count down by themselves, whereas sites and residents have an end time that
// is compared with the server's clock. An end at 5000 with the server at 4940 leaves 60 seconds.
// Without a subject the end is 0, which lies in the past.
std::int64_t ProductProgress::remainingSeconds() const
{
    if (m_maker)
        return m_maker->getRemainTime();
    if (m_animal)
        return m_animal->getRemainTime();
    const std::int64_t end = m_site ? m_site->openableTime() : m_resident ? m_resident->rewardEndTime() : 0;
    return end - EnvMgr::instance()->serverNow();
}

int ProductProgress::finishPrice() const
{
    if (m_maker)
        return m_maker->getFlashGem();
    if (m_animal)
        return m_animal->getFlashGem();
    return m_site ? m_site->getFlashGem() : 0;
}

void ProductProgress::offerGems(bool offered)
{
    m_gemButton->setVisible(offered);
    // A resident has the info button in the same place, so name and gauge make room for it too.
    // Without either button they move to half the parent's width, which is 150 in one 300 wide.
    const bool hasButton = offered || m_resident;
    m_facts->setPosition({hasButton ? kBesideButton : m_facts->parent()->size().width / 2, 0});
}

// An animal's popup stays open and tells what the animal waits for. Others close, and a field or
// fruit tree goes on to its harvest.
void ProductProgress::onTimeUp()
{
    if (m_animal)
        return showIdleAnimal();
    // Closing empties m_maker, so the reference is taken before it.
    const Ref<MapObject> maker = m_maker;
    close();
    if (maker && (maker->is(MapObjectKind::Field) || maker->is(MapObjectKind::FruitTree)))
        Stage::g_stage->openHarvestUI(maker);
}

void ProductProgress::showIdleAnimal()
{
    const Livestock::STATE state = m_animal->state();
    // A hungry animal makes nothing, so the name switches from the item to the animal itself and
    // the gauge goes away.
    if (state == Livestock::HUNGRY || state == Livestock::LOSING) {
        m_time->setString(STR::get("HUNGRY"));
        setGauge(0);
        m_gauge->setVisible(false);
        offerGems(false);
        if (const Object* kind = m_animal->object())
            m_name->setString(kind->getName());
    } else if (state == Livestock::GIVING) {
        m_time->setString(STR::get("READY_TO_COLLECT"));
        offerGems(false);
    }
}

// --- Buttons and touches -----------------------------------------------------------------------------------

void ProductProgress::onGemBtn()
{
    if (m_animal)
        finishAnimal();
    else if (m_maker)
        finishMaker();
    else if (const Ref<Building> site = m_site; site && finishConstructionForGems(*site))
        close();
}

// Moves on to another working animal of the same pasture, so that several can be finished in a
// row. If none is left, the popup stays with this one.
void ProductProgress::finishAnimal()
{
    const Ref<Livestock> animal = m_animal;
    Pasture* pasture = animal->pasture();
    if (!finishForGems(*animal) || !pasture)
        return;
    Livestock* next = pasture->getWorkingLivestock(animal);
    if (!next)
        return;
    // Closing comes before the next animal is selected, as it ends the selection of the finished
    // one.
    close();
    next->onSelected();
    next->doWorker();
    Stage::g_stage->openPastureUI(pasture, next);
}

// After a field the player is led to the nearest growing one, or to the harvest when none is
// found. Other makers just close the popup.
void ProductProgress::finishMaker()
{
    const Ref<MapObject> maker = m_maker;
    if (!finishForGems(*maker))
        return;
    close();
    if (!maker->is(MapObjectKind::Field) || !maker->mapLayer())
        return;
    if (MapObject* next = maker->mapLayer()->getNearGrowingField(maker))
        Stage::g_stage->openProgressUI(next);
    else
        Stage::g_stage->openHarvestUI(maker);
}

void ProductProgress::onInfoBtn()
{
    if (m_resident)
        Stage::g_stage->openResidentInfoUI(m_resident->residentId());
}

bool ProductProgress::isOnSubject(Point world) const
{
    return (m_site && m_site->isSelected(world)) || (m_resident && m_resident->isSelected(world));
}

bool ProductProgress::pbTouchBegan(Touch* touch)
{
    // A touch on the shown animal is turned down here, which leaves it for the animal to answer.
    const bool isOnAnimal = m_animal && m_animal->isSelected(touch->location());
    return !isOnAnimal && ProgressPopup::pbTouchBegan(touch);
}
