// One room of a house: its map, and all that stands and walks in it. It knows where things may stand, finds
// them again, and covers its floor and its two walls with pieces of one kind each.
//
// Each heading names the source that holds its operations. The registry of rooms is HouseMapMgr.
#pragma once

#include "Map/MapView.h"

#include <json/forwards.h>

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class HouseMapObject;
class HouseObject;
struct HouseRoomInfo;

/// Layers of a room's map.
namespace roomLayer {
inline constexpr char kFloor[] = "Tile Layer 1";
inline constexpr char kExFloor[] = "ExFloor Layer"; ///< around the floor, and never changed
inline constexpr char kWall[] = "Wall Layer";
inline constexpr char kClosed[] = "Valid Layer"; ///< where no path leads
inline constexpr char kNoRoad[] = "Resident Road Layer";
} // namespace roomLayer

class HouseMapLayer : public MapView
{
public:
    /// Runs when the player has put a new thing in its place.
    using AfterMove = std::function<void(HouseMapObject*)>;

    HouseMapLayer();
    ~HouseMapLayer() override;

    // --- The room: HouseMapLayer.cpp -----------------------------------------------------------------------
    /// A gacha shows its rooms with another surrounding. False without a record of the room, or without its
    /// map.
    bool initMap(int houseId, int expandId, bool showRoom);
    int houseId() const { return m_houseId; }
    int expandId() const { return m_expandId; }
    const HouseRoomInfo* roomInfo() const { return m_roomInfo; }
    /// Whose room it is; for one that a gacha shows, the id of its theme.
    std::int64_t m_userId = 0;

    /// In the layer's space: an object, where things are shown beside it.
    using MapView::getObjectPosOnLayer;
    Point getObjectPosOnLayer(const HouseMapObject* object) const;
    /// In the map's space: where a new floor or wall glitters.
    Point getEffectPos() const;

    // --- The camera at the places of a room: HouseMapLayer.cpp ---------------------------------------------
    void setInitPos();
    void setFrontDoorPos();
    void setThemePos();
    void setPurchasePos();

    // --- Things come and go: HouseMapLayerObjects.cpp ------------------------------------------------------
    /// On no tile yet. Null on failure.
    HouseMapObject* addMapObject(const HouseObject* kind);
    /// In move mode it stands under the screen point, in the player's hand.
    HouseMapObject* addMapObject(bool moveMode, const HouseObject* kind, Point screen,
                                 AfterMove afterMove = {});
    void removeMapObject(HouseMapObject* object);
    void removeAllObject();
    void serialize(Json::Value& out) const;
    /// The things of this house out of a list of all houses.
    void deserialize(const Json::Value& list);

    // --- Finding them: HouseMapLayerObjects.cpp ------------------------------------------------------------
    HouseMapObject* getMapObject(std::int64_t clientActionId) const;
    bool getObjectNode(int objectId, HouseMapObject*& out) const;
    /// Floors and walls count once per kind.
    int getMapObjectCount(const std::string& type) const;
    int getMapObjectCount(int setId) const;

    // --- Where things may stand and people walk: HouseMapLayerPlacement.cpp --------------------------------
    static bool isFloorTypeObject(const HouseObject* kind);
    static bool isWallTypeObject(const HouseObject* kind);
    static bool isFloor(const HouseObject* kind);
    static bool isWall(const HouseObject* kind);
    /// Whether it may stay where its node is now.
    bool isEnablePos(const HouseMapObject* object) const;
    bool isEnablePosOnLayer(const char* layerName, Point tile, Size footprint) const;
    /// Whether something of the same layer is in the way of that object there.
    bool isIntersectCoordsWithOthers(const TileList& tiles, const HouseMapObject* object) const;
    bool isAllowableTilePos(const char* layerName, int x, int y, const HouseMapObject* object) const;
    /// The first painted tile of a layer; (0, 0) without one.
    Point getTopTile(const char* layerName) const;
    /// The tile below or above a point of the map at which a footprint lies wholly on a layer.
    Point getNearCoords(const char* layerName, Point mapPoint, Size footprint) const;
    /// Whether the nearest wall is the left one.
    bool isLeftOfWallCorner(Point mapPoint) const;

    // --- Floor and walls: HouseMapLayerFloors.cpp ----------------------------------------------------------
    /// False, and nothing changes, for what lies there already or cannot be read. Without keepId it counts
    /// as a new thing of the player.
    bool placeFloor(const HouseObject* kind, bool keepId);
    bool placeWall(const HouseObject* kind, bool keepId);
    bool placeExFloor(const HouseObject* kind);
    /// What the pieces are copies of; neither is on the map. Null in an empty room.
    HouseMapObject* floor() const { return m_floor; }
    HouseMapObject* wall() const { return m_wall; }

    // --- Who lives there -----------------------------------------------------------------------------------
    /// All at once.
    void setAllSayHello();

private:
    bool isWalkable(const char* layerName, int x, int y) const override;
    void buildTerrain(PathFinder& finder) const override;
    void onArrived(Node* node) override;
    void onLeft(Node* node) override;

    /// Not on the map yet. Null, with a line in the log, when it cannot be made.
    Ref<HouseMapObject> makeObject(const HouseObject* kind);
    bool replaceSurface(Ref<HouseMapObject>& surface, const HouseObject* kind, bool keepId,
                        const char* layerName);
    void removeSurface(const std::string& type, const char* layerName);
    void tilingFloor(const char* layerName, const HouseMapObject& pattern);
    void tilingWall(const HouseMapObject& pattern);
    void placePiece(const HouseMapObject& pattern, Point tile, bool flipped, int index);

    Rect viewAtFarthest() const;
    void showTile(Point tile, float zoom);

    int m_houseId = 0;
    int m_expandId = 0;
    const HouseRoomInfo* m_roomInfo = nullptr;
    std::vector<HouseMapObject*> m_objects; ///< in the order of their coming
    Ref<HouseMapObject> m_floor;
    Ref<HouseMapObject> m_wall;
};
