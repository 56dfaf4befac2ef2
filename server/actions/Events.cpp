// The player's state in the events, and his claims. Their rewards come by mail: the game credits none of
// them.
#include "server/Events.h"

#include "server/Actions.h"
#include "server/Billing.h"
#include "server/Deeds.h"
#include "server/EventBuilding.h"
#include "server/Lodgers.h"
#include "server/Mail.h"
#include "server/MysteryObjects.h"
#include "server/Raid.h"
#include "server/Rankings.h"
#include "server/Residents.h"
#include "server/Session.h"

#include <cmath>
#include <ctime>
#include <set>

namespace server {
namespace {

// After this many days a login board begins again at day 1, while the comeback board closes.
constexpr int kDaysOfABoard = 7;
constexpr std::size_t kLongestTutorialState = 16;
const std::string kLogin = "LOGIN";
const std::string kComeback = "COMEBACK_LOGIN_BONUS";
const std::string kPuzzle = "USER_CURRENCY_PUZZLE";
const std::string kStampCard = "USER_CURRENCY_LOGIN";
constexpr const char* kStamps = "currency_login";
constexpr int kReviewLevel = 11;
// Counted in calendar days between two visits; from this many on, notePresence has the player
// welcomed as one who returns.
constexpr int kDaysOfLongAbsence = 14;

// One record for each event that the player has any state in, found by the event's id. The game is
// sent the state alone; paidSteps is kept beside it so that paySteps does not pay a step twice.
struct Progress
{
    static constexpr const char* kTopic = "event";

    Json::Value state{Json::objectValue};
    // Because these are positions, the order of an event's details must not change while it is
    // being paid: a step that moves would be taken for another.
    std::vector<int> paidSteps; ///< places among the event's details

    void fields(auto&& field)
    {
        field("event_value", state);
        field("paid_steps", paidSteps);
    }
};

/// Events in which something may wait for him at their end.
struct OpenRewards
{
    static constexpr const char* kTopic = "open_places"; // older worlds have it for the rankings

    // Ids wait here from settleLater until settleEvents finds the event over or unknown. Each id
    // stands here once.
    std::vector<std::int64_t> events;

    void fields(auto&& field) { field("events", events); }
};

// Steps, cards and gifts keep their terms, such as "level", "count", "day" or "limit_day", in this
// one object of a detail.
int condition(const Json::Value& detail, const char* key)
{
    return json::number(json::member(detail, "condition"), key);
}

/// Sends the detail's reward, or one that is drawn from its "random_reward_list", and lists it as the game
/// reads it. A detail that names none gives nothing: to refuse it would hold up all that comes after it.
void pay(Player player, MailText text, const Json::Value& detail, Json::Value& paid)
{
    const bool isRandom = json::flag(detail, "is_random_reward");
    const Json::Value& pool = json::list(detail, "random_reward_list");
    // The lot is drawn only for a random reward, from the pool that the detail itself brings.
    const Goods reward =
        Goods::read(isRandom ? player.world().lots("events").anyRow(pool) : json::member(detail, "reward"));
    if (reward.type.empty() || reward.amount < 1)
        return;
    sendMail(player, text, reward);
    // The entry is written after the mail is sent, so the list names just what was really given.
    // claimDay relies on this when it asks whether the list is still empty.
    Json::Value& told = paid.append(toJson(reward));
    told["is_bonus"] = false;
    told["is_random"] = isRandom;
}

// --- The login boards --------------------------------------------------------------------------------------

/// A day begins at midnight where the server stands: the board counts down to that of the phone.
std::int64_t today(World& world)
{
    const std::time_t now = world.now();
    std::tm local{};
    localtime_r(&now, &local);
    // The offset is added before the division, so the number changes at local midnight. At 23:30
    // UTC with an offset of one hour it is 00:30 local time, and the result is already one higher
    // than in UTC.
    return (now + local.tm_gmtoff) / kDay;
}

/// A board goes on from one event of its type to the next.
struct Board
{
    int daysTaken = 0;
    // The number of the day as today() gives it. The -1 lies before any present day, so a new
    // board counts as not taken.
    std::int64_t lastTakenOn = -1;

    void fields(auto&& field)
    {
        field("days_taken", daysTaken);
        field("last_taken_on", lastTakenOn);
    }
};

struct Logins
{
    static constexpr const char* kTopic = "logins";

