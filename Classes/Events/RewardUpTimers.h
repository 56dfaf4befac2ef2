// Refreshes an open screen whenever an event begins or ends to raise the rewards that it shows.
#pragma once

#include "Events/BonusEvents.h"

#include <string>
#include <vector>

class UILayer;

class RewardUpTimers
{
public:
    /// The timers are called by the name and their number.
    void start(UILayer& screen, RewardUpKind kind, const std::string& name);
    void stop();

private:
    std::vector<std::string> m_names;
};
