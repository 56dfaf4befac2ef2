/*
 * Gives floor and wall pieces their drawing order, passes the outcome of a gem purchase on to
 * HouseMgr, and picks which look of a wall piece is seen.
 */
#include "House/Rooms/HouseWall.h"

#include "House/Rooms/HouseMgr.h"

#include <algorithm>

int HouseSurface::calcZOrder()
{
    // The middle row of the footprint, plus one in odd columns: a 1 by 1 piece on tile (3, 5) gets
    // 5 + 1 = 6.
    const float row = m_place.tile.y + (m_footprint.width - 1) / 2 + (m_footprint.height - 1) / 2;
    return static_cast<int>(row) + static_cast<int>(m_place.tile.x) % 2;
}

void HouseSurface::objectPurchased(bool paid)
{
    if (paid)
        HouseMgr::instance()->placeCountObject(object(), true);
    else
        HouseMgr::instance()->rePlaceCountObject();
}

void HouseWall::setVisibleResource(int index)
{
    for (const auto* looks : {&m_looks, &m_mirroredLooks}) {
        // Looks are taken to be filled from the first on. With three of them, index 4 shows 4 % 3
        // = 1, the second.
        const int count = (*looks)[2] ? 3 : (*looks)[1] ? 2 : 1;
        const bool isFacing = (looks == &m_mirroredLooks) == m_place.flipped;
        for (int i = 0; i < looks->size(); ++i)
            if (Node* look = (*looks)[static_cast<std::size_t>(i)])
                look->setVisible(isFacing && i == index % count);
    }
}