    Board login;
    // With all days taken, boardState does not count him as a target. notePresence sets this to 0
    // when he has been away long enough, and that opens the board.
    Board comeback{.daysTaken = kDaysOfABoard}; ///< full while he has not been away
    // 0 until the first visit, which notePresence must not mistake for a long absence.
    std::int64_t lastSeenOn = 0;

    void fields(auto&& field)
    {
        field("login", login);
        field("comeback", comeback);
        field("last_seen_on", lastSeenOn);
    }
};

// Works out the board from Logins on each call instead of storing it, so it turns over at midnight
// without any step of its own.
Json::Value boardState(Player player, const std::string& type)
{
    const Logins& logins = player.state<Logins>();
    const Board& board = type == kLogin ? logins.login : logins.comeback;
    const bool isTaken = board.lastTakenOn >= today(player.world());
    // Once taken, the day shown is the one just claimed; before that it is the next one. With 3
    // days taken it shows 4, and with 7 taken it shows 7 % 7 + 1 = 1.
    Json::Value state = record({{"day", isTaken ? board.daysTaken : board.daysTaken % kDaysOfABoard + 1},
                                {"get_already_today", isTaken}});
    if (type == kComeback)
        state["get_target_user"] = isTaken || board.daysTaken < kDaysOfABoard;
    return state;
}

const Json::Value& stampRewards(const Event& card)
{
    return json::list(json::member(json::element(card.details(), 0), "reward"), "event_reward_list");
}

/// On the card of the event: a day earns one stamp, however many boards it brings.
void stampLogin(Player player)
{
    for (const Event& event : Calendar(player.world()).running(kStampCard)) {
        const Json::Value& terms = json::element(event.details(), 0);
        Json::Value& state = eventState(player, event);
        // The date is kept in the state of each card, so a second board claimed on the same day
        // finds it and adds nothing.
        if (player.level() < condition(terms, "level") ||
            json::integer(state["stamped_on"]) == today(player.world()))
            continue;
        // The set puts the ids in rising order and drops repeats, so the stamps fill from the
        // lowest id whatever the order of the list.
        std::set<int> ids;
        for (const Json::Value& stamp : stampRewards(event))
            ids.insert(json::number(stamp, "id"));
        for (const int id : ids)
            if (Json::Value& stamp = state[kStamps][std::to_string(id)]; !json::flag(stamp, "is_reward")) {
                // A stamp has two flags: "is_reward" says that it is earned, "is_get" that its
                // reward has been handed over. Only one with the first and without the second may
                // still be paid.
                stamp["is_reward"] = true;
                // Set only when a stamp was really given. On a full card the loop finds none and
                // the date stays as it was.
                state["stamped_on"] = today(player.world());
                break;
            }
    }
}

Goods stampReward(const Json::Value& stamp)
{
    return {json::text(stamp, "product_type"), json::number(stamp, "product_id"),
            json::integer(stamp, "product_value")};
}

// Run by settleEvents when the time for claims is over. It marks each stamp as fetched, so neither
// a claim nor a second run can pay it again.
void settleStamps(Player player, const Event& card)
{
    Json::Value& stamps = eventState(player, card)[kStamps];
    for (const Json::Value& reward : stampRewards(card)) {
        Json::Value& stamp = stamps[std::to_string(json::number(reward, "id"))];
        if (!json::flag(stamp, "is_reward") || json::flag(stamp, "is_get"))
            continue;
        stamp["is_get"] = true;
        sendUnfetched(player, card, stampReward(reward));
    }
}

/// The card may have been open when its event ended.
void claimStamps(const Call& call)
{
    // Pays the stamps that the game names, if they are earned and not fetched. The same id twice
    // in one list is refused at the second, as the first has set "is_get" by then.
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == kStampCard && call.world.now() < event.end + kTimeInTransit, kNotNow,
            "There is no such card now.");
    Json::Value& stamps = eventState(call.player, event)[kStamps];
    const Json::Value& rewards = stampRewards(event);
    for (const Json::Value& id : json::list(call.data, "reward_list")) {
        const auto reward = std::ranges::find_if(rewards, [&id](const Json::Value& stamp) {
            return json::number(stamp, "id") == json::number(id);
        });
        require(reward != rewards.end(), kUnknown, "The card has no such day.");
        Json::Value& stamp = stamps[std::to_string(json::number(id))];
        require(json::flag(stamp, "is_reward") && !json::flag(stamp, "is_get"), kNotNow,
                "No reward waits there.");
        stamp["is_get"] = true;
        const Goods goods = stampReward(*reward);
        // A house object goes to the mailbox; other goods are credited at once, unlike the rewards
        // that go through pay.
        if (goods.type == "HOUSE_OBJECT")
            sendMail(call.player, MailText::EventReward, goods);
        else
            call.player.credit({goods});
    }
}

// Takes today's reward of a login or comeback board. The state is read before the board is
// changed, since the day to pay follows from the days taken so far.
Json::Value claimDay(Player player, const std::string& type)
{
    const auto running = Calendar(player.world()).running(type);
    require(!running.empty(), kNotNow, "No such board is there now.");
    const Json::Value state = boardState(player, type);
    require(type == kLogin || json::flag(state, "get_target_user"), kForbidden, "He has not been away.");
    require(!json::flag(state, "get_already_today"), kNotNow, "Today's reward has been taken.");

    const int day = json::number(state, "day");
    // Sets both fields of the board: days taken becomes the day now claimed, so after day 7 a
    // login board goes back to 1, and the date bars another claim today.
    Logins& logins = player.state<Logins>();
    (type == kLogin ? logins.login : logins.comeback) = {day, today(player.world())};
    Json::Value paid(Json::arrayValue);
    // The first detail of this day that gives something ends the search. One without a reward
    // leaves the list empty, and a later one for the same day may still pay.
    for (const Json::Value& detail : running.front().details())
        if (paid.empty() && condition(detail, "day") == day)
            pay(player, type == kLogin ? MailText::LoginBonus : MailText::ComebackBonus, detail, paid);
    if (!paid.empty())
        countDeed(player, {"LOGIN_COUNT"});
    // Reached for either board, and also when the day itself paid nothing.
    stampLogin(player);
    return paid;
}

// --- Steps -------------------------------------------------------------------------------------------------

void paySteps(Player player, const Event& event, Json::Value& paid)
{
    // Looks without creating: a player with no record in this event has reached no step, and the
    // loop does not run.
    Progress* progress = player.records<Progress>().find(event.id);
    for (int step = 0; progress && step < static_cast<int>(event.details().size()); ++step) {
        const Json::Value& detail = event.details()[step];
        const int goal = condition(detail, "count");
        // A step is passed over if it has no goal, is not reached, asks for a higher level or was
        // paid before. The level is checked at payment, so a step reached too early is paid by a
        // later call once the level fits.
        if (goal < 1 || goal > json::number(progress->state, "count") ||
            condition(detail, "level") > player.level() || std::ranges::count(progress->paidSteps, step) > 0)
            continue;
        pay(player, MailText::EventReward, detail, paid);
        progress->paidSteps.push_back(step);
        // Holds the highest goal paid so far. With a count of 12 and goals of 5, 10 and 20, the
        // first two are paid and this becomes 10.
        progress->state["reward_count"] = std::max(goal, json::number(progress->state, "reward_count"));
    }
}

/// Also in events that are over: a claim whose reply was lost comes again at the next start. For the same
/// reason it is no fault when nothing is due.
Json::Value claimSteps(Player player, const std::string& type)
{
    // Lists what this call has paid and nothing from earlier ones, so a repeated claim gets an
    // empty list.
    Json::Value paid(Json::arrayValue);
    for (const Event& event : Calendar(player.world()).listed(type))
        paySteps(player, event, paid);
    return paid;
}

void settleSteps(Player player, const Event& event)
{
    // Nobody reads this list, as no request is being answered; paySteps needs a place to write it.
    Json::Value paid;
    paySteps(player, event, paid);
}

/// It asks for nothing, and is given so many times.
Json::Value claimGift(Player player, const std::string& type)
{
    const auto running = Calendar(player.world()).running(type);
    require(!running.empty(), kNotNow, "No such gift is there now.");
    // The last detail holds both the reward and the number of times it may be taken.
    const Json::Value& detail =
        json::element(running.front().details(), running.front().details().size() - 1);
    Json::Value& count = eventState(player, running.front())["count"];
    // With a "count" of 1 in the terms, the first claim passes and raises the player's count to 1,
    // and the second is refused.
    require(json::number(count) < condition(detail, "count"), kNotNow, "He has had it.");
    count = json::number(count) + 1;
    Json::Value paid(Json::arrayValue);
    pay(player, MailText::EventReward, detail, paid);
    return paid;
}

/// The game has credited it already, unless it comes by mail.
Json::Value claimReview(Player player, const std::string& type)
{
    const auto events = recentEvents(player.world(), type);
    require(!events.empty() && player.level() >= kReviewLevel, kNotNow, "Nobody asks him for a review.");
    // The last of the recent events carries the flag that makes this a single payment for that
    // event.
    Json::Value& state = eventState(player, events.back());
    require(!json::flag(state, "get_already"), kNotNow, "He has had it.");
    state["get_already"] = true;
    for (const Json::Value& detail : events.back().details()) {
        const Goods reward = Goods::read(json::member(detail, "reward"));
        // The flag stands in the master data for the whole type, so all details go the same way:
        // by mail, or straight to the player's goods. A reward of type "ETC" is not credited.
        if (json::flag(json::member(player.world().data().section("event/" + type), "event"),
                       "is_mail_reward"))
            sendMail(player, MailText::EventReward, reward);
        else if (reward.type != "ETC")
            player.credit({reward});
    }
    // The empty list tells the game of no reward to show, though the server has booked it.
    return Json::arrayValue;
}

/// All of it has been sent when he earned it: the game looks into its mailbox.
Json::Value claimPuzzle(Player, const std::string&)
{
    return Json::arrayValue;
}

/// The stickers come from the portal: the game opens its page.
Json::Value claimStickers(Player player, const std::string& type)
{
    constexpr const char* kNotDue = "WPQ_MISSION_STICKER_ERROR"; // the game starts anew and sees how it is
    // Goes through the recent events and settles the first that is reached and not yet marked. One
    // that is already marked does not hide a later one that is due.
    for (const Event& event : recentEvents(player.world(), type)) {
        Json::Value& state = eventState(player, event);
        const int goal = condition(json::element(event.details(), 0), "count");
        if (json::flag(state, "get_already") || json::number(state, "count") < goal)
            continue;
        state["get_already"] = true;
        return Json::arrayValue;
    }
    // The text of this refusal is a code for the game, not a sentence for a person, so its
    // spelling must stay.
    throw Refusal{kNotNow, kNotDue};
}

// --- The end -----------------------------------------------------------------------------------------------

/// By the type of the event: sends what he has earned and not fetched.
const std::map<std::string, void (*)(Player, const Event&)> kUnfetched = {
    {"BINGO_MISSION", settleBingo}, {"WELCOME_MISSION", settleWelcomeMissions},
    {kStampCard, settleStamps},     {"ORDER_MASS_BONUS", settleTrainGift},
    {"ORDER_COUNT", settleSteps},   {"ORDER_MASS_COUNT", settleSteps},
    {"FRIEND_INVITE", settleSteps},
};

/// None when a developer has chosen other events since.
std::optional<Event> eventIfKnown(World& world, std::int64_t id)
{
    // Turns the refusal for an unknown id into an empty result, so that one stale id does not stop
    // settleEvents from settling the others.
    try {
        return Calendar(world).event(id);
    } catch (const Refusal&) {
        return {};
    }
}

// --- Actions -----------------------------------------------------------------------------------------------

const std::map<std::string, Json::Value (*)(Player, const std::string&)> kClaims = {
    {kLogin, claimDay},
    {kComeback, claimDay},
    {"ORDER_COUNT", claimSteps},
    {"ORDER_MASS_COUNT", claimSteps},
    {"FRIEND_INVITE", claimSteps},
    {"BEGINNING_GEM_BONUS", claimGift},
    {"RANKING_ORDER_MASS", claimScoreRewards},
    {"ORDER_EVERY_COUNT", claimScoreRewards},
    {"BATTLE_RANKING", claimScoreRewards},
    {kPuzzle, claimPuzzle},
    {"MISSION_STICKER", claimStickers},
    {"REVIEW", claimReview},
};

// The request's data is the bare type of the event. kClaims picks the rule for it, and the list
// that the rule returns becomes the "reward_list" of the reply.
Json::Value claim(const Call& call)
{
    const std::string type = json::text(call.data);
    const auto rule = kClaims.find(type);
    require(rule != kClaims.end(), kUnknown, "Nothing is claimed in events of this type.");
    return record(
        {{"event_type", type}, {"rewards", record({{"reward_list", rule->second(call.player, type)}})}});
}

// The state of these two comes from Logins and not from a Progress record. It also depends on
// today's date, which is why getAll holds them back until they begin.
bool isBoard(const Event& event)
{
    return event.type == kLogin || event.type == kComeback;
}

// Builds what the game is told about one event. It may also change the player's records, so asking
// for an event is not a pure read.
Json::Value entryOf(Player player, const Event& event)
{
    openSaleWindow(player, event);
    if (event.type == "WELCOME_MISSION")
        welcomePlayer(player, false);
    layOutMysteryObjects(player, event);
    // Looked up after the calls above, so whatever they store in this event's record is part of
    // the reply.
    const Progress* progress = player.records<Progress>().find(event.id);
    // This is a copy. The defaults filled in below go to the game and leave the stored record as
    // it is. A player without a record gets an empty object, and none is created for him here.
    Json::Value state = isBoard(event) ? boardState(player, event.type)
                        : progress     ? progress->state
                                       : Progress().state;
    if (event.type == "GACHA_ITEM_MIX") // the game counts only the kinds that it has been told of
        for (const std::string kind : {"MASS", "A", "B", "NPC"}) {
            // Indexing creates the missing key, and the next line gives it a number; a count that
            // exists keeps its value.
            Json::Value& held = state["EVENT_MIX_GACHA_ORDER_" + kind];
            held = json::integer(held);
        }
    if (event.type == "BINGO_MISSION") // and it keeps its own count of a mission that is not named
        for (const Json::Value& detail : event.details())
            for (const Json::Value& mission :
                 json::list(json::member(detail, "condition"), "condition_list")) {
                Json::Value& count =
                    state["bingo"][std::to_string(json::number(mission, "mission_id"))]["progress_value"];
                count = json::integer(count);
            }
    addEventResidents(player, event, state);
    addEventLodgers(player, event, state);
    addRaid(player, event, state);
    // Only ranked types have a score to add.
    if (isRanked(event.type))
        addScore(player, event, state);
    return record({{"event_id", event.id}, {"event_value", state}});
}

// Events that are still to come are listed too, except the boards; those that are over are left
// out.
Json::Value getAll(const Call& call)
{
    const Time now = call.world.now();
    Json::Value entries(Json::arrayValue);
    for (const Event& event : Calendar(call.world).listed())
        // What holds for a board today would be wrong by the time that the next one begins.
        if (now < event.end && (event.start <= now || !isBoard(event)))
            entries.append(entryOf(call.player, event));
    return record({{"user_event_list", entries}});
}

Json::Value getOne(const Call& call)
{
    return entryOf(call.player, Calendar(call.world).event(json::integer(call.data)));
}

/// One that is over will do: these actions wait for the next batch.
Json::Value& stateInBegun(const Call& call, std::int64_t eventId)
{
    // The reference returned belongs to the player's record and not to this local event, so the
    // callers may write through it.
    const Event event = Calendar(call.world).event(eventId);
    require(call.world.hasCome(event.start), kNotNow, "The event has not begun.");
    return eventState(call.player, event);
}

void updateTutorial(const Call& call)
{
    // The same key holds a text here and the value true after endTutorial, so whoever reads it
    // must expect both.
    stateInBegun(call, call.integer("event_id"))["tutorial"] =
        call.text("tutorial_state", kLongestTutorialState);
}

/// Of an event whose tutorial has no steps.
void endTutorial(const Call& call)
{
    stateInBegun(call, json::integer(call.data))["tutorial"] = true;
}

void finish(const Call& call)
{
    // This comes first because it refuses an event that has not begun, before anything of the
    // building is ended.
    stateInBegun(call, json::integer(call.data))["is_finished"] = true;
    endBuildingEvent(call.player, Calendar(call.world).event(json::integer(call.data)));
}

/// What all players have done together.
Json::Value getTotal(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(isRanked(event.type), kUnknown, "Nothing is counted for all in this event.");
    return record({{"event_id", event.id}, {"total_count", totalPoints(call.world, event)}});
}

Json::Value getShareData(const Call& call)
{
    return record({{"user_event_share_data_list", eventShareData(call.player)}});
}

const AddActions kActions{once("user_event_all_get", getAll),
                          each("user_event_get", "event_id_list", getOne),
                          each("user_event_reward_check_by_type", "event_type_list", claim),
                          each("event_tutorial_update", "event_id_list", updateTutorial),
                          each("event_tutorial_done", "event_id_list", endTutorial),
                          each("event_finish", "event_id_list", finish),
                          once("event_global_get", getTotal),
                          once("user_currency_login_reward", within("reward_info", claimStamps)),
                          once("user_event_share_data_get", getShareData)};

} // namespace

