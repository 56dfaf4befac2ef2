// The house: when its lessons begin, and where their fingers point.
#include "House/Rooms/StageHouse.h"

#include "Base/ScreenLog.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResidentCollectionUI.h"
#include "House/Residents/HouseResidentEditUI.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Shops/HouseShop.h"
#include "engine/Log.h"

#include <algorithm>

namespace {

constexpr const char* kStage = "STAGE_HOUSE";
constexpr const char* kScore = "HOUSE_ROOM_SCORE";
constexpr const char* kPenalty = "HOUSE_ROOM_SCORE_PENALTY";

struct Lessons
{
    const char* category;
    const char* pathFormat;
};
// A category gets its lessons by a row in this table. The names are also the keys for progress and
// must agree with those in HouseTutorialMgr.cpp.
constexpr Lessons kLessons[] = {
    {kStage, "house_tutorial/house_tutorial_%s.json"},
    {"HOUSE_RESIDENT_EDIT", "house_tutorial/house_tutorial_resident_edit_%s.json"},
    {"HOUSE_RESIDENT_COLLECTION", "house_tutorial/house_tutorial_resident_collection_%s.json"},
    {"HOUSE_RESIDENT_EDIT_POPUP", "house_tutorial/house_tutorial_resident_edit_popup_%s.json"},
    {"HOUSE_GACHA", "house_tutorial/house_tutorial_room_gacha_%s.json"},
    {"SHOP_HOUSE", "house_tutorial/house_tutorial_shop_%s.json"},
    {"HOUSE_BUILDING_TILE_DECO", "house_tutorial/house_tutorial_building_tile_%s.json"},
    {kScore, "house_tutorial/house_tutorial_room_score_%s.json"},
    {kPenalty, "house_tutorial/house_tutorial_room_penalty_%s.json"}};

HouseTutorialMgr& lessons()
{
    return *HouseTutorialMgr::instance();
}

void begin(const char* category)
{
    // Progress is restored before the category is made ready, so that its steps go on from where
    // the player stopped.
    lessons().loadHouseTutorial(category, true);
    lessons().readyHouseTutorial(category);
}

/// From there on, the first who does not live in the house yet.
int placeOfGuest(const std::vector<int>& lodgers, int from)
{
    // If the first two listed live here and the third does not, a start at 0 gives 2. A negative
    // start is raised to 0, as it would index before the list.
    for (int place = std::max(from, 0); place < std::ssize(lodgers); ++place)
        if (!HouseResidentMgr::instance()->getDisposedFromId(lodgers[place]))
            return place;
    // Everybody from there on lives here already, or the list is shorter: the finger keeps the
    // place it was given, unchanged.
    return from;
}

} // namespace

// --- They begin --------------------------------------------------------------------------------------------

void StageHouse::onGetTutorial()
{
    // Has to be asked before the loop, which loads this very script. A repeated answer loads the
    // scripts again but does not start the lessons a second time.
    const bool isFirstAnswer = !lessons().find(kStage);
    for (const auto& [category, pathFormat] : kLessons)
        lessons().load(category, pathFormat, false);
    if (isFirstAnswer && !isLoading()) // it came late
        startTutorial();
}

void StageHouse::startTutorial()
{
    // In a neighbour's house the scripts may be loaded, but no progress is restored and nothing
    // begins.
    if (!isOwnHouse())
        return;
    // These are restored but left inactive, because each belongs to a screen that starts it on
    // opening.
    for (const char* category :
         {"HOUSE_RESIDENT_EDIT", "HOUSE_RESIDENT_EDIT_POPUP", "HOUSE_RESIDENT_COLLECTION", "SHOP_HOUSE"})
        lessons().loadHouseTutorial(category, false);
    begin(kStage);
    // The lesson about the score waits until that of the stage is over, so the two never begin
    // together here. A player who finishes the stage's lesson later comes to it with a later call.
    if (!lessons().isHouseTutorialEnd(kStage))
        return;
    if (HouseMgr::instance()->hasRoomScorePenalty()) {
        lessons().loadHouseTutorial(kPenalty, false);
        // The penalty is restored first and queued before the score begins, so that its turn is
        // already arranged when the score's lesson ends.
        lessons().queueHouseTutorial(kScore, kPenalty);
    }
    begin(kScore);
}

void StageHouse::activateTutorial(const std::string& category)
{
    // Only the stage's own category can be woken this way; any other is logged and left alone.
    // Progress is not restored again, so the lesson goes on with what is in memory.
    if (category != kStage)
        return logAssert("House tutorial category without process.");
    lessons().activateHouseTutorial(kStage, true);
    lessons().readyHouseTutorial(kStage);
}

// --- Fingers that point into screens -----------------------------------------------------------------------

void StageHouse::activateIndicator(const std::string& category, int objectId, int index)
{
    // A closed shop is logged, whereas a resident screen that is not shown passes silently: its
    // branch fails and the last one excludes both names. In the collection the index is only where
    // the search starts, since placeOfGuest moves it to somebody who can still be housed.
    auto* shop = shown<HouseShop>();
    if (category == "SHOP_HOUSE" && shop)
        shop->activateIndicator(objectId, index);
    else if (category == "SHOP_HOUSE")
        logAssert("The shop of the house is closed.");
    else if (auto* doors = category == "HOUSE_RESIDENT_EDIT" ? shown<HouseResidentEditUI>() : nullptr)
        doors->activateIndicator(index);
    else if (auto* lodgers =
                 category == "HOUSE_RESIDENT_COLLECTION" ? shown<HouseResidentCollectionUI>() : nullptr)
        lodgers->activateIndicator(placeOfGuest(lodgers->listed(), index));
    else if (category != "HOUSE_RESIDENT_EDIT" && category != "HOUSE_RESIDENT_COLLECTION")
        logAssert("Unknown indicator category.");
}

void StageHouse::deactivateIndicator(const std::string& category)
{
    // A screen that is no longer shown is no error when a finger is withdrawn, not even the shop.
    // Only an unknown category is logged.
    if (category == "SHOP_HOUSE") {
        if (auto* shop = shown<HouseShop>())
            shop->deactivateIndicator();
    } else if (category == "HOUSE_RESIDENT_EDIT") {
        if (auto* doors = shown<HouseResidentEditUI>())
            doors->deactivateIndicator();
    } else if (category == "HOUSE_RESIDENT_COLLECTION") {
        if (auto* lodgers = shown<HouseResidentCollectionUI>())
            lodgers->deactivateIndicator();
    } else {
        logAssert("Unknown indicator category.");
    }
}
