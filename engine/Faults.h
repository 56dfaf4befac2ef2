// What should never be: a broken UI file, a missing picture, a failed assertion. The program logs it and goes
// on; a test that meets one without expecting it fails. Any thread may report.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Faults
{
public:
    static void report(std::string_view line);
    /// Those since the last call, oldest first.
    static std::vector<std::string> take();
};

} // namespace engine
