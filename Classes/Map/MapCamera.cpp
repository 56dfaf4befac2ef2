/*
 * Moves and scales a tile map for drags, flings, scrolls and pinches. MapDrag turns the points of
 * one finger into steps and hands out the last one at the release, while MapCamera works on the
 * map itself. moveTo() and scrollBy() keep the position within limits that depend on the map's
 * present scale, so a new scale has to be set before the position.
 */
#include "Map/MapCamera.h"

#include "Base/SoundMgr.h"
#include "Toolkit/GeometryUtil.h"
#include "engine/Clock.h"
#include "engine/TileMap.h"
#include "engine/View.h"

#include <algorithm>
#include <utility>

namespace {

constexpr std::int64_t kRestingNanoseconds = 81'000'000; // a finger that is still for so long flings nothing
constexpr float kFastestFling = 20;                      // points per frame
constexpr float kSlowestFling = 0.1f;
constexpr float kFlingDecay = 0.9f;

constexpr float kScrollSpeed = 300;
constexpr float kScrollEaseRate = 2.5f;

constexpr float kPinchGain = 0.5f;
constexpr float kFingersMeet = 1; // points
constexpr float kLeastVolume = 0.2f;

} // namespace

// --- MapDrag -----------------------------------------------------------------------------------------------

void MapDrag::begin(Point location)
{
    *this = {};
    m_start = m_last = location;
    m_lastTime = Clock::monotonicNanoseconds();
}

bool MapDrag::follow(Point location)
{
    if (MeasureUtil::isDrag(m_start, location))
        m_dragging = true;
    // A step after a rest is dropped, since it would join two separate movements into one fling.
    if (m_dragging)
        m_lastStep = isFresh() ? std::optional(location - m_last) : std::nullopt;
    m_last = location;
    m_lastTime = Clock::monotonicNanoseconds();
    return m_dragging;
}

std::optional<Point> MapDrag::release()
{
    m_dragging = false;
    const std::optional<Point> step = std::exchange(m_lastStep, std::nullopt);
    // Checked again here, because a resting finger may cause no further call of follow(). The step
    // is handed out once and is gone afterwards.
    if (!step || !isFresh())
        return std::nullopt;
    // Only the length is cut, not the direction: a step of (30, 40) is 50 long and becomes (12,
    // 16).
    return step->length() > kFastestFling ? *step * (kFastestFling / step->length()) : *step;
}

bool MapDrag::isFresh() const
{
    return Clock::monotonicNanoseconds() - m_lastTime < kRestingNanoseconds;
}

// --- Position ----------------------------------------------------------------------------------------------

MapCamera::MapCamera(TileMap& map, const MapZooms& zooms) : zooms(zooms), m_map(map), m_view(wholeOf(map)) {}

Rect MapCamera::wholeOf(const TileMap& map)
{
    // The rim is half a tile at the sides, and a whole one at the bottom.
    const auto pixels = static_cast<float>(View::pixelFactor());
    const Size tile{map.tileSize().width / pixels, map.tileSize().height / pixels};
    const auto columns = static_cast<float>(map.columns());
    const auto rows = static_cast<float>(map.rows());
    return {tile.width / 2, tile.height, (columns - 0.5f) * tile.width, (rows - 1) / 2 * tile.height};
}

Rect MapCamera::limits(Rect area) const
{
    const float zoom = m_map.scale();
    const Size screen = View::visibleSize();
    // The least position puts the far edge of the area on that of the screen, the greatest its
    // near edge. For an area from x = 50 to 1000 at zoom 1 on a screen 400 wide, x runs from -600
    // to -50.
    const Point least{screen.width - area.maxX() * zoom, screen.height - area.maxY() * zoom};
    return {least, {-area.minX() * zoom - least.x, -area.minY() * zoom - least.y}};
}

