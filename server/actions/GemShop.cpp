// The gem shop: what it sells, and the orders of the store. Gems go into the wallet; the rewards of a package
// come by mail.
#include "server/Billing.h"

#include "server/Actions.h"
#include "server/Agenda.h"
#include "server/Events.h"
#include "server/Fishing.h"
#include "server/Mail.h"
#include "server/Secrets.h"
#include "server/Session.h"

namespace server {
namespace {

// The pedlar's level stands here because openSaleWindow reads it from the event only for the other
// kinds.
constexpr int kPedlarsLevel = 10;
constexpr std::size_t kLongestOrderId = 64;
const std::string kTicket = "SHOP_DIAMOND_TICKET_PACKAGE";
const std::string kTackle = "TSURI_SHOP_PACKAGE";
const std::string kLadder = "SHOP_STEP_UP_PACKAGE";
const std::string kPedlar = "SHOP_PACKAGE_TARGET_PRODUCT";

/// What a product brings. It is fixed when the player asks for it, whatever ends before he has paid.
struct Offer
{
    // Ties the steps of a purchase together: takeReceipt finds the announced offer by this id.
    std::string productId;
    std::int64_t freeGems = 0;
    std::int64_t paidGems = 0;
    Rewards rewards = {};
    // Zero for plain gems. confirm then credits the wallet and leaves creditPackage out.
    int eventId = 0;
    // Stays zero except on the ladder, where each step is counted and limited by itself.
    int step = 0;
    int limit = 0; ///< how often one player may buy it; 0: at will

    void fields(auto&& field)
    {
        field("product_id", productId);
        field("free_gem", freeGems);
        field("paid_gem", paidGems);
        field("rewards", rewards);
        field("event_id", eventId);
        field("step", step);
        field("limit", limit);
    }
};

struct Order
{
    std::string id;
    // A copy made when the receipt came, so a later announcement of the same product doesn't
    // change what this order brings.
    Offer offer;
    // Set by the first confirm; it keeps a repeated one from crediting twice.
    bool isCredited = false;

    void fields(auto&& field)
    {
        field("order_id", id);
        field("offer", offer);
        field("is_credited", isCredited);
    }
};

struct DailyGift
{
    Time dueAt = 0;
    Goods goods;

    void fields(auto&& field)
    {
        field("due_at", dueAt);
        field("goods", goods);
    }
};

struct Purchases
{
    static constexpr const char* kTopic = "purchases";

    std::vector<Offer> announced; ///< the last of each product
    std::vector<Order> orders;
    std::vector<DailyGift> gifts;

    // The pointer is good only until an order is added, since the vector may then move.
    Order* order(const std::string& id)
    {
        const auto found = std::ranges::find(orders, id, &Order::id);
        return found == orders.end() ? nullptr : &*found;
    }
    /// By what is paid, whether or not it has been confirmed.
    bool isSoldOut(const Offer& offer) const
    {
        // Goes by event and step, not by product. With a limit of 2, the second paid order closes
        // the sale even if neither has been confirmed.
        const auto isOfIt = [&](const Order& paid) {
            return paid.offer.eventId == offer.eventId && paid.offer.step == offer.step;
        };
        return offer.limit > 0 && std::ranges::count_if(orders, isOfIt) >= offer.limit;
    }

