/*
 * Links fences of the same code on neighbouring tiles and shows the pieces between them. Each
 * change of place runs refreshConnection(), which cuts the old links at both ends before it makes
 * new ones. link() changes one end only, so its callers see to the other.
 */
#include "MapObjects/Fence.h"

#include "Data/Object.h"
#include "Map/MapLayer.h"

namespace {

/// Behind all else in its row, and still before the row above.
constexpr int kRoadZ = -999;

// Indexed by Side, so the order must match that of the enum.
constexpr IsometricMapUtil::DIRECTION kStepTo[] = {IsometricMapUtil::UP_LEFT, IsometricMapUtil::UP_RIGHT,
                                                   IsometricMapUtil::DOWN_LEFT, IsometricMapUtil::DOWN_RIGHT};

int opposite(int side)
{
    // UP_RIGHT is 1, and 3 - 1 = 2 is DOWN_LEFT.
    return Fence::DOWN_RIGHT - side;
}

} // namespace

void Fence::setTilePos(int x, int y)
{
    // The tile comes first, because refreshConnection() looks for neighbours around it.
    Decoration::setTilePos(x, y);
    refreshConnection();
}

int Fence::calcZOrder()
{
    return MapObject::calcZOrder() + (codeContains("_road_") ? kRoadZ : 0) + (m_left->isVisible() ? 1 : 0);
}

int Fence::hitAt(Point world)
{
    return isFootprintAt(world) ? kTileHit : kNoHit;
}

void Fence::removeFromMap()
{
    // Set beforehand, so that refreshConnection() only cuts links and makes no new ones.
    m_invalidPos = true;
    refreshConnection();
    Decoration::removeFromMap();
}

void Fence::refreshConnection()
{
    if (!m_map)
        return;
    for (int side = UP_LEFT; side <= DOWN_RIGHT; ++side) {
        if (Fence* former = m_links[side])
            former->link(opposite(side), nullptr);
        link(side, nullptr);
    }
    if (m_invalidPos || !m_object)
        return;
    for (int side = UP_LEFT; side <= DOWN_RIGHT; ++side) {
        const Point tile = IsometricMapUtil::getNextTilePos(tilePos(), kStepTo[side]);
        auto* neighbour = dynamic_cast<Fence*>(m_map->getMapObject(tile));
        if (!neighbour || !neighbour->object() || neighbour->object()->code != m_object->code)
            continue;
        link(side, neighbour);
        neighbour->link(opposite(side), this);
    }
}

void Fence::link(int side, Fence* neighbour)
{
    m_links[side] = neighbour;
    m_left->setVisible(m_links[DOWN_LEFT] != nullptr);
    m_right->setVisible(m_links[DOWN_RIGHT] != nullptr);
}

std::pair<Fence*, Fence::Side> Fence::getLinkedFence(const Fence* wanted) const
{
    std::pair<Fence*, Side> last{nullptr, NO_SIDE};
    for (const Side side : {UP_LEFT, UP_RIGHT, DOWN_LEFT, DOWN_RIGHT}) {
        if (!m_links[side])
            continue;
        // Without a match the last side stands: links at UP_RIGHT and DOWN_RIGHT give the latter.
        last = {m_links[side], side};
        if (last.first == wanted)
            break;
    }
    return last;
}