// --- For other features ------------------------------------------------------------------------------------

std::vector<Event> recentEvents(World& world, std::string_view type)
{
    const Time now = world.now();
    std::vector<Event> events = Calendar(world).listed(type);
    // An event stays from its start until just before its end plus kTimeInTransit; at that very
    // second it is dropped. This covers actions that were done in time and arrive late.
    std::erase_if(events,
                  [=](const Event& event) { return now < event.start || event.end + kTimeInTransit <= now; });
    return events;
}

std::optional<Event> countingEvent(World& world, std::string_view type)
{
    // A running event comes first. Only when there is none does a late deed go to the last one
    // that ended within kTimeInTransit.
    if (const auto running = Calendar(world).running(type); !running.empty())
        return running.front();
    const std::vector<Event> ended = recentEvents(world, type);
    return ended.empty() ? std::nullopt : std::optional(ended.back());
}

std::optional<Event> latestEvent(World& world, std::string_view type, std::optional<Time> by)
{
    // Events that are over count as well; all that matters is that they had begun by the given
    // time, or by now if none is given. The one with the latest start wins, and without any the
    // result is empty.
    std::vector<Event> begun = Calendar(world).listed(type);
    std::erase_if(begun,
                  [time = by.value_or(world.now())](const Event& event) { return time < event.start; });
    const auto last = std::ranges::max_element(begun, {}, &Event::start);
    return last != begun.end() ? std::optional(*last) : std::nullopt;
}

