// An empty folder that goes with its owner.
#pragma once

#include <filesystem>
#include <string>

#include <unistd.h>

// Holds a folder under the system's temporary path, emptied on creation and deleted on
// destruction; the process id in its name keeps two running programs apart, but two owners in one
// process need different names.
class ScratchFolder
{
public:
    explicit ScratchFolder(const std::string& name)
        : path(std::filesystem::temp_directory_path() / (name + "-bench-" + std::to_string(getpid())))
    {
        std::filesystem::remove_all(path);
        std::filesystem::create_directories(path);
    }
    ~ScratchFolder() { std::filesystem::remove_all(path); }
    ScratchFolder(const ScratchFolder&) = delete;

    const std::filesystem::path path;
};
