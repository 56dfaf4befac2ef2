// The one wait for a lock that the server keeps, so that two players do not act on the same tree, train box
// or market slot at once. Only the reply to the latest request ends it; a late one to an earlier request does
// not.
//
//     Comm::instance()->objectTreeLock(id);
//     GlobalLock::await(this, [this](bool granted) { granted ? doBuy() : giveUp(); });
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"

#include <json/value.h>

#include <cstdint>
#include <functional>

class GlobalLock
{
public:
    enum STATE : int
    {
        IDLE,
        WAITING,
        GRANTED,
        REFUSED
    };
    static inline STATE& g_lockState = classWide(IDLE);

    /// Waits under the overlay for the request that was just sent; the wait ends unheard with its owner. One
    /// that gets no answer, or is overtaken by another, counts as refused.
    static void await(Node* owner, std::function<void(bool granted)> then);

    /// For builders: begins a wait, and gives the attachment by which its reply is known.
    static Json::Value beginWait();
    /// For handlers: ends the wait that the reply belongs to. True when the server has refused the lock; the
    /// player is then told the text of that key.
    static bool settle(const Json::Value& reply, const char* refusalKey);
    /// Over all screens.
    static void tellOfRefusal(const char* key);

private:
    static inline std::int64_t& s_request = classWide<std::int64_t>(0);
};
