// A fruit tree that has withered for the first time calls for help, a friend heals it, and its owner thanks
// him.
#include "server/Deeds.h"
#include "server/Social.h"
#include "server/Trees.h"

namespace server {
namespace {

constexpr const char* kList = "object_list";
constexpr int kAlreadyHelped = 31005;
constexpr int kObjectIsGone = 30037;
constexpr int kAgeOfFirstWithering = 3;
/// A friend who leaves in between must not hold the tree for ever.
constexpr Time kLockSeconds = 30;

struct TreeLock
{
    static constexpr const char* kTopic = "tree_locks";

    Id holder = 0;
    Time endsAt = 0;

    void fields(auto&& field)
    {
        field("holder", holder);
        field("end_time", endsAt);
    }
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

void requireNeed(const PlacedObject& tree)
{
    require(tree.helper == 0, kAlreadyHelped, "This tree has had its help.");
    require(tree.asksForHelp, kNotNow, "This tree does not call for help.");
}

void askForHelp(const Call& call)
{
    PlacedObject& tree = treeOf(call, call.player);
    require(tree.age == kAgeOfFirstWithering && tree.queue.empty() && !tree.asksForHelp, kNotNow,
            "This tree cannot call for help.");
    tree.asksForHelp = true;
}

void lock(const Call& call)
{
    const Player owner = ownerOf(call);
    const PlacedObject& tree = treeOf(call, owner);
    if (owner.id() != call.player.id())
        requireNeed(tree);
    trees::endLock(call, owner, tree.id);
    owner.records<TreeLock>().put(tree.id, {call.player.id(), call.world.now() + kLockSeconds});
}

void help(const Call& call)
{
    const Player owner = ownerOf(call);
    require(owner.id() != call.player.id(), kForbidden, "Only a friend can heal a tree.");
    PlacedObject& tree = treeOf(call, owner);
    requireNeed(tree);
    trees::endLock(call, owner, tree.id);
    tree.helper = call.player.id();
    tree.helperName = json::text(call.player["nickname"]);
    tree.helperPicture = pictureOf(call.player);
    noteHelper(owner, call.player);
    countDeed(call.player, "HELP_TREE_COUNT");
    call.push(owner.id(), "object_tree_help_sync", toJson(tree));
}

void thank(const Call& call)
{
    PlacedObject& tree = treeOf(call, call.player);
    require(tree.helper != 0 && !tree.hasThanked, kNotNow, "There is no help to thank for.");
    tree.hasThanked = true;
    ++tree.age;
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

void trees::endLock(const Call& call, Player owner, Id tree)
{
    const TreeLock* held = owner.records<TreeLock>().find(tree);
    if (!held)
        return;
    require(held->holder == call.player.id() || held->endsAt <= call.world.now(), kNotNow,
            "Somebody else is at this tree.");
    owner.records<TreeLock>().erase(tree);
}

} // namespace server
