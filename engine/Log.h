// The engine's own log. It takes a line from any thread; faults in content go here and the program goes on.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Log
{
public:
    static void write(std::string_view line);
    /// The last lines, oldest first.
    static std::vector<std::string> lines();
    static void clear();
    /// Whether lines also go to the standard error output. They do unless a test turns it off.
    static void setEcho(bool on);
};

} // namespace engine
