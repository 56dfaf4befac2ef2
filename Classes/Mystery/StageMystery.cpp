// The stage: the mystery box and mystery objects.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "Mystery/MysteryBoxShowUI.h"
#include "Mystery/MysteryEvents.h"
#include "Mystery/MysteryObject.h"
#include "Mystery/MysteryObjectShowUI.h"
#include "Mystery/presentShow.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr int kBeachColumn = 25, kBeachRow = 45;
// Used when the map finds no allowed tile for the box.
constexpr Point kBoxOnFullFarm{14, 40};

// Kept per farm through farmState(). The reference is weak, so it does not keep a removed box
// alive, and an empty one means that a new box may be placed.
struct BoxOnFarm
{
    Weak<MysteryBox> box;
};

/// Null, and nothing on the map, when the code names no kind of that class.
template <class Class>
Class* addSurprise(Stage& stage, const char* code, const char* failure)
{
    // The object is made before its class is known. One of another class is taken off the map
    // again, so a wrong code leaves nothing behind.
    MapObject* made = stage.addMapObject(false, DataMgr::instance()->getObject(code), {});
    if (auto* surprise = dynamic_cast<Class*>(made))
        return surprise;
    logError(failure);
    if (made)
        made->removeFromMap();
    return nullptr;
}

/// Of one class. Those that are vanishing no longer count.
template <class Class>
struct OnBeach
{
    std::vector<Ref<Class>> objects;

    Class* find(int key) const
    {
        const auto found = std::ranges::find(objects, key, [](const Ref<Class>& one) { return one->key; });
        return found != objects.end() ? found->get() : nullptr;
    }

    /// Null when it cannot be made.
    Class* place(Stage& stage, int key, const char* code, Point fallback)
    {
        auto* object = addSurprise<Class>(stage, code, "Failed to create MysteryObject.");
        if (!object)
            return nullptr;
        // The tile is random because the server names only keys; a full beach gives kNoTile, and
        // the fallback from the factors is used.
        const Point tile = stage.mapLayer()->getRandomAllowableTilePos("Meta_beach", kBeachColumn, kBeachRow);
        object->key = key;
        object->settleAt(tile == kNoTile ? fallback : tile);
        object->lock();
        // Listed only once it is complete. From here on find() knows the key, which keeps the
        // callers from placing it twice.
        objects.emplace_back(object);
        return object;
    }

    /// The first that is taken starts the time after which they grow back.
    void take(int key, auto* event)
    {
        // A strong reference of its own: erasing the list's entry must not destroy the object
        // while it is still vanishing. A key that is already gone ends here, so taking twice does
        // no harm.
        const Ref<Class> object = find(key);
        if (!object)
            return;
        object->hide();
        std::erase(objects, object);
        // When the event is over the object still leaves, but there is no set left to update.
        if (!event)
            return;
        const EnvMgr* env = EnvMgr::instance();
        auto& side = event->here();
        // Without this the next showMysteryObject() or showMysteryPayObject() would place the
        // object again.
        side.reward.erase(key);
        // A time that is already running is kept. Taken at 1000 with a regrowth time of 600, the
        // first object sets 1600; a second one taken at 1100 leaves it at 1600. The own farm and
        // visited farms each use their own duration, matching the set that here() returned.
        if (side.nextRegenTime == 0)
            side.nextRegenTime =
                env->serverNow() + (env->isOwnHome() ? event->m_regenTime : event->m_othersRegenTime);
    }

    void hideAll()
    {
        // Only the objects go. Rewards and the regrowth time stay untouched, so a later call that
        // shows the objects can place them again.
        for (const Ref<Class>& object : std::exchange(objects, {}))
            object->hide();
    }
};

/// One whose show cannot open leaves at once: what it held is booked.
template <class Show>
void showRewardOf(Stage& stage, int key, int tag, Point (MapLayer::*placeOf)(int) const,
                  void (Stage::*hide)(int))
{
    // The place is asked of the map by key through the member pointer, so one template serves both
    // kinds of object.
    auto* show = presentShow<Show>(stage, tag, [&](const MapLayer& map) { return (map.*placeOf)(key); });
    if (show && show->isOpen()) {
        // The key goes in first, since showReward() uses it to find the object.
        show->m_key = key;
        show->showReward();
    } else {
        (stage.*hide)(key);
    }
}

} // namespace

// --- The box -----------------------------------------------------------------------------------------------