    void fields(auto&& field)
    {
        field("announced", announced);
        field("orders", orders);
        field("gifts", gifts);
    }
};

// --- Gems --------------------------------------------------------------------------------------------------

bool hasBonus(World& world)
{
    return !Calendar(world).running("SHOP_GEM_BONUS").empty();
}

Json::Value getShop(const Call& call)
{
    const bool isBonus = hasBonus(call.world);
    Json::Value items(Json::arrayValue);
    // Shows one set or the other: the event products while the bonus runs, the plain ones
    // otherwise.
    for (const Json::Value& product : call.world.data().section("gem_shop"))
        if (json::flag(product, "is_event") == isBonus)
            items.append(product);
    return record({{"item_list", items}});
}

Offer offerOf(const Json::Value& product, std::string productId)
{
    // Rewards, event, step and limit keep their defaults; whoever sells a package fills them in
    // afterwards.
    return {std::move(productId), json::integer(product, "free_gem"), json::integer(product, "paid_gem")};
}

/// A plain product stays good during the bonus: the player's shop may have been open before.
Offer gemOffer(const Call& call)
{
    const Json::Value& product = call.world.data().row("gem_shop", "gem_id", call.number("gem_id"));
    require(!json::flag(product, "is_event") || hasBonus(call.world), kNotNow, "The bonus is over.");
    return offerOf(product, json::text(product, "product_id"));
}

// --- Packages ----------------------------------------------------------------------------------------------

bool isPlainPackage(const Event& event)
{
    // These types describe one package in their first detail and go through plainOffer. Ladder and
    // pedlar have several to choose from and need functions of their own.
    return event.type == "SHOP_PACKAGE" || event.type == kTackle ||
           event.type == "SHOP_PACKAGE_TARGET_GROUP" || event.type == kTicket;
}

const Json::Value& conditionOf(const Event& event)
{
    // The first detail counts here, whereas the gacha code reads the last.
    return json::member(json::element(event.details(), 0), "condition");
}

const Json::Value& rewardOf(const Event& event)
{
    return json::member(json::element(event.details(), 0), "reward");
}

Offer plainOffer(Player player, const Event& event)
{
    const Json::Value& condition = conditionOf(event);
    // openSaleWindow must have set end_time before; that is the player's own window, which may
    // close before the event does. The tolerance lets a purchase through that was begun at the
    // last moment.
    const Json::Value& state = eventState(player, event);
    require(player.world().now() <= json::integer(state, "end_time") + World::kClockTolerance, kNotNow,
            "The offer is not open for this player.");
    // This count rises when a package is credited. Orders that are paid but not yet confirmed are
    // caught by isSoldOut in announce.
    require(json::number(state, "count") < json::number(condition, "count"), kNotNow, "It is sold out.");
    // Any paid order rules the player out, plain gems included, confirmed or not.
    require(!condition.isMember("group_id") || !hasEverPaid(player), kForbidden,
            "It is for a first purchase.");

    Offer offer = offerOf(condition, json::text(json::member(condition, "product_id"), "GOOGLE"));
    offer.limit = json::number(condition, "count");
    for (const Json::Value& reward : rewardOf(event)) {
        offer.rewards.push_back(Goods::read(reward));
        // Each reward uses up some of the paid gems, and the rest never falls below zero. With 100
        // paid gems and rewards that use 30 and 80, it goes from 100 to 70 to 0.
        offer.paidGems = std::max<std::int64_t>(offer.paidGems - json::integer(reward, "use_gem"), 0);
    }
    return offer;
}

Json::Value& stepCount(Json::Value& state, int step)
{
    // Even reading makes the entry if it is missing, because operator[] adds a null member. That
    // is why the state must not be const.
    return state["step"][std::to_string(step)]["count"];
}

Offer ladderOffer(Player player, const Event& event)
{
    Json::Value& state = eventState(player, event);
    require(state.isMember("start_time"), kNotNow, "The player has no such offer.");
    // Looks for the lowest step that still has purchases left, whatever the order of the list. If
    // steps 1 and 2 may each be bought once and step 1 has been, step 2 is next.
    const Json::Value* next = nullptr;
    for (const Json::Value& step : json::list(conditionOf(event), "package_info")) {
        const int number = json::number(step, "step");
        if (json::number(stepCount(state, number)) < json::number(step, "count") &&
            (!next || number < json::number(*next, "step")))
            next = &step;
    }
    require(next, kNotNow, "All steps are sold out.");

    Offer offer = offerOf(*next, json::text(*next, "product_GOOGLE"));
    offer.step = json::number(*next, "step");
    offer.limit = json::number(*next, "count");
    // The rewards of all steps stand in one list. Those of other steps and those without a
    // positive value are left out.
    for (const Json::Value& reward : json::list(rewardOf(event), "reward_list"))
        if (json::number(reward, "step") == offer.step && json::integer(reward, "value") > 0)
            offer.rewards.push_back(Goods::read(reward));
    return offer;
}

/// His offers follow one another with pauses between them, and the last comes back again and again.
Offer pedlarsOffer(Player player, const Event& event, int wanted)
{
    const Time start = json::integer(eventState(player, event), "target_start_time");
    require(start != 0, kNotNow, "The player has no such offer.");
    const Json::Value& items = json::list(conditionOf(event), "event_package_target_product_list");
    // Time since the start of the item at hand; each turn of the loop takes off the period of one
    // item. Say the first is shown 2 days and hidden 1, the second, last one shown 3 and hidden 2.
    // After 4 days the first doesn't fit, 4 - 3 = 1 is left, and the second is on offer. After 9
    // days 6 are left, 6 % 5 = 1, and it is on offer again.
    Time elapsed = player.world().now() - start;
    for (Json::ArrayIndex i = 0; i < items.size(); ++i) {
        const Time shown = json::integer(items[i], "show_day") * kDay;
        const Time period = shown + json::integer(items[i], "hidden_day") * kDay;
        // A last item without any days would mean a division by zero. For an item still to come
        // elapsed is negative; the remainder keeps the sign, so the test below still refuses it.
        if (i + 1 == items.size() && period > 0)
            elapsed %= period;
        if (json::number(items[i], "id") == wanted && elapsed >= 0 && elapsed < shown) {
            Offer offer = offerOf(items[i], json::text(items[i], "product_GOOGLE"));
            // The step stays zero, so this one purchase counts for the whole event and not for
            // each of its items.
            offer.limit = 1;
            return offer;
        }
        elapsed -= period;
    }
    throw Refusal{kNotNow, "That is not on offer now."};
}

Offer packageOffer(const Call& call)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(call.world.hasCome(event.start) && call.world.now() < event.end, kNotNow,
            "It is not on sale now.");
    require(isPlainPackage(event) || event.type == kLadder || event.type == kPedlar, kUnknown,
            "This event sells nothing.");
    // The type chooses how the offer is put together; each function checks for itself whether this
    // player may have it.
    Offer offer = event.type == kLadder ? ladderOffer(call.player, event)
                  : event.type == kPedlar
                      ? pedlarsOffer(call.player, event, call.number("package_target_product_id"))
                      : plainOffer(call.player, event);
    // Set here for all three kinds. Without it isSoldOut would count the wrong orders and confirm
    // would send no rewards.
    offer.eventId = event.id;
    return offer;
}

// --- Orders ------------------------------------------------------------------------------------------------

template <Offer (*asked)(const Call&)>
void announce(const Call& call)
{
    // The two texts must be there, but their content isn't used: what the product brings comes
    // from the server's data.
    require(!call.text("price").empty() && !call.text("price_type").empty(), kMalformed, "It has no price.");
    const Offer offer = asked(call);
    require(!call.player.state<Purchases>().isSoldOut(offer), kNotNow, "It is sold out.");
    auto& announced = call.player.state<Purchases>().announced;
    // Keeps one offer for each product, so that takeReceipt finds the latest and not an older one.
    std::erase_if(announced, [&](const Offer& older) { return older.productId == offer.productId; });
    announced.push_back(offer);
}

/// What is paid for with real money waits until it is taken.
const Envelope kPaid{.keptFor = Envelope::kForever};

void sendDueGifts(Player player)
{
    // The test also sends: each gift is looked at once, mailed if due, and removed in the same
    // pass, so none goes out twice. Gifts that fell due in the meantime go out together.
    std::erase_if(player.state<Purchases>().gifts, [&](const DailyGift& gift) {
        const bool isDue = gift.dueAt <= player.world().now();
        if (isDue)
            sendMail(player, MailText::DailyGems, gift.goods, kPaid);
        return isDue;
    });
}

const Errand kDailyGifts{"daily_gifts", sendDueGifts};

/// The first today.
Time planGifts(Player player, const Rewards& gifts)
{
    // The first gift is due at once and goes out with the call below, the others a day apart.
    // Three gifts bought at time T are due at T, T + 1 day and T + 2 days, and the result is T + 3
    // days.
    Time day = player.world().now();
    for (const Goods& gift : gifts) {
        player.state<Purchases>().gifts.push_back({day, gift});
        kDailyGifts.plan(player, day);
        day += kDay;
    }
    sendDueGifts(player);
    return day;
}

void creditPackage(Player player, const Offer& offer)
{
    // What is paid for is delivered, also when its event has been taken out of the calendar.
    const auto events = Calendar(player.world()).listed();
    const auto event = std::ranges::find(events, offer.eventId, &Event::id);
    // Stands in for the state when the event is gone: the counts below are written into it and
    // dropped, while the rewards still go out.
    Json::Value forgotten;
    Json::Value& state = event != events.end() ? eventState(player, *event) : forgotten;
    const std::string type = event != events.end() ? event->type : "";

    // Must be the place that plainOffer and ladderOffer read, or a sold-out package would be
    // offered again.
    Json::Value& count = type == kLadder ? stepCount(state, offer.step) : state["count"];
    count = json::number(count) + 1;
    state["buy_time"] = player.world().now();
    // pedlarsOffer takes zero for no offer, so the pedlar leaves after one purchase.
    if (type == kPedlar)
        state["target_start_time"] = 0;
    // The rewards of this type come one a day, and the player's window is moved to the day after
    // the last one.
    if (type == kTicket)
        state["end_time"] = planGifts(player, offer.rewards);
    else
        for (const Goods& reward : offer.rewards)
            sendMail(player, MailText::Package, reward, kPaid);
}

/// Again is no fault: the game may have ended before it heard the first answer.
Json::Value confirm(const Call& call)
{
    // The last of three steps: announce fixes the offer, takeReceipt turns it into an order, and
    // this credits it.
    Order* order = call.player.state<Purchases>().order(call.text("order_id", kLongestOrderId));
    require(order, kUnknown, "The store has not told of this order.");
    const Offer& offer = order->offer;
    // The mark is set and its old value read in one go. A repeated call skips the crediting but
    // gets the same answer.
    if (!std::exchange(order->isCredited, true)) {
        call.player.wallet().add(Currency::Gem, offer.freeGems);
        call.player.wallet().addPaidGems(offer.paidGems);
        if (offer.eventId != 0)
            creditPackage(call.player, offer);
    }
    return record({{"product_id", offer.productId}});
}

const AddActions kActions{once("gemshop_get", getShop),
                          each("billing_purchase", "billing_list", announce<gemOffer>),
                          each("billing_package_purchase", "billing_list", announce<packageOffer>),
                          each("billing_confirm", "billing_list", confirm)};

} // namespace

