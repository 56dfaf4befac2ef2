// Pulls of the house's gachas. Room tickets pay, or gems when there are too few of them and the action allows
// it. Lodgers come as a result of their own.
#include "server/Actions.h"
#include "server/Calendar.h"
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Gacha.h"
#include "server/House.h"
#include "server/Lodgers.h"
#include "server/Mail.h"

namespace server {
namespace {

// A pull runs through three steps: gachaOf picks the gacha and refuses what may not be drawn,
// payAndCount takes the price, and give draws the prize and hands it out. The checks come before
// the payment, so a refused gacha costs nothing. The step-up pull adds a count kept in the event's
// state, which limits the pulls and decides which rewards go out by mail. The alarm for a new
// gacha rests on one stored id: look writes it and hasNewHouseGacha compares it with the first
// running event.
constexpr const char* kMaster = "house/house_gacha_list";
/// The game tells the player, looks again at what there is, and goes on.
constexpr int kOver = 90004;
constexpr const char* kSteps = "HOUSE_GACHA_STEP_UP";
constexpr const char* kSeen = "house_gacha_seen";

// Gems take the place of tickets when three things hold: he has fewer than the price, the action
// allows it, and the gacha has a price in gems. They then pay the whole price. With 4 tickets, a
// price of 10 and a change price of 300, the 300 are due and the 4 tickets stay.
void payAndCount(const Call& call, const Json::Value& gacha)
{
    const Goods price = Goods::read(json::member(gacha, "price"));
    const Goods inGems = Goods::read(json::member(gacha, "change_price"));
    const bool lacksTickets =
        price.type == "HOUSE_SHARE_DATA" &&
        json::integer(call.player["house_share_data"], std::to_string(price.id)) < price.amount;
    const bool allowsGems = call.shortfall() != Shortfall::Refused;
    const Goods& due = lacksTickets && allowsGems && inGems.amount > 0 ? inGems : price;
    // Without this a gacha whose price reads as zero would be drawn for nothing.
    require(due.amount > 0, kForbidden, "This gacha has no price.");
    call.player.pay({due});
    countDeed(call.player, {"HOUSE_GACHA_COUNT"});
    // The kind of action decides here, not what was paid: a pull that allows gems counts even if
    // tickets met the price.
    if (allowsGems)
        countDeed(call.player, {"DIA_COUPON_GACHA_COUNT"});
}

/// All is in the result, or in its part of that name.
Json::Value give(Player player, Json::Value result, const Json::Value& gacha, const char* part = nullptr)
{
    // The exchange for a lodger who can learn no more happens before the prize is shown, so the
    // reply names what he really gets.
    const Goods prize = lodgerWorth(player, drawFrom(player.world(), gacha));
    const Json::Value shown = toJson(prize);
    if (part)
        result[part] = shown;
    else
        for (const std::string& key : shown.getMemberNames())
            result[key] = shown[key];

    if (prize.type == "HOUSE_RESIDENT") {
        // The old grade must be read before grantLodger, which raises a lodger he has already.
        // Zero stands for a newcomer, whose arrival is no rise: from 2 to 3 counts, from 0 does
        // not. The iterator must not be used after the grant, since a newcomer is added to the
        // same vector.
        const int id = prize.id;
        const std::vector<Lodger>& all = lodgersOf(player);
        const auto known = std::ranges::find(all, id, &Lodger::id);
        const int grade = known == all.end() ? 0 : known->grade;
        if (const Lodger& drawn = grantLodger(player, id); grade > 0 && drawn.grade > grade)
            countRise(player, drawn);
        return withLodger(std::move(result), player, id, record({{"is_gacha_get", true}}));
    }
    if (prize.type == "HOUSE_OBJECT")
        storeFurniture(houseOf(player), furnitureKind(player.world(), prize.id).id, prize.amount);
    else
        player.credit({prize});
    return result;
}

/// Not when all that can come out are lodgers who have nothing left to learn.
bool isWorthAPull(Player player, const Json::Value& gacha)
{
    const Json::Value& prizes = prizesOf(gacha);
    // One prize that lodgerWorth hands back unchanged is enough. Things other than lodgers come
    // back so, and one of them keeps the gacha open. An empty list of prizes is not worth a pull.
    return std::ranges::any_of(prizes.begin(), prizes.end(), [player](const Json::Value& prize) {
        const Goods goods = Goods::read(json::member(prize, "product"));
        return lodgerWorth(player, goods) == goods;
    });
}

const Json::Value& gachaOf(const Call& call, int id, bool isStepUp)
{
    houseOf(call.player); // who has none cannot use what he would win
    const Json::Value& gacha = offeredTo(call.player, kMaster, id);
    // The plain pull knows nothing of the event's count and limit, so a step-up gacha must not get
    // through it, nor a plain one through pullStep.
    require((json::text(gacha, "gacha_type") == "HOUSE_STEPUP") == isStepUp, kForbidden,
            "This gacha is drawn otherwise.");
    require(isWorthAPull(call.player, gacha), kOver, "His lodgers have nothing left to learn.");
    return gacha;
}

Json::Value pull(const Call& call)
{
    const int id = json::number(call.data);
    const Json::Value& gacha = gachaOf(call, id, false);
    payAndCount(call, gacha);
    return give(call.player, record({{"gacha_id", id}}), gacha);
}

// --- Certain pulls earn a reward ---------------------------------------------------------------------------

Json::Value pullStep(const Call& call)
{
    const int id = call.number("gacha_id");
    const Json::Value& gacha = gachaOf(call, id, true);
    const std::vector<Event> running = Calendar(call.world).running(kSteps);
    const auto event = std::ranges::find(running, call.integer("event_id"), &Event::id);
    require(event != running.end(), kOver, "This event is over.");
    // The last entry of the details holds both the condition and the rewards that are used below.
    const Json::Value& detail = json::element(event->details(), event->details().size() - 1);
    const Json::Value& condition = json::member(detail, "condition");
    require(json::number(condition, "gacha_id") == id, kOver, "This event has another gacha.");

    Json::Value& state = eventState(call.player, *event);
    // This is the number of the pull now asked for, one more than is stored. With a limit of 10
    // and 9 stored it is 10 and passes; the next would be 11 and is refused. A limit below 1 means
    // none.
    const int count = json::number(state, "count") + 1;
    const int limit = json::number(condition, "limit_count");
    require(limit < 1 || count <= limit, kOver, "There are no pulls left.");
    payAndCount(call, gacha);
    // Written after the price has been taken, so that the count stands for paid pulls.
    state["count"] = count;

    Json::Value result = record({{"gacha_id", id}, {"event_id", event->id}, {"gacha_count", count}});
    // The rewards are keyed by the number of the pull as text: the fifth pull looks under "5".
    const Json::Value& due =
        json::list(json::member(json::member(detail, "reward"), "count_reward"), std::to_string(count));
    for (const Json::Value& reward : due)
        sendMail(call.player, MailText::EventReward, Goods::read(reward));
    if (!due.empty()) {
        state["last_reward_count"] = count;
        result["event_count_reward"] = due;
    }
    // The prize goes into a part of its own, apart from the event's fields in the same result.
    return give(call.player, result, gacha, "event_reward");
}

void look(const Call& call)
{
    const std::vector<Event> running = Calendar(call.world).running(kSteps);
    // When no event runs, the id seen last stays as it is.
    if (!running.empty())
        call.player[kSeen] = running.front().id;
}

// The two plain picks share one function; whether gems may step in is read from the call when it
// pays.
const AddActions kActions{each("house_gacha_pick", "house_gacha_id_list", pull),
                          each("house_gacha_pick_cost", "house_gacha_id_list", pull),
                          each("house_gacha_step_up_pick_cost", "event_gacha_list", pullStep),
                          once("house_alarm_gacha_off", look)};

} // namespace

bool hasNewHouseGacha(Player player)
{
    const std::vector<Event> running = Calendar(player.world()).running(kSteps);
    return !running.empty() && running.front().id != json::number(player[kSeen]);
}

} // namespace server
