// The times that a server names are read here, and nowhere else.
#pragma once

#include "engine/Json.h"

/// Seconds since 1970, or a span of them. Kept within the years that a calendar can show, so that no sum or
/// product with it overflows, whatever the server sends.
std::int64_t readTime(const Json::Value& object, std::string_view key);