// --- For others --------------------------------------------------------------------------------------------

std::string Receipt::signatureBy(std::string_view storeSecret) const
{
    // The three texts are signed as a JSON array, which keeps their borders: "ab" and "c" give
    // another signature than "a" and "bc". The store must write them in the same order and form.
    return keyedFingerprint(storeSecret, json::compact(toJson(std::vector{orderId, productId, userKey})));
}

void takeReceipt(World& world, const Receipt& receipt)
{
    // Stands before all else, so a receipt that doesn't fit neither looks up a player nor writes
    // anything.
    require(fitsFingerprint(receipt.signature, fingerprint(receipt.signatureBy(world.setup.storeSecret))),
            kForbidden, "This receipt is not the store's.");
    Purchases& purchases = world.player(playerWithKey(world, receipt.userKey)).state<Purchases>();
    // The store may send a receipt again, which then changes nothing. This must come before the
    // next check, which would refuse the repetition because the order is already known.
    if (purchases.order(receipt.orderId))
        return;
    // Kept with the world and not with the player, so it outlasts his farm: the same receipt
    // cannot bring an order to a new one.
    Json::Value& isKnown = world["order " + receipt.orderId];
    require(isKnown.isNull(), kForbidden, "It was paid out to a farm that is gone.");
    const auto offer = std::ranges::find(purchases.announced, receipt.productId, &Offer::productId);
    require(offer != purchases.announced.end(), kUnknown, "The player has not asked for this product.");
    // announce has checked this already, but several offers can be announced before the first is
    // paid.
    require(!purchases.isSoldOut(*offer), kNotNow, "It is sold out.");
    // The offer is copied and stays announced, so a further receipt for the same product finds it
    // without being asked for again.
    purchases.orders.push_back({receipt.orderId, *offer});
    isKnown = true;
}

