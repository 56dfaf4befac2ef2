// One of the nine slips of paper on the board of the order truck.
#pragma once

#include "Engine.h"
#include "engine/Picture.h"

class OrderTruckMemo : public Picture
{
    // PENDING orders: OrderTruckMemo::play
};
