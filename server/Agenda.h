// What the server does by itself when its time has come, such as a sample neighbour who answers a call for
// help. Appointments are stored, so they outlast a restart.
//
//     const Errand kAnswer{"train_help", answerCall};
//     kAnswer.plan(call.player, call.world.now() + 60);
#pragma once

#include "server/Player.h"

#include <optional>

namespace server {

class Errand
{
public:
    /// It must look for itself whether there is still something to do. One that is refused is dropped.
    using Work = void (*)(Player);

    Errand(const char* name, Work work);
    void plan(Player player, Time at) const;

    /// In the order of their times.
    static void runDue(World& world);
    static std::optional<Time> nextTime(World& world);

private:
    const char* m_name;
};

} // namespace server
