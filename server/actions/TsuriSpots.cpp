// The way to the fishing grounds: what the player has there, and the spot that he has chosen.
#include "server/Actions.h"
#include "server/Fishing.h"
#include "server/FishingProgress.h"
#include "server/Mail.h"
#include "server/Session.h"

namespace server {
namespace {

/// The currencies that only fishing has.
Json::Value currencyOf(Player player)
{
    Json::Value shown(Json::objectValue);
    // Walks the numbers between the two names, both included. A currency of fishing's own must
    // therefore lie within this range to be shown, and one that is not fishing's must not. Those
    // with a count of zero are shown as well.
    for (int id = static_cast<int>(Currency::FishCoin); id <= static_cast<int>(Currency::AccessoryRepairTool);
         ++id)
        shown[Wallet::keyOf(Currency{id})] = player.wallet().count(Currency{id});
    return shown;
}

Json::Value recordOf(Player player, fishing::Record& record)
{
    // Days are whole multiples of kDay, so the count of today falls to zero once that number has
    // changed. The stored record is changed, not just the answer, but its day is left as it was.
    if (record.day != player.world().now() / kDay)
        record.today = 0;
    return toJson(record);
}

Json::Value getTackle(const Call& call)
{
    Fisher& fisher = fisherOf(call.player);
    // Done before anything is put into the answer, so that the lists below show the state after
    // the cast has ended.
    if (fisher.cast.at < sessionStart(call.player))
        endCast(call.player, false); // the game has ended in the middle of it
    // Worked out anew and stored each time the tackle is asked for.
    fisher.openSpots = openSpots(call.world, fisher);
    return record({{"tsuri_status",
                    record({{"user_id", call.player.id()}, {"level", fisher.level}, {"exp", fisher.exp}})},
                   {"tsuri_currency", currencyOf(call.player)},
                   {"inven_rod_list", toJson(fisher.rods)},
                   {"inven_bait_list", toJson(fisher.baits)},
                   {"tsuri_book_list", toJson(fisher.book)},
                   {"spot_quest_list", questsOf(call.player)},
                   {"spot_list", toJson(fisher.spots)},
                   {"tsuri_profile", recordOf(call.player, fisher.record)},
                   {"inven_boost_list", toJson(fisher.boosts)},
                   {"inven_slot_accessory_list", toJson(fisher.accessories)},
                   {"tsuri_client_action_id", fisher.nextClientId}});
}

Json::Value getStatus(const Call& call)
{
    // The game gets both times and no mails. The time of reading is the one that takeAttachment()
    // sets when it empties the box.
    const FishingMailbox& box = call.player.state<FishingMailbox>();
    return record({{"mail_receive_time", box.receivedAt}, {"mail_read_time", box.readAt}});
}

void enterSpot(const Call& call)
{
    const int spot = call.number("spot_id");
    Fisher& fisher = fisherOf(call.player);
    // A refusal leaves the spot chosen before in place, as the new one is written only afterwards.
    require(isSpotOpen(call.world, fisher, spot), kNotNow, "This spot is closed to him.");
    fisher.spot = spot;
}

const AddActions kActions{once("user_tsuri_get", getTackle, "user_tsuri_list"),
                          once("tsuri_status_get", getStatus),
                          once("tsuri_spot_enter", within("spot_info", enterSpot))};

} // namespace
} // namespace server
