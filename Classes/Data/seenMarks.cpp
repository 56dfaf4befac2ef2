/*
 * Stores the ids as a JSON object with one "list"; text that does not parse loads as an empty set.
 */
#include "Data/seenMarks.h"

#include "Data/FileMgr.h"
#include "engine/Json.h"

namespace seenMarks {

std::set<int> load(const char* file)
{
    std::set<int> seen;
    Json::Value saved;
    if (json::parse(FileMgr::instance()->loadFile(file), saved))
        for (const Json::Value& id : json::list(saved, "list"))
            seen.insert(json::number(id));
    return seen;
}

void save(const char* file, const std::set<int>& seen)
{
    // Without the removal, the ids of an earlier save would come back with load().
    if (seen.empty())
        return FileMgr::instance()->removeFile(file);
    Json::Value saved;
    for (const int id : seen)
        saved["list"].append(id);
    FileMgr::instance()->saveFile(file, json::indented(saved));
}

} // namespace seenMarks