Point MapCamera::limited(Point position) const
{
    // Not a clamp: on a screen larger than the map the two limits cross.
    const Rect range = limits(m_view);
    // When the limits cross, the upper one wins whatever the position, so the map stays put
    // instead of jumping between the two.
    return {std::min(std::max(position.x, range.minX()), range.maxX()),
            std::min(std::max(position.y, range.minY()), range.maxY())};
}

void MapCamera::moveTo(Point position)
{
    m_map.setPosition(limited(position));
}

void MapCamera::moveBy(Point step)
{
    moveTo(m_map.position() + step);
}

Point MapCamera::scrollBy(Point delta)
{
    const Point target = limited(m_map.position() + delta);
    // The time follows from the way that is left after limiting: 600 points take two seconds, and
    // a map already at its edge takes none.
    const float seconds = m_map.position().distanceTo(target) / kScrollSpeed;
    m_map.stopAction(m_scroll);
    m_scroll = m_map.run(ease(Ease::Out, kScrollEaseRate,
                              engine::moveTo(seconds, target, [this](Point at) { return limited(at); })));
    return target;
}

bool MapCamera::coast()
{
    m_velocity = m_velocity * kFlingDecay;
    const Point next = m_map.position() + m_velocity;
    const Rect range = limits(wholeOf(m_map));
    // Room along one axis is enough, so a fling can slide along an edge. From the fastest fling of
    // 20, the speed falls below 0.1 at the 51st call.
    const bool hasRoom = (next.x >= range.minX() && next.x <= range.maxX()) ||
                         (next.y >= range.minY() && next.y <= range.maxY());
    if (m_velocity.length() < kSlowestFling || !hasRoom)
        return false;
    moveTo(next);
    return true;
}

// --- Zoom --------------------------------------------------------------------------------------------------

float MapCamera::allowed(float zoom) const
{
    return std::clamp(zoom, zooms.least, zooms.most);
}

void MapCamera::setZoom(float zoom)
{
    m_map.setScale(allowed(zoom));
    // With far at 0.5 and near at 1.5, a zoom of 1 gives half the volume. Without a span between
    // them the volume is full, which also avoids a division by zero.
    const float nearness = zooms.near > zooms.far ? (zoom - zooms.far) / (zooms.near - zooms.far) : 1;
    SoundMgr::instance()->setMapEffVolume(std::clamp(nearness, kLeastVolume, 1.0f));
}

void MapCamera::zoomAbout(Point focus, float zoom)
{
    m_map.stopAction(m_scroll); // it leads to a place of the old zoom
    // Worked out before setZoom(), as it needs the old scale; moveTo() comes last, as its limits
    // need the new one.
    const Point position = positionAfterZoom(m_map.scale(), allowed(zoom), focus);
    setZoom(zoom);
    moveTo(position);
}

void MapCamera::easeZoom(Ease curve, float rate, float seconds, float zoom)
{
    const Point position = positionAfterZoom(m_map.scale(), allowed(zoom), screenCenter());
    m_map.run(
        ease(curve, rate, together({scaleTo(seconds, allowed(zoom)), engine::moveTo(seconds, position)})));
}

Point MapCamera::positionAfterZoom(float from, float to, Point focus) const
{
    // The map point under the focus stays there: with the map at (0, 0) and the focus at (200,
    // 100), going from 1 to 2 gives (-200, -100).
    return focus - (focus - m_map.position()) / from * to;
}

Point MapCamera::screenCenter()
{
    return Point{View::visibleSize().width, View::visibleSize().height} / 2;
}

void MapCamera::pinch(Point first, Point second)
{
    const float distance = first.distanceTo(second);
    const float before = std::exchange(m_pinchDistance, distance);
    // A previous distance below one point is only replaced, which also keeps the division sound.
    // Fingers going from 100 to 120 apart add 0.2 * 0.5, so a scale of 1 becomes 1.1.
    if (before >= kFingersMeet)
        zoomAbout((first + second) / 2, m_map.scale() + (distance - before) / before * kPinchGain);
}
