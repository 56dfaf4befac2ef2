// The people whom the house lists: who has been there, whom its owner follows, who follows him, and whose
// houses are worth a visit.
#include "server/HouseVisits.h"

#include "server/Actions.h"
#include "server/House.h"
#include "server/Social.h"

#include <algorithm>

namespace server {
namespace {

// Everything here turns on lists of player ids. noteHouseVisitor writes the visits into the
// owner's HouseVisits state, and getVisitors reads them back a page at a time; both go through
// visitsTo, which first drops the entries that no longer count. The other three actions gather ids
// and hand them to listOf, which answers with the people and, in a second record, the scores of
// their rooms.
constexpr std::size_t kMostRecommended = 15;
constexpr int kPage = 50;
constexpr int kMostVisitors = 1000;

struct Visit
{
    Id user = 0;
    Time at = 0;

    void fields(auto&& field)
    {
        field("user_id", user);
        field("visit_time", at);
    }
};

struct HouseVisits
{
    static constexpr const char* kTopic = "house_visits";

    std::vector<Visit> visits; ///< the latest first, and each visitor once

    void fields(auto&& field) { field("visits", visits); }
};

/// Without those who have left the game, and whom the owner has blocked since.
std::vector<Visit>& visitsTo(Player owner)
{
    // This is the stored list itself, so even reading it removes entries for good. getVisitors
    // relies on that: each id left belongs to a player whom the world still has.
    std::vector<Visit>& visits = owner.state<HouseVisits>().visits;
    std::erase_if(visits, [owner](const Visit& visit) {
        return !owner.world().hasPlayer(visit.user) || blocks(owner, visit.user);
    });
    return visits;
}

Json::Value entryOf(Player player)
{
    const Json::Value info = infoOf(player);
    Json::Value entry = record({{"level", player.level()}, {"valid", hasHouse(player)}});
    for (const char* key : {"user_id", "mid", "nickname", "img_url"})
        entry[key] = info[key];
    return entry;
}

Json::Value roomOf(Player player)
{
    // Without a house the score is 0, and neither roomScore nor roomBonus is asked.
    const int score = hasHouse(player) ? roomScore(player) + roomBonus(player) : 0;
    return record({{"user_id", player.id()}, {"house_room_point", score}, {"snapshot", ""}});
}

/// The list, and behind it what is known of the rooms.
Json::Value listOf(World& world, const char* key, const char* rooms, const std::vector<Id>& ids)
{
    // Both arrays are filled in the order of the ids, so the entry and the score of one player
    // have the same index.
    Json::Value entries(Json::arrayValue), scores(Json::arrayValue);
    for (const Id id : ids) {
        entries.append(entryOf(world.player(id)));
        Json::Value score = roomOf(world.player(id));
        score["result"] = true;
        scores.append(std::move(score));
    }
    return followedBy(record({{key, entries}}), rooms, record({{"result_list", scores}}));
}

Json::Value getFollowing(const Call& call)
{
    std::vector<Id> ids = whomFollows(call.player);
    if (call.world.hasPlayer(kUncle))
        ids.insert(ids.begin(), kUncle);
    return listOf(call.world, "house_following_list", "house_following_profile_get", ids);
}

Json::Value getFollowers(const Call& call)
{
    return listOf(call.world, "house_follower_list", "house_follower_profile_get", followersOf(call.player));
}

/// Strangers, each time others.
Json::Value recommend(const Call& call)
{
    const std::vector<Id> known = whomFollows(call.player);
    std::vector<Id> ids = call.world.players();
    // The cheap tests come first; a house and the offer are looked up just for ids that pass them.
    std::erase_if(ids, [&](Id id) {
        return id == kUncle || std::ranges::count(known, id) != 0 || !hasHouse(call.world.player(id)) ||
               !isOfferedTo(call.player, call.world.player(id));
    });
    // A shuffle that stops once the first places are drawn. Place i is swapped with one from i to
    // the end, so nobody comes up twice. Of 40 ids, the first draw is among 40 and the fifteenth,
    // with i = 14, among 26. An empty list draws nothing.
    Lots& lots = call.world.lots("houses");
    for (std::size_t i = 0; i < std::min(ids.size(), kMostRecommended); ++i)
        std::swap(ids[i], ids[i + lots.below(ids.size() - i)]);
    // The smaller of both sizes, since a plain resize to 15 would fill a short list up with zeros.
    ids.resize(std::min(ids.size(), kMostRecommended));
    return listOf(call.world, "house_recommend_list", "house_recommend_profile_get", ids);
}

/// Page by page. The first place has the number 1.
Json::Value getVisitors(const Call& call)
{
    const std::vector<Visit>& visits = visitsTo(call.player);
    // From place to index: 51 becomes 50, the start of the second page, while 0 or less counts as
    // 1. A start behind the end gives an empty page.
    const auto from = static_cast<std::size_t>(std::max(json::number(call.data, "from"), 1) - 1);
    Json::Value entries(Json::arrayValue);
    for (std::size_t i = from; i < visits.size() && entries.size() < kPage; ++i) {
        const Player visitor = call.world.player(visits[i].user);
        Json::Value entry = entryOf(visitor);
        const Json::Value room = roomOf(visitor);
        for (const char* key : {"house_room_point", "snapshot"})
            entry[key] = room[key];
        entry["visit_time"] = visits[i].at;
        entries.append(std::move(entry));
    }
    // Days are compared by number, not by hours passed: at 3.1 days, a visit at 2.9 days is not
    // recent. The count covers all visits, not just this page.
    const Time today = call.world.now() / kDay;
    return record(
        {{"house_visitor_list", entries},
         {"all_count", static_cast<int>(visits.size())},
         {"recent_visitor_count", static_cast<int>(std::ranges::count_if(visits, [today](const Visit& visit) {
              return visit.at / kDay == today;
          }))}});
}

const AddActions kActions{each("house_visitor_get", "user_info", getVisitors),
                          once("house_following_get", getFollowing), once("house_follower_get", getFollowers),
                          once("house_recommend_user_get", recommend)};

} // namespace

void noteHouseVisitor(Player owner, Player visitor)
{
    if (owner.id() == visitor.id() || owner.id() == kUncle || !hasHouse(owner) || blocks(owner, visitor.id()))
        return;
    // The visitor's earlier entry goes before the new one is put in front, so a second visit moves
    // him up instead of listing him twice. With 1000 others in the list he makes 1001, and the
    // oldest visit is cut off.
    std::vector<Visit>& visits = visitsTo(owner);
    std::erase_if(visits, [&](const Visit& visit) { return visit.user == visitor.id(); });
    visits.insert(visits.begin(), {visitor.id(), owner.world().now()});
    visits.resize(std::min<std::size_t>(visits.size(), kMostVisitors));
}

} // namespace server
