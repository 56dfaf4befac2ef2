// An animal's product, and what it does meanwhile.
#include "Growing/Livestock.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/Pasture.h"
#include "Growing/PastureUI.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/BingoEventMgr.h"
#include "Progress/AchieveMgr.h"
#include "Progress/PendingLevelUp.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Clock.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

constexpr Size kSize{100, 70};
constexpr const char* kProductCheck = "product";
constexpr float kProductCheckSeconds = 0.1f;
constexpr float kSecondsBetweenIngredients = 0.5f;

constexpr float kWalkSpeed = 20;
constexpr float kSecondsBeforeWalk = 2;
constexpr int kStaggers = 10; // so that animals in one row are drawn in a steady order
constexpr int kFewestShortComplaints = 3;
constexpr int kMostShortComplaints = 6;

constexpr int kFocusTag = 1;
constexpr int kBoundHit = 1;
constexpr int kPictureHit = 2;

// Both ends are included: wholeSeconds(5, 9) draws 0 to 4 and adds 5, giving 5 to 9. The first
// must not exceed the second, because their unsigned difference would wrap around.
float wholeSeconds(std::uint32_t least, std::uint32_t most)
{
    return static_cast<float>(least + Random::below(most - least + 1));
}

} // namespace

Livestock::Livestock(const Species& species) : m_species(species) {}

Livestock::~Livestock() = default;

bool Livestock::initWithTopNode(Node*)
{
    setSize(kSize);
    m_object = DataMgr::instance()->getObject(m_species.code);
    if (!m_object)
        logAssert(std::string("getting object '") + m_species.nameInFault + "' is NULL.");

    // The paths queued further down name their steps by these strings, so a name changed here has
    // to change there too. "do_hunger" and "do_worker" are what keep the two loops going: each is
    // queued as the last step of the method it calls.
    insertAction("hungry", call(this, &Livestock::animateHungry));
    insertAction("idle", call(this, &Livestock::animateIdle));
    insertAction("walk", call([this] { animate("walking"); }));
    insertAction("add", call([this] { animate("add"); }));
    insertAction("do_hunger", call(this, &Livestock::doHunger));
    insertAction("do_worker", call(this, &Livestock::doWorker));
    return true;
}

// --- Towards the server ------------------------------------------------------------------------------------

void Livestock::serialize(Json::Value& record) const
{
    if (!m_pasture || !m_object)
        return logAssert(m_object ? "m_pasture is NULL!" : "m_object is NULL!");
    // An animal still waiting for its payment leaves the record untouched.
    if (!m_isPlaced)
        return;
    record["parent_client_action_id"] = m_pasture->clientActionId();
    record["client_action_id"] = m_clientActionId;
    record["object_id"] = m_object->id;
    record["reg_time"] = m_regTime;
    record["pos_x"] = static_cast<int>(position().x);
    record["pos_y"] = static_cast<int>(position().y);
}

void Livestock::deserialize(const Json::Value& record)
{
    m_isPlaced = true;
    m_clientActionId = json::integer(record, "client_action_id");
    m_object = DataMgr::instance()->getObject(json::number(record, "object_id"));

    const MapLayer* map = Stage::g_stage ? Stage::g_stage->mapLayer() : nullptr;
    if (!map)
        return logAssert("mapLayer is NULL.");
    auto* home = dynamic_cast<Pasture*>(map->getMapObject(json::integer(record, "parent_client_action_id")));
    if (!home)
        return removeFromParent();
    // The spot is chosen before the animal joins the pasture's list. This overload takes it even
    // into a full pasture, so a recorded animal is not turned away.
    home->addLivestock(this, home->getRandomPos(this));
    // Must follow addLivestock, which has just set the registration time to the present.
    m_regTime = readTime(record, "reg_time");

    if (const Json::Value& entries = json::list(record, "map_item_list"); !entries.empty())
        m_livestockItem.deserialize(entries[0]);
    claimEntry();
    doNextAction();
}

