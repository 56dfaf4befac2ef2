// Keeps others away from a tree, a train box or a listing while one player decides. No visitors can hold it
// for good, neither by asking again nor by taking turns: each of their holds must be made up for by a longer
// rest. Who asks out of turn is not turned away, but he keeps nobody out.
#pragma once

#include "server/Fields.h"

#include <algorithm>

namespace server {

struct Lock
{
    static constexpr Time kSeconds = 30;
    static constexpr Time kRest = 120;
    /// The rest may be put off for so many, since several may well look at one thing.
    static constexpr int kHoldsInARow = 3;

    Id holder = 0;
    Time endsAt = 0;
    Time restedAt = 0;

    bool admits(Id player, Time now) const { return holder == player || endsAt <= now; }
    /// Ask admits() first. The owner may hold what is his as long as he likes.
    void take(Id player, Id owner, Time now)
    {
        if (player != owner) {
            const bool asksAgain = player == holder && now < endsAt + kRest;
            if (asksAgain || restedAt - now > (kHoldsInARow - 1) * (kSeconds + kRest))
                return;
            restedAt = std::max(restedAt, now) + kSeconds + kRest;
        }
        holder = player;
        endsAt = now + kSeconds;
    }
    void release(Id player, Time now)
    {
        if (holder == player && endsAt > now)
            endsAt = now;
    }

    void fields(auto&& field)
    {
        field("lock_holder", holder);
        field("lock_end_time", endsAt);
        field("lock_rested_time", restedAt);
    }
};

} // namespace server
