// The lines of the log that say that something is wrong: with a file, the disk, the network or the program.
#pragma once

#include <string_view>

namespace engine {

/// Like Log::write().
void warn(std::string_view line);
/// Keeps all other lines of the log from the standard error output.
void echoOnlyWarnings(bool only);

} // namespace engine