void notePresence(Player player)
{
    // Stands before the check of the day, so ended events are settled at every call and not just
    // at the first of a day.
    settleEvents(player);
    Logins& logins = player.state<Logins>();
    const std::int64_t day = today(player.world());
    // The rest runs once a day. A day number that has gone back is ignored too.
    if (day <= logins.lastSeenOn)
        return;
    // On a first visit lastSeenOn is 0 and the absence counts as 0, so a new player is not taken
    // for one who returns. Last seen on day 100 and back on day 114 gives 14, which is a long
    // absence.
    const std::int64_t daysAway = logins.lastSeenOn > 0 ? day - logins.lastSeenOn : 0;
    if (daysAway >= kDaysOfLongAbsence)
        welcomePlayer(player, true);
    logins.lastSeenOn = day;
    for (const Event& event : Calendar(player.world()).running(kComeback))
        for (const Json::Value& detail : event.details()) {
            const int least =
                json::number(json::member(detail, "condition_check_day"), "condition_check_day");
            // Clearing the days opens the board again at day 1. A detail without a limit above 0
            // does not open it.
            if (least > 0 && daysAway >= least)
                logins.comeback.daysTaken = 0;
        }
}

// Gives the stored state for reading and writing, and creates the record if there is none. Even a
// caller that only looks may therefore add a record and put the event on the list for settling.
Json::Value& eventState(Player player, const Event& event)
{
    // Past this time the event is not put on the list again, or a late look at its state would
    // have it settled once more.
    if (kUnfetched.contains(event.type) && player.world().now() < endFor(player, event) + kTimeInTransit)
        settleLater(player, event);
    const Records<Progress> all = player.records<Progress>();
    Progress* known = all.find(event.id);
    return (known ? *known : all.put(event.id, {})).state;
}