// Fills gaps only, so whatever the record brought is kept. It has to run after the client action
// id is set and the entry is read; feed then relies on the item, since it makes whatever getItem
// returns.
void Livestock::claimEntry()
{
    if (m_livestockItem.mapObjectClientActionId <= 0)
        m_livestockItem.mapObjectClientActionId = m_clientActionId;
    if (!m_livestockItem.item)
        m_livestockItem.item = DataMgr::instance()->getItem(m_species.productCode);
}

// --- Its product -------------------------------------------------------------------------------------------

Item* Livestock::productIn(ObjectItem::ITEM_STATUS status) const
{
    if (!m_livestockItem.item)
        logAssert("m_livestockItem.m_item is NULL.");
    // The entry names its product even while the animal is hungry, so the item alone does not tell
    // that something is being made.
    return m_livestockItem.status == status ? m_livestockItem.item : nullptr;
}

std::int64_t Livestock::getRemainTime()
{
    if (m_state != WORKING)
        return 0;
    // The end may pass shortly before checkProduct notices it, with the state still WORKING; the
    // answer is then 0, not a negative time.
    return std::max<std::int64_t>(m_livestockItem.getEndTime() - EnvMgr::instance()->serverNow(), 0);
}

int Livestock::getFlashGem()
{
    const Item* product = getItem();
    if (m_state != WORKING || !product) {
        logAssert("Livestock::getFlashGem should be called on working state.");
        return 0;
    }
    const std::int64_t full = product->flashGem;
    const std::int64_t elapsed = EnvMgr::instance()->serverNow() - m_livestockItem.startTime;
    // The price falls in step with the time gone by, and the discount is rounded down: for 10
    // gems, a make time of 100 and 25 elapsed it is 10 - 250 / 100 = 8. A make time of 0 takes the
    // full price, as it cannot be divided by.
    const std::int64_t price = product->makeTime == 0 ? full : full - full * elapsed / product->makeTime;
    if (price < 1)
        logAssert("Livestock flash gem count error.");
    return static_cast<int>(price);
}

bool Livestock::isMyItem(const Item* item) const
{
    return !item || item->id == m_species.feedId;
}

bool Livestock::onDragPastureIcon(Touch* touch, DragInfo* drag)
{
    // The hit test stands last because it overwrites m_selectionPriority; an unpaid animal or the
    // wrong feed is turned away before that.
    if (!m_isPlaced || !isMyItem(drag->feed) || !isSelected(touch->location()))
        return false;
    return drag->feed ? feed(*drag) : collect(*drag);
}

bool Livestock::feed(DragInfo& drag)
{
    Item* product = getItem();
    // A start time other than 0 means the animal has been fed already. doNextAction and makeItem
    // read it the same way.
    if (m_livestockItem.startTime != 0)
        return false;
    if (!product) {
        logAssert("Object item is NULL.");
        return false;
    }
    if (product->isEnoughIngredients(0)) {
        // Once one animal was fed, the same DragInfo no longer opens the buying dialog when the
        // feed runs out at a later animal.
        drag.allowBuy = false;
        makeItem(product, false, false);
    } else if (drag.allowBuy) {
        Stage::g_stage->openBuyItemUIAsMake(this, product, 0);
    }
    return true;
}

bool Livestock::makeItem(Item* product, bool withGems, bool)
{
    if (!product || m_livestockItem.startTime != 0)
        return false;
    m_livestockItem.initialize(m_clientActionId, product);
    m_livestockItem.allocate(nullptr);
    // Work starts at the moment of registration; an animal has no queue to wait in.
    m_livestockItem.setStartTime(m_livestockItem.regTime);

    float wait = 0;
    // Each kind of ingredient gets its own flight, half a second after the last: the first at 0,
    // the second at 0.5, the third at 1.
    for (const auto& [itemId, count] : product->ingredients) {
        Stage::g_stage->showInput(placeOnLayer(), DataMgr::instance()->getItem(itemId), count, wait);
        wait += kSecondsBetweenIngredients;
    }
    Json::Value record;
    m_livestockItem.serialize(record);
    withGems ? Comm::instance()->itemMakeCost(record) : Comm::instance()->itemMake(record);
    product->decreaseIngredients(0);

    doWorker();
    BingoEventMgr::instance()->setMissionCount("GIVE_FEED_COUNT", 1);
    WelcomeMissionMgr::instance()->onGiveFeedCount();
    watchProduct();
    return true;
}

