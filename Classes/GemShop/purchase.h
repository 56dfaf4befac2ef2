// The road of a purchase for real money, from the player's yes to the gems in his wallet:
//
//     start          the game server checks the player's token
//     readNotices    the platform may have something to say first
//     announce       the game server agrees to the product
//     pay            the store takes the money, and gives the game server its receipt
//     confirm        the game server credits the order
//     complete       the game credits it too
//
// Each step is called by the answer to the one before. The store remembers a paid order until the game server
// has confirmed it, and tells of it again at each login.
#pragma once

#include <string>

struct GemShopItem;

namespace purchase {

void start(const GemShopItem& item);
void readNotices();
void pay();
/// Without the item, the order is one from an earlier session.
void confirm(const std::string& orderId, const GemShopItem* item);
void onConfirmed(const std::string& orderId, const std::string& productId);
/// Credits the product, and tells the player.
void complete(const std::string& productId);

/// Ends the road before anything was paid.
void giveUp();
/// The same, and tells the player.
void fail();

} // namespace purchase
