// The way from the notices of the start to the farm: the login board, the show of a drawn reward, the popup,
// the board for those who come back, and at last the opening zoom. However a link ends, the next one follows.
#pragma once

namespace loginChain {

/// With the first board that is due.
void begin();
/// Claims today's reward, unless that is done, and presents it.
void afterBoard();
void afterShow();
/// Today's reward is dealt with, or there is none.
void afterReward();

} // namespace loginChain
