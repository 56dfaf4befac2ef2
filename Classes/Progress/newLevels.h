// Each level that the player reaches is told to him by a notice of its own, one after the other, on whatever
// farm he is by then, also after another mode or a restart. What else hears of a level does so at once, and
// once.
#pragma once

class Stage;

/// For every level that the server tells. The first after a sign-in is new only if he was not told of it here.
void beginNewLevelsAfter(int level);
/// For every farm that has loaded and all experience that has arrived.
void tellOfNewLevels(Stage& stage);
/// Of this level, which the player has seen now. The next may follow.
void onLevelNoticeAnswered(Stage& stage, int level);
/// Before a sign-in. The levels that the same player has not been told of yet are kept.
void forgetToldLevels(bool isSamePlayer);
