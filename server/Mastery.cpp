/*
 * Works out what the mastery of a kind of building brings its owner, and adds the ribbons that
 * lead to the next grade. The list of grades comes from the master data and the grade reached from
 * his buildings of that kind, so a kind without such a list or without a building yields 0 or
 * null. Adding ribbons leaves the grade itself as it is.
 */
#include "server/Mastery.h"

#include "server/World.h"

#include <algorithm>

namespace server {
namespace {

constexpr std::int64_t kMostRibbons = 9999;

const Json::Value& gradesOf(Player owner, int kind)
{
    const MasterData& data = owner.world().data();
    // Kind 0 must not reach object(), which refuses unknown ids.
    if (const int templateId = kind != 0 ? data.object(kind).mastery : 0)
        for (const Json::Value& mastery : data.rows("base/mastery", "template_id", templateId))
            return json::list(mastery, "grade_info");
    return Json::Value::nullSingleton();
}

/// Null when he has none.
const PlacedObject* furthestOf(Player owner, int kind)
{
    const Farm farm = owner.farm();
    const PlacedObject* furthest = nullptr;
    for (const Id id : farm.objects().idsWith("object_id", kind))
        if (const PlacedObject& building = farm.object(id);
            !furthest || building.masteryGrade > furthest->masteryGrade)
            furthest = &building;
    return furthest;
}

} // namespace

int masteryBonus(Player owner, int kind, std::string_view type)
{
    const Json::Value& grades = gradesOf(owner, kind);
    const PlacedObject* building = grades.empty() ? nullptr : furthestOf(owner, kind);
    if (!building)
        return 0;
    int least = 0, most = 0;
    for (const Json::Value& step : grades) {
        if (json::number(step, "grade") > building->masteryGrade || json::text(step, "bonus_type") != type)
            continue;
        least = std::min(least, json::number(step, "bonus_value"));
        most = std::max(most, json::number(step, "bonus_value"));
    }
    // Both start at 0, so 0 comes back when no reached step has this type. With reached steps of
    // -5 and -10 percent for the making time, the least, -10, is the strongest.
    return type == "ITEM_MAKE_TIME" ? least : most;
}

const Json::Value& nextMasteryGrade(Player owner, int kind)
{
    const Json::Value& grades = gradesOf(owner, kind);
    const PlacedObject* building = grades.empty() ? nullptr : furthestOf(owner, kind);
    // The grade reached is the index of the next row, so the list must be in order of grade: at
    // grade 2, element 2 is the third row.
    return building ? json::element(grades, static_cast<std::size_t>(building->masteryGrade))
                    : Json::Value::nullSingleton();
}

bool wantsRibbons(Player owner, int kind)
{
    const Json::Value& next = nextMasteryGrade(owner, kind);
    // The null test must come first: only a row that was found proves that furthestOf() has a
    // building to give.
    return !next.isNull() && owner.level() >= owner.world().data().factor("MASTERY_RIBON_GET_UNLOCK_LEVEL") &&
           furthestOf(owner, kind)->ribbons < json::number(next, "need_ribon_count");
}

void addRibbons(Player owner, int kind, std::int64_t count)
{
    const Farm farm = owner.farm();
    for (const Id id : farm.objects().idsWith("object_id", kind)) {
        int& ribbons = farm.object(id).ribbons;
        // The sum is 64 bits wide and is capped before it is narrowed: 9990 and 20 more give 9999.
        ribbons = static_cast<int>(std::min(ribbons + count, kMostRibbons));
    }
}

} // namespace server
