/*
 * Wraps JsonCpp so that values can be read without checking their types first, and written in two
 * layouts. The readers test the type before they convert, because JsonCpp throws on conversions
 * that do not fit. Lookups return references, either into the value passed in or to a lasting
 * fallback, so they can be nested. Both parse functions share parseWith() and differ only in
 * whether comments are allowed.
 */
#include "engine/Json.h"

#include <json/reader.h>
#include <json/writer.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>

namespace engine::json {
namespace {

constexpr int kMostNesting = 200; // the reader and all that walk a value call themselves

// Converting a double that is out of range is undefined in C++, so such numbers stop at the
// limits: 1e300 gives the largest integer, -2.7 gives -2.
std::int64_t truncated(double number)
{
    constexpr double kLimit = 9223372036854775808.0; // 2^63, the first that does not fit
    if (std::isnan(number))
        return 0;
    if (number >= kLimit)
        return std::numeric_limits<std::int64_t>::max();
    // Unlike 2^63, -2^63 itself fits, hence no equals sign here.
    if (number < -kLimit)
        return std::numeric_limits<std::int64_t>::min();
    return static_cast<std::int64_t>(number);
}

std::string onOneLine(std::string text)
{
    std::replace(text.begin(), text.end(), '\n', ' ');
    return text;
}

Json::CharReaderBuilder readerSettings(bool comments)
{
    Json::CharReaderBuilder settings;
    // Writes a whole set of settings, so the changes below must come after it.
    Json::CharReaderBuilder::strictMode(&settings.settings_);
    settings["rejectDupKeys"] = false;
    // The reader throws when a text nests deeper; parseWith() turns that into an ordinary failure.
    settings["stackLimit"] = kMostNesting;
    settings["allowComments"] = comments;
    settings["collectComments"] = false;
    return settings;
}

bool parseWith(const Json::CharReaderBuilder& settings, std::string_view text, Json::Value& value,
               std::string* fault)
{
    value = Json::Value();
    std::string message;
    // Parsed aside, so that a text that fails halfway leaves no partial result in value.
    Json::Value parsed;
    bool good = false;
    try {
        const std::unique_ptr<Json::CharReader> reader(settings.newCharReader());
        good = reader->parse(text.data(), text.data() + text.size(), &parsed, &message);
    } catch (const Json::Exception& tooDeep) {
        message = tooDeep.what();
    }
    if (good && text.find('\0') != std::string_view::npos) { // the reader takes it for the end
        good = false;
        message = "zero byte in the text";
    }
    if (good)
        value = std::move(parsed);
    else if (fault)
        *fault = onOneLine(message);
    return good;
}

Json::StreamWriterBuilder writerSettings(const char* indentation)
{
    Json::StreamWriterBuilder settings;
    settings["indentation"] = indentation;
    settings["commentStyle"] = "None";
    settings["emitUTF8"] = true;
    return settings;
}

} // namespace

std::int64_t integer(const Json::Value& value)
{
    switch (value.type()) {
    case Json::intValue:
        return value.asInt64();
    case Json::uintValue:
        // asInt64() would throw above the signed limit, so larger numbers are capped there.
        return static_cast<std::int64_t>(
            std::min<std::uint64_t>(value.asUInt64(), std::numeric_limits<std::int64_t>::max()));
    case Json::realValue:
        return truncated(value.asDouble());
    default:
        return 0;
    }
}

double real(const Json::Value& value)
{
    return value.isNumeric() ? value.asDouble() : 0;
}

bool flag(const Json::Value& value)
{
    // Booleans are asked first, since real() does not count them as numbers and would give 0 for
    // true.
    return value.isBool() ? value.asBool() : real(value) != 0;
}

std::string text(const Json::Value& value)
{
    return value.isString() ? value.asString() : std::string();
}

// The result points into the object and is valid only as long as that lives and stays unchanged.
const Json::Value& member(const Json::Value& object, std::string_view key)
{
    const Json::Value* found = object.isObject() ? object.find(key.data(), key.data() + key.size()) : nullptr;
    return found ? *found : Json::Value::nullSingleton();
}

const Json::Value& element(const Json::Value& list, std::size_t index)
{
    // The index is compared at full width before it is narrowed to JsonCpp's index type.
    return list.isArray() && index < list.size() ? list[static_cast<Json::ArrayIndex>(index)]
                                                 : Json::Value::nullSingleton();
}

const Json::Value& list(const Json::Value& object, std::string_view key)
{
    // Static, because the reference returned must outlive the call.
    static const Json::Value empty(Json::arrayValue);
    const Json::Value& found = member(object, key);
    return found.isArray() ? found : empty;
}

bool parse(std::string_view text, Json::Value& value, std::string* fault)
{
    static const Json::CharReaderBuilder settings = readerSettings(false);
    return parseWith(settings, text, value, fault);
}

bool parseRelaxed(std::string_view text, Json::Value& value, std::string* fault)
{
    static const Json::CharReaderBuilder settings = readerSettings(true);
    return parseWith(settings, text, value, fault);
}

std::string compact(const Json::Value& value)
{
    // With an empty indentation JsonCpp puts no line breaks between members.
    static const Json::StreamWriterBuilder settings = writerSettings("");
    return Json::writeString(settings, value) + "\n";
}

std::string indented(const Json::Value& value)
{
    static const Json::StreamWriterBuilder settings = writerSettings("    ");
    return Json::writeString(settings, value) + "\n";
}

} // namespace engine::json
