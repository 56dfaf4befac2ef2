// Mistakes of the program or its content that the game survives, such as a failed assertion or a node that a
// UI file lacks. They are logged, and fail every test and script that did not expect them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Faults
{
public:
    /// From any thread.
    static void report(std::string_view line);
    /// Those since the last call, oldest first.
    static std::vector<std::string> take();
};

} // namespace engine
