// Why something could not be kept, so that a full disk is not taken for a fault of the network.
#pragma once

#include <cstdint>
#include <string>

namespace engine {

enum class DiskState
{
    Good,
    Full,
    Unwritable
};

/// Tries whether a file of this size, and a little more, can be made in the folder. Nothing stays behind.
DiskState tryDisk(const std::string& folder, std::int64_t bytes = 0);

} // namespace engine
