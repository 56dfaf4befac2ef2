// The train. Whoever fills a box pays for it and gets its rewards; the owner gets those of the full train. A
// box that calls for help is open to all, so it is locked first.
#include "server/Train.h"

#include "server/Actions.h"
#include "server/Adverts.h"
#include "server/Agenda.h"
#include "server/Deeds.h"
#include "server/Events.h"
#include "server/Experience.h"
#include "server/History.h"
#include "server/Rankings.h"
#include "server/Session.h"
#include "server/Social.h"

namespace server {
namespace {

// Runs the train from one arrival to the next: makeTrain fills it with boxes, the owner or helpers
// fill those, and deliver or letPass sends it off and makes its successor at once. Trains are not
// moved by a timer; their stored times are compared with the clock when somebody asks. Each player
// has one train, which makeTrain overwrites, so whatever is needed of the old one must be read
// before. Boxes that call for help are answered later by sample neighbours, through an errand.
constexpr const char* kBoxes = "slot_list";
constexpr const char* kTrains = "order_mass_list";
// With these two the game fetches the train anew, and goes on.
constexpr int kBoxIsFilled = 42002;
constexpr int kBoxIsOutOfReach = 42008;

constexpr int kStation = 500049;
constexpr int kStationLevel = 17;
constexpr int kKindsOfGoods = 3;
constexpr int kLevelsPerRow = 8; // then each kind fills one more box
constexpr int kFewestRows = 2, kMostRows = 4;
constexpr int kWorthOfABoxPerLevel = 8;
constexpr int kMostInABox = 15;
constexpr int kCoinPercent = 120;
constexpr int kMostCalls = 3;
/// A call for the train may be this long on its way. Later, it would take gems for nothing.
constexpr Time kGrace = 30;
/// So long after he has asked for a neighbour's train, a visitor may still be at it.
constexpr Time kVisit = 300;

// --- Coming and going --------------------------------------------------------------------------------------

bool hasStation(Player player)
{
    const Farm farm = player.farm();
    return player.level() >= kStationLevel &&
           std::ranges::any_of(farm.objects().idsWith("object_id", kStation),
                               [&](Id id) { return farm.object(id).isOpen; });
}

/// A sample player may say what his first train asks for. Others ask for what that player can make.
OrderLines wantedGoods(Player owner, Player maker)
{
    // An id of 0 means that he has had no train yet. If his first train names no goods, they are
    // drawn as for the others.
    if (owner.state<Train>().id == 0)
        if (auto first = fromJson<OrderLines>(owner["first_train"]); !first.empty())
            return first;
    // The worth follows the level of the maker, not of the owner: level 20 gives 160 for a box.
    return chooseGoods(owner.world(), owner.world().lots("trains"), orderableItems(maker), kKindsOfGoods,
                       maker.level() * kWorthOfABoxPerLevel, kMostInABox);
}

/// Whoever has helped gets his thanks, also from an owner who was away or had no time to tap them.
void thankAllHelpers(Player owner)
{
    // The exchange marks the box while testing it, so one box never brings two thanks. A helper of
    // 0 means that nobody is noted.
    for (TrainBox& box : owner.state<Train>().boxes)
        if (box.helper != 0 && !std::exchange(box.hasThanked, true))
            thankHelper(owner, box.helper);
}

Train& makeTrain(Player owner, Player maker, Time arrival)
{
    World& world = owner.world();
    // Has to come before the train is replaced, for the helpers are noted only in its boxes.
    if (!isSampleNeighbour(owner))
        thankAllHelpers(owner);
    Train train{.id = owner.newServerId(), .arrivesAt = arrival, .leavesAt = arrival + Train::kStay};
    // How many boxes each kind of goods fills. Level 17 gives 2, level 25 gives 3, and 33 or more
    // gives 4, so three kinds make 6, 9 or 12 boxes.
    const int rows = std::min(kFewestRows + (owner.level() - kStationLevel) / kLevelsPerRow, kMostRows);
    OrderLines freight;
    // The boxes lie kind by kind: with 2 rows, slots 1 and 2 ask for the first kind, 3 and 4 for
    // the second.
    for (const OrderLine& goods : wantedGoods(owner, maker))
        freight.insert(freight.end(), rows, goods);
    for (const OrderLine& goods : freight)
        train.boxes.push_back({.slot = static_cast<int>(train.boxes.size()) + 1,
                               .item = goods.item,
                               .count = goods.count,
                               .rewards = rewardsFor(world, {goods}, kCoinPercent)});
    // Takes only the last reward for the whole freight, so it relies on the order in which
    // rewardsFor lists them. The marbles are as many as the rows.
    train.rewards = {rewardsFor(world, freight, 0).back(),
                     {"CURRENCY", static_cast<int>(Currency::BlueMarble), rows}};
    // Returns the stored train, not the local one, so a caller who changes its boxes changes the
    // state.
    return owner.state<Train>() = train;
}

/// While the secret shop is there, full trains bring what it takes. The game asks for its train anew when
/// that begins and when it ends.
void followSecretShop(World& world, Train& train)
{
    const bool isThere = !Calendar(world).running("SECRET_SHOP").empty();
    // Sets the id both ways, so that marbles return when the shop has gone. deliver pays what was
    // last written here, which is what the player's game shows.
    for (OrderReward& reward : train.rewards)
        if (reward.type == "CURRENCY")
            reward.id = static_cast<int>(isThere ? Currency::SecretCoupon : Currency::BlueMarble);
}

/// Notes that the player's game shows this train.
Json::Value show(Player player, Player owner)
{
    Train& train = owner.state<Train>();
    if (player.id() == owner.id()) // else his game would still show the other
        followSecretShop(player.world(), train);
    else
        owner["train_seen_at"] = player.world().now();
    // watchedTrainBoxes reads this back. The id of the train tells it whether the owner still has
    // the same one.
    player["watched_train"] = record({{"user_id", owner.id()}, {"server_action_id", train.id}});
    return toJson(train);
}

/// The game does not ask for the train that follows.
Json::Value withTrain(Player owner, Json::Value result = Json::objectValue)
{
    Json::Value train = show(owner, owner);
    train["result"] = true;
    Json::Value data;
    data[kTrains].append(std::move(train));
    return followedBy(std::move(result), "order_mass_get", std::move(data));
}

bool awaitsTrain(Player owner)
{
    // Without a train the time of leaving is 0, which is long past, so this also holds for the
    // first one.
    return owner.world().hasCome(owner.state<Train>().leavesAt) && hasStation(owner);
}

/// A sample neighbour's train is there whenever somebody looks, and needs a hand that he can lend.
void makeNeighboursTrain(Player owner, Player visitor)
{
    const Time now = owner.world().now();
    // The arrival is set back, so the train is at the station already.
    for (TrainBox& box : makeTrain(owner, visitor, now - Train::kNeighboursDelay).boxes) {
        // Slots 1, 5 and 9 call for help: two calls on a train of 6 boxes, three on one of 9 or
        // 12.
        box.asksForHelp = box.slot % kMostRows == 1;
        box.askedAt = box.asksForHelp ? now : 0;
    }
}

Json::Value get(const Call& call)
{
    const Player owner = call.world.player(json::integer(call.data));
    const bool isOwn = owner.id() == call.player.id();
    require(!isOwn || hasStation(owner), kNotNow, "No train stops here yet.");
    // A full one waits until it is sent off, for he may be elsewhere when its time is over.
    if (awaitsTrain(owner) && !(isOwn && owner.state<Train>().isFull())) {
        // The owner's next train keeps the pause after the last. Were the pause 300 and the last
        // gone at 1000, asking at 1100 would give 1300, and asking at 2000 would give 2000. The
        // first one comes at once.
        const Time left = owner.state<Train>().leavesAt;
        // The overdue train of another real player is left as it is, for only his own request
        // makes the next.
        if (isOwn)
            makeTrain(owner, owner, std::max(left == 0 ? 0 : left + Train::kPause, call.world.now()));
        else if (isSampleNeighbour(owner))
            makeNeighboursTrain(owner, call.player);
    }
    return owner.state<Train>().id != 0 ? show(call.player, owner) : Json::Value();
}

Train& arrivedTrain(const Call& call)
{
    Train& train = call.player.state<Train>();
    // Only the arrival is tested, so an overdue train can still be delivered or let pass.
    require(train.id != 0 && call.world.hasCome(train.arrivesAt), kNotNow, "No train is at the station.");
    return train;
}

Json::Value sendOff(const Call& call, const char* news, Json::Value result = Json::objectValue)
{
    call.push(call.player.id(), news, {});
    // The pause runs from now and not from the planned departure, so an early delivery brings the
    // next train sooner.
    makeTrain(call.player, call.player, call.world.now() + Train::kPause);
    return withTrain(call.player, std::move(result));
}

std::int64_t experienceOf(const OrderRewards& rewards)
{
    std::int64_t exp = 0;
    for (const OrderReward& reward : rewards)
        if (reward.type == "ETC" && reward.id == kFarmExperience)
            exp += reward.value;
    return exp;
}

// Reads the stored train, so it has to run before sendOff replaces it.
void rewardForEvents(Player owner)
{
    const Calendar calendar(owner.world());
    countForEvents(owner, "ORDER_MASS_COUNT");
    rankTrain(owner, experienceOf(owner.state<Train>().rewards), owner.state<Train>().boxes.size());
    // Set to 1, not counted up: two trains sent before the bonus is fetched still give one draw.
    if (const auto bonus = calendar.running("ORDER_MASS_BONUS"); !bonus.empty())
        eventState(owner, bonus.front())["rewardable"] = 1;
    payEventItem(owner, "order_mass_reward");
}

/// However late: until he has asked for the next, it is the train that his game shows.
Json::Value deliver(const Call& call)
{
    const Train& train = arrivedTrain(call);
    require(train.isFull(), kNotNow, "The train is not full.");
    // A copy, so the raised values are paid out while the ranking below still reads the plain ones
    // from the stored train.
    OrderRewards rewards = train.rewards;
    for (OrderReward& reward : rewards)
        if (reward.id == kFarmExperience || reward.id == static_cast<int>(Currency::BlueMarble))
            reward.value = static_cast<std::int64_t>(rewardUpRate(call.world, "ORDER_MASS", reward.id) *
                                                     static_cast<float>(reward.value));
    call.player.credit(payoutOf(rewards));
    rewardForEvents(call.player);
    for (const char* type : {"ORDER_MASS_DELIVER_COUNT", "ORDER_MASS_DELIVER_SEQUENT_COUNT",
                             "ORDER_MASS_DELIVER_IN_DEADLINE_COUNT"})
        countDeed(call.player, {type});
    // Must be read before sendOff, after which this reference shows the next train. The value is
    // negative for a late delivery.
    countDeed(call.player, {"ORDER_MASS_DELIVER_REMAIN_TIME_COUNT", train.leavesAt - call.world.now()});
    countInHistory(call.player, Tally::TrainsSent);
    Json::Value& sent = call.player["train_clear_count"];
    sent = json::integer(sent) + 1;
    return sendOff(call, "order_mass_deliver_sync", record({{"train_clear_count", sent}}));
}

Json::Value letPass(const Call& call)
{
    // Called only for its refusal.
    arrivedTrain(call);
    breakSeries(call.player, "ORDER_MASS_DELIVER_SEQUENT_COUNT");
    return sendOff(call, "order_mass_delete_sync");
}

Json::Value hurry(const Call& call)
{
    Train& train = call.player.state<Train>();
    const Time now = call.world.now();
    require(train.id != 0 && now < train.arrivesAt + kGrace, kNotNow, "No train is on its way.");
    // A train that came within the grace time keeps its arrival: come at 100 and called at 110, it
    // stays at 100. One due at 400 would now arrive at 110, and the departure moves with it.
    train.arrivesAt = std::min(train.arrivesAt, now);
    train.leavesAt = train.arrivesAt + Train::kStay;
    call.push(call.player.id(), "order_mass_regenerate_sync", {});
    return withTrain(call.player);
}

Json::Value hurryForGems(const Call& call)
{
    const std::int64_t price = call.world.data().factor("ORDER_MASS_GEM_TO_REGENERATE");
    // The game sends the price that it has shown. Unless that matches the present one, no gems are
    // taken.
    require(price > 0 && json::integer(call.data) == price, kNotNow, "Calling the train has another price.");
    call.player.pay({Goods::of(Currency::Gem, price)});
    return hurry(call);
}

Json::Value hurryForAdvert(const Call& call)
{
    takeAdReward(call.player, "ORDER_MASS", call.data, call.world.now());
    return hurry(call);
}

Goods drawnGift(World& world, const Event& event)
{
    // Drawn from the reward list in the first detail of the event, both for drawBonus and for
    // settleTrainGift.
    const Json::Value& pool = json::member(json::element(event.details(), 0), "reward");
    return Goods::read(world.lots("train gifts").anyRow(pool));
}

Json::Value drawBonus(const Call& call)
{
    const Event event = Calendar(call.world).event(json::integer(call.data));
    Json::Value& state = eventState(call.player, event);
    // The id comes from the request, so the type is tested as well as the waiting bonus.
    require(event.type == "ORDER_MASS_BONUS" && json::integer(state, "rewardable") != 0, kNotNow,
            "No bonus waits for him.");
    state["rewardable"] = 0;
    Goods won = drawnGift(call.world, event);
    if (won.type == "RESIDENT")
        won.type = "RESIDENT_MAIL"; // the reply has no record of him
    call.player.credit({won});
    return record({{"reward_list", toJson(Rewards{won})}});
}

// --- Boxes -------------------------------------------------------------------------------------------------

TrainBox& boxOf(const Call& call, Player owner)
{
    Train& train = owner.state<Train>();
    // A train that has been replaced no longer matches the id. The departure is stretched a little
    // for requests that are still on their way.
    require(train.id == call.integer("server_action_id") &&
                call.world.now() < train.leavesAt + kTimeInTransit,
            kBoxIsOutOfReach, "This train has left.");
    require(call.world.hasCome(train.arrivesAt), kNotNow, "This train has not come yet.");
    const int slot = call.number("slot");
    require(slot >= 1 && slot <= std::ssize(train.boxes), kUnknown, "The train has no such box.");
    // Slots count from 1, so slot 1 is the first element; the range was checked just before.
    return train.boxes[slot - 1];
}

Player ownerOf(const Call& call)
{
    return call.world.player(call.integer("user_id"));
}

/// One that the player may fill now.
TrainBox& openBoxOf(const Call& call)
{
    const Player owner = ownerOf(call);
    TrainBox& box = boxOf(call, owner);
    // Asked before the lock, so that whoever comes too late learns that the box is full.
    require(box.filledAt == 0, kBoxIsFilled, "This box is full.");
    require(box.asksForHelp || owner.id() == call.player.id(), kForbidden, "This box is left to its owner.");
    require(box.lock.admits(call.player.id(), call.world.now()), kBoxIsOutOfReach,
            "Somebody else is at this box.");
    return box;
}

void lock(const Call& call)
{
    // openBoxOf refuses while somebody else holds the box, so nobody's lock is taken over here.
    openBoxOf(call).lock.take(call.player.id(), ownerOf(call).id(), call.world.now());
}

void closeBox(TrainBox& box, Player owner, Player filler)
{
    World& world = owner.world();
    // From now on openBoxOf and askForHelp take the box as full, since they look for a time of 0.
    box.filledAt = world.now();
    if (box.asksForHelp) {
        box.helper = filler.id();
        box.helperPicture = pictureOf(filler);
        // An owner who fills his own calling box counts as thanked, so he gets no mail from
        // himself.
        box.hasThanked = filler.id() == owner.id();
    }
    noteHelper(owner, filler);
    if (filler.id() != owner.id())
        countInHistory(filler, Tally::BoxesFilledForFriends);
    Json::Value entry = toJson(box);
    entry["result"] = true;
    world.push({owner.id(), "order_mass_item_deliver_sync",
                record({{"result_list", toJson(std::vector{entry})}}), filler.id()});
}

void fillFor(const Call& call, TrainBox& box, const Goods& price)
{
    // Paid before anything is credited or the box is closed.
    call.player.pay({price}, call.shortfall());
    // A copy: the bonus for this product goes into what is paid now, while the box that closeBox
    // sends to the owner keeps its plain rewards.
    OrderRewards rewards = box.rewards;
    for (OrderReward& reward : rewards)
        reward.value += productBonus(call.world, "ORDER_MASS", box.item, reward.value);
    call.player.credit(payoutOf(rewards));
    std::int64_t coins = 0;
    for (const OrderReward& reward : rewards)
        if (reward.type == "CURRENCY" && Currency{reward.id} == Currency::Coin) {
            countDeed(call.player, {"ORDER_MASS_DELIVER_GET_COIN", reward.value});
            coins += reward.value;
        }
    // Coins and experience are added up for the ranking: 30 and 12 count as 42.
    rankBox(call.player, coins + experienceOf(rewards));
    if (ownerOf(call).id() != call.player.id())
        countDeed(call.player, {"HELP_ORDER_MASS_COUNT"});
    closeBox(box, ownerOf(call), call.player);
}

void fill(const Call& call)
{
    TrainBox& box = openBoxOf(call);
    fillFor(call, box, Goods::item(box.item, box.count));
}

void fillByCoupon(const Call& call)
{
    // One coupon fills the box, however many goods it asks for, and the rewards are the same.
    fillFor(call, openBoxOf(call), Goods::of(Currency::TrainCoupon, 1));
}

// --- Help --------------------------------------------------------------------------------------------------

void answerCalls(Player owner);
// The function is declared ahead because the two need each other: answerCalls plans this errand
// again for a locked box.
const Errand kAnswerCalls{"train_help", answerCalls};

/// A sample neighbour fills what nobody else has, and lets a friend finish who is at it.
void answerCalls(Player owner)
{
    World& world = owner.world();
    Train& train = owner.state<Train>();
    const std::vector<Id> helpers = world.sampleNeighbours();
    const Time now = world.now();
    // Once the train's time is over its calls stay unanswered, and no further run is planned.
    if (helpers.empty() || now >= train.leavesAt)
        return;
    for (TrainBox& box : train.boxes) {
        // A run may have been planned for another box, so one that called later is passed over
        // until its own delay has ended.
        if (!box.awaitsHelp() || now < box.askedAt + Train::kNeighboursDelay)
            continue;
        // Looks again when the lock ends. If the box has been filled by then it no longer waits
        // and is skipped.
        if (now < box.lock.endsAt)
            kAnswerCalls.plan(owner, box.lock.endsAt);
        else
            closeBox(box, owner, world.player(world.lots("train helpers").anyOf(helpers)));
    }
}

void askForHelp(const Call& call)
{
    // Looks only at the caller's own train, so nobody can call for help in another's name.
    TrainBox& box = boxOf(call, call.player);
    require(box.filledAt == 0 && !box.asksForHelp, kNotNow, "This box cannot call for help.");
    // Filled boxes count too, since a call is not taken back: three for each train, not three at a
    // time.
    require(std::ranges::count(call.player.state<Train>().boxes, true, &TrainBox::asksForHelp) < kMostCalls,
            kNotNow, "This train has had all its calls for help.");
    box.asksForHelp = true;
    box.askedAt = call.world.now();
    call.push(call.player.id(), "order_mass_item_help_request_sync", toJson(box));
    kAnswerCalls.plan(call.player, box.askedAt + Train::kNeighboursDelay);
}

/// Twice does no harm: a train that was fetched meanwhile may have made the game forget the first time.
void thank(const Call& call)
{
    TrainBox& box = boxOf(call, call.player);
    require(box.helper != 0, kNotNow, "There is no help to thank for.");
    // The same mark is used by thankAllHelpers, so whichever runs first sends the only mail.
    if (!std::exchange(box.hasThanked, true))
        thankHelper(call.player, box.helper);
}

const AddActions kActions{each("order_mass_get", "user_list", get, kTrains),
                          once("order_mass_deliver", deliver),
                          once("order_mass_delete", letPass),
                          each("order_mass_regenerate_cost", "gem_count_list", hurryForGems, kTrains),
                          once("order_mass_regenerate_after_ad", hurryForAdvert),
                          each("order_mass_random_bonus_get", "event_id_list", drawBonus),
                          each("order_mass_item_deliver_lock", kBoxes, lock),
                          each("order_mass_item_deliver", kBoxes, fill),
                          each("order_mass_item_deliver_cost", kBoxes, fill),
                          each("order_mass_item_deliver_coupon", kBoxes, fillByCoupon),
                          each("order_mass_item_help_request", kBoxes, askForHelp),
                          each("order_mass_item_help_reply", kBoxes, thank)};

} // namespace

void settleTrainGift(Player player, const Event& event)
{
    Json::Value& gifts = eventState(player, event)["rewardable"];
    // A bonus that was not fetched is drawn now and sent instead. It is cleared below, so a second
    // call sends nothing.
    if (json::integer(gifts) != 0)
        sendUnfetched(player, event, drawnGift(player.world(), event));
    gifts = 0;
}

void makeNeighboursTrains(Player visitor)
{
    World& world = visitor.world();
    const std::vector<int> makeable = orderableItems(visitor);
    // One waiting box with goods that the visitor cannot make is enough.
    const auto isTooHard = [&](const TrainBox& box) { // the train has come for somebody else
        return box.awaitsHelp() && std::ranges::count(makeable, box.item) == 0;
    };
    for (const Id id : world.sampleNeighbours()) {
        const Player owner = world.player(id);
        // Seen at 1000, a train stays until 1300, even if it is too hard for this visitor. An
        // overdue one is replaced all the same.
        const bool isInUse = world.now() < json::integer(owner["train_seen_at"]) + kVisit;
        if (awaitsTrain(owner) || (!isInUse && std::ranges::any_of(owner.state<Train>().boxes, isTooHard)))
            makeNeighboursTrain(owner, visitor);
    }
}

Time trainHelpTime(Player player)
{
    const Train& train = player.state<Train>();
    // Stays 0 if no box waits or the train has left.
    Time latest = 0;
    for (const TrainBox& box : train.boxes)
        if (box.awaitsHelp() && player.world().now() < train.leavesAt)
            latest = std::max(latest, box.askedAt);
    return latest;
}

Json::Value watchedTrainBoxes(Player player)
{
    const Json::Value& watched = player["watched_train"];
    const Id owner = json::integer(watched, "user_id");
    if (!player.world().hasPlayer(owner))
        return {};
    const Train& train = player.world().player(owner).state<Train>();
    // Null once the owner has another train, since its boxes would not belong to the one on the
    // player's screen.
    return train.id == json::integer(watched, "server_action_id") ? toJson(train.boxes) : Json::Value();
}

} // namespace server