void Stage::showMysteryBox()
{
    Weak<MysteryBox>& box = farmState<BoxOnFarm>().box;
    const InventoryMgr* wallet = InventoryMgr::instance();
    // A box that already stands is left alone, so this can be called repeatedly without adding a
    // second one.
    if (box || !wallet->hasMysteryBox())
        return;
    box = addSurprise<MysteryBox>(*this, "mystery_box", "Failed to create MysteryBox.");
    if (!box)
        return;
    const Point tile = m_mapLayer->getRandomAllowableTilePos("Meta", 0, 0);
    box->settleAt(tile == kNoTile ? kBoxOnFullFarm : tile);
    // A locked box gets the paid look and, below, the lock animation as well; a free one gets
    // neither.
    box->setPayable(wallet->isMysteryBoxLocked());
    if (wallet->isMysteryBoxLocked())
        box->lock();
}

void Stage::hideMysteryBox()
{
    // The state is emptied before the box starts to vanish, so showMysteryBox() can place a new
    // one meanwhile. Without a box nothing happens.
    if (const auto box = std::exchange(farmState<BoxOnFarm>().box, nullptr))
        box->hide();
}

void Stage::readyMysteryBoxOpen()
{
    // Only presents the show, which opens with "ready". The prizes come with
    // openMysteryBoxShowUI(), which finds the show by the same tag, so this has to be called
    // first.
    presentShow<MysteryBoxShowUI>(*this, stageTag::kMysteryBoxShow,
                                  [](const MapLayer& map) { return map.getMysteryBoxPos(); });
}

void Stage::openMysteryBoxShowUI()
{
    // If the show is no longer there, only the error is logged; the box is not hidden here.
    if (auto* show = dynamic_cast<MysteryBoxShowUI*>(childByTag(stageTag::kMysteryBoxShow)))
        show->showReward();
    else
        logError("MysteryBoxUI is null");
}

// --- The objects of the two events -------------------------------------------------------------------------

void Stage::showMysteryObject()
{
    if (MysteryObjectEvent* event = EventMgr::instance()->getValidMysteryObjectEvent()) {
        auto& beach = farmState<OnBeach<MysteryObject>>();
        // Only missing keys are placed, so objects that already stand keep their tiles when this
        // is called again.
        for (const int key : event->here().reward | std::views::keys)
            if (!beach.find(key))
                beach.place(*this, key, "mystery_object", DataMgr::factors().mysteryObjectPosition);
    }
    // Called even when no event is running.
    refreshMysteryObjectEvent(false);
}

void Stage::showMysteryPayObject()
{
    if (MysteryPayObjectEvent* event = EventMgr::instance()->getValidMysteryPayObjectEvent()) {
        auto& beach = farmState<OnBeach<MysteryPayObject>>();
        const MysteryPayObjectData& side = event->here();
        for (const int key : side.reward | std::views::keys) {
            if (beach.find(key))
                continue;
            // A key without a lock entry counts as free. contains() has to come first, because
            // at() throws for a missing key.
            if (auto* object = beach.place(*this, key, "mystery_pay_object",
                                           DataMgr::factors().mysteryPayObjectPosition))
                object->setPayable(side.locked.contains(key) && side.locked.at(key));
        }
    }
    refreshMysteryPayObjectEvent(false);
}

MysteryObject* Stage::findMysteryObject(int key)
{
    return farmState<OnBeach<MysteryObject>>().find(key);
}

MysteryPayObject* Stage::findMysteryPayObject(int key)
{
    return farmState<OnBeach<MysteryPayObject>>().find(key);
}

void Stage::hideMysteryObject(int key)
{
    // The event may be null here; take() then only removes the object.
    farmState<OnBeach<MysteryObject>>().take(key, EventMgr::instance()->getValidMysteryObjectEvent());
}

void Stage::hideMysteryPayObject(int key)
{
    farmState<OnBeach<MysteryPayObject>>().take(key, EventMgr::instance()->getValidMysteryPayObjectEvent());
}

void Stage::openMysteryObjectShowUI(int key)
{
    // If the show cannot open, hideMysteryObject() runs at once, which also erases the reward.
    // Callers must have booked it before.
    showRewardOf<MysteryObjectShowUI>(*this, key, stageTag::kMysteryObjectShow,
                                      &MapLayer::getMysteryObjectPos, &Stage::hideMysteryObject);
}

void Stage::openMysteryPayObjectShowUI(int key)
{
    showRewardOf<MysteryPayObjectShowUI>(*this, key, stageTag::kMysteryPayObjectShow,
                                         &MapLayer::getMysteryPayObjectPos, &Stage::hideMysteryPayObject);
}

void Stage::hideAllMysteryObjects()
{
    // Clears the objects from the farm shown without counting them as taken.
    farmState<OnBeach<MysteryObject>>().hideAll();
}

void Stage::hideAllMysteryPayObjects()
{
    farmState<OnBeach<MysteryPayObject>>().hideAll();
}
