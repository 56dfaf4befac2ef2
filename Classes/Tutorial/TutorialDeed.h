// What the player has just done, as the game reports it to the tutorials, and what a condition waits for. A
// report has only what happened.
#pragma once

struct TutorialDeed
{
    int itemId = 0;
    int itemAddCount = 0; ///< at once; negative for a loss
    int itemReadyCount = 0;
    int objectId = 0;
    int objectPutCount = 0;
    int objectAddCount = 0;
    int objectReadyCount = 0; ///< buildings that were opened
    int userLevel = -1;
    int residentId = 0;
};
