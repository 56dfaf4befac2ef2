// Keeps others away from a tree, a train box or a listing while one player decides. Nobody can hold it for
// good: a visitor who asks again is not turned away, but he keeps nobody out until the lock has rested.
#pragma once

#include "server/Fields.h"

namespace server {

struct Lock
{
    static constexpr Time kSeconds = 30;
    static constexpr Time kRest = 120;

    Id holder = 0;
    Time endsAt = 0;

    bool admits(Id player, Time now) const { return holder == player || endsAt <= now; }
    /// Ask admits() first. The owner may hold what is his as long as he likes.
    void take(Id player, Id owner, Time now)
    {
        if (player != holder || player == owner || now >= endsAt + kRest)
            *this = {player, now + kSeconds};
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
    }
};

} // namespace server
