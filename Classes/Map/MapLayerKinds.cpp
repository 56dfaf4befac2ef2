// The table of kinds: which class and which UI file a kind record becomes.
#include "Base/ScreenLog.h"
#include "Buildings/Fisher.h"
#include "Buildings/Mine.h"
#include "Buildings/ProductionBuildings.h"
#include "Buildings/Storage.h"
#include "Buildings/WorkerBuilding.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "EventBuilding/EventBuilding.h"
#include "Events/BillboardEvent.h"
#include "Growing/Field.h"
#include "Growing/FruitTree.h"
#include "Growing/Pasture.h"
#include "House/Rooms/House.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/Mailbox.h"
#include "Map/MapLayer.h"
#include "MapObjects/Fence.h"
#include "MapObjects/MapExpand.h"
#include "Market/Billboard.h"
#include "Market/RoadsideShop.h"
#include "MiniEvents/PuzzleEventObject.h"
#include "MiniEvents/Roulette.h"
#include "Mystery/MysteryObject.h"
#include "Orders/OrderTruck.h"
#include "Orders/OrderTruckMemo.h"
#include "Orders/TrainStation.h"
#include "Residents/ResidentList.h"
#include "Tsuri/FisherHouse.h"
#include "Tsuri/TsuriEntrance.h"

#include <algorithm>
#include <optional>

