// The box that turns up on a farm: a locked one costs gems to open, and any can be sent away.
#include "server/Actions.h"
#include "server/Deeds.h"

#include <utility>

namespace server {
namespace {

// PENDING mystery: boxes are handed out, and shown with the home
struct MysteryBox
{
    static constexpr const char* kTopic = "mystery_box";
    Id id = 0; ///< 0: there is none
    bool isLocked = false;
    Rewards rewards;

    void fields(auto&& field)
    {
        field("server_action_id", id);
        field("is_lock", isLocked);
        field("reward_list", rewards);
    }
};

Json::Value openBox(const Call& call)
{
    const MysteryBox box = std::exchange(call.player.state<MysteryBox>(), {});
    require(box.id != 0 && box.id == json::integer(call.data), kUnknown, "There is no such box.");
    if (box.isLocked)
        call.player.pay({Goods::of(Currency::Gem, call.world.data().factor("MYSTERY_BOX_OPEN_GEM"))});
    call.player.credit(box.rewards);
    for (const char* type : {"MYSTERY_BOX_OPEN_COUNT", "MYSTERY_BOX_OPEN_COUNT_MINE"})
        countDeed(call.player, {type});

    Json::Value opened = toJson(box);
    opened["user_id"] = call.player.id();
    return opened;
}

/// One that is gone already is as good as closed.
void closeBox(const Call& call)
{
    if (auto& box = call.player.state<MysteryBox>(); box.id == json::integer(call.data))
        box = {};
}

const AddActions kActions{each("mystery_box_open", "server_action_id_list", openBox),
                          each("mystery_box_close", "server_action_id_list", closeBox)};

} // namespace
} // namespace server
