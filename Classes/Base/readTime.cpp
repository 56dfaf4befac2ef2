/*
 * Reads an integer and clamps it to the same limit on either side of 0.
 */
#include "Base/readTime.h"

#include <algorithm>

namespace {

constexpr std::int64_t kEndOfYear9999 = 253'402'300'799;

} // namespace

std::int64_t readTime(const Json::Value& object, std::string_view key)
{
    return std::clamp(engine::json::integer(object, key), -kEndOfYear9999, kEndOfYear9999);
}
