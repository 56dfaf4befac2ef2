// A fruit tree that has withered for the first time calls for help, a friend heals it, and its owner thanks
// him.
#include "server/Agenda.h"
#include "server/Deeds.h"
#include "server/History.h"
#include "server/Lock.h"
#include "server/Social.h"
#include "server/Trees.h"

#include <algorithm>

namespace server {
namespace {

// Carries a fruit tree through its call for help: the owner marks the tree, a friend or a planned
// sample neighbour heals it, and the owner's thanks set hasThanked, which beginFruit demands
// before the tree bears once more. The state lies in the tree itself, in locks kept with the
// owner's records under the tree's id, and in the owner's time of the last call. When a sample
// neighbour owns the tree, errands thank, let it bear and wither it again, so it goes round in a
// ring.
constexpr const char* kList = "object_list";
constexpr int kAlreadyHelped = 31005;
constexpr int kObjectIsGone = 30037;
// Harvests raise the age up to here; from here on beginFruit refuses new fruit unless help was
// thanked for.
constexpr int kAgeOfFirstWithering = 3;
constexpr int kLastAge = 4;
/// After so long a sample neighbour answers a call for help.
constexpr Time kNeighboursDelay = 120;
/// A sample neighbour thanks for help after the first, and needs it again after the second.
constexpr Time kNeighboursThanks = 60;
// Counted from the thanks, not from the help: a tree healed at 0 is thanked for at 60 and withers
// again at 21660 at the earliest.
constexpr Time kNeighboursRelapse = 6 * 3600;
constexpr const char* kLastCall = "tree_help_time";
struct TreeLock : Lock
{
    static constexpr const char* kTopic = "tree_locks";
};

Player ownerOf(const Call& call)
{
    return call.world.player(call.integer("user_id"));
}

PlacedObject& treeOf(const Call& call, Player owner)
{
    PlacedObject& tree = owner.farm().object(call.integer("client_action_id"));
    require(call.world.data().object(tree.kind).type == "TREE", kForbidden, "This is no fruit tree.");
    return tree;
}

// The helper is checked first because asksForHelp stays set after healing; a healed tree is thus
// refused as already helped and not as one that never called.
void requireNeed(const PlacedObject& tree)
{
    require(tree.helper == 0, kAlreadyHelped, "This tree has had its help.");
    require(tree.asksForHelp, kNotNow, "This tree does not call for help.");
}

// Gives back a copy and stores nothing, so a caller that changes the lock must put it back itself.
// A tree without a record gets a fresh lock, which goes through the same check.
TreeLock admittingLock(const Call& call, Player owner, Id tree)
{
    const TreeLock* held = owner.records<TreeLock>().find(tree);
    const TreeLock lock = held ? *held : TreeLock();
    require(lock.admits(call.player.id(), call.world.now()), kNotNow, "Somebody else is at this tree.");
    return lock;
}

void heal(Player owner, PlacedObject& tree, Player helper)
{
    tree.helper = helper.id();
    tree.helperName = json::text(helper["nickname"]);
    tree.helperPicture = pictureOf(helper);
    noteHelper(owner, helper);
    // Taken only after the helper's fields are set, so that the owner's game is told who came.
    Json::Value news = toJson(tree);
    news["result"] = true;
    owner.world().push({owner.id(), "object_tree_help_sync",
                        record({{"result_list", toJson(std::vector{news})}}), helper.id()});
}

// Declared ahead because the errand needs the function and the function plans the errand anew.
void answerCall(Player owner);
const Errand kAnswerCall{"tree_help", answerCall};

/// One tree for each call. Whoever is at one may finish first.
void answerCall(Player owner)
{
    World& world = owner.world();
    const std::vector<Id> helpers = world.sampleNeighbours();
    for (const Id id : owner.farm().objects().idsWith("is_help", true)) {
        PlacedObject& tree = owner.farm().object(id);
        if (tree.helper != 0 || helpers.empty())
            continue;
        // A running lock puts the whole errand off to its end. With a lock until 500 it comes back
        // at 500, when endsAt is no longer later than now, and heals.
        if (const TreeLock* held = owner.records<TreeLock>().find(id); held && held->endsAt > world.now())
            return kAnswerCall.plan(owner, held->endsAt);
        return heal(owner, tree, world.player(world.lots("tree helpers").anyOf(helpers)));
    }
}

void acceptHelp(Player owner, PlacedObject& tree)
{
    tree.hasThanked = true;
    thankHelper(owner, tree.helper);
}

/// So that there is always somebody to help, a sample neighbour's tree never gets to its last year.
void witherAgain(Player neighbour)
{
    // asksForHelp is left set, so with the helper gone requireNeed lets the next friend in without
    // a new call.
    for (const Id id : neighbour.farm().objects().idsWith("is_replied", true)) {
        PlacedObject& tree = neighbour.farm().object(id);
        tree.queue.clear();
        tree.age = kAgeOfFirstWithering;
        tree.helper = 0;
        tree.helperName = tree.helperPicture = {};
        tree.hasThanked = false;
        neighbour[kLastCall] = neighbour.world().now();
    }
}

const Errand kWitherAgain{"tree_withers_again", witherAgain};

// Sets the last age directly, without beginFruit, and replaces the queue by a single fruit that
// starts now and is ready after its makeTime.
void bearOnceMore(Player neighbour, PlacedObject& tree)
{
    const Time now = neighbour.world().now();
    const auto fruit =
        fromJson<ItemKind>(neighbour.world().data().row("base/item", "make_object_id", tree.kind));
    tree.age = kLastAge;
    tree.queue = {{neighbour.nextClientId(), tree.id, fruit.id, now, now, now + fruit.makeTime}};
    neighbour.noteClientId(tree.queue.front().id);
}

void thankAsNeighbour(Player neighbour)
{
    for (const Id id : neighbour.farm().objects().idsWith("is_help", true)) {
        PlacedObject& tree = neighbour.farm().object(id);
        // Trees still without help and trees already thanked for are passed over, so a second
        // errand that finds nothing new does nothing.
        if (tree.helper == 0 || tree.hasThanked)
            continue;
        acceptHelp(neighbour, tree);
        bearOnceMore(neighbour, tree);
        kWitherAgain.plan(neighbour, neighbour.world().now() + kNeighboursRelapse);
    }
}

const Errand kThankAsNeighbour{"tree_thanks", thankAsNeighbour};

void askForHelp(const Call& call)
{
    PlacedObject& tree = treeOf(call, call.player);
    // Only a tree at the first withering with nothing growing may call, and only once, since
    // asksForHelp is not cleared for a player's tree here.
    require(tree.age == kAgeOfFirstWithering && tree.queue.empty() && !tree.asksForHelp, kNotNow,
            "This tree cannot call for help.");
    tree.asksForHelp = true;
    call.player[kLastCall] = call.world.now();
    kAnswerCall.plan(call.player, call.world.now() + kNeighboursDelay);
}

void lock(const Call& call)
{
    const Player owner = ownerOf(call);
    const PlacedObject& tree = treeOf(call, owner);
    // The owner may lock his own tree whatever its state; a visitor only one that still needs
    // help.
    if (owner.id() != call.player.id())
        requireNeed(tree);
    TreeLock lock = admittingLock(call, owner, tree.id);
    lock.take(call.player.id(), owner.id(), call.world.now());
    owner.records<TreeLock>().put(tree.id, lock);
}

void help(const Call& call)
{
    const Player owner = ownerOf(call);
    require(owner.id() != call.player.id(), kForbidden, "Only a friend can heal a tree.");
    PlacedObject& tree = treeOf(call, owner);
    requireNeed(tree);
    // Stands before the deed and the healing, because it refuses when somebody else holds the
    // tree.
    trees::endLock(call, owner, tree.id);
    countDeed(call.player, {"HELP_TREE_COUNT"});
    heal(owner, tree, call.player);
    countInHistory(call.player, Tally::TreesHealed);
    if (isSampleNeighbour(owner))
        kThankAsNeighbour.plan(owner, call.world.now() + kNeighboursThanks);
}

void thank(const Call& call)
{
    PlacedObject& tree = treeOf(call, call.player);
    require(tree.helper != 0 && !tree.hasThanked, kNotNow, "There is no help to thank for.");
    acceptHelp(call.player, tree);
}

/// Anybody may look at any farm.
Json::Value getObject(const Call& call)
{
    const Id id = call.integer("client_action_id");
    if (const PlacedObject* object = ownerOf(call).farm().objects().find(id))
        return toJson(*object);
    throw Refusal{kObjectIsGone, "This object is gone.", json::compact(record({{"client_action_id", id}}))};
}

const AddActions kActions{each("object_tree_help_request", kList, askForHelp),
                          each("object_tree_lock", kList, lock), each("object_tree_help", kList, help),
                          each("object_tree_help_reply", kList, thank), each("object_get", kList, getObject)};

} // namespace

int trees::countInNeed(Player owner)
{
    return static_cast<int>(
        std::ranges::count_if(owner.farm().objects().idsWith("is_help", true),
                              [&](Id id) { return owner.farm().object(id).helper == 0; }));
}

// Zero means that no tree waits for help, even if an earlier call left its time behind.
Time trees::helpTime(Player owner)
{
    return countInNeed(owner) > 0 ? json::integer(owner[kLastCall]) : 0;
}

// Younger trees pass untouched. At age 3 with thanks given the tree goes to 4 and bears one last
// time; at 4 it is refused for good.
void trees::beginFruit(const MasterData& data, PlacedObject& maker)
{
    if (data.object(maker.kind).type != "TREE" || maker.age < kAgeOfFirstWithering)
        return;
    require(maker.age == kAgeOfFirstWithering && maker.hasThanked, kNotNow, "This tree has withered.");
    maker.age = kLastAge;
}

// The cap keeps a spent tree at 4: harvests lead from 2 to 3, and after the last fruit min(5, 4)
// leaves 4.
void trees::countHarvest(const MasterData& data, PlacedObject& maker)
{
    if (data.object(maker.kind).type == "TREE")
        maker.age = std::min(maker.age + 1, kLastAge);
}

void trees::endLock(const Call& call, Player owner, Id tree)
{
    // Called for its refusal alone; the lock it returns is not needed, as the record is erased
    // next.
    admittingLock(call, owner, tree);
    owner.records<TreeLock>().erase(tree);
}

} // namespace server
