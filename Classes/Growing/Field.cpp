/*
 * Moves a crop through four states, each set at one stage of its life. Sowing puts an entry in the
 * queue and starts a half-second timer, which compares the step the entry has reached with the
 * step on show until the crop is ripe. A harvest drag takes the entry out and plays a last
 * sequence, whose end empties the field. Sown and harvested entries collect in two lists shared by
 * all fields and leave as one request per list, harvests ahead of sowings. What the player sees
 * changes at once, before the server has heard of it.
 */
#include "Growing/Field.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/Item.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Growing/HarvestUI.h"
#include "Growing/SeedUI.h"
#include "Inventory/InventoryMgr.h"
#include "Progress/AchieveMgr.h"
#include "Progress/PendingLevelUp.h"
#include "Toolkit/NodeUtil.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Clock.h"
#include "engine/Picture.h"
#include "engine/Player.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* kGrowthCheck = "growth";
constexpr float kGrowthCheckSeconds = 0.5f;
constexpr int kRipeStep = 4;
constexpr int kHarvestStep = 5;
constexpr int kCropTag = 0;
constexpr float kSelectedGlow = 0.3f;
constexpr float kOutputBeforeEnd = 0.2f;
constexpr float kFindAfterCrop = 0.5f;
constexpr int kSoundsInTurn = 3;

// What the present drag has done, and the server does not know yet.
auto& g_makeItems = classWide<std::vector<ObjectItem>>();
auto& g_gatherItems = classWide<std::vector<std::pair<std::int64_t, std::int64_t>>>(); // field, entry

int& g_seedingSound = classWide(0);
int& g_cuttingSound = classWide(0);

// The counter is shared by all fields and holds the number last played, so a drag over several
// fields varies the sound: from 0 it runs 1, 2, 3 and then 1 again. The number goes straight
// between name and ".mp3".
void playInTurn(const char* name, int& number, const Node& at)
{
    number = number % kSoundsInTurn + 1;
    SoundMgr::instance()->playEff(name + std::to_string(number) + ".mp3", at.toWorld({}));
}

std::string stepName(int step)
{
    return "step" + std::to_string(step);
}

// The function itself is handed to delay, not its result, so that the wait need not be the same on
// every round or for every field.
float secondsBetweenSways()
{
    return static_cast<float>(4 + Random::below(6));
}

/// Or the server would find a field still taken that is sown anew.
void sendHarvestsFirst(const char* caller)
{
    // The list has already been sent when this returns true. The log entry only notes that
    // harvests were still waiting at a point where the drag should have delivered them.
    if (Field::harvestAll())
        logError(std::string("gather item still left when making(") + caller + ").");
}

} // namespace

Field::Field() : m_ground(this, "field_sprite") {}

Field::~Field() = default;

void Field::deserialize(const Json::Value& record)
{
    MapObject::deserialize(record);
    if (m_queue.empty())
        return;
    // Even a crop that is long ripe enters as GROWING, because checkGrowth ignores other states.
    // The check right after it then ripens the crop or shows its present step, without waiting for
    // the timer.
    startGrowing();
    checkGrowth();
}

// --- Touches -----------------------------------------------------------------------------------------------

int Field::hitAt(Point world)
{
    // The ground is tested first, so a point that lies on both the footprint and the crop's
    // picture counts as a tile hit.
    if (isFootprintAt(world))
        return kTileHit;
    const bool isCropHit =
        m_statusAniLayer && NodeUtil::getSelectedBatchNode(m_statusAniLayer, world, nullptr);
    return isCropHit ? kPictureHit : kNoHit;
}

// A field in HARVESTING opens no popup, as its crop is already gathered. Before the BARN_OPEN flag
// is set, a touch leads to the tutorial's pointer instead.
void Field::onTouched(Touch*)
{
    doRandAni("click");
    if (!TutorialMgr::isFlagSet("BARN_OPEN"))
        return TutorialMgr::runIndicatorGuide("STAGE");
    checkGrowth(); // it may have ripened since the last one
    if (m_state == EMPTY)
        Stage::g_stage->openSeedUI(this);
    else if (m_state == GROWING)
        Stage::g_stage->openProgressUI(this);
    else if (m_state == RIPE)
        Stage::g_stage->openHarvestUI(this);
}

void Field::bounce()
{
    if (m_shownStep == kRipeStep)
        animateStep(kRipeStep);
}

void Field::setSelectedMark(bool selected)
{
    if (!selected)
        return unregisterAllBlingSprites();
    if (m_top)
        recursiveRegisterShader(m_top);
    showGlow(kSelectedGlow);
    bounce();
}