void settleLater(Player player, const Event& event)
{
    std::vector<std::int64_t>& open = player.state<OpenRewards>().events;
    if (std::ranges::count(open, event.id) == 0)
        open.push_back(event.id);
}

Time endFor(Player player, const Event& event)
{
    // This must use find and not eventState, which calls endFor itself and would never return.
    const Progress* progress = player.records<Progress>().find(event.id);
    const Time start = progress ? json::integer(progress->state, "target_start_time") : 0;
    const int days = condition(json::element(event.details(), 0), "limit_day");
    // A player's own time runs from "target_start_time" but not past the event's end. With a start
    // on day 10 and a limit of 7 days it ends on day 17, or on day 15 if the event ends then.
    // Without a start or a limit the event's end holds.
    return start > 0 && days > 0 ? std::min(event.end, start + days * kDay) : event.end;
}

void settleEvents(Player player)
{
    World& world = player.world();
    std::vector<std::int64_t>& open = player.state<OpenRewards>().events;
    // Moves the ids that must still wait to the front in their old order; the range returned is
    // the tail of those that are over. Unknown events land there too and so leave the list.
    const auto over = std::ranges::stable_partition(open, [&](std::int64_t id) {
        const std::optional<Event> event = eventIfKnown(world, id);
        const bool isClaimed = event && kUnfetched.contains(event->type); // and a claim may be on its way
        return event && world.now() < endFor(player, *event) + (isClaimed ? kTimeInTransit : 0);
    });
    // A copy is needed because the range points into the list, and erasing ends its validity.
    const std::vector<std::int64_t> due(over.begin(), over.end());
    open.erase(over.begin(), over.end()); // before one that is settled opens another
    for (const std::int64_t id : due)
        if (const std::optional<Event> event = eventIfKnown(world, id)) {
            // Types without a rule in kUnfetched are settled by settlePlace.
            const auto unfetched = kUnfetched.find(event->type);
            (unfetched != kUnfetched.end() ? unfetched->second : settlePlace)(player, *event);
        }
}

