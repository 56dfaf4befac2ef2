// How long the master data take to load, and the shop to fill its shelves: the sample, and a game grown over
// years.
#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Inventory/InventoryMgr.h"
#include "bench/sampleFile.h"

#include <benchmark/benchmark.h>

namespace {

constexpr int kItems = 5000;
constexpr int kObjects = 3000;
constexpr int kLevels = 50;
// Decorations stand twice, so they make up a third of the grown objects: 1000 of 3000.
constexpr const char* kKinds[] = {"FIELD", "ANIMAL", "BUILDING", "TREE", "DECORATION", "DECORATION"};

using Sections = std::map<std::string, Json::Value>;

// Reads the same six sections that apply asks for. One left out here would make its at() throw.
Sections sample()
{
    Sections sections;
    for (const char* name :
         {"exp", "object", "object_price_make", "item", "item_ingredient", "unlock_user_level"})
        sections[name] = sampleFile(std::string("base/") + name + ".json");
    return sections;
}

Json::Value unlock(const char* type, int id)
{
    Json::Value row;
    row["type"] = type;
    row["target_id"] = id;
    // Levels run from 1 to kLevels: id 49 gives 50, and id 50 gives 1 again. A player of level
    // kLevels, as in fillShop, has therefore reached every one.
    row["user_level"] = 1 + id % kLevels;
    row["count"] = 1;
    return row;
}

// Builds the same sections by rule rather than from files, so every run gets identical data. All
// ids start at 1, and references to other rows wrap around so that they stay within the ids that
// exist.
Sections grown()
{
    Sections sections;
    for (int level = 1; level <= kLevels; ++level)
        sections["exp"][level - 1]["exp"] = level * 100;
    for (int id = 1; id <= kObjects; ++id) {
        Json::Value object;
        object["object_id"] = id;
        object["object_code"] = "object_" + std::to_string(id);
        object["object_type"] = kKinds[id % std::size(kKinds)];
        object["is_visible"] = true;
        // Scatters the order so that the rows do not arrive sorted: ids 1, 2 and 3 get 1919, 838
        // and 2757. As 7919 and kObjects have no common divisor, no two objects share a place.
        object["order_seq"] = id * 7919 % kObjects;
        object["set_category_id"] = id % 40;
        sections["object"].append(object);
        Json::Value price;
        price["object_id"] = id;
        price["type"] = "CURRENCY";
        price["type_id"] = 2;
        price["value"] = id;
        sections["object_price_make"].append(price);
        sections["unlock_user_level"].append(unlock("OBJECT", id));
    }
    for (int id = 1; id <= kItems; ++id) {
        Json::Value item;
        item["item_id"] = id;
        item["item_code"] = "item_" + std::to_string(id);
        item["inventory_type"] = "BARN";
        // Items outnumber objects, so some objects make two: items 1 and 3001 both belong to
        // object 2.
        item["make_object_id"] = 1 + id % kObjects;
        item["make_time"] = id;
        sections["item"].append(item);
        for (int part = 1; part <= 3; ++part) {
            Json::Value ingredient;
            ingredient["item_id"] = id;
            // The product is wrapped before 1 is added: item 2000 needs items 2001, 4001 and 1001.
            ingredient["ing_item_id"] = 1 + id * part % kItems;
            ingredient["ing_item_count"] = part;
            sections["item_ingredient"].append(ingredient);
        }
        sections["unlock_user_level"].append(unlock("ITEM", id));
    }
    return sections;
}

void apply(const Sections& sections)
{
    DataMgr* data = DataMgr::instance();
    data->setLevels(sections.at("exp"));
    data->setObjects(sections.at("object"));
    data->setObjectPrices(sections.at("object_price_make"), false);
    data->setItems(sections.at("item"));
    data->setItemIngredients(sections.at("item_ingredient"));
    data->setUnlockInfo(sections.at("unlock_user_level"));
}

// Joins the sections into one text before the clock starts. Each timed pass then parses that text,
// splits it up again and hands the sections to DataMgr, on top of what the pass before left there.
void loadMasterData(benchmark::State& state, Sections (*make)())
{
    Json::Value whole;
    for (const auto& [name, section] : make())
        whole[name] = section;
    const std::string file = json::compact(whole);
    for (auto _ : state) {
        Json::Value parsed;
        json::parse(file, parsed);
        Sections sections;
        for (auto section = parsed.begin(); section != parsed.end(); ++section)
            sections[section.name()].swap(*section);
        apply(sections);
    }
    state.counters["bytes"] = static_cast<double>(file.size());
    state.counters["items"] = static_cast<double>(DataMgr::instance()->m_items.size());
}
BENCHMARK_CAPTURE(loadMasterData, sample, sample)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(loadMasterData, grown, grown)->Unit(benchmark::kMillisecond);

// Only setShopList is timed. The data and the player's status are set once beforehand, with the
// same user id in EnvMgr and in the status.
void fillShop(benchmark::State& state, Sections (*make)())
{
    apply(make());
    Json::Value status;
    status["user_id"] = EnvMgr::instance()->userId = 7;
    status["level"] = kLevels;
    InventoryMgr::instance()->setUserStatus(status);
    for (auto _ : state)
        DataMgr::instance()->setShopList();
    // Shows how many objects reached the shelves, so that a fast time over an empty shop is
    // noticed.
    state.counters["objects"] = static_cast<double>(DataMgr::instance()->m_shopList.size());
}
BENCHMARK_CAPTURE(fillShop, sample, sample)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(fillShop, grown, grown)->Unit(benchmark::kMicrosecond);

} // namespace
