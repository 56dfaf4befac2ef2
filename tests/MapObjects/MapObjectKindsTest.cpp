// Which class and which file a kind record becomes.
#include "Inventory/InventoryMgr.h"
#include "Toolkit/NodeUtil.h"
#include "engine/Picture.h"
#include "engine/Player.h"
#include "tests/MapObjects/EmptyFarmTest.h"

namespace {

using Kind = MapObjectKind;
using MapObjectKindsTest = EmptyFarmTest;

// Fills just the four fields that the choice of a class is tested with; the rest keep the defaults
// of Object.
Object record(int id, std::string code, std::string file, std::string type)
{
    Object made;
    made.id = id;
    made.code = std::move(code);
    made.uiFile = std::move(file);
    made.type = std::move(type);
    return made;
}

TEST_F(MapObjectKindsTest, EverySampleKindStandsOnTheFarm)
{
    int made = 0;
    for (const auto& [code, kind] : DataMgr::instance()->m_objectMap) {
        if (kind->type == "ANIMAL")
            continue;
        SCOPED_TRACE(code);
        MapObject* object = put(code, middle);
        ++made;
        // The smaller side being at least 1 proves it for both.
        EXPECT_GE(std::min(object->footprint().width, object->footprint().height), 1);
        Rect picture;
        EXPECT_TRUE(NodeUtil::getNodeContentsRect(object->topNode(), picture, true));

        // No sequence may undo a flip.
        object->setFlip(true);
        // Each sequence is checked right after it starts, where a key that sets the scale of the
        // top node would turn the object back.
        for (const SequenceInfo& sequence : object->animationManager()->sequences()) {
            object->animationManager()->run(sequence.name);
            EXPECT_EQ(object->topNode()->scaleX(), -1) << sequence.name;
        }
        // Asks by class and by type, so that an obstacle recognised by just one of the two must
        // have its sequences as well.
        if (object->is(Kind::Obstacle) || kind->type == "OBSTACLE") {
            EXPECT_TRUE(object->animationManager()->has("cut") && object->animationManager()->has("drop"));
        }
        // Frees the middle tile for the next kind and leaves the map empty for the check at the
        // end.
        object->removeFromMap();
    }
    // A lower bound, without which the test would also pass if the loop had met few kinds or none.
    EXPECT_GT(made, 85);
    EXPECT_TRUE(map->getMapObjects().empty());
}

// Each record contradicts itself so that the winning rule shows. Id 500001 makes a field in spite
// of a bench's code and a house's type. With id 1 the fence code loses to the type EXPAND, yet
// wins over the file map_expand when the type is DECORATION. The second row shows that kind and
// kindName may differ.
TEST_F(MapObjectKindsTest, TheIdDecidesFirstThenTheRulesInTheirOrder)
{
    struct Case
    {
        Object record;
        Kind kind;
        const char* kindName;
    } cases[] = {
        {record(500001, "deco_obj_bench", "", "HOUSE_EXTERIOR"), Kind::Field, "Field"},
        {record(500043, "", "", "OBSTACLE"), Kind::Decoration, "PreExistingTree"},
        {record(500045, "", "", "OBSTACLE"), Kind::PreExistingTree, "PreExistingTree"},
        {record(500058, "", "", "BUILTIN"), Kind::MapDeco, "map_deco"},
        {record(500025, "deco_link_fence", "house_pink", "HOUSE_EXTERIOR"), Kind::House, "House"},
        {record(1, "deco_link_fence", "map_expand_6x6", "EXPAND"), Kind::MapExpand, "map_expand"},
        {record(1, "deco_link_fence", "map_expand", "DECORATION"), Kind::Fence, "Fence"},
        {record(1, "deco_obj_bench", "", "DECORATION"), Kind::Decoration, "map_deco"},
    };
    for (Case& one : cases) {
        MapObject* object = map->addMapObject(&one.record);
        ASSERT_TRUE(object) << one.kindName;
        EXPECT_EQ(object->kind(), one.kind) << one.kindName;
        EXPECT_EQ(object->kindName(), one.kindName);
        // The object points to the very record it was given, so a record has to outlive the
        // objects made from it.
        EXPECT_EQ(object->object(), &one.record);
    }
    EXPECT_EQ(map->m_fieldList.size(), 1U);
    EXPECT_EQ(map->m_mapExpandList.size(), 1U);
    // The records live in the local array, so their objects have to go before it does.
    map->removeAllObject();
}

TEST(MapObjectKindTest, AKindIsAlsoItsFamilies)
{
    EXPECT_TRUE(isKindOf(Kind::Apiary, Kind::Building));
    EXPECT_TRUE(isKindOf(Kind::FruitTree, Kind::Obstacle));
    EXPECT_TRUE(isKindOf(Kind::FenceBuiltin, Kind::Decoration));
    EXPECT_FALSE(isKindOf(Kind::Building, Kind::Mine));
    EXPECT_FALSE(isKindOf(Kind::MapDeco, Kind::Decoration));
}

// Each row pairs a code with the member of the map layer that must point to it. Both houses share
// one member, so an object has to leave before the next is put.
TEST_F(MapObjectKindsTest, WhatAFarmHasOnceIsFoundUntilItLeaves)
{
    const std::pair<const char*, MapObject * MapLayer::*> slots[] = {
        {"house", &MapLayer::m_house},
        {"house_blue", &MapLayer::m_house},
        {"silo", &MapLayer::m_silo},
        {"barn", &MapLayer::m_barn},
        {"fisher_tobbin", &MapLayer::m_fisher},
        {"fishing_boat_normal", &MapLayer::m_tsuriEntrance},
        {"roulette_machine", &MapLayer::m_roulette},
        {"billboard_event", &MapLayer::m_billboardEvent},
        {"resident_list", &MapLayer::m_residentList}};
    for (const auto& [code, slot] : slots) {
        MapObject* object = put(code, middle);
        EXPECT_EQ(map->*slot, object) << code;
        // Taking the node from its parent must be enough to clear the member, without
        // removeFromMap.
        object->removeFromParent();
        EXPECT_EQ(map->*slot, nullptr) << code;
    }
}

// The refused calls cover no record at all, a kind nobody knows, a file that is missing and a file
// of another class. A real house stands there first, to show that none of them disturbs it.
TEST_F(MapObjectKindsTest, WhatCannotBeMadeChangesNothing)
{
    MapObject* house = put("house", middle);
    Object unknown = record(1, "spaceship", "house", "BUILDING");
    Object withoutFile = record(2, "castle", "castle", "HOUSE_EXTERIOR");
    Object ofAnotherClass = record(3, "castle", "effect_get_item", "HOUSE_EXTERIOR");
    // Faults are announced before the calls that raise them.
    expectFault("MapObject creation failure.");
    expectFault("castle");

    EXPECT_FALSE(map->addMapObject(nullptr));
    for (Object* kind : {&unknown, &withoutFile, &ofAnotherClass})
        EXPECT_FALSE(map->addMapObject(kind)) << kind->id;
    EXPECT_EQ(linesWith("Failed to load mapObject from"), 2);
    // The unknown kind names the file of a house, and must still not take the place of the real
    // one.
    EXPECT_EQ(map->m_house, house);
    EXPECT_EQ(map->getMapObjects().size(), 1U);
}

TEST_F(MapObjectKindsTest, TheRouletteShowsFromTheLevelOfDailyMissions)
{
    Json::Value factors;
    for (const int levelsAway : {0, 1}) {
        // An unlock level one above the player's keeps the machine hidden; one equal to it shows
        // the machine, so the bound itself counts as reached.
        factors["DAILY_MISSION_UNLOCK_LEVEL"] = InventoryMgr::instance()->getLevel() + levelsAway;
        DataMgr::instance()->setFactors(factors);
        EXPECT_EQ(put("roulette_machine", middle)->isVisible(), levelsAway == 0);
    }
}

} // namespace
