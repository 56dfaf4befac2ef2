/*
 * Reads the list of languages from the package at each call and picks the best one for a wish. The
 * list is never empty, which spokenLanguage() relies on for its last resort.
 */
#include "Base/languages.h"

#include "engine/Files.h"
#include "engine/Json.h"

#include <algorithm>

using namespace engine;

std::vector<std::string> wholeLanguages()
{
    Json::Value list;
    json::parse(Files::read(Files::packagePath() + "languages.json"), list); // no search paths yet
    std::vector<std::string> codes;
    for (const Json::Value& code : list)
        codes.push_back(json::text(code));
    if (codes.empty())
        codes.emplace_back("en");
    return codes;
}

std::string spokenLanguage(const std::string& wanted)
{
    const std::vector<std::string> codes = wholeLanguages();
    // The full code goes first, so a listed "ko-kr" wins over "ko".
    for (const std::string& code : {wanted, wanted.substr(0, wanted.find('-'))})
        if (std::ranges::count(codes, code) > 0)
            return code;
    return codes.front();
}
