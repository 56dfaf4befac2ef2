// The way from the notices of the start to the farm: the login board, the show of a drawn reward, the popup,
// the board for those who come back, and at last the opening zoom. However a link ends, the next one follows.
#pragma once

class Stage;

namespace loginChain {

/// With the first board that is due.
void begin();
/// For who comes back to his farm: the boards of a new day come without a new login, once he is free.
void beginNextDay(Stage& stage);
/// Claims today's reward, unless that is done, and presents it.
void afterBoard();
void afterShow();
/// Today's reward is dealt with, or there is none.
void afterReward();

} // namespace loginChain
