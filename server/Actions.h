// How an action is written. A feature keeps its actions in a source of its own under server/actions/:
//
//     void buy(const Call& call)
//     {
//         const Farm farm = call.player.farm();
//         const ObjectKind kind = call.world.data().object(call.number("object_id"));
//         const int owned = farm.placed(kind.id);
//         require(owned < farm.allowed(kind.id), kNotNow, "The level allows no more of these.");
//         call.player.pay(call.world.data().makePrices(kind, owned), call.shortfall());
//         farm.place({.id = call.integer("client_action_id"), .kind = kind.id, .placedAt =
//         call.time("reg_time")});
//     }
//
//     Json::Value getMail(const Call& call)
//     {
//         return record({{"mail_list", toJson(call.player.records<Mail>().all())}});
//     }
//
//     const AddActions kActions{each("object_make", "object_list", buy),
//                               each("object_make_cost", "object_list", buy),
//                               once("mail_get", getMail)};
//
// - Write the good case only. Whatever cannot be throws a Refusal (Refusal.h): require(), an unknown id, a
//   missing key, a price that is too high. The entry is then undone, wherever it had come to, and gets
//   "result" false with code and message. The entries before and after it stand.
// - Nothing is saved by hand: what Player, Farm and World hand out by reference is stored when it has
// changed,
//   and is on the disk before the game hears of it. A repeated request gets the same result and changes
//   nothing.
// - Take from the game only what it alone knows, key by key. Prices, yields and end times come from
//   MasterData; Player::pay() takes a price list and Player::credit() gives rewards.
// - A feature's own state is a struct (Fields.h), reached by Player::state() or records(). Sample players can
//   bring it along under its topic.
// - tests/server/ActionTest.h tries actions without a game.
#pragma once

#include "server/Refusal.h"
#include "server/World.h"

#include <functional>
#include <initializer_list>
#include <map>
#include <optional>
#include <string>

namespace server {

using Cookies = std::map<std::string, std::string>;

/// One action of a request, or one entry of its list.
struct Call
{
    const std::string& name;
    World& world;
    Player player; ///< who asks; has no state in an action for anybody
    const Json::Value& data;
    Cookies& cookies; ///< what changes here goes back with the reply

    /// These refuse a key that is missing or of another type.
    std::int64_t integer(const char* key) const;
    int number(const char* key) const;
    bool flag(const char* key) const;
    std::string text(const char* key, std::size_t mostBytes = 256) const;
    /// "pos_x" and "pos_y". Refuses what lies on no map.
    Tile tile() const;
    /// When the game says that it did something: it may send it later, but not before, nor from another
    /// session.
    Time time(const char* key) const;
    /// The same where a wait begins, which cannot be shortened by dating it before an earlier action. Neither
    /// is for what the game sends by itself: that would overtake a swipe that is still sowing.
    Time startTime(const char* key) const;

    /// The game adds "_cost" to an action's name when the player has agreed to pay in gems.
    Shortfall shortfall() const;
    Shortfall shortfallOfObject() const;
    /// Tells all others who look at that player's farm.
    void push(Id farm, const std::string& pushName, Json::Value entry) const;
};

/// A function of a Call. It gives the keys of its result, or nothing.
struct Action : std::function<Json::Value(const Call&)>
{
    template <class Function>
    Action(Function carryOut)
        : function([carryOut](const Call& call) {
              if constexpr (std::is_void_v<decltype(carryOut(call))>)
                  return carryOut(call), Json::Value();
              else
                  return Json::Value(carryOut(call));
          })
    {
    }
};

enum class For
{
    Players, ///< who have logged in
    Anybody
};

/// As it stands, the action gives the whole "data" of its result. Most are made by once() or each().
struct NamedAction
{
    const char* name;
    Action carryOut;
    For who = For::Players;
    const char* entries = nullptr;
    const char* results = nullptr;
    std::vector<std::string> follows = {};
    /// For what is over all the same when it is refused, such as a fight. It comes in place of the action.
    std::function<void(const Call&)> whenRefused = {};
};

/// Carried out once; its result is the only one in the list of results.
inline NamedAction once(const char* name, Action carryOut, const char* results = "result_list")
{
    return {name, std::move(carryOut), For::Players, nullptr, results};
}

/// Carried out for each entry of a list in the request, which is then the call's data.
inline NamedAction each(const char* name, const char* entries, Action carryOut,
                        const char* results = "result_list")
{
    return {name, std::move(carryOut), For::Players, entries, results};
}

/// For once(): the action's data stand in one object of the request.
inline Action within(const char* key, Action carryOut)
{
    return [key, carryOut](const Call& call) {
        return carryOut({call.name, call.world, call.player, json::member(call.data, key), call.cookies});
    };
}

/// As once(), for what the game never asks: its result goes behind those of a batch with the other action in
/// it. That happens again when the batch is repeated, so it must tell the same twice.
inline NamedAction unasked(const char* name, const char* follows, Action carryOut)
{
    return {name, std::move(carryOut), For::Players, nullptr, "result_list", {follows}};
}

constexpr const char* kFollowedBy = "followed_by";

/// The result of an entry that has more to tell: the game also gets the data as the result of that action,
/// behind those of the batch.
inline Json::Value followedBy(Json::Value result, const char* name, Json::Value data)
{
    result[kFollowedBy].append(record({{"name", name}, {"data", std::move(data)}}));
    return result;
}

struct AddActions
{
    AddActions(std::initializer_list<NamedAction> actions);
};

/// For tests: while it lives, these answer in place of the actions of their names. No server may run when it
/// is made or ends.
class ReplaceActions
{
public:
    ReplaceActions(std::initializer_list<NamedAction> actions);
    ReplaceActions(const ReplaceActions&) = delete;
    ~ReplaceActions();

private:
    std::map<std::string, std::optional<NamedAction>> m_before; ///< only its own: others may end in any order
};

/// Null for a name that nobody added.
const NamedAction* findAction(const std::string& name);
/// The names of all that a game can ask for.
std::vector<std::string> askedActions();
/// Those that go unasked with one of these actions.
std::vector<const NamedAction*> followersOf(const std::vector<std::string>& names);

} // namespace server
