#pragma once

#include "engine/Files.h"
#include "engine/Json.h"
#include "tests/Folders.h"

/// A file of the server's sample data, such as "base/item.json".
inline Json::Value sampleFile(const std::string& path)
{
    Json::Value value;
    engine::json::parseRelaxed(engine::Files::read(resourcesFolder() + "/sample/" + path), value);
    return value;
}
