// The farm's map: all that stands or walks on it. It knows where things may stand, and finds them again.
#pragma once

#include "Map/MapView.h"

#include <json/forwards.h>

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class MapObject;
class Object;

class MapLayer : public MapView
{
public:
    static constexpr MapZooms kZooms{.usual = 0.5f, .least = 0.24f, .most = 1, .far = 0.26f, .near = 0.8f};

    /// Runs when the player has put a new object in its place.
    using AfterMove = std::function<void(MapObject*)>;

    static Ref<Scene> scene();
    /// False when the map file or one of its layers is missing.
    bool init() override;

    // --- Camera (MapLayerCamera.cpp) -----------------------------------------------------------------------
    void setMapPosToHouse();
    /// The opening zoom of a farm that has just been built.
    void animateDefaultZooming();
    /// One frame's step towards the default zoom, while m_defaultZooming is set.
    void defaultZooming(float seconds);
    void stopDefaultZooming(bool showHud);
    /// The default zoom and what waits for it: the HUD, the tutorial, a queued cutscene.
    void onZoomEnd();
    void playQueuedCutscene();

    // --- Adding and removing (MapLayerObjects.cpp) ---------------------------------------------------------
    /// Makes the object of a kind, on no tile yet (the table of kinds has a source of its own). Null on
    /// failure.
    MapObject* addMapObject(Object* kind);
    /// In move mode it stands under the screen point, in the player's hand. A sign takes over the placed
    /// one's text.
    MapObject* addMapObject(bool moveMode, Object* kind, Point screen, AfterMove afterMove = {});
    /// In move mode.
    MapObject* addMapObjectByTilePos(Object* kind, Point tile, AfterMove afterMove = {});
    void replaceChild(MapObject* oldObject, MapObject* newObject);
    void removeMapObject(MapObject* object);
    void removeMapExpandFromList(MapObject* plot);
    /// All but the ground.
    void removeAllObject();

    void serialize(Json::Value& out) const;
    void deserialize(const Json::Value& in);

    // --- Finding (MapLayerObjects.cpp); of several, the first in drawing order -----------------------------
    /// All of them, in no order. The list changes when one is added or removed.
    const std::vector<MapObject*>& getMapObjects() const;
    MapObject* getMapObject(std::int64_t clientActionId) const;
    /// By the top corner of its footprint.
    MapObject* getMapObject(Point tile) const;
    MapObject* getMapObjectByObjectId(int objectId) const;
    bool getObjectNode(int objectId, Node*& out) const;
    MapObject* getOldSignObject() const;
    void clearSignObjectClientActiondId();
    MapObject* getNearGrowingField(const MapObject* from) const;
    bool existHelpRequestedTree() const;
    /// The building or animal that makes an item and is in that ObjectItem::ITEM_STATUS.
    bool getObjectNodeFromItem(int itemId, int status, Node*& out) const;
    bool getObjectPosFromItem(int itemId, int status, Point& out) const;

    /// In the world; (0, 0) when it is not on the map.
    Point getMysteryBoxPos() const;
    Point getMysteryObjectPos(int mysteryId) const;
    Point getMysteryPayObjectPos(int mysteryId) const;
    Point getMassOrderBonusPos() const;

    /// In the layer's space: an object, and the anchor of its popups.
    using MapView::getObjectPosOnLayer;
    Point getObjectPosOnLayer(MapObject* object) const;
    Point getObjectUiPosOnLayer(MapObject* object) const;

    // --- Where things may stand and walk (MapLayerPlacement.cpp) -------------------------------------------
    /// Whether an object may stay where its node is now.
    bool isEnablePos(MapObject* object) const;
    bool isEnablePosOnMetaLayer(Point tile) const;
    /// Whether any but this object, which may be null, covers one of the tiles. Residents walk over roads.
    bool isIntersectCoordsWithOthers(const TileList& tiles, MapObject* object, bool forResident) const;
    /// On the map, off the mask of that name ("Meta", "resident"), and under no object but the ignored one.
    bool isAllowableTilePos(const char* layerName, int x, int y, MapObject* ignore = nullptr) const;