void sendUnfetched(Player player, const Event& event, const Goods& reward)
{
    if (isOfPuzzle(reward))
        for (const Event& puzzle : Calendar(player.world()).running(kPuzzle, event.end - 1))
            addToPuzzle(player, puzzle, reward);
    else if (reward.type != "EVENT_CURRENCY")
        sendMail(player, MailText::EventReward, reward);
}

Json::Value eventShareData(Player player)
{
    Json::Value counters(Json::arrayValue);
    const Json::Value& byId = player["event_share_data"];
    // The ids are the keys of the object, so they are turned from text into numbers. A player
    // without counters gets an empty list.
    for (auto counter = byId.begin(); counter != byId.end(); ++counter)
        counters.append(record({{"user_id", player.id()},
                                {"share_data_id", std::atoi(counter.name().c_str())},
                                {"share_data_val", json::integer(*counter)}}));
    return counters;
}

void countForEvents(Player player, const char* type)
{
    const auto counting = countingEvent(player.world(), type);
    if (!counting)
        return;
    const Event& event = *counting;
    const auto isOpen = [&](const Json::Value& step) { return condition(step, "level") <= player.level(); };
    // The game counts trains at any level.
    if (event.type != "ORDER_MASS_COUNT" &&
        std::none_of(event.details().begin(), event.details().end(), isOpen))
        return;
    Json::Value& count = eventState(player, event)["count"];
    // This only raises the count; the steps it reaches are paid by a claim or when the event is
    // settled.
    count = json::integer(count) + 1;
}