void Field::mark(MapObject* object, bool selected)
{
    if (auto* field = dynamic_cast<Field*>(object))
        field->setSelectedMark(selected);
}

// --- Sowing ------------------------------------------------------------------------------------------------

bool Field::sowAt(Touch* touch, Item* seed)
{
    return Stage::recursiveParticularDispatch<Field, Item>(Stage::g_stage->heldChildren(), &Field::onDragItem,
                                                           touch, seed);
}

// Returns true when the field has dealt with the touch, which includes opening the purchase dialog
// without sowing anything.
bool Field::onDragItem(Touch* touch, Item* seed)
{
    if (m_state != EMPTY || !isSelected(touch->location()))
        return false;
    if (seed && seed->isEnoughIngredients(0)) {
        makeItem(seed, false, false);
        playInTurn("ui_seeding_", g_seedingSound, *this);
        return true;
    }
    // Only the field that the player has chosen offers to buy; the drag passes over the others.
    const SeedUI* popup = Stage::g_stage->shown<SeedUI>();
    if (!seed || !popup || popup->mapObject() != this)
        return false;
    // What this drag has sown so far is sent before the dialog interrupts it, so that it does not
    // wait for the purchase.
    onDragEndMake();
    Stage::g_stage->openBuyItemUIAsMake(this, seed, 0);
    return true;
}

bool Field::makeItem(Item* seed, bool payWithGems, bool)
{
    if (m_state != EMPTY || !seed)
        return false;
    seed->decreaseIngredients(0);
    if (m_statusAniLayer)
        logAssert("Status Animation init error.");
    // The state must be GROWING and the queue filled by sendItemMake before checkGrowth runs
    // below, or that call would return without showing anything.
    startGrowing();
    Stage::g_stage->showFieldInput(this, seed, 0);
    sendItemMake(seed, payWithGems);
    checkGrowth();
    return true;
}

void Field::sendItemMake(Item* seed, bool payWithGems)
{
    if (!seed)
        return logAssert("item is NULL!");
    MapObjectItem entry;
    entry.initialize(m_clientActionId, seed);
    entry.allocate(nullptr);
    if (m_queue.empty())
        entry.setStartTime(entry.regTime);
    m_queue.push_back(entry);
    // A seed paid for with gems goes out alone and at once. Any other joins the shared list and
    // waits for onDragEndMake. Both are in the field's own queue by now, so growth does not depend
    // on the way of sending.
    if (!payWithGems)
        return g_makeItems.push_back(entry);

    sendHarvestsFirst("sendItemMake");
    Json::Value record;
    entry.serialize(record);
    Comm::instance()->itemMakeCost(record);
}

void Field::onDragEndMake()
{
    sendHarvestsFirst("onDragEndMake");
    if (g_makeItems.empty())
        return;
    Json::Value data;
    // The shared list is emptied as it is taken, so a second call finds nothing to send twice.
    // Each append adds an empty value, which serialize then fills in place.
    for (const ObjectItem& entry : std::exchange(g_makeItems, {}))
        entry.serialize(data["item_list"].append(Json::Value()));
    Comm::instance()->itemMakeList(data);
}

// --- Growing -----------------------------------------------------------------------------------------------

void Field::startGrowing()
{
    m_state = GROWING;
    m_shownStep = 0;
    schedule(kGrowthCheck, every(kGrowthCheckSeconds), [this](float) { checkGrowth(); });
}

// The picture moves only forward and may skip steps: with step 1 on show and step 3 reached, step
// 3 is played directly. A completed crop goes through finishItem, which also ends the timer.
void Field::checkGrowth()
{
    if (m_state != GROWING || m_queue.empty() || !m_queue.front().item)
        return;
    if (m_queue.front().isCompleted()) {
        finishItem(false);
    } else if (const int step = m_queue.front().stepReached(); step > m_shownStep) {
        m_shownStep = step;
        animateStep(step);
    }
}

void Field::animateStep(int step)
{
    if (!m_object || !m_top || m_queue.empty() || !m_queue.front().item)
        return;
    // The first step creates the picture under m_top, and later steps play on that same picture.
    // It is gone again after the harvest, so the next crop gets its own.
    if (!m_statusAniLayer)
        m_statusAniLayer =
            runSequence(m_top, m_queue.front().item->code, stepName(step), kCropTag, false, isFlipped());
    else
        playStep(step);
    if (!m_statusAniLayer) {
        ScreenLog::instance()->trace("m_statusAniLayer is nullptr.");
        return;
    }
    // The previous sway is stopped on every step, or replaying the ripe step, as bounce does,
    // would leave two of them running side by side.
    stopAction(std::exchange(m_swaying, 0));
    if (step == kRipeStep)
        m_swaying =
            run(forever(sequence({delay(secondsBetweenSways), call([this] { playStep(kRipeStep); })})));
}

