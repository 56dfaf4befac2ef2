// The truck, the train and the visitors search no way: they follow points that the map file names.
#include "Base/ScreenLog.h"
#include "Map/MapLayer.h"
#include "Map/TiledMap.h"

#include <initializer_list>
#include <iterator>

namespace {

constexpr char kRouteGroup[] = "Object Layer 1";
constexpr float kLift = 0.25f; // tile heights; from a tile's anchor to where a walker stands
constexpr Point kTrainShift{-106, 0};

using Names = std::initializer_list<const char*>;

/// Not cut to whole numbers. A point that the file lacks lies in the lower left corner.
Point tileOf(const TiledMap& map, const std::string& name)
{
    const Point place = map.objectPosition(kRouteGroup, name);
    // Columns count from the left and rows from the top, while the place's y grows upwards, hence
    // the subtraction. With tiles of 100 by 50 and 40 rows, the place (250, 100) gives column 2.5
    // and row 39 - 2 = 37.
    return {place.x / map.tileSize().width,
            static_cast<float>(map.rows() - 1) - place.y / map.tileSize().height};
}

Point anchorOf(const TiledMap& map, const std::string& name)
{
    const Point tile = tileOf(map, name);
    // The cut to whole numbers snaps the point to its tile: 2.5 and 37 become the anchor of tile
    // (2, 37), wherever in the tile the point was drawn.
    return map.tilePosition(static_cast<int>(tile.x), static_cast<int>(tile.y));
}

/// The offsets of the routes count the tile's pixels as points.
Point tiles(const TiledMap& map, float right, float up)
{
    return {right * map.tileSize().width, up * map.tileSize().height};
}

Point pointOf(const TiledMap& map, const std::string& name)
{
    // With tiles 50 high the walker stands 12.5 above the anchor.
    return anchorOf(map, name) + tiles(map, 0, kLift);
}

/// Empty for a type that the route lacks.
std::string nameOf(int type, Names names)
{
    // std::ssize is signed, so a negative type is compared as such and fails the test instead of
    // turning into a huge index.
    return type >= 0 && type < std::ssize(names) ? names.begin()[type] : "";
}

// The type is an index into the names, so each list below must keep the order of its enum, counted
// from 0. A type without a name is reported before the look-up.
Point pointOf(const TiledMap& map, int type, Names names)
{
    const std::string name = nameOf(type, names);
    if (name.empty())
        logAssert("Unknown pt type");
    return pointOf(map, name);
}

} // namespace

Point MapLayer::getOrderTruckPoint(ORDER_TRUCK_PT_TYPE type) const
{
    const Point point = pointOf(
        *m_map, type, {"order_truck_start", "order_truck_curve", "order_truck_curve_r", "order_truck_out"});
    // The way out ends one tile's width further right and one tile's height lower than the point
    // in the map file. The other three points are taken as they are.
    return type == ORDER_TRUCK_OUT ? point + tiles(*m_map, 1, -1) : point;
}

// Unlike the other routes this one starts from the bare anchor, without the quarter tile of lift,
// and does not report an unknown type.
Point MapLayer::getMassOrderPoint(MASS_ORDER_PT_TYPE type) const
{
    const std::string name = nameOf(type, {"mass_order_start", "mass_order_end", "mass_order_out"});
    const Point place = m_map->objectPosition(kRouteGroup, name);
    ScreenLog::instance()->trace("%d, %d", static_cast<int>(place.x), static_cast<int>(place.y));
    // One factor serves both axes, so the train keeps to one slanting line. With tiles of 100 by
    // 50 the start moves by (100, 50), up to the right, and the way out by (-200, -100), down to
    // the left; the end stays.
    const float beyond = type == MASS_ORDER_START ? 1 : type == MASS_ORDER_OUT ? -2 : 0;
    return anchorOf(*m_map, name) + kTrainShift + tiles(*m_map, beyond, beyond);
}

Point MapLayer::getDeliveryPoint(DELIVERY_PT_TYPE type) const
{
    return pointOf(*m_map, type, {"delivery_idle", "delivery_move1", "delivery_move2"});
}

Point MapLayer::getContributionPoint(CONTRIBUTION_PT_TYPE type) const
{
    // With a single name in the list only type 0 finds a point.
    return pointOf(*m_map, type, {"contribution_idle"});
}

Point MapLayer::getEventBoardPoint(EVENTBOARD_PT_TYPE type) const
{
    return pointOf(*m_map, type, {"eventboard_idle"});
}

Point MapLayer::getBingoPoint(BINGO_PT_TYPE type) const
{
    return pointOf(*m_map, type, {"bingo_idle"});
}

Point MapLayer::getGachaItemMixPoint(GACHAITEMMIX_PT_TYPE type) const
{
    return pointOf(*m_map, type, {"gachaItemMix_idle"});
}

Point MapLayer::getComposePoint(COMPOSE_PT_TYPE type) const
{
    return pointOf(*m_map, type, {"compose_idle"});
}

Point MapLayer::getSecretShopPoint(SECRETSHOP_PT_TYPE type) const
{
    // The object's place is answered as a column and a row, fractions included; the other type
    // gives a point in the map's space. A caller must not treat the two alike.
    return type == SECRETSHOP_OBJECT_TILE ? tileOf(*m_map, "secret_shop_object")
                                          : pointOf(*m_map, type, {"secret_shop"});
}

Point MapLayer::getEventBuildingPoint(EVENT_BUILDING_PT_TYPE type) const
{
    return pointOf(*m_map, type, {"event_building_shop", "puzzle_event_building"});
}

Point MapLayer::getPackageEventNPCPoint(PACKAGE_EVENT_NPC_PT_TYPE type) const
{
    return pointOf(*m_map, type,
                   {"package_event_npc_start", "package_event_npc_via1", "package_event_npc_via2",
                    "package_event_npc_end"});
}

Point MapLayer::getBattleCombatPoint(BATTLE_COMBAT_PT_TYPE type) const
{
    return pointOf(*m_map, type,
                   {"battle_combat_monster", "battle_combat_monster_via1", "battle_combat_monster_via2"});
}

Point MapLayer::getWelcomeMissionNPCPoint(WELCOME_MISSION_NPC_PT_TYPE type) const
{
    return pointOf(*m_map, type,
                   {"welcome_mission_npc_start", "welcome_mission_npc_via1", "welcome_mission_npc_via2",
                    "welcome_mission_npc_end"});
}

Point MapLayer::getNPCOrderPoint(const std::string& name) const
{
    // The start lies one tile's width to the left and one height up, the way out one width to the
    // right and one height down. Any other name gets no shift.
    const float beyond = name == "npc_order_start" ? -1 : name == "npc_order_out" ? 1 : 0;
    return pointOf(*m_map, name) + tiles(*m_map, beyond, -beyond);
}
