#pragma once

#include <json/value.h>

#include <string>

/// For the log: the value in lines, but for whatever lets somebody else act as the player.
std::string withoutSecrets(Json::Value value);
