/*
 * Puts a box with random rewards on a farm that a player looks at, and lets him open or close it.
 * Looking is what drives it: mysteryBoxOn calls putOut, which lays a new box once its time has
 * come. Each player has two boxes, one for his own farm and one for visits, each with its own
 * clock. Opening and closing both go through takeAway, which empties the place and starts the wait
 * anew.
 */
#include "server/MysteryBox.h"

#include "server/Actions.h"
#include "server/Deeds.h"

namespace server {
namespace {

constexpr int kFromLevel = 8;
constexpr Time kFirstWait = 2 * kHour;
constexpr Time kBetweenBoxes = 8 * kHour;
constexpr std::uint32_t kOneLockedIn = 3;
constexpr int kTools[] = {100130, 100131, 100132, 100133, 100134, 100135};

struct MysteryBox
{
    static constexpr const char* kTopic = "mystery_box";
    Id id = 0; ///< 0: there is none
    bool isLocked = false;
    Rewards rewards;
    Id farm = 0;
    // 0 until the player first looks with a high enough level; putOut then starts the first wait.
    Time nextAt = 0;

    void fields(auto&& field)
    {
        field("server_action_id", id);
        field("is_lock", isLocked);
        field("reward_list", rewards);
        field("farm_id", farm);
        field("next_time", nextAt);
    }
};

// A type of its own only to be kept as a second state beside the box at home.
struct BoxOnVisit : MysteryBox
{
    static constexpr const char* kTopic = "mystery_box_on_visit";
};

/// One that he leaves alone makes way for the next. A locked one holds more.
void putOut(Player player, MysteryBox& box, Id farm)
{
    World& world = player.world();
    if (player.level() < kFromLevel)
        return;
    if (box.nextAt == 0)
        box.nextAt = world.now() + kFirstWait;
    if (!world.hasCome(box.nextAt))
        return;
    box.nextAt = world.now() + kBetweenBoxes;
    box.id = player.newServerId();
    box.farm = farm;
    Lots& lots = world.lots("mystery box");
    box.isLocked = lots.below(kOneLockedIn) == 0;
    // At level 10 a locked box holds four tools and 800 coins. An open one holds one tool and,
    // half of the time, 200 coins.
    const int worth = box.isLocked ? 4 : 1;
    box.rewards = {Goods::item(lots.anyOf(kTools), worth)};
    if (box.isLocked || lots.below(2) == 0)
        box.rewards.push_back(Goods::of(Currency::Coin, 20 * player.level() * worth));
}

/// Null for one that he does not have.
MysteryBox* boxOf(Player player, Id id)
{
    // An empty place has id 0, so a request for id 0 must not match it.
    for (MysteryBox* box :
         {&player.state<MysteryBox>(), static_cast<MysteryBox*>(&player.state<BoxOnVisit>())})
        if (id != 0 && box->id == id)
            return box;
    return nullptr;
}

/// The next one takes its time.
MysteryBox takeAway(Player player, MysteryBox& box)
{
    // Copied first, since the next line wipes the box and its rewards.
    MysteryBox taken = box;
    box = {};
    box.nextAt = player.world().now() + kBetweenBoxes;
    return taken;
}

Json::Value openBox(const Call& call)
{
    MysteryBox* found = boxOf(call.player, json::integer(call.data));
    require(found, kUnknown, "There is no such box.");
    // Read before takeAway, which resets the farm to 0.
    const bool isAway = found->farm != 0 && found->farm != call.player.id();
    const MysteryBox box = takeAway(call.player, *found);
    if (box.isLocked)
        call.player.pay({Goods::of(Currency::Gem, call.world.data().factor("MYSTERY_BOX_OPEN_GEM"))});
    call.player.credit(box.rewards);
    countDeed(call.player, {isAway ? "MYSTERY_BOX_OPEN_COUNT_OTHERS" : "MYSTERY_BOX_OPEN_COUNT_MINE"});
    if (!isAway)
        countDeed(call.player, {"MYSTERY_BOX_OPEN_COUNT"}); // of the bingo card

    Json::Value opened = toJson(box);
    opened["user_id"] = call.player.id();
    return opened;
}

/// One that is gone already is as good as closed.
void closeBox(const Call& call)
{
    if (MysteryBox* box = boxOf(call.player, json::integer(call.data)))
        takeAway(call.player, *box);
}

const AddActions kActions{each("mystery_box_open", "server_action_id_list", openBox),
                          each("mystery_box_close", "server_action_id_list", closeBox)};

} // namespace

Json::Value mysteryBoxOn(Player player, Player owner)
{
    const bool isOwn = owner.id() == player.id();
    MysteryBox& box = isOwn ? player.state<MysteryBox>() : player.state<BoxOnVisit>();
    putOut(player, box, owner.id());
    // There is one box for all visits. While it lies on another farm, this one shows none.
    const bool isHere = isOwn || box.farm == owner.id();
    return record({{"user_id", owner.id()},
                   {"server_action_id", isHere ? box.id : 0},
                   {"is_lock", isHere && box.isLocked},
                   {"reward_list", Json::arrayValue}});
}

} // namespace server