void Livestock::watchProduct()
{
    schedule(kProductCheck, every(kProductCheckSeconds), [this](float) { checkProduct(); });
}

void Livestock::checkProduct()
{
    // The drawing order follows the height on the map, which changes while the animal walks, so it
    // is renewed with each check.
    resetZOrder();
    if (m_livestockItem.isCompleted())
        finishProduct();
}

void Livestock::finishProduct()
{
    // Entering GIVING also ends the periodic check, so the product is not finished twice. The
    // popup comes last, to be refreshed from the new state and entry.
    doGiver();
    m_livestockItem.finishNow();
    if (auto* popup = Stage::g_stage ? Stage::g_stage->shown<PastureUI>() : nullptr)
        popup->refresh();
}

std::int64_t Livestock::finishByCost()
{
    if (m_state != WORKING)
        return -1;
    finishProduct();
    return m_livestockItem.clientActionId;
}

bool Livestock::collect(const DragInfo& drag)
{
    if (!m_object || !drag.pastureKind || m_object->parentObjectId != drag.pastureKind->id ||
        !m_livestockItem.isCompleted())
        return false;
    // Fetched before doLoser, which gives up the entry; the achievement still needs the product
    // afterwards.
    Item* product = getItem();
    InventoryMgr* inventory = InventoryMgr::instance();
    // A reference into the stage's farm state, shared by all animals. When one harvest sets it,
    // the next animal under the same drag refuses to be collected until it is cleared.
    bool& isLevelUpPending = Stage::g_stage->farmState<PendingLevelUp>().isSet;
    if (!inventory->checkInventory(product, true) || isLevelUpPending)
        return false;
    isLevelUpPending = inventory->checkLevelUp(product->makeExp);
    doLoser();
    AchieveMgr::instance()->onGatherItem(m_object, product);
    return true;
}

Point Livestock::placeOnLayer() const
{
    // The animal's own origin, turned into world and then into map layer coordinates, for effects
    // that are shown on that layer.
    return Stage::g_stage->mapLayer()->toLocal(toWorld({}));
}

// --- Its life ----------------------------------------------------------------------------------------------

void Livestock::enterState(STATE state)
{
    m_state = state;
    // Steps left over from the last state, such as a pending "do_hunger", would otherwise pull the
    // animal back into it.
    removeAllPath();
    // doWorker enters WORKING again every few seconds, so the check has to outlive that; any other
    // state ends it.
    if (state != WORKING)
        unschedule(kProductCheck);
}

void Livestock::queueHere(const char* action, float wait)
{
    // The position is read now and not when the step is reached. Steps that follow a walk
    // therefore need their target given, as in doWorker.
    insertPath({.m_actionName = action, .m_targetPos = position(), .m_delay = wait});
}

void Livestock::doNextAction()
{
    if (m_livestockItem.startTime == 0)
        return doFirstAction();
    // A finished product needs no watching, so only the case below starts the check again.
    if (m_livestockItem.isCompleted())
        return doGiver();
    doWorker();
    watchProduct();
}

void Livestock::doActionOnPlaced()
{
    enterState(HUNGRY);
    queueHere("add");
    queueHere("hungry", 1);
    // From here on doHunger takes over and repeats itself.
    queueHere("do_hunger", wholeSeconds(5, 9));
    startPath();
}

void Livestock::doFirstAction()
{
    doHunger();
    doAction("hungry");
}

