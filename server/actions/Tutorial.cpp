// How far the player has come in each tutorial. The game alone knows what the texts mean.
#include "server/Actions.h"
#include "server/House.h"

namespace server {
namespace {

// Bounds for what save() takes from the game: the lesson's name, the text kept under it, and the
// number of lessons for each player.
constexpr std::size_t kLongestName = 64;
constexpr std::size_t kLongestProgress = 2048;
constexpr Json::ArrayIndex kMostTutorials = 200;

// This lesson's entry also tells getTutorials() whether the player has begun the house lessons
// himself.
constexpr const char* kFirstHouseLesson = "STAGE_HOUSE";
constexpr const char* kHouseLessons[] = {
    kFirstHouseLesson,           "HOUSE_RESIDENT_EDIT", "HOUSE_RESIDENT_COLLECTION",
    "HOUSE_RESIDENT_EDIT_POPUP", "HOUSE_GACHA",         "SHOP_HOUSE",
    "HOUSE_BUILDING_TILE_DECO",  "HOUSE_ROOM_SCORE",    "HOUSE_ROOM_SCORE_PENALTY"};
constexpr const char* kPastTheEnd = "999"; ///< of any of them

// The key is both the field read from the request and the member written, so a lesson's "state"
// and "step" lie side by side and setting one leaves the other.
void save(const Call& call, const char* key)
{
    Json::Value& tutorials = call.player["tutorials"];
    tutorials[call.text("type", kLongestName)][key] = call.text(key, kLongestProgress);
    // Counted after the write, because the write itself adds an unknown type. With 200 kept, a
    // change to one of them passes and a 201st is refused.
    require(tutorials.size() <= kMostTutorials, kNoRoom, "There are not so many tutorials.");
}

Json::Value getTutorials(const Call& call)
{
    // A copy, so the lessons filled in below reach only the answer and not the player's record.
    Json::Value tutorials = call.player["tutorials"];
    // Whoever has a house but no entry for its first lesson is reported as past all nine, even
    // where a later one has a step of its own.
    if (hasHouse(call.player) && !tutorials.isMember(kFirstHouseLesson))
        for (const char* lesson : kHouseLessons)
            tutorials[lesson]["step"] = kPastTheEnd;
    Json::Value list(Json::arrayValue);
    for (auto kept = tutorials.begin(); kept != tutorials.end(); ++kept) {
        Json::Value& entry = list.append(*kept);
        entry["type"] = kept.name();
        entry["result"] = true;
    }
    return record({{"tutorial_list", list}});
}

/// The game tells that its player has come past the greeting.
void notePlayStart(const Call& call)
{
    // Only a missing time is filled in, so further calls keep the first one.
    if (!call.player["play_started_at"])
        call.player["play_started_at"] = call.world.now();
}

const AddActions kActions{
    each("check_play_start", "user_list", notePlayStart), once("user_tutorial_get", getTutorials),
    each("user_tutorial_state_set", "user_tutorial_list", [](const Call& call) { save(call, "state"); }),
    each("user_tutorial_step_set", "user_tutorial_list", [](const Call& call) { save(call, "step"); })};

} // namespace

// The step "0" makes the entry exist, which keeps getTutorials() from reporting the house lessons
// as finished. Progress already there is left alone.
void beginHouseLessons(Player player)
{
    Json::Value& first = player["tutorials"][kFirstHouseLesson];
    if (first.isNull())
        first["step"] = "0";
}

} // namespace server
