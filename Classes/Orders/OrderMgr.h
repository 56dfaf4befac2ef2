// The orders of the farm that is shown: on the board, of walking visitors, and of the train.
#pragma once

#include "Base/Singleton.h"
#include "Data/Item.h"
#include "Orders/OrderMass.h"
#include "engine/Log.h"

class OrderMgr : public Singleton<OrderMgr>
{
public:
    void clear() { PENDING("orders: OrderMgr::clear"); }

    /// What the order in a slot of the board asks for.
    std::vector<ItemCount> getOrderItems(int /*slot*/) const
    {
        PENDING("orders: OrderMgr::getOrderItems");
        return {};
    }

    void startOrderNpcs() { PENDING("orders: OrderMgr::startOrderNpcs"); }
    bool isAllOrderNpcStarted() const { return PENDING("orders: OrderMgr::isAllOrderNpcStarted"), true; }
    bool isGetNpcOrderNecessary() const { return PENDING("orders: OrderMgr::isGetNpcOrderNecessary"), false; }

    void startOrderMass() { PENDING("orders: OrderMgr::startOrderMass"); }
    void checkOrderMass() { PENDING("orders: OrderMgr::checkOrderMass"); }
    void deliverOrderMass() { PENDING("orders: OrderMgr::deliverOrderMass"); }
    void deleteOrderMass() { PENDING("orders: OrderMgr::deleteOrderMass"); }

    OrderMass m_orderMass;

    static inline bool& g_orderNpcStarted = classWide(false);
    static inline bool& g_orderMassStarted = classWide(false);
};
