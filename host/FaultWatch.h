// Holds the faults that the game reports against those that a test or script expects.
#pragma once

#include <string>
#include <vector>

namespace host {

class FaultWatch
{
public:
    /// Faults from before are forgotten.
    FaultWatch();

    /// A fault with this text in it must come, once or more often, or must have come since the last check.
    void expect(std::string text);
    /// A line for each fault since the last check that nobody expected; empty when all is well.
    std::string unexpected();
    /// The same, and a line for each expected one that never came.
    std::string verdict();

private:
    struct Expected
    {
        std::string text;
        bool came = false;
    };
    std::vector<Expected> m_expected;
};

} // namespace host