bool hasEverPaid(Player player)
{
    // Orders are added by takeReceipt alone, so each one here has been paid for; whether it was
    // confirmed doesn't matter.
    return !player.state<Purchases>().orders.empty();
}

void openSaleWindow(Player player, const Event& event)
{
    const Time now = player.world().now();
    const Json::Value& condition = conditionOf(event);
    // Each kind keeps its level elsewhere: the pedlar's is fixed above, the ladder's stands in the
    // condition itself, the others' in level_info.
    const int level = event.type == kPedlar   ? kPedlarsLevel
                      : event.type == kLadder ? json::number(condition, "level")
                                              : json::number(json::member(condition, "level_info"), "level");
    const bool isSale = isPlainPackage(event) || event.type == kLadder || event.type == kPedlar;
    if (!isSale || !player.world().hasCome(event.start) || player.level() < level)
        return;
    // The game sells a guest no package, and tackle only to who has a boat: pedlar and banner would lead the
    // others nowhere, and their days would run out.
    const bool hasNeverSailed = player.state<Fisher>().rods.empty();
    if (json::flag(player["account"], "is_guest") || (event.type == kTackle && hasNeverSailed))
        return;

    Json::Value& state = eventState(player, event);
    // A window opens once for each player and event. Without this, every later call would move its
    // end and bring the pedlar back after a purchase.
    if (state.isMember("start_time"))
        return;
    const Time days = json::integer(condition, "open_period");
    state["start_time"] = now - World::kClockTolerance; // the game's clock may be a moment behind
    // The window ends with the event at the latest, one unit before its end, since packageOffer
    // refuses at the end itself. With a period of 3 days and 2 days left of the event, it lasts
    // those 2; without a period, it lasts as long as the event.
    state["end_time"] = days > 0 ? std::min(now + days * kDay, event.end - 1) : event.end - 1;
    // The pedlar's items are reckoned from this moment, not from start_time, so his first item
    // gets its full days.
    if (event.type == kPedlar)
        state["target_start_time"] = now;
}

} // namespace server
