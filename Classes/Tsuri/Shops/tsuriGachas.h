// The gachas of fishing by their kinds: which are on offer, what a pull costs, and which popup asks for it.
#pragma once

#include "Data/Currency.h"
#include "Gacha/GachaStrip.h"

struct Price;

namespace tsuriGachas {

/// In the order of the shop.
std::vector<const GachaInfo*> listed();
GachaOffer offerOf(const GachaInfo& gacha);
/// Whether the player may pull now.
bool isOpen(const GachaInfo& gacha);
/// A ticket pays for a pull as long as the player has one.
Price priceOf(const GachaInfo& gacha);
/// The first for which he has one; null for none.
const GachaInfo* paidByTicket();
/// What comes by mail needs no room; a rod does. Tells the player when there is none.
bool expectRoomForPrize(const GachaInfo& gacha);

/// Nothing opens for a gacha that has nothing to give.
void openPopup(const GachaInfo& gacha);
/// From a result, which may have been open for long.
void openNextPull(int gachaId);

/// The one that such a ticket is for. Null for any other currency, and while there is none.
const GachaInfo* ofTicket(int currency);
/// One from the wallet.
void spendTicket(CURRENCY_TYPE ticket);

} // namespace tsuriGachas
