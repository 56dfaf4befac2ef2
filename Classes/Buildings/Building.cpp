// A building at work: its queue, and the icons of what waits to be gathered.
#include "Buildings/Building.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "GemShop/ConfirmSpendUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/neededCount.h"
#include "Map/MapLayer.h"
#include "Progress/PendingLevelUp.h"
#include "Toolkit/InfoUI.h"
#include "engine/Picture.h"
#include "engine/Player.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr const char* kTick = "tick";
constexpr float kTickSeconds = 1;
constexpr float kSecondsBetweenIngredients = 0.5f;
constexpr int kBread = 100030;

// Offsets in x, from the middle outwards: the oldest icon stands in the centre, later ones to its
// right and left in turn.
constexpr float kIconPlaces[] = {0, 20, -20, 40, -40};
constexpr std::size_t kMostShownIcons = 3;

} // namespace

// --- Touches -----------------------------------------------------------------------------------------------

void Building::onTouched(Touch*)
{
    // The order matters, as the first that answers true ends the tap: a site, then an offered
    // grade, then a finished product. Only a tap that none of them wants opens the building's
    // popup.
    if (touchSite() || takeOfferedGrade() || gatherItem(true))
        return;
    if (getUsingSlotCount() > 0) {
        playHere(m_object->code + "_work.mp3", m_workSound);
    } else {
        bounce();
        playTouchSound();
    }
    if (Stage* stage = Stage::g_stage)
        stage->openObjectUI(this);
}

bool Building::onDragItem(Touch* touch, Item*)
{
    // An assignment on purpose: the answer is also kept for isDropHighlighted().
    return m_isDropHighlighted = isSelected(touch->location());
}

bool Building::onDropItem(Touch* touch, Item* item)
{
    m_isDropHighlighted = false;
    if (!isSelected(touch->location()))
        return false;
    playWorkSound();
    return makeItem(item, false, true);
}

void Building::sayHere(const char* textKey)
{
    InfoUI::say(getInputPos(), STR::get(textKey));
}

void Building::playWorkSound()
{
    SoundMgr::instance()->playEff(m_object->code + "_work.mp3", toWorld({}));
}

// --- Making ------------------------------------------------------------------------------------------------

bool Building::makeItem(Item* item, bool payWithGems, bool confirmRare)
{
    Stage* stage = Stage::g_stage;
    if (!item || !stage || !m_isOpen)
        return false;
    // Gathering comes before the check for room, because a product that leaves the queue can make
    // the room that the new entry needs.
    gatherBeforeMaking(payWithGems);
    if (!hasRoomInQueue())
        return false;
    // The question is asked before anything is taken. Its answer comes back through
    // callMakeItem(), which passes confirmRare as false, so that all other checks run again but
    // this question does not.
    if (const auto last =
            confirmRare ? item->getExtinctIngredient(moreIngredients()) : std::vector<const Item*>();
        !last.empty()) {
        askBeforeUsingUp(last, item, payWithGems);
        return false;
    }
    if (!item->isEnoughIngredients(moreIngredients())) {
        if (payWithGems)
            logAssert("cost never fails.");
        stage->openBuyItemUIAsMake(this, item, moreIngredients());
        return false;
    }

    // Every check lies behind, so from here on nothing returns false; an early return added below
    // would lose the ingredients.
    takeIngredients(*item);
    // With an empty or finished queue the building stood idle, so its clock and its work animation
    // start anew. Otherwise both are running already.
    if (m_queue.empty() || isAllItemsCompleted()) {
        startTicking();
        doRandAni("work");
        playWorkSound();
    }
    sendItemMake(item, payWithGems);
    stage->updateObjectUI(this);
    return true;
}

void Building::gatherBeforeMaking(bool isPaid)
{
    // What came in now could be what the player has just bought, and the server would charge him nothing.
    if (isPaid)
        catchUp();
    else
        gatherItem(false);
}

bool Building::hasRoomInQueue()
{
    // There are two limits. The slots in use are held against the slot count, while the whole
    // queue, with finished entries that wait to be gathered, may be longer by the extra count.
    // With 3 slots and 6 extra, 9 entries are the end, even if all of them are finished.
    if (getUsingSlotCount() >= m_slotCount)
        sayHere("PRODUCTION_QUEUE_IS_FULL");
    else if (std::ssize(m_queue) >= m_slotCount + DataMgr::factors().productExcessMaxCount)
        sayHere("PRODUCE_LIMIT");
    else
        return true;
    return false;
}

void Building::askBeforeUsingUp(const std::vector<const Item*>& crops, Item* item, bool payWithGems)
{
    const auto question = ConfirmSpendUI::createFromUIFile();
    if (!question)
        return logAssert("ConfirmSpendUI creation failure.");
    // The building may be gone by the time the player answers, so the callback holds it weakly and
    // then does nothing.
    const auto onUse = [self = Weak(this), item, payWithGems] {
        if (self)
            self->callMakeItem(item, payWithGems);
    };
    std::vector<Item*> shown;
    // The crops come as const pointers, but the dialog takes others, so each is looked up again by
    // its id.
    for (const Item* crop : crops)
        shown.push_back(DataMgr::instance()->getItem(crop->id));
    question->setSpendingInfo(shown, onUse);
    Stage::g_stage->present(question);
}