    // --- Points of the fixed routes, in the map's space (MapLayerRoutes.cpp) -------------------------------
    // clang-format off
    enum ORDER_TRUCK_PT_TYPE : int { ORDER_TRUCK_START, ORDER_TRUCK_CURVE, ORDER_TRUCK_CURVE_R, ORDER_TRUCK_OUT };
    enum MASS_ORDER_PT_TYPE : int { MASS_ORDER_START, MASS_ORDER_END, MASS_ORDER_OUT };
    enum DELIVERY_PT_TYPE : int { DELIVERY_IDLE, DELIVERY_MOVE1, DELIVERY_MOVE2 };
    enum CONTRIBUTION_PT_TYPE : int { CONTRIBUTION_IDLE };
    enum EVENTBOARD_PT_TYPE : int { EVENTBOARD_IDLE };
    enum BINGO_PT_TYPE : int { BINGO_IDLE };
    enum GACHAITEMMIX_PT_TYPE : int { GACHAITEMMIX_IDLE };
    enum COMPOSE_PT_TYPE : int { COMPOSE_IDLE };
    enum SECRETSHOP_PT_TYPE : int { SECRETSHOP_NPC, SECRETSHOP_OBJECT_TILE };
    enum EVENT_BUILDING_PT_TYPE : int { EVENT_BUILDING_SHOP, EVENT_BUILDING_PUZZLE };
    enum PACKAGE_EVENT_NPC_PT_TYPE : int { PACKAGE_NPC_START, PACKAGE_NPC_VIA1, PACKAGE_NPC_VIA2, PACKAGE_NPC_END };
    enum BATTLE_COMBAT_PT_TYPE : int { BATTLE_MONSTER, BATTLE_MONSTER_VIA1, BATTLE_MONSTER_VIA2 };
    enum WELCOME_MISSION_NPC_PT_TYPE : int { WELCOME_NPC_START, WELCOME_NPC_VIA1, WELCOME_NPC_VIA2, WELCOME_NPC_END };
    // clang-format on

    Point getOrderTruckPoint(ORDER_TRUCK_PT_TYPE type) const;
    Point getMassOrderPoint(MASS_ORDER_PT_TYPE type) const;
    Point getDeliveryPoint(DELIVERY_PT_TYPE type) const;
    Point getContributionPoint(CONTRIBUTION_PT_TYPE type) const;
    Point getEventBoardPoint(EVENTBOARD_PT_TYPE type) const;
    Point getBingoPoint(BINGO_PT_TYPE type) const;
    Point getGachaItemMixPoint(GACHAITEMMIX_PT_TYPE type) const;
    Point getComposePoint(COMPOSE_PT_TYPE type) const;
    /// For SECRETSHOP_OBJECT_TILE a tile, not a position.
    Point getSecretShopPoint(SECRETSHOP_PT_TYPE type) const;
    Point getEventBuildingPoint(EVENT_BUILDING_PT_TYPE type) const;
    Point getPackageEventNPCPoint(PACKAGE_EVENT_NPC_PT_TYPE type) const;
    Point getBattleCombatPoint(BATTLE_COMBAT_PT_TYPE type) const;
    Point getWelcomeMissionNPCPoint(WELCOME_MISSION_NPC_PT_TYPE type) const;
    Point getNPCOrderPoint(const std::string& name) const;

    // --- The objects that a farm has only once. Each is null from the moment its object leaves the map
    // ------
    MapObject* m_house = nullptr;
    MapObject* m_fisher = nullptr;
    MapObject* m_tsuriEntrance = nullptr;
    MapObject* m_silo = nullptr;
    MapObject* m_barn = nullptr;
    MapObject* m_roulette = nullptr;
    MapObject* m_billboardEvent = nullptr;
    MapObject* m_residentList = nullptr;
    std::vector<MapObject*> m_mapExpandList;
    std::vector<MapObject*> m_fieldList;
    /// Of the one sign that stands on the farm.
    std::int64_t m_signClientActionId = 1;

    bool m_defaultZooming = false;
    bool m_defaultZoomDone = false; ///< the opening zoom is over

private:
    void onArrived(Node* node) override;
    void onLeft(Node* node) override;
    bool isWalkable(const char* layerName, int x, int y) const override;
    void buildTerrain(PathFinder& finder) const override;

    std::vector<MapObject*> m_objects; ///< in the order of their coming
};
