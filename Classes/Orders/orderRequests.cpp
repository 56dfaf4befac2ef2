/*
 * Works out from a player's level which order slots to request through Comm.
 */
#include "Orders/orderRequests.h"

#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/OrderMgr.h"

#include <algorithm>
#include <numeric>

void requestBoardOrders(int level)
{
    // The lower bound keeps a negative count from turning into a huge size. A count of 3 asks for
    // slots 1, 2 and 3.
    const int count = std::clamp(DataMgr::instance()->getLevelOrderCount(level), 0, OrderMgr::kBoardSlots);
    std::vector<int> slots(static_cast<std::size_t>(count));
    std::iota(slots.begin(), slots.end(), 1);
    Comm::instance()->getOrders(slots);
}

void requestVisitorOrders(int farmerLevel)
{
    if (farmerLevel >= 1 && InventoryMgr::instance()->isNpcOrderUnlocked())
        Comm::instance()->getNpcOrders({101, 102, 103});
}