namespace {

using Kind = MapObjectKind;

// Gives each class a plain function of the same signature, so that a table row can hold a pointer
// to it.
template <class T>
Ref<MapObject> loadAs(const std::string& kindName, const std::string& file)
{
    return MapObject::load<T>(kindName, file);
}

// Has the signature of loadAs, but also tells the loader about a second class, OrderTruckMemo,
// which loadAs has no way to pass.
Ref<MapObject> loadOrderTruck(const std::string& kindName, const std::string& file)
{
    return MapObject::load<OrderTruck>(kindName, file, ClassTable().add<OrderTruckMemo>("OrderTruckMemo"));
}

// How one kind is built. The rows of the table and those that rowByRule makes up have the same
// form, so addMapObject treats both alike.
struct Row
{
    // The table is sorted and searched by this id.
    int objectId;
    Ref<MapObject> (*load)(const std::string& kindName, const std::string& file);
    const char* kindName; ///< what the root of the file calls its class
    // Null means that the record's own uiFile is used. The row doesn't own the text, which has to
    // outlive it.
    const char* file;
    // The MapLayer member that will point to the new object, for kinds that a farm has only once.
    // Null for the others.
    MapObject* MapLayer::*slot = nullptr;
};

// For kinds whose records each bring their own UI file, such as 500074, where one fixed name in
// the table wouldn't do.
constexpr const char* kFileOfRecord = nullptr;

// Rows must stand in rising order of id, since rowById searches by halves; gaps between ids do no
// harm. The kind name has to be spelled as in the UI file, even where it differs from the C++
// class: "cacaoTree" and "donburi_shop" are such names, and several rows load a Decoration from a
// file that says "PreExistingTree". A kind that the farm has once also needs its slot here, or the
// layer's pointer to it stays null.
constexpr Row kRows[] = {
    {500001, loadAs<Field>, "Field", "field"},
    {500002, loadAs<ChickenCoop>, "ChickenCoop", "chicken_coop"},
    {500003, loadAs<CowPasture>, "CowPasture", "cow_pasture"},
    {500004, loadAs<PigPen>, "PigPen", "pig_pen"},
    {500005, loadAs<FeedMill>, "FeedMill", "feed_mill"},
    {500006, loadAs<SugarPot>, "SugarPot", "sugar_pot"},
    {500007, loadAs<SushiShop>, "SushiShop", "sushi_shop"},
    {500008, loadAs<FastFood>, "FastFood", "fast_food"},
    {500009, loadAs<Dairy>, "Dairy", "dairy"},
    {500010, loadAs<Bakery>, "Bakery", "bakery"},
    {500011, loadAs<CoffeeShop>, "CoffeeShop", "coffee_shop"},
    {500012, loadAs<ItalianRestaurant>, "ItalianRestaurant", "italian_restaurant"},
    {500013, loadAs<SnackBar>, "SnackBar", "snack_bar"},
    {500014, loadAs<ChineseFood>, "ChineseFood", "chinese_food"},
    {500015, loadAs<DonburiShop>, "donburi_shop", "donburi_shop"},
    {500016, loadAs<IcecreamShop>, "IcecreamShop", "icecream_shop"},
    {500017, loadAs<WagashiShop>, "WagashiShop", "wagashi_shop"},
    {500018, loadAs<CakeBakery>, "CakeBakery", "cake_bakery"},
    {500019, loadAs<Teppanyaki>, "Teppanyaki", "teppanyaki"},
    {500020, loadAs<FermentationShop>, "FermentationShop", "fermentation_shop"},
    {500021, loadAs<AppleTree>, "AppleTree", "apple_tree1"},
    {500022, loadAs<GrapeBush>, "GrapeBush", "grape_bush1"},
    {500023, loadAs<CoffeeTree>, "CoffeeTree", "coffee_tree1"},
    {500024, loadAs<CacaoTree>, "cacaoTree", "cacao_tree1"},
    {500034, loadAs<House>, "House", "house", &MapLayer::m_house},
    {500035, loadOrderTruck, "OrderTruck", "order_truck"},
    {500037, loadAs<Fisher>, "fisher_tobbin", "fisher_tobbin", &MapLayer::m_fisher},
    {500038, loadAs<Silo>, "Silo", "silo", &MapLayer::m_silo},
    {500039, loadAs<Barn>, "Barn", "barn", &MapLayer::m_barn},
    {500040, loadAs<RoadsideShop>, "RoadsideShop", "roadside_shop"},
    {500041, loadAs<Mailbox>, "Mailbox", "mailbox"},
    {500042, loadAs<Billboard>, "Billboard", "billboard"},
    {500043, loadAs<Decoration>, "PreExistingTree", "pine_tree_s"},
    {500044, loadAs<Decoration>, "PreExistingTree", "pine_tree_m"},
    {500045, loadAs<PreExistingTree>, "PreExistingTree", "pine_tree_b_dc"},
    {500046, loadAs<Decoration>, "PreExistingTree", "leafy_tree_s"},
    {500047, loadAs<Decoration>, "PreExistingTree", "leafy_tree_m"},
    {500049, loadAs<TrainStation>, "TrainStation", "station_normal"},
    {500050, loadAs<Mine>, "Mine", "mine"},
    {500051, loadAs<Furnace>, "Furnace", "furnace"},
    {500052, loadAs<Jeweler>, "Jeweler", "jeweler"},
    {500058, loadAs<MapDeco>, "map_deco", "map_deco_sea_wave"},
    {500059, loadAs<MysteryBox>, "MysteryBox", "mystery_box"},
    {500060, loadAs<FoodCart>, "FoodCart", "food_cart"},
    {500061, loadAs<CrepeShop>, "CrepeShop", "crepe_shop"},
    {500062, loadAs<JuiceMachine>, "JuiceMachine", "juice_machine"},
    {500063, loadAs<SauceMaker>, "SauceMaker", "sauce_maker"},
    {500064, loadAs<FisherHouse>, "fisher_house", "fisher_house"},
    {500065, loadAs<BillboardEvent>, "billboard_event", "billboard_event", &MapLayer::m_billboardEvent},
    {500066, loadAs<FoodBooth>, "food_booth", "food_booth"},
    {500067, loadAs<TsuriEntrance>, "TsuriEntrance", "fishing_boat_normal", &MapLayer::m_tsuriEntrance},
    {500068, loadAs<TeaShop>, "TeaShop", "tea_shop"},
    {500069, loadAs<SheepCoop>, "SheepCoop", "sheep_coop"},
    {500071, loadAs<Loom>, "Loom", "loom"},
    {500072, loadAs<SewingMachine>, "SewingMachine", "sewing_machine"},
    {500073, loadAs<Apiary>, "Apiary", "apiary"},
    {500074, loadAs<EventBuilding>, "EventBuilding", kFileOfRecord},
    {500075, loadAs<FlowerShop>, "FlowerShop", "flower_shop"},
    {500076, loadAs<PuzzleEventObject>, "PuzzleEventObject", "event_puzzle_npc_00001"},
    {500077, loadAs<MysteryObject>, "MysteryObject", "mystery_object"},
    {500078, loadAs<MysteryPayObject>, "MysteryPayObject", "mystery_pay_object"},
    {520001, loadAs<PreExistingTree>, "PreExistingTree", "map_tree_01"},
    {520002, loadAs<PreExistingTree>, "PreExistingTree", "map_tree_02"},
    {520003, loadAs<PreExistingTree>, "PreExistingTree", "map_tree_03"},
    {520004, loadAs<PreExistingTree>, "PreExistingTree", "map_tree_04"},
    {520011, loadAs<FenceBuiltin>, "FenceBuiltin", "map_link_01"},
    {520021, loadAs<Rock>, "Rock", "map_rock_01"},
    {520022, loadAs<Rock>, "Rock", "map_rock_02"},
    {520031, loadAs<Puddle>, "Puddle", "map_puddle_01"},
    {520032, loadAs<Puddle>, "Puddle", "map_puddle_02"},
    {520051, loadAs<Roulette>, "roulette", "roulette_machine", &MapLayer::m_roulette},
    {530001, loadAs<ResidentList>, "ResidentList", kFileOfRecord, &MapLayer::m_residentList},
};
// A row in the wrong place stops the build instead of making the search miss kinds. Two rows with
// the same id would still pass, and the search would then find the first of them.
static_assert(std::ranges::is_sorted(kRows, {}, &Row::objectId));

bool contains(const std::string& text, std::string_view part)
{
    return text.find(part) != std::string::npos;
}

// The search gives the first row whose id is not less than the one asked for, so the id has to be
// compared once more. For 500025 it lands on 500034, which differs, and the answer is null. An id
// above 530001 gives the end of the table, which must not be read.
const Row* rowById(int objectId)
{
    const Row* row = std::ranges::lower_bound(kRows, objectId, {}, &Row::objectId);
    return row != std::end(kRows) && row->objectId == objectId ? row : nullptr;
}

/// For the kinds of which the master data may bring new ones at any time.
std::optional<Row> rowByRule(Object& record)
{
    // A reference and not a copy: the rows below keep code.c_str(), which must still be valid when
    // addMapObject loads the file.
    const std::string& code = record.code;
    // The tests run from the type to the UI file to the code, and the first that fits decides. A
    // house of this sort fills the same slot as the listed house 500034, so m_house points to
    // whichever was added last.
    if (record.type == "HOUSE_EXTERIOR")
        return Row{record.id, loadAs<House>, "House", kFileOfRecord, &MapLayer::m_house};
    if (record.uiFile.starts_with("map_expand_"))
        return Row{record.id, loadAs<MapExpand>, "map_expand", kFileOfRecord};
    // Comes before the test for decorations, so a code that has both "deco_link" and "deco_obj" in
    // it becomes a fence.
    if (contains(code, "deco_link"))
        return Row{record.id, loadAs<Fence>, "Fence", code.c_str()};
    if (!contains(code, "deco_obj") && !contains(code, "deco_prize") && !contains(code, "map_etc"))
        return std::nullopt;
    // Changes the record itself, which is why it isn't passed as const. A sign number of 0 becomes
    // 1, while 3 stays 3.
    if (record.type == "SIGN_DECORATION")
        record.signId = std::max(record.signId, 1);
    return Row{record.id, loadAs<Decoration>, "map_deco", code.c_str()};
}

} // namespace

