// Pulls at the fishing grounds. Rods and baits are the player's at once. What fish balls bring comes by mail,
// but for accessories.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Fishing.h"
#include "server/Gacha.h"
#include "server/Mail.h"

#include <map>

namespace server {
namespace {

/// A ticket goes before the price.
Goods priceOf(Player player, const Json::Value& gacha)
{
    // A gacha type that is not in this table has no ticket, and its listed price holds.
    static const std::map<std::string, Currency> kTickets{{"TSURI_RIVER", Currency::RiverTicket},
                                                          {"TSURI_SEA", Currency::SeaTicket}};
    const auto ticket = kTickets.find(json::text(gacha, "gacha_type"));
    // One ticket in the wallet replaces the whole price, whatever its amount. Without one the
    // listed price is read.
    if (ticket != kTickets.end() && player.wallet().count(ticket->second) > 0)
        return Goods::of(ticket->second, 1);
    const Goods price = Goods::read(json::member(gacha, "price"));
    require(price.amount > 0, kForbidden, "This gacha has no price.");
    return price;
}

// The order matters: what can refuse the pull stands before the payment, and the prize is drawn
// only after it. The call carries a single gacha id as its data.
Json::Value pull(const Call& call)
{
    const Player player = call.player;
    const int id = json::number(call.data);
    const Json::Value& gacha = offeredTo(player, "tsuri/tsuri_gacha_list", id);
    require(fisherOf(player).level >= fishingFactor(call.world, "TSURI_GACHA_UNLOCK_LEVEL"), kNotNow,
            "His fishing level does not allow this yet.");
    const bool isForFishBalls = json::text(gacha, "gacha_type") == "TSURI_FISHBALL";
    if (!isForFishBalls)
        requireRoomForRod(player); // nobody pays for what he cannot keep
    const Goods price = priceOf(player, gacha);
    // Reached with gems when the player holds no ticket. With a refused shortfall the pull then
    // stops here, while a price in any other currency goes on to the payment.
    require(call.shortfall() != Shortfall::Refused || price.type != "CURRENCY" ||
                price.id != static_cast<int>(Currency::Gem),
            kForbidden, "Who has asked for a pull for his ticket pays no gems.");
    player.pay({price}, call.shortfall());
    countDeed(player, {fishingDeed("GACHA_COUNT")});
    if (call.shortfall() != Shortfall::Refused)
        countDeed(player, {"DIA_COUPON_GACHA_COUNT"});

    const Goods prize = drawFrom(call.world, gacha);
    Json::Value result = toJson(prize);
    result["gacha_id"] = id;
    // A rod out of a fish ball gacha takes the way by mail below, which is why no room was asked
    // for it above.
    if (!isForFishBalls || prize.type == "TSURI_ACCESSORY")
        return handOver(player, prize, std::move(result));
    sendFishingMail(player, MailText::FishBallPrize, prize);
    return result;
}

// Both names run the same function. What sets them apart there is call.shortfall().
const AddActions kActions{each("tsuri_gacha_pick", "gacha_id_list", pull),
                          each("tsuri_gacha_pick_cost", "gacha_id_list", pull)};

} // namespace
} // namespace server
