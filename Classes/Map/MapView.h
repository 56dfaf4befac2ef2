// A tile map that fills the screen: the farm, or a room of the house. It leads the camera, under fingers and
// where the game sends it, and shows walkers their way. A mode says which map, how far it may be zoomed, and
// what stands where.
//
// Three spaces meet here. A tile is a column and a row; the map's space is that of the map node, where
// objects and actors have their positions; the layer's space is the screen's, where popups and effects are.
#pragma once

#include "Map/IsometricMapUtil.h"
#include "Toolkit/LayerTouch.h"

#include <memory>
#include <string>

class MapCamera;
class PathFinder;
class PlacedObject;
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

/// How near and how far a map is shown.
struct MapZooms
{
    float usual;
    float least, most; ///< a pinch may go so far,
    float far, near;   ///< and springs back into this range
};

class MapView : public LayerTouch
{
public:
    MapView();
    ~MapView() override;

    /// The view on whose map a node stands; null elsewhere.
    static MapView* of(const Node* node);
    /// The map node: the parent of objects, actors, and the hints and effects that move with them.
    Node* getMap() const;
    /// Anything; objects and actors get their place in the drawing order.
    void addObject(Node* node);
    void removeObject(Node* node);

    // --- Tiles and spaces (MapView.cpp) --------------------------------------------------------------------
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
    Point getObjectPosOnLayer(Point mapPoint) const { return convertMapPosToLayerPos(mapPoint); }
    /// The place of the bar beside a thing in move mode.
    Point getObjectEditUiPosOnLayer(const PlacedObject* object) const;
    bool isInside(int x, int y) const;

    // --- Camera (MapViewCamera.cpp) ------------------------------------------------------------------------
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

    // --- Fingers (MapViewCamera.cpp) -----------------------------------------------------------------------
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

    // --- Walkers (MapView.cpp); the layer is the one that keeps them off
    // ------------------------------------
    virtual bool isWalkable(const char* layerName, int x, int y) const = 0;
    /// kNoTile when no try succeeds. The two numbers only make the tries fewer.
    Point getRandomAllowableTilePos(const char* layerName, int startX = 0, int startY = 0) const;
    /// One step in a diagonal direction, which turns until the way is free; kNoTile when it never is.
    Point getNextAllowableTilePos(const char* layerName, int x, int y,
                                  IsometricMapUtil::DIRECTION& direction) const;
    /// What is in their way has come, gone or moved. Cheap: the terrain is made when the next path is asked
    /// for.
    void makeTerrain();
    /// Appends the tiles to walk through, without the start and with the end.
    bool findPath(Point start, Point end, TileList& out);

    // --- What the stage and the tutorial switch ------------------------------------------------------------
    int m_touchLockCount = 0; ///< modal screens over the map; it does not pan under them
    bool m_pinchEnabled = true;
    bool m_inertiaEnabled = true;
    bool m_tutorialCameraMoving = false;

protected:
    friend class TiledMap;

    /// "map/farm" for "map/farm.tmx", or its half-size twin. False when the file, its ground or its placement
    /// mask is missing. All of it may be looked at, until limitView() says otherwise.
    bool openMap(const std::string& name, const MapZooms& zooms);
    /// In the map's space. What lies beyond is never on the screen.
    void limitView(Rect area);
    Rect wholeView() const;
    void stopCoasting();

    // --- What a mode says of its map -----------------------------------------------------------------------
    virtual void onArrived(Node* /*child of the map node*/) {}
    virtual void onLeft(Node* /*child of the map node*/) {}
    /// Blocks what nobody can walk through, on a grid that is open so far.
    virtual void buildTerrain(PathFinder& finder) const = 0;

    Ref<TiledMap> m_map;
    int m_mapWidth = 0;
    int m_mapHeight = 0;

private:
    void deaccelerateMoving(float seconds);
    void moveCamera(float seconds);
    void toMinZoom(float seconds);
    void toMaxZoom(float seconds);

    std::unique_ptr<MapCamera> m_camera;
    bool m_terrainIsStale = true;
};
