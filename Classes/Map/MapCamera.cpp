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

constexpr float kHorizonTiles = 4; // what the map file draws above its first row
constexpr float kScrollSpeed = 300;
constexpr float kScrollEaseRate = 2.5f;

constexpr float kPinchGain = 0.5f;
constexpr float kFingersMeet = 1; // points
constexpr float kLeastVolume = 0.2f;

float allowedZoom(float zoom)
{
    return std::clamp(zoom, MapCamera::kLeastZoom, MapCamera::kMostZoom);
}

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
    if (!step || !isFresh())
        return std::nullopt;
    return step->length() > kFastestFling ? *step * (kFastestFling / step->length()) : *step;
}

bool MapDrag::isFresh() const
{
    return Clock::monotonicNanoseconds() - m_lastTime < kRestingNanoseconds;
}

// --- Position ----------------------------------------------------------------------------------------------

Rect MapCamera::limits(float headroom) const
{
    // The jagged rim stays out of sight: half a tile at the sides, a whole one at the bottom.
    const float toScreen = m_map.scale() / static_cast<float>(View::pixelFactor());
    const float tileWidth = m_map.tileSize().width * toScreen;
    const float tileHeight = m_map.tileSize().height * toScreen;
    const float width = (static_cast<float>(m_map.columns()) + 0.5f) * tileWidth;
    const float height = (static_cast<float>(m_map.rows()) * 0.5f + 0.5f + headroom) * tileHeight;
    const Size screen = View::visibleSize();
    const Point least{screen.width + tileWidth / 2 - width, screen.height - height};
    return {least, {-tileWidth / 2 - least.x, -tileHeight - least.y}};
}

Point MapCamera::limited(Point position) const
{
    // Not a clamp: on a screen larger than the map the two limits cross.
    const Rect range = limits(kHorizonTiles);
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
    const Rect range = limits(0);
    const bool hasRoom = (next.x >= range.minX() && next.x <= range.maxX()) ||
                         (next.y >= range.minY() && next.y <= range.maxY());
    if (m_velocity.length() < kSlowestFling || !hasRoom)
        return false;
    moveTo(next);
    return true;
}

// --- Zoom --------------------------------------------------------------------------------------------------

void MapCamera::setZoom(float zoom)
{
    m_map.setScale(allowedZoom(zoom));
    SoundMgr::instance()->setMapEffVolume(
        std::clamp((zoom - kFarZoom) / (kNearZoom - kFarZoom), kLeastVolume, 1.0f));
}

void MapCamera::zoomAbout(Point focus, float zoom)
{
    const Point position = positionAfterZoom(m_map.scale(), allowedZoom(zoom), focus);
    setZoom(zoom);
    moveTo(position);
}

void MapCamera::easeZoom(Ease curve, float rate, float seconds, float zoom)
{
    const Point position = positionAfterZoom(m_map.scale(), allowedZoom(zoom), screenCenter());
    m_map.run(ease(curve, rate,
                   together({scaleTo(seconds, allowedZoom(zoom)), engine::moveTo(seconds, position)})));
}

Point MapCamera::positionAfterZoom(float from, float to, Point focus) const
{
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
    if (before >= kFingersMeet)
        zoomAbout((first + second) / 2, m_map.scale() + (distance - before) / before * kPinchGain);
}
