// The farm's map: the ground, the camera over it, and everything that stands or walks on it. It knows where
// things may stand, finds them again, and shows walkers their way.
//
// Three spaces meet here. A tile is a column and a row; the map's space is that of the map node, where
// objects and actors have their positions; the layer's space is the screen's, where popups and effects are.
#pragma once

#include "Map/IsometricMapUtil.h"
#include "Toolkit/LayerTouch.h"

#include <json/forwards.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class MapCamera;
class MapObject;
class Object;
class TiledMap;

enum EASE_TYPE : int
{
    EASE_IN,
    EASE_OUT,
    EASE_IN_OUT,
    EASE_IN_BACK,
    EASE_OUT_BACK,
    EASE_IN_OUT_BACK,
    EASE_IN_BOUNCE,
    EASE_OUT_BOUNCE,
    EASE_IN_OUT_BOUNCE,
    EASE_IN_ELASTIC,
    EASE_OUT_ELASTIC,
    EASE_IN_OUT_ELASTIC
};

class MapLayer : public LayerTouch
{
public:
    /// Runs when the player has put a new object in its place.
    using AfterMove = std::function<void(MapObject*)>;

    MapLayer();
    ~MapLayer() override;
    static Ref<Scene> scene();
    /// False when the map file or one of its layers is missing.
    bool init() override;

    /// The map node: the parent of objects, actors, and the hints and effects that move with them.
    Node* getMap() const;

    // --- Tiles and spaces (MapLayer.cpp) -------------------------------------------------------------------
    /// In tiles.
    int getMapWidth() const { return m_mapWidth; }
    int getMapHeight() const { return m_mapHeight; }
    /// In pixels; zero without a map.
    Size aTileSize() const;
    /// A tile's anchor, the lower left corner of its picture.
    Point positionAt(int x, int y) const;
    /// The reverse of positionAt(): it takes diamonds as centred on their anchors.
    Point tileAt(Point mapPoint) const;
    /// The middle of a tile as it is seen, where objects stand: the anchor and half a tile.
    Point centerOfTile(Point tile) const;
    /// The reverse of centerOfTile(): the tile that is seen at a point.
    Point tileUnder(Point mapPoint) const;
    /// What a footprint covers. The tile is its top corner; the width runs down to the right.
    static TileList tileArrayAt(Point tile, Size footprint);
    Point convertToMapSpace(Point screen) const;
    Point convertMapPosToLayerPos(Point mapPoint) const;

    // --- Camera (MapLayerCamera.cpp) -----------------------------------------------------------------------
    Point getMapPosition() const;
    void setMapPosition(Point position);
    /// The nearest position at which the map covers the screen.
    Point getLimitedPos(Point position) const;
    /// Eases the map by so much and answers where it will be; (0, 0) while the camera is on its way
    /// elsewhere.
    Point scrollMap(Point delta);
    /// Brings what is now shown at the target to the middle of the screen plus the offset: at once when no
    /// time remains, else with screens closed and touches locked meanwhile. Callers pass 0 for the frame
    /// time.
    void centerToNode(Point target, Point offset, float frameTime, float remaining);
    void setMapPosToHouse();
    bool isCameraMoving() const;

    float getMapScale() const;
    /// These two leave the map's position alone.
    void setMapScale(float zoom);
    void setMapScaleToDefault();
    /// About the middle of the screen. The sound effects grow louder with the zoom.
    void setZoom(float zoom);
    void easeZoom(EASE_TYPE type, float duration, float scale, float rate);
    /// The position, not limited, at which a zoom leaves the point where it is.
    Point getReviseMapPosition(float fromScale, float toScale, Point fixed) const;

    /// The opening zoom of a farm that has just been built.
    void animateDefaultZooming();
    /// One frame's step towards the default zoom, while m_defaultZooming is set.
    void defaultZooming(float seconds);
    void stopDefaultZooming(bool showHud);
    /// The default zoom and what waits for it: the HUD, the tutorial, a queued cutscene.
    void onZoomEnd();
    void playQueuedCutscene();

    // --- Fingers (MapLayerCamera.cpp) ----------------------------------------------------------------------
    void onFingerOneBegan(Touch* touch);
    void onFingerOneMoved(Touch* touch);
    void onFingerOneEnded(Touch* touch);
    void onFingerTwoBegan(Touch* touch);
    void onFingerTwoMoved(Touch* first, Touch* second);
    void onFingerTwoEnded();

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override;

    // --- Adding and removing (MapLayerObjects.cpp) ---------------------------------------------------------
    /// Anything; objects and actors get their place in the drawing order.
    void addObject(Node* node);
    void removeObject(Node* node);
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

    /// In the layer's space: an object, the anchor of its popups, that of its edit popup.
    Point getObjectPosOnLayer(Point mapPoint) const;
    Point getObjectPosOnLayer(MapObject* object) const;
    Point getObjectUiPosOnLayer(MapObject* object) const;
    Point getObjectEditUiPosOnLayer(MapObject* object) const;

    // --- Where things may stand and walk (MapLayerPlacement.cpp) -------------------------------------------
    /// Whether an object may stay where its node is now.
    bool isEnablePos(MapObject* object) const;
    bool isEnablePosOnMetaLayer(Point tile) const;
    /// Whether any but this object, which may be null, covers one of the tiles. Residents walk over roads.
    bool isIntersectCoordsWithOthers(const TileList& tiles, MapObject* object, bool forResident) const;
    /// On the map, off the mask of that name ("Meta", "resident"), and under no object but the ignored one.
    bool isAllowableTilePos(const char* layerName, int x, int y, MapObject* ignore = nullptr) const;
    /// kNoTile when no try succeeds. The two numbers only make the tries fewer.
    Point getRandomAllowableTilePos(const char* layerName, int startX = 0, int startY = 0) const;
    /// One step in a diagonal direction, which turns until the way is free; kNoTile when it never is.
    Point getNextAllowableTilePos(const char* layerName, int x, int y,
                                  IsometricMapUtil::DIRECTION& direction) const;

    /// Objects have come, gone or moved. Cheap: the terrain is made when the next path is asked for.
    void makeTerrain();
    /// Appends the tiles to walk through, without the start and with the end.
    bool findPath(Point start, Point end, TileList& out);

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

    // --- What the stage and the tutorial switch ------------------------------------------------------------
    int m_touchLockCount = 0; ///< modal screens over the farm; the map does not pan under them
    bool m_pinchEnabled = true;
    bool m_inertiaEnabled = true;
    bool m_tutorialCameraMoving = false;
    bool m_defaultZooming = false;
    bool m_defaultZoomDone = false; ///< the opening zoom is over

private:
    friend class TiledMap;

    void forget(MapObject* object);
    void buildTerrain() const;

    void deaccelerateMoving(float seconds);
    void moveCamera(float seconds);
    void toMinZoom(float seconds);
    void toMaxZoom(float seconds);

    Ref<TiledMap> m_map;
    std::unique_ptr<MapCamera> m_camera;
    int m_mapWidth = 0;
    int m_mapHeight = 0;
    bool m_terrainIsStale = true;
};
