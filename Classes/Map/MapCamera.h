// The view on a tile map: where the map may stand, how it zooms, and what the fingers on it are doing.
// The map view decides when each of these may act.
#pragma once

#include "Map/MapView.h"
#include "engine/Action.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <optional>

/// One finger on a map. It tells a tap from a drag, and a drag that is let go from one that is flung.
class MapDrag
{
public:
    void begin(Point location);
    /// Whether the map follows this move: not before the finger has gone some way.
    bool follow(Point location);
    bool isDragging() const { return m_dragging; }
    /// Ends the drag. Points per frame, if the finger was still moving.
    std::optional<Point> release();

private:
    bool isFresh() const;

    bool m_dragging = false;
    Point m_start;
    Point m_last;
    std::int64_t m_lastTime = 0;
    std::optional<Point> m_lastStep;
};

class MapCamera
{
public:
    /// A move that the program has asked for, in the layer's space.
    struct Glide
    {
        Point target;
        Point offset;
        float remaining = 0;
    };

    MapCamera(TileMap& map, const MapZooms& zooms);

    /// All of a map but its jagged rim, in the map's space.
    static Rect wholeOf(const TileMap& map);
    /// What may come on the screen.
    void setView(Rect area) { m_view = area; }

    Point limited(Point position) const;
    void moveTo(Point position);
    void moveBy(Point step);
    /// Eased, in place of a scroll that still runs. Answers where the map will be.
    Point scrollBy(Point delta);

    void fling(Point velocity) { m_velocity = velocity; }
    /// One frame of a fling. False when it has run out, or into a corner.
    bool coast();

    /// Sets the loudness of the map's sounds too.
    void setZoom(float zoom);
    void zoomAbout(Point focus, float zoom);
    void easeZoom(Ease curve, float rate, float seconds, float zoom);
    Point positionAfterZoom(float from, float to, Point focus) const;
    static Point screenCenter();

    void pinch(Point first, Point second);
    void endPinch() { m_pinchDistance = 0; }

    const MapZooms zooms;
    MapDrag drag;
    Glide glide;

private:
    /// The map's positions at which an area of it covers the screen.
    Rect limits(Rect area) const;
    float allowed(float zoom) const;

    TileMap& m_map;
    Rect m_view;
    ActionId m_scroll = 0;
    Point m_velocity;
    float m_pinchDistance = 0;
};