void Building::takeIngredients(const Item& item)
{
    // Delays the pictures only: three ingredients fly in at 0, 0.5 and 1 second, but all counts go
    // down at once. One that needs none is skipped and leaves no gap.
    float wait = 0;
    for (const auto& [itemId, byRecipe] : item.ingredients) {
        const int count = neededCount(byRecipe, moreIngredients());
        if (count == 0)
            continue;
        if (Item* ingredient = DataMgr::instance()->getItem(itemId))
            Stage::g_stage->showInput(this, ingredient, count, wait);
        else
            logAssert("Ingredient item integrity is broken");
        InventoryMgr::instance()->decreaseCount(itemId, count);
        wait += kSecondsBetweenIngredients;
    }
}

// --- Time --------------------------------------------------------------------------------------------------

void Building::startTicking()
{
    schedule(kTick, every(kTickSeconds), [this](float) { onTick(); });
}

void Building::stopTicking()
{
    unschedule(kTick);
}

void Building::onTick()
{
    if (!m_isOpen) {
        // The exchange is reached only once the time is over, and lets the change to the finished
        // site play a single time.
        if (isConstructionDone() && !std::exchange(m_isCompleteShown, true))
            runSiteSequence("complete_change");
    } else if (catchUp()) {
        // Nothing is left to do, so the clock stops itself; makeItem() starts it again.
        stopTicking();
        doRandAni("idle");
    }
}

// Walks the queue from the oldest entry and hands each one's end to the next as its start. If the
// first ended at 160 and the clock shows 200, the second is given 160, so time that passed unseen
// is not lost. The walk ends at the first unfinished entry, as those behind it cannot have begun.
bool Building::catchUp()
{
    std::int64_t start = EnvMgr::instance()->serverNow();
    for (MapObjectItem& entry : m_queue) {
        entry.setStartTime(start);
        if (!entry.isCompleted())
            return false;
        // This runs with every tick, so an entry that has its icon already must not get another.
        if (!m_completedIcons.contains(entry.clientActionId))
            addToCompleted(entry);
        start = entry.getEndTime(); // not now: the phone may have slept in between
    }
    return true;
}

std::int64_t Building::finishItem(bool now)
{
    // Entries that have ended by themselves are settled first, so that the one found next is
    // really at work. With none at work the answer is -1.
    catchUp();
    const auto working = std::ranges::find_if_not(m_queue, &MapObjectItem::isCompleted);
    return working == m_queue.end() ? -1 : finishEntry(working, now);
}

std::int64_t Building::finishEntry(std::vector<MapObjectItem>::iterator entry, bool now)
{
    const std::int64_t id = entry->clientActionId;
    entry->setStatus(ObjectItem::FINISHED);
    addToCompleted(*entry);
    // Must come before onTick() below, which walks on to the next entry.
    if (entry + 1 != m_queue.end())
        entry[1].setStartTime(now ? EnvMgr::instance()->serverNow() : entry->getEndTime());
    if (now) {
        // The end moves to the present, too, to agree with the start just given to the next entry.
        entry->endTime = EnvMgr::instance()->serverNow();
        entry->finishReported = true;
    }
    // Does at once what the next tick would do: if this was the last entry, the building goes
    // idle.
    onTick();
    return id;
}

std::int64_t Building::getRemainTime()
{
    if (isConstructionDone()) {
        catchUp();
        return MapObject::getRemainTime();
    }
    // A site whose construction has not begun has no end to count down to; asking for it is logged
    // and gives 0.
    if (m_openableTime != 0)
        return m_openableTime - EnvMgr::instance()->serverNow();
    logAssert("Building remain time error.");
    return 0;
}

int Building::getFlashGem()
{
    if (isConstructionDone()) {
        catchUp();
        return MapObject::getFlashGem();
    }
    const std::int64_t full = m_object->flashGem;
    // What was unlocked has stood there long before the work began.
    const std::int64_t start = m_openableTime == 0 ? m_regTime : m_openableTime - m_object->buildTime;
    const std::int64_t elapsed = EnvMgr::instance()->serverNow() - start;
    // The price falls evenly with time: 40 gems for 600 seconds are 40 - 40 * 150 / 600 = 30 after
    // 150. The division cuts off the discount's fraction, so the price is rounded up. Without a
    // build time the full price stands, which also avoids dividing by zero.
    const std::int64_t price = m_object->buildTime == 0 ? full : full - full * elapsed / m_object->buildTime;
    if (price <= 0)
        logAssert("Building flash gem count error.");
    return static_cast<int>(price);
}

std::vector<Item*> Building::getWorkingItems()
{
    std::vector<Item*> items;
    for (MapObjectItem& entry : m_queue)
        if (!entry.isCompleted())
            items.push_back(entry.item);
    return items;
}

