/*
 * Passes a tap on the tent on to the errand boy, and raises its z-order by 2000.
 */
#include "Orders/DeliveryTent.h"

#include "Orders/DeliveryMgr.h"

namespace {

constexpr int kTwoRows = 2000;

} // namespace

void DeliveryTent::onTouched(Touch*)
{
    DeliveryMgr::instance()->onTentTouched();
    doRandAni("click");
}

int DeliveryTent::calcZOrder()
{
    return MapObject::calcZOrder() + kTwoRows;
}
