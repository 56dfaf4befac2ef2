// A JSON object on the disk that must not be lost. It is written whole or not at all, and has a spare copy
// beside it, which is read when the file is damaged or gone.
#pragma once

#include <json/value.h>

#include <string>

namespace engine {

class SafeJson
{
public:
    /// An empty object when both are missing or damaged. Throws std::runtime_error when he may not read them.
    static Json::Value read(const std::string& path);
    static bool write(const std::string& path, const Json::Value& object);
};

} // namespace engine