bool Building::isAllItemsCompleted() const
{
    // Entries finish in their order, so the last one speaks for all. It goes by the recorded
    // status and does not look at the clock: call catchUp() first where that matters.
    return !m_queue.empty() && m_queue.back().status == ObjectItem::FINISHED;
}

// --- Gathering ---------------------------------------------------------------------------------------------

bool Building::gatherItem(bool showFullNotice)
{
    catchUp(); // or the next entry would lose the end of this one, at which it starts
    Stage* stage = Stage::g_stage;
    if (!stage || m_queue.empty() || !m_queue.front().isCompleted())
        return false;
    Item* product = m_queue.front().item;
    // A reference into the farm's own state, so setting it below is seen by every building. While
    // a level-up is pending, no further product is handed out.
    bool& isLevelUpPending = stage->farmState<PendingLevelUp>().isSet;
    if (!canHandOut(product, showFullNotice) || isLevelUpPending)
        return false;
    // Asked before handOut(), with the experience that this product is about to bring.
    isLevelUpPending = InventoryMgr::instance()->checkLevelUp(product->makeExp);

    handOut(product);
    // Front of the queue and first icon belong together, since icons are sorted by their entries'
    // ids.
    removeOldestIcon();
    sendItemGather(0);
    if (product->id == kBread && EventMgr::instance()->gameCenterEventActive)
        Comm::instance()->itemGetEvent("PTOVIANE_GETBREAD", kBread);
    return true;
}

bool Building::canHandOut(Item* product, bool showFullNotice)
{
    return InventoryMgr::instance()->checkInventory(product, showFullNotice);
}

void Building::handOut(Item* product)
{
    InventoryMgr::instance()->increaseCount(product->id, product->makeCount);
    Stage::g_stage->showOutput(this, product, 0, false);
}

std::string Building::productIcon(const Item& product) const
{
    return product.iconFile();
}

Point Building::getOutputPos()
{
    // Without a marked place, or off the map, the general position has to do.
    if (!m_outputPos || !m_map)
        return MapObject::getOutputPos();
    return m_map->getObjectPosOnLayer(position() + m_outputPos->position());
}

void Building::addToCompleted(const MapObjectItem& entry)
{
    // On a visit to another home no icons are shown.
    if (!EnvMgr::instance()->isOwnHome())
        return;
    const Ref<Node> icon = UIFile::read("complete_icon");
    if (!icon)
        return;
    if (auto* picture = dynamic_cast<Picture*>(icon->childByTag(0)); picture && entry.item)
        picture->swapPicture(productIcon(*entry.item));

    // An older icon of the same entry goes first, so that it does not count in the size taken
    // next, which decides place and depth.
    removeIconOf(entry);
    const std::size_t before = m_completedIcons.size();
    m_completedIcons[entry.clientActionId] = icon;
    if (m_outputPos) {
        m_outputPos->setVisible(true);
        // Each later icon lies one step further back, which keeps the oldest in front.
        m_outputPos->addChild(icon, -static_cast<int>(before));
    } else {
        addChild(icon);
    }
    // The places repeat: the fourth icon stands at 40, the sixth at 0 again.
    icon->setPosition(kIconPlaces[before % std::size(kIconPlaces)], 0);
    // From the fourth on, icons wait hidden and stopped until removeOldestIcon() lets them move
    // up.
    if (before >= kMostShownIcons) {
        icon->setVisible(false);
        Player::of(icon)->stop();
    }
}

void Building::removeIconOf(const MapObjectItem& entry)
{
    // For an entry without an icon the extracted handle is empty, and nothing happens. Otherwise
    // the handle keeps the node alive until it has left its parent.
    if (const auto icon = m_completedIcons.extract(entry.clientActionId))
        icon.mapped()->removeFromParent();
    if (m_outputPos && m_completedIcons.empty())
        m_outputPos->setVisible(false);
}

void Building::clearQueue()
{
    stopTicking();
    // The queue is emptied before the loop, which works on the old entries, so m_queue is already
    // empty while the icons go.
    for (const MapObjectItem& entry : std::exchange(m_queue, {}))
        removeIconOf(entry);
}

void Building::removeOldestIcon()
{
    if (!m_completedIcons.empty())
        m_completedIcons.extract(m_completedIcons.begin()).mapped()->removeFromParent();
    // One icon has left, so the first three that remain are shown and played; this brings up the
    // one that was hidden as the fourth.
    for (const Ref<Node>& icon : m_completedIcons | std::views::values | std::views::take(kMostShownIcons)) {
        icon->setVisible(true);
        Player::of(icon)->runAutoPlay();
    }
    if (!m_outputPos)
        return;
    if (m_completedIcons.empty())
        return m_outputPos->setVisible(false);
    // The new oldest moves to the centre and to the front, while the others keep the places they
    // had.
    Node* oldest = m_completedIcons.begin()->second;
    oldest->setPosition({});
    oldest->setZ(0);
}
