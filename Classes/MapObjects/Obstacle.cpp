#include "MapObjects/Obstacle.h"

#include "Map/MapLayer.h"
#include "engine/Log.h"

#include <algorithm>

void Obstacle::onTargeted()
{
    if (!m_map || !(is(Kind::PreExistingTree) || is(Kind::Rock) || is(Kind::Puddle)))
        return;
    const auto& plots = m_map->m_mapExpandList;
    const auto under = std::ranges::find_if(plots, [tile = tilePos()](const MapObject* plot) {
        return plot->covers(static_cast<int>(tile.x), static_cast<int>(tile.y));
    });
    m_plot = under == plots.end() ? nullptr : *under;
}

void Obstacle::onTouched(Touch*)
{
    doRandAni("click");
    PENDING("placing: Obstacle::onTouched");
}
