// What a visitor would like to buy.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class OrderNpc;

class NPCOrderUI : public UILayerModal
{
public:
    static Ref<NPCOrderUI> createFromUIFile() { return PENDING("orders: NPCOrderUI"), nullptr; }
    bool setOrder(OrderNpc*) { return PENDING("orders: NPCOrderUI::setOrder"), false; }
};