// A loop made of a path: its last step calls this method again after 5 to 9 seconds, until another
// state clears the path.
void Livestock::doHunger()
{
    enterState(HUNGRY);
    queueHere("hungry");
    queueHere("do_hunger", wholeSeconds(5, 9));
    startPath();
}

void Livestock::doWorker()
{
    enterState(WORKING);
    animateIdle();
    if (!m_pasture)
        return logAssert("m_pasture is null.");

    Point target = position();
    // No spot is taken while selected, or when none is free to the left or right. The animal then
    // idles where it is and tries again in 2 to 4 seconds.
    if (const auto spot = m_isSelected ? std::nullopt : m_pasture->takeSpotToWalkTo(this)) {
        // The last digit of the id shifts the target upwards: id 1234 stands 4 units above its
        // spot.
        target = *spot + Point{0, static_cast<float>(m_clientActionId % kStaggers)};
        insertPath({.m_actionName = "walk",
                    .m_targetPos = target,
                    .m_speed = kWalkSpeed,
                    .m_delay = kSecondsBeforeWalk});
    }
    insertPath({.m_actionName = "idle", .m_targetPos = target});
    insertPath({.m_actionName = "do_worker", .m_targetPos = target, .m_delay = wholeSeconds(2, 4)});
    startPath();
}

void Livestock::doGiver()
{
    enterState(GIVING);
    // Unlike the hungry and working loops this is one endless action, not a path that queues its
    // own successor.
    run(forever(sequence({call([this] { animate("smile"); }), delay([] { return wholeSeconds(3, 5); })})));
}

void Livestock::doLoser()
{
    enterState(LOSING);
    animate("lose");
    if (Item* product = getItem(); product && m_pasture && Stage::g_stage) {
        InventoryMgr::instance()->increaseCount(product->id, product->makeCount);
        Stage::g_stage->showOutput(placeOnLayer(), product, product->makeCount, product->makeExp, 0, false);
        // Names both the animal and its entry, so it has to be sent before the entry is
        // deallocated.
        Comm::instance()->itemGather({{m_clientActionId, m_livestockItem.clientActionId}});
        m_livestockItem.deallocate();
    }
    queueHere("do_hunger", 1);
    startPath();
}

void Livestock::animate(const char* sequence)
{
    if (m_player)
        m_player->run(sequence);
}

// The first two complaints are short, the third to fifth are short by an even chance, and the
// sixth is long at the latest. A long one starts the count again.
void Livestock::animateHungry()
{
    ++m_hungerCount;
    if (m_hungerCount < kFewestShortComplaints ||
        (m_hungerCount < kMostShortComplaints && Random::below(2) == 0))
        return animate("hunger_idle1");
    m_hungerCount = 0;
    animate("hunger_idle2");
}

void Livestock::animateIdle()
{
    animate(Random::below(5) == 0 ? "normal_idle_2" : "normal_idle_1");
}

// --- Being chosen ------------------------------------------------------------------------------------------

bool Livestock::isSelected(Point world)
{
    // Where there is a bound, it alone decides and the picture is not asked. The kind of hit stays
    // in m_selectionPriority until the next test.
    if (m_bound)
        m_selectionPriority = m_bound->hit(world) ? kBoundHit : 0;
    else
        m_selectionPriority = NodeUtil::getSelectedBatchNode(this, world, nullptr) ? kPictureHit : 0;
    return m_selectionPriority != 0;
}

void Livestock::onSelected()
{
    // Selecting twice must not add a second focus effect, as onSelectedEnd removes it by its tag.
    if (std::exchange(m_isSelected, true))
        return;
    if (const auto focus = Stage::getAnimationLayerFromUIFile("effect_pasture_focus"))
        addChild(focus, -1, kFocusTag);
}

void Livestock::onSelectedEnd()
{
    // Nothing restarts the walk here: a working animal sets off again when its queued "do_worker"
    // comes due.
    m_isSelected = false;
    removeChildByTag(kFocusTag);
}