// Gives only what the bonus adds, without the amount itself, and 0 if no running event lists this
// item for this kind of order.
std::int64_t productBonus(World& world, std::string_view orderKind, int item, std::int64_t amount)
{
    const auto running = Calendar(world).running("PRODUCT_BONUS_UP");
    bool isListed = false;
    for (const Event& event : running)
        for (const Json::Value& detail : event.details())
            for (const Json::Value& entry :
                 json::list(json::member(detail, "condition"), "product_bonus_list"))
                isListed |=
                    json::text(entry, "bonus_up_type") == orderKind && json::number(entry, "prd_id") == item;
    if (!isListed)
        return 0;
    const Json::Value& details = running.front().details();
    // The percentage stands in the last detail of the first running event, apart from the lists of
    // items.
    const Json::Value& reward = json::member(json::element(details, details.size() - 1), "reward");
    // In single precision, step by step as the game does it: it shows the amount before the server pays it.
    const auto percent = static_cast<float>(json::real(reward, "bonus_percent"));
    // Orders other than "ORDER_NPC" get half of the percentage. At 50 percent and an amount of 10
    // the rate is 1.25, the product 12.5 is rounded up to 13, and the bonus is 3.
    const float rate = (orderKind == "ORDER_NPC" ? percent : percent * 0.5f) * 0.01f + 1;
    const auto value = static_cast<float>(amount);
    return static_cast<std::int64_t>(std::ceil(rate * value) - value);
}

} // namespace server
