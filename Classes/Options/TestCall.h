// A call to one of the game server's test addresses, which change the player behind the game's back. What
// waits is sent first, and the session ends with it: the player logs in again to see the outcome. Only with
// "test_operations" in the developer's settings.
#pragma once

#include "Engine.h"
#include "Net/BackgroundTask.h"
#include "engine/Node.h"

#include <string>

/// It stands on the stage and goes with it.
class TestCall : public Node
{
public:
    /// Such as "level_up/7/10". The box that tells the outcome gets that z.
    static void send(std::string address, int z);

    TestCall(std::string address, int z) : m_address(std::move(address)), m_z(z) {}
    void update(float) override;

private:
    void start();
    void tell(const std::string& fault);

    std::string m_address;
    int m_z;
    bool m_isStarted = false;
    BackgroundTask<std::string> m_task; ///< gives what went wrong
};
