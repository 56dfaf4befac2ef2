// The puzzle. Its points are the event money that customers, trains and residents bring while such events
// run; at certain totals they earn rewards, nine pieces of a picture among them.
#include "server/Actions.h"
#include "server/Events.h"
#include "server/Mail.h"

#include <cstdlib>

namespace server {
namespace {

constexpr int kPieces = 9;
constexpr int kFirstPiece = 201; ///< an "EVENT_CURRENCY"
const std::string kPuzzle = "USER_CURRENCY_PUZZLE";
/// The game takes it for the points that are paid for, and these are all: no step waits for its claim.
constexpr const char* kPoints = "reward_count";

std::string keyOfPiece(int number)
{
    return "EVENT_PUZZLE_" + std::to_string(number);
}

bool hasAllPieces(const Json::Value& state, const char* flag)
{
    for (int number = 1; number <= kPieces; ++number)
        if (!json::flag(json::member(json::member(state, "puzzle"), keyOfPiece(number)), flag))
            return false;
    return true;
}

void pay(Player player, const Event& puzzle, const Json::Value& rewards)
{
    for (const Json::Value& entry : rewards)
        if (const Goods reward = Goods::read(entry); isOfPuzzle(reward))
            addToPuzzle(player, puzzle, reward);
        else
            sendMail(player, MailText::EventReward, reward);
}

/// The last piece pays for the picture, whether or not he ever looks at it.
void addPiece(Player player, const Event& puzzle, int number)
{
    Json::Value& state = eventState(player, puzzle);
    state["puzzle"][keyOfPiece(number)]["is_get"] = true;
    if (!hasAllPieces(state, "is_get") || json::flag(state, "is_picture_paid"))
        return;
    state["is_picture_paid"] = true;
    for (const Json::Value& detail : puzzle.details())
        pay(player, puzzle, json::member(json::member(detail, "reward"), "all_complete_reward"));
}

void addPoints(Player player, const Event& puzzle, std::int64_t points)
{
    Json::Value& total = eventState(player, puzzle)[kPoints];
    const std::int64_t before = json::integer(total);
    const std::int64_t after = before + points;
    total = after;
    for (const Json::Value& detail : puzzle.details()) {
        const Json::Value& steps = json::member(json::member(detail, "reward"), "count_reward");
        for (const std::string& goal : steps.getMemberNames())
            if (const long long count = std::atoll(goal.c_str()); before < count && count <= after)
                pay(player, puzzle, steps[goal]);
    }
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

const AddActions kActions{once("event_puzzle_open", open)};

} // namespace

bool isOfPuzzle(const Goods& goods)
{
    return goods == Goods::of(Currency::EventOne, goods.amount) ||
           (goods.type == "EVENT_CURRENCY" && goods.id >= kFirstPiece && goods.id < kFirstPiece + kPieces);
}

void addToPuzzle(Player player, const Event& puzzle, const Goods& won)
{
    if (won.type == "CURRENCY")
        addPoints(player, puzzle, won.amount);
    else
        addPiece(player, puzzle, won.id - kFirstPiece + 1);
}

void addToPuzzle(Player player, const Goods& won)
{
    if (const auto puzzle = latestEvent(player.world(), kPuzzle))
        addToPuzzle(player, *puzzle, won);
}

std::int64_t puzzlePoints(Player player)
{
    // Older worlds have them with his other money, and here only those that were paid for.
    Json::Value all;
    player["currency"].removeMember("event_one", &all);
    const auto puzzle = latestEvent(player.world(), kPuzzle);
    if (!puzzle)
        return 0;
    const std::int64_t points = json::integer(eventState(player, *puzzle), kPoints);
    if (points == 0 || json::integer(all) <= points)
        return points;
    addPoints(player, *puzzle, json::integer(all) - points);
    return json::integer(all);
}

} // namespace server
