// Why something could not be kept or read, so that a full disk is not taken for a fault of the network, nor a
// closed file for a broken one.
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

/// Until a power cut can no longer empty the file. False when it does not get there.
bool waitForDisk(const std::string& path);

/// For what would else be made anew: throws std::runtime_error, with words for the player, when something
/// lies there that he may not read.
void expectReadable(const std::string& path);

} // namespace engine
