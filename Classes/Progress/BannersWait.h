#pragma once

/// What a screen also is that shows what the player has just won: whatever is announced in passing waits
/// until he has seen it.
class BannersWait
{
public:
    virtual ~BannersWait() = default;
};
