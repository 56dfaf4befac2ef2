// Each level that the player reaches is told to him by a notice of its own, one after the other, on whatever
// farm he is by then. What else hears of a level does so at once, and once.
#pragma once

class Stage;

/// Kept in the stage's stageState().
struct NewLevels
{
    int reported = 0; ///< 0 until the first farm
    int answered = 0; ///< whose notice the player has closed
};

/// For every farm that has loaded and all experience that has arrived.
void tellOfNewLevels(Stage& stage);
/// Of this level, which the player has seen now. The next may follow.
void onLevelNoticeAnswered(Stage& stage, int level);
