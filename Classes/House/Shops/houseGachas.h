// The gachas of the house: which are on offer, what a pull costs, and which popup asks for it. Tickets pay
// for a pull, or gems when there are too few of them.
#pragma once

#include "Gacha/GachaStrip.h"

class HouseGachaInfo;
struct GachaOutputInfo;
struct Price;

namespace houseGachas {

/// In the order of the shop.
std::vector<const GachaInfo*> listed();
GachaOffer offerOf(const HouseGachaInfo& gacha);
/// Whether the player may pull now.
bool isOpen(const HouseGachaInfo& gacha);
Price priceOf(const HouseGachaInfo& gacha);
bool isOwned(const GachaOutputInfo& prize);

/// Nothing opens for a gacha that has nothing to give.
void openPopup(const HouseGachaInfo& gacha);
/// From a result, which may have been open for long.
void openNextPull(int gachaId);

} // namespace houseGachas
