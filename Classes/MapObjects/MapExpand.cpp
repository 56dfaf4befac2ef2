#include "MapObjects/MapExpand.h"

#include "Farm/Stage.h"
#include "engine/Log.h"

namespace {

constexpr float kLeastReach = 3;

} // namespace

bool MapExpand::isSelected(Point)
{
    m_selectionPriority = kNoHit;
    if (!isNearTouchedTile(kLeastReach))
        return false;
    const Point tile = Stage::g_stage->touchedTilePos();
    if (covers(static_cast<int>(tile.x), static_cast<int>(tile.y)))
        m_selectionPriority = kTileHit;
    return m_selectionPriority != kNoHit;
}

void MapExpand::onTouched(Touch*)
{
    PENDING("placing: MapExpand::onTouched");
}
