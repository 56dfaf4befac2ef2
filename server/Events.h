// How far a player has come in the events, and what they add to his rewards. Calendar.h tells which there
// are.
#pragma once

#include "server/Calendar.h"
#include "server/Player.h"

#include <optional>

namespace server {

/// Those of the type that run, and others that have just ended: what the game did in them may be on its way.
std::vector<Event> recentEvents(World& world, std::string_view type);
/// The one for which a deed counts that comes now. The game knows no other than the first that runs.
std::optional<Event> countingEvent(World& world, std::string_view type);
/// The last that has begun, now or by then. It may be over, while the next has not taken its place.
std::optional<Event> latestEvent(World& world, std::string_view type, std::optional<Time> by = {});

/// With whatever he asks for, so that only one who has really been away gets a fresh comeback board.
void notePresence(Player player);

/// What the game gets as "event_value" of that event; a feature's actions keep it up. Empty at first.
Json::Value& eventState(Player player, const Event& event);

// --- What waits for him when an event is over --------------------------------------------------------------

/// He may have earned something in the event that has to be looked for at its end.
void settleLater(Player player, const Event& event);
/// The first second after it, or after the days that he has in it for himself.
Time endFor(Player player, const Event& event);
/// Sends by mail what he has earned in events that are over for him, and has not fetched: once for each.
void settleEvents(Player player);
/// One such reward. What belongs to a puzzle counts in the one that ran beside the event; other money of
/// events ends with them.
void sendUnfetched(Player player, const Event& event, const Goods& reward);

void settleBingo(Player player, const Event& card);
void settleTrainGift(Player player, const Event& event);
void settleWelcomeMissions(Player player, const Event& event);

// --- What happens in them ----------------------------------------------------------------------------------

/// The counters that outlast an event, as the game reads them. They stand in "event_share_data", by id.
Json::Value eventShareData(Player player);

/// One more order, train or invited friend for the running events of that type: "ORDER_COUNT",
/// "ORDER_MASS_COUNT", "FRIEND_INVITE". The game then claims what it has earned.
void countForEvents(Player player, const char* type);

/// Event money, or a piece of its picture. Each lies in the state of its puzzle, and what it earns is sent at
/// once.
bool isOfPuzzle(const Goods& goods);
void addToPuzzle(Player player, const Event& puzzle, const Goods& won);
/// To the latest puzzle, also when it is over: what the game has done in it may be on its way.
void addToPuzzle(Player player, const Goods& won);
/// The event money of the latest puzzle.
std::int64_t puzzlePoints(Player player);
bool hasMissionReward(Player player, const Event& event, int missionId);
/// Counts the next claim of an event's mission, and gives its reward.
Goods claimEventMission(Player player, const Event& event, int missionId);
/// Gives him the missions of those who are new, or of those who have come back.
void welcomePlayer(Player player, bool hasBeenAway);
/// The game tells of loaves only then.
bool hasCampaign(Player player);

/// What comes on top of these coins or this experience now, in an order ("ORDER", "ORDER_NPC", "ORDER_MASS")
/// that asks for the item.
std::int64_t productBonus(World& world, std::string_view orderKind, int item, std::int64_t amount);

} // namespace server
