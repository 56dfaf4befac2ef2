// The farm's gachas by their kinds: which are on offer, on which terms, what a pull costs, and which popup
// asks for it. The shop shows these answers, and the popups go by the same ones.
#pragma once

#include "Gacha/GachaStrip.h"

struct Price;

namespace farmGachas {

/// In the order of the shop.
std::vector<const GachaInfo*> listed();
GachaOffer offerOf(const GachaInfo& gacha);
/// Whether the player may pull now.
bool isOpen(const GachaInfo& gacha);
/// After the discount of a running event. A resident gacha asks for gems where the player lacks its tickets.
Price priceOf(const GachaInfo& gacha);

/// Nothing opens for a gacha that has nothing to give.
void openPopup(const GachaInfo& gacha);
/// From a result, which may have been open for long.
void openNextPull(int gachaId);

} // namespace farmGachas
