// The order that a visitor brings onto the farm, and how far he has come with it.
#pragma once

#include "Orders/NPC.h"
#include "Orders/Order.h"

class OrderNpc : public CustomerOrder
{
public:
    /// Takes its visitor off the map, too.
    void reset();
    /// Reads nothing from a record without an id.
    void setFromJson(const Json::Value& record);

    int m_chatId = 0;         ///< what he says
    bool m_isStarted = false; ///< he has been put on the map
    bool m_isClosed = false;  ///< he was served or sent away, or there is nobody to come
    Ref<NPC> m_npcActor;      ///< until he leaves
};
