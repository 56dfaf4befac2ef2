// Asking for the orders that a farm may have.
#pragma once

/// As many as a player of that level has on his board.
void requestBoardOrders(int level);
/// Nothing until visitors are unlocked.
void requestVisitorOrders(int farmerLevel);

inline constexpr int kTrainLevel = 17;
