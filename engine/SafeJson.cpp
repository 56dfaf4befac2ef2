/*
 * Keeps a JSON object in two files, where reading takes the first that parses to an object and
 * writing touches the spare only once the main file holds the new text.
 */
#include "engine/SafeJson.h"

#include "engine/Disk.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Warnings.h"

namespace engine {
namespace {

constexpr const char* kSpare = ".spare";

bool keep(const std::string& path, const std::string& text)
{
    return Files::read(path) == text || Files::write(path, text);
}

} // namespace

Json::Value SafeJson::read(const std::string& path)
{
    for (const std::string& file : {path, path + kSpare}) {
        expectReadable(file);
        if (!Files::exists(file))
            continue;
        Json::Value object;
        std::string fault;
        // Valid JSON that is no object, such as a list, counts as broken too.
        if (json::parse(Files::read(file), object, &fault) && object.isObject())
            return object;
        warn(file + " is broken: " + fault);
    }
    return Json::objectValue;
}

bool SafeJson::write(const std::string& path, const Json::Value& object)
{
    const std::string text = json::indented(object);
    if (!keep(path, text))
        return false;
    keep(path + kSpare, text);
    return true;
}

} // namespace engine
