// Reading JSON that others wrote: a missing key or another type gives 0, false or empty, and nothing throws.
#pragma once

#include <json/value.h>

#include <cstdint>
#include <string>
#include <string_view>

namespace engine::json {

/// Numbers convert among themselves; anything else is 0.
std::int64_t integer(const Json::Value& value);
double real(const Json::Value& value);
/// For the many fields that fit into 32 bits.
inline int number(const Json::Value& value) { return static_cast<int>(integer(value)); }
/// True for true and for numbers other than 0.
bool flag(const Json::Value& value);
/// Only texts; a number gives "".
std::string text(const Json::Value& value);

/// The member of an object, or a null value.
const Json::Value& member(const Json::Value& object, std::string_view key);
/// The element of a list, or a null value.
const Json::Value& element(const Json::Value& list, std::size_t index);
/// The member when it is a list, or else an empty one. Made for range loops.
const Json::Value& list(const Json::Value& object, std::string_view key);

inline std::int64_t integer(const Json::Value& object, std::string_view key) { return integer(member(object, key)); }
inline int number(const Json::Value& object, std::string_view key) { return number(member(object, key)); }
inline double real(const Json::Value& object, std::string_view key) { return real(member(object, key)); }
inline bool flag(const Json::Value& object, std::string_view key) { return flag(member(object, key)); }
inline std::string text(const Json::Value& object, std::string_view key) { return text(member(object, key)); }

/// Strict: one root object or list, no comments, nothing behind it. False leaves a null value.
bool parse(std::string_view text, Json::Value& value, std::string* fault = nullptr);
/// As parse(), but comments are allowed. For files that people write.
bool parseRelaxed(std::string_view text, Json::Value& value, std::string* fault = nullptr);

/// One line, with a final line feed.
std::string compact(const Json::Value& value);
/// One member a line, with a final line feed.
std::string indented(const Json::Value& value);

} // namespace engine::json
