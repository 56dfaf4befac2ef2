// Pulls. Each kind of gacha has its own action, which the game chooses by the kind; but price, prizes and
// what a pull earns besides come from the server's own data and count alone.
#include "server/Gacha.h"

#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Mail.h"
#include "server/Orders.h"
#include "server/Residents.h"

#include <set>

namespace server {
namespace {

/// The game tells the player, looks again at what there is, and goes on.
constexpr int kOver = 90004;
constexpr const char* kMaster = "base/gacha_list";
constexpr const char* kPulls = "event_gacha_list";
constexpr const char* kMixing = "GACHA_ITEM_MIX";
// The three numbers belong together: 3+1+1 and 2+2+1 are mixtures, while 3+2 has the right sum but
// too few kinds. Change one and the others must still allow some mixture.
constexpr int kMixedItems = 5;
constexpr int kMostOfAKind = 3;
constexpr std::size_t kFewestKinds = 3;

/// What an event says of a gacha, and how far the player has come in it.
struct Offer
{
    // A copy, because the list of running events in which it was found ends with the function that
    // looked it up.
    Event event;
    const Json::Value& condition;
    // Refers to the player's own record of the event, so what is written here stays with him. It
    // can be written through a const Offer too.
    Json::Value& state;

    // Read anew each time: after takeOneOf it includes the pull in progress, before it only the
    // earlier ones.
    int count() const { return json::number(state, "count"); }
};

// Of an event with several details the last one counts here, for the condition as well as for the
// reward.
const Json::Value& lastDetail(const Event& event, const char* part)
{
    return json::member(json::element(event.details(), event.details().size() - 1), part);
}

// The result points into the given list and is good only as long as that list lives. If several
// events name the gacha, the first in the list wins.
const Event* eventOf(const std::vector<Event>& running, int gacha, const char* key = "gacha_id")
{
    const auto found = std::ranges::find_if(running, [&](const Event& event) {
        return json::number(lastDetail(event, "condition"), key) == gacha;
    });
    return found == running.end() ? nullptr : &*found;
}

Offer offerOf(Player player, const Event& event)
{
    return {event, lastDetail(event, "condition"), eventState(player, event)};
}

// Each action passes the kinds it can draw. Without this check a step-up gacha could be drawn by
// the plain action, past the count and the rewards of its event.
const Json::Value& gachaOf(const Call& call, int id, std::initializer_list<std::string_view> kinds)
{
    const Json::Value& gacha = offeredTo(call.player, kMaster, id);
    require(std::ranges::count(kinds, json::text(gacha, "gacha_type")) > 0, kForbidden,
            "This gacha is drawn otherwise.");
    return gacha;
}

/// Of the event that the game names, which must have that gacha.
Offer namedOffer(const Call& call, const char* type)
{
    // The event is looked up by the gacha first, then compared with the id the game sent. If the
    // two don't belong together, the answer is the same as for an event that has ended.
    const std::vector<Event> running = Calendar(call.world).running(type);
    const Event* event = eventOf(running, call.number("gacha_id"));
    require(event && event->id == call.integer("event_id"), kOver, "This event is over.");
    return offerOf(call.player, *event);
}

void takeOneOf(Offer& offer)
{
    // A limit below one means no limit. With a limit of 3, counts 0, 1 and 2 let a pull through
    // and leave 1, 2 and 3; the next is refused.
    const int limit = json::number(offer.condition, "limit_count");
    require(limit < 1 || offer.count() < limit, kOver, "There are no pulls left.");
    offer.state["count"] = offer.count() + 1;
}

// --- Paying ------------------------------------------------------------------------------------------------

Goods priceOf(const Json::Value& gacha)
{
    const Goods price = Goods::read(json::member(gacha, "price"));
    // A gacha without a positive price is refused rather than drawn for nothing.
    require(price.amount > 0, kForbidden, "This gacha has no price.");
    return price;
}

/// Of a resident gacha the game pays all in gems as soon as one ticket is missing.
Goods priceInGems(const MasterData& data, const Goods& price)
{
    constexpr std::int64_t kUnits = 1000;
    // Prices in gems, coins or anything that is not a currency stay as they are; only the other
    // currencies are changed into gems.
    if (price.type != "CURRENCY" || Currency{price.id} == Currency::Gem ||
        Currency{price.id} == Currency::Coin)
        return price;
    // The rate is in thousandths of a gem, and a part of a gem is rounded up. At a rate of 1500,
    // three tickets cost (4500 + 999) / 1000 = 5 gems, not 4.
    const std::int64_t rate = data.factor("EXCHANGE_RATE_GEM_GACHA_RESIDENT_TICKET");
    return Goods::of(Currency::Gem, (price.amount * rate + kUnits - 1) / kUnits);
}

/// In single precision, as the game shows it.
Goods discounted(Goods price, const Offer& offer)
{
    // The steps are indexed by the pulls already made: the first pull, at count 0, gets the first
    // discount. So the price must be worked out before takeOneOf raises the count.
    const Json::Value& steps = json::member(offer.condition, "gacha_discount");
    const auto percent = static_cast<float>(json::real(json::element(steps, offer.count())));
    const auto base = static_cast<float>(price.amount);
    // The cast drops the fraction. At 50 percent, a price of 25 becomes 25 - 12.5 = 12.5 and is
    // paid as 12. Whole-number or double arithmetic could differ by one from what the game shows.
    price.amount = static_cast<std::int64_t>(base + percent * base / -100);
    return price;
}

// --- Prizes ------------------------------------------------------------------------------------------------

/// The game shows a resident only when he comes as a result of his own. All else is in the result, or in its
/// part of that name.
Json::Value give(const Call& call, Json::Value result, const Goods& drawn, const char* part = nullptr)
{
    // What was drawn may be worth something else to this player. From here on only the converted
    // prize counts, both for what he gets and for what he is shown.
    const Goods prize = worthTo(call.player, drawn);
    if (comesByMail(prize))
        sendMail(call.player, MailText::Present, prize);
    else
        call.player.credit({prize});
    // With a part, the prize stands under that name in the result; without one, its fields are
    // laid among the result's own and replace those of the same name.
    const Json::Value shown = toJson(prize);
    if (part)
        result[part] = shown;
    else
        for (const std::string& key : shown.getMemberNames())
            result[key] = shown[key];
    // Asks for the type after conversion: a drawn resident who turned into something else is shown
    // as that.
    return prize.type == "RESIDENT"
               ? withResident(std::move(result), call.player, prize.id, record({{"is_gacha_get", true}}))
               : result;
}

Goods draw(World& world, const Json::Value& gacha, const Json::Value& prizes)
{
    // The lots are named after the gacha, so each has its own. pullFromRest draws from the same
    // ones with a shorter list of prizes.
    Lots& lots = world.lots("gacha " + std::to_string(json::integer(gacha, "gacha_id")));
    return Goods::read(json::member(lots.rowByWeight(prizes), "product"));
}

/// What the event adds to the pull of that number comes by mail.
Json::Value payForCount(Player player, const Offer& offer)
{
    // The rewards are listed under the number of the pull, written as text. Call this after
    // takeOneOf, so that the first pull finds "1" and not "0".
    const Json::Value& all = json::member(lastDetail(offer.event, "reward"), "count_reward");
    const Json::Value& due = json::list(all, std::to_string(offer.count()));
    for (const Json::Value& reward : due)
        sendMail(player, MailText::EventReward, Goods::read(reward));
    return due;
}

// --- Pulls -------------------------------------------------------------------------------------------------

void countPull(Player player, bool isForGems)
{
    // Every pull counts for the first deed; those for gems count for the second as well.
    countDeed(player, {"GACHA_COUNT"});
    if (isForGems)
        countDeed(player, {"DIA_COUPON_GACHA_COUNT"});
}

void countAgainstLimit(const Call& call, int gacha)
{
    // A gacha that no such event names has no limit here. Otherwise the count is kept in the state
    // of that event, apart from the count of any other event for the same gacha.
    const std::vector<Event> running = Calendar(call.world).running("GACHA_LIMIT_COUNT");
    if (const Event* event = eventOf(running, gacha)) {
        Offer offer = offerOf(call.player, *event);
        takeOneOf(offer);
    }
}

Json::Value pull(const Call& call)
{
    // The list of this action holds bare gacha ids, not objects, so the element itself is the
    // number.
    const int id = json::number(call.data);
    const Json::Value& gacha = gachaOf(call, id, {"SEASON", "COUPON", "FRIEND", "RESIDENT", "BONUS_REWARD"});
    const std::string kind = json::text(gacha, "gacha_type");
    // Whoever lets a shortfall be covered counts as pulling for gems, even if he has enough of the
    // currency in the price.
    const bool isForGems = call.shortfall() != Shortfall::Refused;
    countAgainstLimit(call, id);
    if (kind == "BONUS_REWARD") { // the game has only one action for these, however they are paid
        const std::vector<Event> running = Calendar(call.world).running("GACHA_BONUS_REWARD");
        const Event* event = eventOf(running, id);
        require(event, kOver, "This event is over.");
        // This event keeps its own count, next to that of countAgainstLimit. The pull is counted
        // before payForCount, which looks for the reward of the new number.
        Offer offer = offerOf(call.player, *event);
        takeOneOf(offer);
        payForCount(call.player, offer);
        call.player.pay({priceOf(gacha)}, Shortfall::PaidInGems);
    } else if (kind == "RESIDENT" && isForGems) {
        // Here the whole price is changed into gems and no ticket is used up, even if the player
        // still holds some.
        call.player.pay({priceInGems(call.world.data(), priceOf(gacha))});
    } else {
        call.player.pay({priceOf(gacha)}, call.shortfall());
    }
    // A coupon pull counts for the second deed however it was paid.
    countPull(call.player, isForGems || kind == "COUPON");
    return give(call, record({{"gacha_id", id}}), drawFrom(call.world, gacha));
}

Json::Value resultOf(const Call& call, const Offer& offer)
{
    const int event = offer.event.id; // the game reads it under both names
    return record({{"gacha_id", call.number("gacha_id")},
                   {"event_id", event},
                   {"eventId", event},
                   {"gacha_count", offer.count()}});
}

Json::Value pullStep(const Call& call)
{
    const Json::Value& gacha = gachaOf(call, call.number("gacha_id"), {"STEPUP"});
    Offer offer = namedOffer(call, "GACHA_STEP_UP");
    // Counted first, because the result and the reward below both go by the number of this pull.
    takeOneOf(offer);
    call.player.pay({priceOf(gacha)}, call.shortfall());
    countPull(call.player, true);
    Json::Value result = resultOf(call, offer);
    // The rewards have already gone out by mail; the result only tells the game of them. A pull
    // without a reward leaves last_reward_count as it was.
    if (const Json::Value due = payForCount(call.player, offer); !due.empty()) {
        offer.state["last_reward_count"] = offer.count();
        result["event_count_reward"] = due;
    }
    return give(call, result, drawFrom(call.world, gacha), "event_reward");
}

Json::Value pullAtDiscount(const Call& call)
{
    const Json::Value& gacha = gachaOf(call, call.number("gacha_id"), {"DISCOUNT"});
    Offer offer = namedOffer(call, "GACHA_DISCOUNT");
    // Payment comes before counting here, unlike in pullStep: the discount goes by the earlier
    // pulls. The result below then shows the new count.
    call.player.pay({discounted(priceOf(gacha), offer)}, call.shortfall());
    takeOneOf(offer);
    countPull(call.player, true);
    return give(call, resultOf(call, offer), drawFrom(call.world, gacha), "event_reward");
}

Json::Value choose(const Call& call)
{
    const Json::Value& gacha = gachaOf(call, call.number("gacha_id"), {"CHOICE"});
    Offer offer = namedOffer(call, "GACHA_CHOICE");
    // The resident comes from the game, so he must match a prize of this gacha in type, id and
    // amount before he is given.
    const Goods wanted{"RESIDENT", call.number("resident_id"), 1};
    const Json::Value& prizes = prizesOf(gacha);
    require(std::ranges::any_of(prizes.begin(), prizes.end(),
                                [&](const Json::Value& prize) {
                                    return Goods::read(json::member(prize, "product")) == wanted;
                                }),
            kUnknown, "He cannot be chosen there.");
    // If he were worth something else to this player, give would hand that out instead. It is
    // refused before anything is counted or paid.
    require(worthTo(call.player, wanted) == wanted, kOver, "This resident has nothing left to learn.");
    takeOneOf(offer);
    call.player.pay({priceOf(gacha)}, call.shortfall());
    countPull(call.player, true);
    return give(call, resultOf(call, offer), wanted);
}

// --- Without repetition ------------------------------------------------------------------------------------

Json::Value pullFromRest(const Call& call)
{
    const int id = call.number("gacha_id");
    const Json::Value& gacha = gachaOf(call, id, {"NONOVERLAP"});
    const Offer offer = namedOffer(call, "GACHA_NON_OVERLAP");
    countAgainstLimit(call, id);
    // Earlier prizes are kept by the id of the product alone, so two prizes of one gacha with the
    // same id count as one.
    std::set<int> drawn;
    for (const Json::Value& prize : json::list(offer.state, "condition"))
        drawn.insert(json::number(prize, "id"));
    Json::Value rest(Json::arrayValue);
    for (const Json::Value& prize : prizesOf(gacha))
        if (!drawn.contains(json::number(json::member(prize, "product"), "id")))
            rest.append(prize);
    // Asked before payment, so that nobody pays for an empty list.
    require(!rest.empty(), kOver, "All has been drawn.");
    call.player.pay({priceOf(gacha)}, call.shortfall());
    countPull(call.player, true);

    const Goods prize = draw(call.world, gacha, rest);
    offer.state["gacha_id"] = id;
    // What is noted is the prize as drawn, before give may convert it. With the converted id, the
    // drawn prize would stay in the list and could come again.
    offer.state["condition"].append(record({{"id", prize.id}}));
    return give(call, resultOf(call, offer), prize);
}

Json::Value beginAnew(const Call& call)
{
    const Offer offer = namedOffer(call, "GACHA_NON_OVERLAP");
    // Replaces the whole state, not just the list. With an empty list pullFromRest finds every
    // prize again.
    offer.state = record({{"gacha_id", call.number("gacha_id")}, {"condition", Json::arrayValue}});
    return record({{"event_id", offer.event.id}});
}

// --- Mixing ------------------------------------------------------------------------------------------------

void takeMixItems(Player player, const Json::Value& mixed)
{
    // The items come as an object from kind to count, such as {"1": 3, "4": 1, "7": 1}: five items
    // of three kinds. The sum is known only after the loop.
    int total = 0;
    for (const std::string& kind : mixed.getMemberNames()) {
        const int count = json::number(mixed, kind.c_str());
        const int number = std::atoi(kind.c_str());
        Json::Value* held = heldForMixing(player, number);
        // The number must read back as the same text. Otherwise "4" and "04" would pass for two
        // kinds though both take from the same item.
        require(held && std::to_string(number) == kind && count >= 1 && count <= kMostOfAKind, kMalformed,
                "These cannot be mixed.");
        require(json::integer(*held) >= count, kTooPoor, "He has too few of these.");
        *held = json::integer(*held) - count;
        total += count;
    }
    require(total == kMixedItems && mixed.size() >= kFewestKinds, kMalformed, "That is no mixture.");
}

Json::Value mix(const Call& call)
{
    const std::vector<Event> running = Calendar(call.world).running(kMixing);
    // Only the first running event of this type is taken into account.
    require(!running.empty() && running.front().id == call.integer("event_id"), kOver, "This event is over.");
    const Offer offer = offerOf(call.player, running.front());
    const Json::Value& mixed = json::member(call.data, "input_currency_list");
    require(mixed.isObject(), kMalformed, "There is nothing to mix.");
    // Kind 1 alone decides which gacha it is, whatever its count; takeMixItems then sees to it
    // that the count is at least one.
    const int id =
        json::number(offer.condition, mixed.isMember("1") ? "special_gacha_id" : "normal_gacha_id");
    require(id == call.number("gacha_id"), kForbidden, "This mixture is for another gacha.");
    takeMixItems(call.player, mixed);
    // The row is read directly, without gachaOf, since the event's condition has already settled
    // the id. The items are the price, so there is nothing else to pay.
    const Json::Value& gacha = call.world.data().row(kMaster, "gacha_id", id);
    return give(call, record({{"gacha_id", id}, {"event_id", offer.event.id}}), drawFrom(call.world, gacha));
}

// --- Tickets and odds --------------------------------------------------------------------------------------

Json::Value useTicket(const Call& call)
{
    const Goods ticket = takeFromMail(call.player, call.integer("mail_id"));
    require(ticket.type == "PICKUP_TICKET", kForbidden, "That is no ticket.");
    const MasterData::Rows& found =
        call.world.data().rows("base/gacha_ticket_list", "gacha_ticket_id", ticket.id);
    // A ticket can outlast the rows for it. Where there are several, the first one is drawn from.
    require(!found.empty(), kOver, "Nothing is given for this ticket any more.");
    return give(call, record({{"gacha_ticket_id", ticket.id}}), drawFrom(call.world, found.front()));
}

Json::Value tellOdds(const Call& call)
{
    const std::string chosen = json::text(call.player["account"], "language");
    // English is the answer for any other language: "ja-JP" gives "ja", but "zh-cn" gives "en".
    // The address is built from one of these five names, not from the player's text.
    std::string language = "en";
    for (const char* offered : {"ja", "ko", "th", "zh-tw"})
        if (chosen.starts_with(offered))
            language = offered;
    return record({{"page_url", call.world.setup.pages + "/odds/" + language}});
}

const AddActions kActions{each("gacha_pick", "gacha_id_list", pull),
                          each("gacha_pick_cost", "gacha_id_list", pull),
                          each("gacha_step_up_pick_cost", kPulls, pullStep),
                          each("gacha_discount_pick_cost", kPulls, pullAtDiscount),
                          each("gacha_choice_pick_cost", kPulls, choose),
                          each("gacha_non_overlap_pick_cost", kPulls, pullFromRest),
                          each("gacha_non_overlap_reset", kPulls, beginAnew),
                          each("gacha_item_mix_pick", kPulls, mix),
                          once("pickup_gacha_ticket_pick", useTicket),
                          once("user_gacha_notice_get", tellOdds)};

} // namespace

bool isOffered(World& world, const Json::Value& gacha)
{
    // A gacha that belongs to no event is on offer at any time; the others need a running event
    // that names them.
    if (!json::flag(gacha, "is_event"))
        return true;
    const int id = json::number(gacha, "gacha_id");
    const Calendar calendar(world);
    // The list ends with this expression, so the pointer from eventOf may be compared with null
    // but not kept.
    const auto isIn = [&](const char* type) { return eventOf(calendar.running(type), id) != nullptr; };
    if (json::text(gacha, "gacha_type") == "MIX")
        return eventOf(calendar.running(kMixing), id, "normal_gacha_id") ||
               eventOf(calendar.running(kMixing), id, "special_gacha_id");
    // The CHANGE events name the gacha as event_gacha_id, the rest as gacha_id. A new type of
    // event must be added here, or offeredTo refuses its gacha as over.
    return eventOf(calendar.running("GACHA_CHANGE"), id, "event_gacha_id") || isIn("GACHA_NEW") ||
           eventOf(calendar.running("TSURI_GACHA_CHANGE"), id, "event_gacha_id") || isIn("TSURI_GACHA_NEW") ||
           isIn("GACHA_LIMIT_COUNT") || isIn("GACHA_NON_OVERLAP") || isIn("GACHA_STEP_UP") ||
           isIn("GACHA_DISCOUNT") || isIn("GACHA_CHOICE") || isIn("GACHA_BONUS_REWARD") ||
           isIn("HOUSE_GACHA_STEP_UP");
}

const Json::Value& offeredTo(Player player, const char* list, int gachaId)
{
    // An unknown id and an ended gacha get the same answer. The emptiness test must stand first,
    // as front() needs a row.
    const MasterData::Rows& found = player.world().data().rows(list, "gacha_id", gachaId);
    require(!found.empty() && isOffered(player.world(), found.front()), kOver, "This gacha is over.");
    require(json::number(found.front(), "unlock_level") <= player.level(), kNotNow,
            "The level does not allow this yet.");
    return found.front();
}

Goods drawFrom(World& world, const Json::Value& gacha)
{
    // Draws from the full list, without regard to level or to earlier prizes; whoever wants fewer
    // prizes must shorten the list first.
    return draw(world, gacha, prizesOf(gacha));
}

const Json::Value& prizesOf(const Json::Value& gacha)
{
    return json::list(json::member(gacha, "prob_info"), "prob_list");
}

Json::Value gachaAt(int level, Json::Value gacha)
{
    // Collected in a new list, since the loop still reads the old one inside gacha. At level 10,
    // prizes from levels 1 and 10 stay and one from level 20 goes.
    Json::Value usable(Json::arrayValue);
    for (const Json::Value& prize : prizesOf(gacha))
        if (json::number(prize, "from_level") <= level)
            usable.append(prize);
    // gacha came by value, so this changes the copy and not the server's data.
    gacha["prob_info"]["prob_list"] = usable;
    return gacha;
}

} // namespace server
