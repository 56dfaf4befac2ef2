/*
 * Lets gifts or chests appear over time during an event, at home and on visits, and hands out
 * their contents. layOutMysteryObjects fills both sets up to the event's limit, and open takes one
 * object out and pays or credits for it. They share the player's state for the event, where each
 * set has its own objects, next key, next time and count of open chests. A next time of 0 means
 * that the set is full and its clock stands still; open starts it again.
 */
#include "server/MysteryObjects.h"

#include "server/Actions.h"
#include "server/Events.h"
#include "server/Gacha.h"
#include "server/Session.h"

namespace server {
namespace {

// These strings must stand above kActions, whose construction uses them: globals of one file are
// set up from top to bottom.
const std::string kGifts = "USER_CURRENCY_MYSTERY_OBJECT";
const std::string kChests = "MYSTERY_PAY_OBJECT";
const std::string kAtHome;
const std::string kOnVisits = "others_"; ///< before the keys of that set

// The last entry of the event's details holds both the terms and what is drawn from.
const Json::Value& offerOf(const Event& event)
{
    return json::element(event.details(), event.details().size() - 1);
}

/// A chest is locked while as many open ones lie there as the event allows.
void layOut(Player player, const Event& event, const std::string& set)
{
    World& world = player.world();
    Json::Value& state = eventState(player, event);
    const Json::Value& terms = json::member(offerOf(event), "condition");
    const int most = json::number(terms, set + "max_regen_count");
    const Time wait = json::integer(terms, set + "regen_time");
    Json::Value& objects = state[set + "reward"];
    Json::Value& nextKey = state[set + "next_regen_key"];
    Json::Value& nextAt = state[set + "next_regen_time"];
    Json::Value& openChests = state[set + "free_count"];

    const bool isFirstLook = json::number(nextKey) == 0; // the event begins with a full beach
    if (isFirstLook) {
        nextKey = 1;
        nextAt = event.start;
    }
    // Makes up for the time since the last look. With room for five, two lying there, a wait of
    // 600 and the next due at 1000, a look at 2300 adds those of 1000, 1600 and 2200.
    while (static_cast<int>(objects.size()) < most && json::integer(nextAt) != 0 &&
           world.hasCome(json::integer(nextAt))) {
        const int key = json::number(nextKey);
        nextKey = key + 1;
        Json::Value& object = objects[std::to_string(key)] =
            toJson(drawFrom(world, gachaAt(player.level(), offerOf(event))));
        // With an allowance of one open chest, the first of three is open and the other two are
        // locked. Gifts are never locked.
        const bool isLocked =
            event.type == kChests && json::number(openChests) >= json::number(terms, "unlock_free_count");
        object["locked"] = isLocked;
        openChests = json::number(openChests) + !isLocked;
        // On the first look the time stays at the event's start, so the loop runs until the set is
        // full.
        nextAt = json::integer(nextAt) + (isFirstLook ? 0 : wait);
    }
    if (static_cast<int>(objects.size()) >= most)
        nextAt = 0;
}

/// The game's request waits for its next batch, so the event may be over when it comes.
void open(const Call& call, const std::string& type, const std::string& set, bool forGems)
{
    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == type && call.world.hasCome(event.start) &&
                call.world.now() < event.end + kTimeInTransit,
            kNotNow, "There is no such event now.");
    const Json::Value& terms = json::member(offerOf(event), "condition");
    require(call.player.level() >= json::number(terms, "level"), kForbidden, "His level is too low.");

    Json::Value& state = eventState(call.player, event);
    Json::Value& objects = state[set + "reward"];
    const std::string key = std::to_string(call.number("key"));
    // A copy, because the object is removed below and its contents are credited after that.
    const Json::Value object = json::member(objects, key);
    require(!object.isNull(), kUnknown, "Nothing lies there.");
    // A locked chest opens only through the action for gems, and an open one only through the free
    // one.
    require(json::flag(object, "locked") == forGems, kForbidden, "It costs something else.");
    objects.removeMember(key);
    // The set was full until now, so the wait begins with this opening. A clock that already runs
    // is left alone.
    if (Json::Value& nextAt = state[set + "next_regen_time"]; json::integer(nextAt) == 0)
        nextAt = call.world.now() + json::integer(terms, set + "regen_time");

    if (forGems)
        call.player.pay({Goods::of(Currency::Gem, json::number(terms, "unlock_price"))});
    else
        state[set + "free_count"] = json::number(state, set + "free_count") - 1;
    call.player.credit({Goods::read(object)});
}

NamedAction opening(const char* name, const std::string& type, const std::string& set, bool forGems = false)
{
    // Captures by value, so the action keeps its own copies of the type and the set.
    return each(name, "event_id_list", [=](const Call& call) { open(call, type, set, forGems); });
}

const AddActions kActions{opening("mystery_object_reward_get", kGifts, kAtHome),
                          opening("mystery_object_others_reward_get", kGifts, kOnVisits),
                          opening("mystery_pay_object_reward_get", kChests, kAtHome),
                          opening("mystery_pay_object_reward_get_cost", kChests, kAtHome, true),
                          opening("mystery_pay_object_others_reward_get", kChests, kOnVisits),
                          opening("mystery_pay_object_others_reward_get_cost", kChests, kOnVisits, true)};

} // namespace

void layOutMysteryObjects(Player player, const Event& event)
{
    World& world = player.world();
    // Nothing new appears once the event is over, although open still accepts requests for a short
    // while.
    if ((event.type != kGifts && event.type != kChests) || !world.hasCome(event.start) ||
        world.now() >= event.end)
        return;
    for (const std::string& set : {kAtHome, kOnVisits})
        layOut(player, event, set);
}

} // namespace server
