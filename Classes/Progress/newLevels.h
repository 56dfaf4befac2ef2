// Each level that the player reaches is told to him by a notice of its own, one after the other, on whatever
// farm he is by then, also after another mode or a restart. What else hears of a level does so at once, and
// once.
#pragma once

class Stage;

/// For every level that the server tells. The first after a sign-in is new if it was kept for this start.
void beginNewLevelsAfter(int level);
/// Of a level that the player has reached, until he has seen its notice: the phone may end the game before.
void keepForNextStart(int level);
/// For every farm that has loaded and all experience that has arrived.
void tellOfNewLevels(Stage& stage);
/// Of this level, which the player has seen now. The next may follow.
void onLevelNoticeAnswered(Stage& stage, int level);
/// Before a sign-in. The levels that the same player has not been told of yet are kept.
void forgetToldLevels(bool isSamePlayer);