void Field::playStep(int step)
{
    if (m_statusAniLayer)
        runSequence(m_statusAniLayer, Player::of(m_statusAniLayer), stepName(step), false, isFlipped());
}

// Ripens the growing crop and returns its action id, or -1 when nothing is growing. The entry
// stays in the queue, since the harvest still reads its item and id.
std::int64_t Field::finishItem(bool)
{
    if (m_queue.empty()) {
        logAssert("Field item fault.");
        return -1;
    }
    if (m_state != GROWING)
        return -1;
    MapObjectItem& crop = m_queue.front();
    crop.finishNow();
    m_state = RIPE;
    m_shownStep = kRipeStep;
    animateStep(kRipeStep);
    unschedule(kGrowthCheck);
    return crop.clientActionId;
}

// --- Harvesting --------------------------------------------------------------------------------------------

bool Field::onDragHarvest(Touch* touch, Node* popup)
{
    checkGrowth();
    bool& isLevelUpPending = Stage::g_stage->farmState<PendingLevelUp>().isSet;
    if (m_state != RIPE || isLevelUpPending || !isSelected(touch->location()))
        return false;
    if (const auto* tool = dynamic_cast<HarvestUI*>(popup); tool && tool->getObjectCode() != m_object->code)
        return false;
    Item* crop = m_queue.front().item;
    // With no room the crop stays ripe, yet the touch counts as handled.
    if (!InventoryMgr::instance()->checkInventory(crop, true))
        return true;

    const bool raisesLevel = InventoryMgr::instance()->checkLevelUp(crop->makeExp);
    // The flag is shared through the stage and makes every field refuse the rest of the drag. It
    // is set before the harvest, and the gathered list is then sent at once instead of at the end
    // of the drag.
    isLevelUpPending = raisesLevel;
    harvest(*crop);
    if (raisesLevel)
        harvestAll();
    return true;
}

void Field::harvest(Item& crop)
{
    // This ends the sway, which would otherwise start the ripe step again in the middle of the
    // cutting sequence.
    stopActions();
    Stage::g_stage->closeModaless();
    playStep(kHarvestStep);
    Player* player = m_statusAniLayer ? Player::of(m_statusAniLayer) : nullptr;
    const float seconds = player ? player->length(stepName(kHarvestStep)) : 0;

    InventoryMgr::instance()->increaseCount(crop.id, crop.makeCount);
    // The output appears shortly before the sequence ends: after 0.8 seconds for one of 1 second,
    // and at once for one of 0.2 seconds or less.
    Stage::g_stage->showOutput(this, &crop, std::max(seconds - kOutputBeforeEnd, 0.f), false);
    sendItemGather(0);
    m_state = HARVESTING;
    m_shownStep = kHarvestStep;
    playInTurn("ui_cutting_crop", g_cuttingSound, *this);

    if (seconds > 0)
        player->onEnd([this] { onHarvestAniEnd(); });
    else
        onHarvestAniEnd(); // a crop without pictures must not keep its field
}

// The field becomes EMPTY only here, so no seed is accepted while the old picture is still
// leaving. The local reference keeps that picture alive while it is removed.
void Field::onHarvestAniEnd()
{
    if (const Ref<Node> crop = std::exchange(m_statusAniLayer, nullptr).get())
        crop->removeFromParent();
    m_state = EMPTY;
    if (!m_queue.empty())
        logAssert("Field item error!");
}

void Field::sendItemGather(float delay)
{
    if (m_queue.empty())
        return logAssert("Field item fault.");
    // The achievement and the shared list both read the front entry, so they come before it is
    // erased.
    AchieveMgr::instance()->onGatherItem(m_object, m_queue.front().item);
    g_gatherItems.emplace_back(m_clientActionId, m_queue.front().clientActionId);
    m_queue.erase(m_queue.begin());
    gatherCollectionItem(delay + kFindAfterCrop);
}

bool Field::harvestAll()
{
    if (g_gatherItems.empty())
        return false;
    Comm::instance()->itemGather(std::exchange(g_gatherItems, {}));
    return true;
}

// Drops the pending entries of all fields without sending them; the fields' own queues and states
// stay as they are.
void Field::clearStackedItems()
{
    g_makeItems.clear();
    g_gatherItems.clear();
}
