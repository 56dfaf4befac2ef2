// Kept in the stage's farmState(). Whoever gathers what will raise the level sets it; nothing more is
// gathered until the notice of that level has cleared it.
#pragma once

struct PendingLevelUp
{
    bool isSet = false;
};