// Finds the row for the kind, loads the object from it, enters it in the layer's slot and lists,
// and puts it on the map. Every other way of adding an object in this class goes through here, so
// the bookkeeping for a new kind belongs here, with its counterpart in onLeft.
MapObject* MapLayer::addMapObject(Object* kind)
{
    if (!kind) {
        logError("addMapObject : Non existing object.");
        return nullptr;
    }
    const Row* listed = rowById(kind->id);
    // A listed id wins. The rules are tried only for ids that the table lacks, so a record's sign
    // number is adjusted only on that path.
    const std::optional<Row> row = listed ? *listed : rowByRule(*kind);
    const Ref<MapObject> object =
        row ? row->load(row->kindName, row->file ? row->file : kind->uiFile) : nullptr;
    // Null stands for both an unknown kind and a file that failed to load. Past this check the row
    // is known to hold a value, which the slot below relies on.
    if (!object) {
        logAssert("MapObject creation failure.");
        return nullptr;
    }

    // The newest object takes the slot even if an older one still stands. When the older one
    // leaves, onLeft clears the slot only if it still points to that one, so a new house may be
    // added before the old is removed.
    if (row->slot)
        this->*row->slot = object;
    // getNearGrowingField searches this list instead of all objects.
    if (object->is(Kind::Field))
        m_fieldList.push_back(object);
    if (object->is(Kind::MapExpand))
        m_mapExpandList.push_back(object);
    // Below the unlock level the roulette is only hidden: it is still on the map, and m_roulette
    // points to it.
    if (object->is(Kind::Roulette) &&
        InventoryMgr::instance()->getLevel() < DataMgr::factors().dailyMissionUnlockLevel)
        object->setVisible(false);

    // Kind and layer are set before the object joins the map, so that code run on its arrival
    // finds both in place.
    object->setObject(kind);
    object->setMapLayer(this);
    // From here on the map's list of children keeps the object alive. The local reference ends
    // with this method, and the caller gets a plain pointer that is good only while the object
    // stays held.
    getMap()->addChild(object, 0);
    return object;
}
