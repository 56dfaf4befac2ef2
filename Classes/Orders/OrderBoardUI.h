// The board with the nine orders that the truck delivers.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class OrderBoardUI : public UILayerModal
{
public:
    static Ref<OrderBoardUI> createFromUIFile() { return PENDING("orders: OrderBoardUI"), nullptr; }
    void enableShip(bool) { PENDING("orders: OrderBoardUI::enableShip"); }
};
