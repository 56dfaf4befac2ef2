// Silo and barn grow by grades.
#include "server/Actions.h"

namespace server {
namespace {

// Raises a store by one grade for goods named in the master data. The materials of the wanted
// grade are looked up, the grade is checked and paid for, and only then set.
constexpr int kMaterialsOfAGrade = 3;

Prices materialsOf(const MasterData& data, const std::string& store, int grade)
{
    for (const Json::Value& row : data.rows("base/inventory_item", "type", store)) {
        if (json::number(row, "grade") != grade)
            continue;
        Prices materials;
        // A slot whose item id is 0 is skipped, so a grade may ask for fewer than three.
        for (int n = 1; n <= kMaterialsOfAGrade; ++n)
            if (const int item = json::number(row, "item_id" + std::to_string(n)))
                materials.push_back(Goods::item(item, json::integer(row, "item_count" + std::to_string(n))));
        return materials;
    }
    throw Refusal{kUnknown, "The store has no such grade."};
}

void expand(const Call& call)
{
    const std::string store = call.text("type");
    const int grade = call.number("grade");
    const Prices materials = materialsOf(call.world.data(), store, grade);
    // From grade 2 only 3 passes. The same request sent again is refused before anything is paid.
    require(grade == call.player.stores().grade(store) + 1, kNotNow, "A store grows one grade at a time.");
    call.player.pay(materials, call.shortfall());
    call.player.stores().setGrade(store, grade);
}

const AddActions kActions{each("inventory_expand", "inventory_list", expand),
                          each("inventory_expand_cost", "inventory_list", expand)};

} // namespace
} // namespace server
