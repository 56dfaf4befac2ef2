// The puzzle. Its points are money that visitors, trains and residents bring while such events run; at
// certain totals they earn rewards, nine pieces of a picture among them.
#include "server/Actions.h"
#include "server/Events.h"
#include "server/Mail.h"

#include <algorithm>
#include <cstdlib>

namespace server {
namespace {

constexpr int kPieces = 9;
constexpr int kFirstPiece = 201; ///< an "EVENT_CURRENCY"
const std::string kPuzzle = "USER_CURRENCY_PUZZLE";

std::string keyOfPiece(int number)
{
    return "EVENT_PUZZLE_" + std::to_string(number);
}

void pay(Player player, Json::Value& state, const Json::Value& rewards)
{
    for (const Json::Value& entry : rewards) {
        const Goods reward = Goods::read(entry);
        const int piece = reward.id - kFirstPiece + 1;
        if (reward.type != "EVENT_CURRENCY")
            sendMail(player, MailText::EventReward, reward);
        else if (piece >= 1 && piece <= kPieces)
            state["puzzle"][keyOfPiece(piece)]["is_get"] = true;
    }
}

bool hasAllPieces(const Json::Value& state, const char* flag)
{
    for (int number = 1; number <= kPieces; ++number)
        if (!json::flag(json::member(json::member(state, "puzzle"), keyOfPiece(number)), flag))
            return false;
    return true;
}

void payFor(Player player, const Event& event)
{
    Json::Value& state = eventState(player, event);
    const std::int64_t settled = json::integer(state, "reward_count");
    const std::int64_t total = player.wallet().count(Currency::EventOne);
    if (total <= settled)
        return;
    state["reward_count"] = total;
    for (const Json::Value& detail : event.details()) {
        const Json::Value& steps = json::member(json::member(detail, "reward"), "count_reward");
        for (const std::string& goal : steps.getMemberNames())
            if (const long long count = std::atoll(goal.c_str()); settled < count && count <= total)
                pay(player, state, steps[goal]);
    }
    // Whether or not he ever looks at the picture.
    if (!hasAllPieces(state, "is_get") || json::flag(state, "is_picture_paid"))
        return;
    state["is_picture_paid"] = true;
    for (const Json::Value& detail : event.details())
        pay(player, state, json::member(json::member(detail, "reward"), "all_complete_reward"));
}

/// The window shows him the pieces that he has won.
void open(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == kPuzzle && call.world.hasCome(event.start), kNotNow, "There is no such puzzle.");
    Json::Value& state = eventState(call.player, event);
    for (int number = 1; number <= kPieces; ++number)
        if (json::flag(json::member(json::member(state, "puzzle"), keyOfPiece(number)), "is_get"))
            state["puzzle"][keyOfPiece(number)]["is_show"] = true;
    state["puzzle_all_complete"] = hasAllPieces(state, "is_show");
}

/// The latest that had begun by then.
void settle(Player player, Time then)
{
    std::vector<Event> puzzles = Calendar(player.world()).listed(kPuzzle);
    std::erase_if(puzzles, [=](const Event& event) { return then < event.start; });
    if (!puzzles.empty())
        payFor(player, *std::ranges::max_element(puzzles, {}, &Event::start));
}

const AddActions kActions{once("event_puzzle_open", open)};

} // namespace

/// The points belong to the latest puzzle, also when it is over: a claim may be on its way.
void settlePuzzle(Player player)
{
    settle(player, player.world().now());
}

void forgetEventMoney(Player player, Time lastSeen)
{
    const std::vector<Event> listed = Calendar(player.world()).listed();
    const bool isStillEarned = std::ranges::any_of(listed, [&](const Event& event) {
        return event.type.starts_with("USER_CURRENCY_") && event.start <= lastSeen &&
               player.world().now() < event.end;
    });
    if (isStillEarned || player.wallet().count(Currency::EventOne) == 0)
        return;
    settle(player, lastSeen);
    player.wallet().set(Currency::EventOne, 0);
}

} // namespace server
