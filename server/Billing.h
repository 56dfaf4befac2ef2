// Purchases for real money. The game announces a product; the store takes the money and sends a signed
// receipt; the game then confirms the order, which is credited that once.
#pragma once

#include "server/Calendar.h"
#include "server/Player.h"

namespace server {

/// The file beside the server's certificate with the secret that it shares with the store.
constexpr const char* kStoreSecretFile = "store.secret";

struct Receipt
{
    std::string orderId;
    std::string productId;
    std::string userKey; ///< under which the platform knows the player
    std::string signature = {};

    /// Of the other three.
    std::string signatureBy(std::string_view storeSecret) const;

    void fields(auto&& field)
    {
        field("order_id", orderId);
        field("product_id", productId);
        field("user_key", userKey);
        field("signature", signature);
    }
};

/// The same one may come any number of times. Refuses one that is forged, for what nobody has announced, or
/// for more of a package than the player may buy; the store then gives the money back.
void takeReceipt(World& world, const Receipt& receipt);

bool hasEverPaid(Player player);

/// A package is on sale for some days from when the player first hears of it. Nothing for other events.
void openSaleWindow(Player player, const Event& event);

} // namespace server
