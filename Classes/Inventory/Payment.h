// The one way to pay a price list, and the one way to credit a reward, whatever the currency and whichever
// mode it belongs to. They change what the player has and nothing else: the caller tells the server, and
// shows what flies.
//
//     const PriceList price = {payment::currency(CURRENCY_LEAF, 30)};
//     if (!payment::pay(price))
//         offer(payment::missing(price));
//
// Entries for the same thing add up. An entry of an unknown kind is logged in the caller's name, and nobody
// can pay it.
#pragma once

#include "Data/Currency.h"
#include "Data/ObjectPrice.h"
#include "Events/EventCurrency.h"

#include <cstdint>
#include <functional>

namespace payment {

/// Hears of each currency just before it is taken, for the analytics.
using Report = std::function<void(CURRENCY_TYPE currency, int amount)>;

ObjectPrice currency(CURRENCY_TYPE type, int amount);
ObjectPrice items(int itemId, int count);
/// What an event of its own counts: items for mixing, the money of its shop, pieces.
ObjectPrice eventCurrency(EVENT_CURRENCY_TYPE type, int amount);
/// A counter that the player's events share.
ObjectPrice eventShareData(EVENT_SHARE_DATA_TYPE type, int amount);
/// A counter of the house, such as its gacha tickets.
ObjectPrice houseShareData(int id, int amount);

/// How much the player has of what the entry asks for.
int held(const Price& price);
/// The entries that the player cannot pay, each with the amount that he lacks.
PriceList missing(const PriceList& prices, const char* caller = "getInsufficientPrices");
bool isAffordable(const PriceList& prices);
bool hasGem(const PriceList& prices);

/// How gems make up for missing items: whoever makes something pays for each of them, whoever buys an object
/// pays once for each kind, however many are missing.
enum class ItemCharge
{
    Each,
    OncePerKind
};
/// What all of it costs in gems, each entry rounded up. 0 when gems cannot buy one of them: beside others, it
/// would go for nothing.
std::int64_t gemsFor(const PriceList& prices, ItemCharge charge = ItemCharge::Each);

/// Takes all of it, or nothing.
bool pay(const PriceList& prices, const Report& report = {});
/// Takes what the player has of each entry, after gems have paid the rest.
void payWhatIsHeld(const PriceList& prices, const Report& report = {});

/// How many of an object the player may own. Some sources of objects raise it by what they give.
enum class Limit
{
    Stays,
    Rises
};
/// Books all that can be booked at once, objects into the store, where they are marked as new. False for what
/// comes by another way, such as residents and mail, and for what nobody knows. A level is not gained here:
/// see Stage::refreshLevelByExp().
bool credit(const Reward& reward, Limit limit = Limit::Stays);
bool credit(const Price& reward);

} // namespace payment
