// The bingo card. EventMissions.cpp counts its missions; here its rewards are claimed, and sent by mail. A
// line is complete when all of its missions are claimed, and the card when all of its lines are.
#include "server/Actions.h"
#include "server/Events.h"
#include "server/Mail.h"

#include <algorithm>

namespace server {
namespace {

/// Null for one that the card lacks.
const Json::Value& entryOf(const Event& card, const char* part, const char* list, const char* key,
                           const std::string& id)
{
    // Ids are compared as text, so the number 7 and the string "7" are the same id. The first
    // match in the order of the details wins.
    for (const Json::Value& detail : card.details())
        for (const Json::Value& entry : json::list(json::member(detail, part), list))
            if (entry[key].asString() == id)
                return entry;
    return Json::Value::nullSingleton();
}

bool isClaimed(const Json::Value& rewards, const std::string& id)
{
    return json::flag(json::member(rewards, id), "is_reward");
}

void pay(const Call& call, Json::Value& flags, const Json::Value& product)
{
    // Checked before anything is marked, so a second claim sends no second mail.
    require(!json::flag(flags, "is_reward"), kNotNow, "This reward has been claimed.");
    // A mission has this mark already, for claimMission demands it. Whether a line or the card is
    // complete is worked out from claims, so for them it is first written here.
    flags["is_complete"] = true;
    flags["is_reward"] = true;
    sendMail(call.player, MailText::EventReward, Goods::read(product));
}

/// Missions without a reward count for nothing.
bool isLineDone(const Event& card, const Json::Value& line, const Json::Value& state)
{
    // Done means claimed, not merely completed: of missions 1, 2 and 3, where 3 has no reward, 1
    // and 2 must both carry is_reward. A line that names no missions passes.
    return std::ranges::all_of(json::list(line, "mission_id_list"), [&](const Json::Value& id) {
        return entryOf(card, "reward", "reward_list", "id", id.asString()).isNull() ||
               isClaimed(state["bingo"], id.asString());
    });
}

/// Every line is claimed.
bool isCardDone(const Event& card, const Json::Value& state)
{
    int lines = 0;
    for (const Json::Value& detail : card.details())
        for (const Json::Value& line : json::list(json::member(detail, "reward"), "reward_line_list")) {
            if (!isClaimed(json::member(state, "bingo_line"), line["id"].asString()))
                return false;
            ++lines;
        }
    // A card without lines gets through the loops without a refusal; the count keeps it from
    // passing as done.
    return lines > 0;
}

const Json::Value& cardReward(const Event& card)
{
    // Only the last detail is asked for the card's product, whereas missions and lines are looked
    // for in all of them.
    const Json::Value& details = card.details();
    return json::member(json::member(json::element(details, details.size() - 1), "reward"),
                        "total_complete_product");
}

void claimMission(const Call& call, const Event& card)
{
    const std::string id = std::to_string(json::integer(call.data));
    const Json::Value& reward = entryOf(card, "reward", "reward_list", "id", id);
    require(!reward.isNull(), kUnknown, "The card has no such mission.");
    Json::Value& state = eventState(call.player, card);
    // Read through json::member, because operator[] on a changeable value adds a missing key. It
    // is used below only when the mission is known to be there.
    require(json::flag(json::member(json::member(state, "bingo"), id), "is_complete"), kNotNow,
            "The mission is not done.");
    pay(call, state["bingo"][id], json::member(reward, "product"));
}

void claimLine(const Call& call, const Event& card)
{
    const std::string id = json::text(call.data);
    const Json::Value& reward = entryOf(card, "reward", "reward_line_list", "id", id);
    // A line stands in two lists under the same id: one holds its product, the other the missions
    // it needs. Both must be found.
    const Json::Value& line = entryOf(card, "condition", "condition_line_list", "line_id", id);
    require(!reward.isNull() && !line.isNull(), kUnknown, "The card has no such line.");
    Json::Value& state = eventState(call.player, card);
    require(isLineDone(card, line, state), kNotNow, "The line is not complete.");
    pay(call, state["bingo_line"][id], json::member(reward, "product"));
}

void claimCard(const Call& call, const Event& card)
{
    Json::Value& state = eventState(call.player, card);
    require(isCardDone(card, state), kNotNow, "The card is not complete.");
    pay(call, state["bingo_total_reward"], cardReward(card));
}

/// A claim does not say which card it is for. While one has just ended, it may be for that.
template <void (*claim)(const Call&, const Event&)>
void claimInAny(const Call& call)
{
    const std::vector<Event> cards = recentEvents(call.world, "BINGO_MISSION");
    require(!cards.empty(), kNotNow, "There is no bingo card now.");
    // The cards are tried in turn, and the first that accepts the claim ends the loop, so one
    // claim is paid once at most. This works because a claim makes its checks before it marks or
    // mails anything: a card that refuses is left unpaid for the next try.
    for (const Event& card : cards)
        try {
            return claim(call, card);
        } catch (const Refusal&) {
            // Only the last card's refusal reaches the player. The comparison is of addresses, so
            // the loop must go by reference: with copies it would never hold, and a refused claim
            // would look like a success.
            if (&card == &cards.back())
                throw;
        }
}

const AddActions kActions{each("bingo_mission_reward", "mission_list", claimInAny<claimMission>),
                          each("bingo_line_reward", "line_list", claimInAny<claimLine>),
                          once("bingo_total_reward", claimInAny<claimCard>)};

} // namespace

void settleBingo(Player player, const Event& card)
{
    Json::Value& state = eventState(player, card);
    const auto settle = [&](Json::Value& flags, const Json::Value& product) {
        // The mark makes this repeatable: what was claimed, or settled by an earlier run, is not
        // sent again.
        if (!json::flag(flags, "is_reward"))
            sendUnfetched(player, card, Goods::read(product));
        flags["is_reward"] = true;
    };
    const auto rewards = [&card](const char* list) {
        std::vector<Json::Value> all;
        for (const Json::Value& detail : card.details())
            for (const Json::Value& reward : json::list(json::member(detail, "reward"), list))
                all.push_back(reward);
        return all;
    };
    // The order matters. Settling a mission marks it as claimed, which is what isLineDone looks
    // for; settling a line does the same for isCardDone. Were the lines taken first, a line whose
    // last mission was done but not fetched would be lost, and the card with it.
    for (const Json::Value& reward : rewards("reward_list"))
        if (Json::Value& mission = state["bingo"][reward["id"].asString()];
            json::flag(mission, "is_complete"))
            settle(mission, reward["product"]);
    for (const Json::Value& reward : rewards("reward_line_list")) {
        const std::string id = reward["id"].asString();
        const Json::Value& line = entryOf(card, "condition", "condition_line_list", "line_id", id);
        if (!line.isNull() && isLineDone(card, line, state))
            settle(state["bingo_line"][id], reward["product"]);
    }
    if (isCardDone(card, state))
        settle(state["bingo_total_reward"], cardReward(card));
}

} // namespace server
