/*
 * Keeps the state of one visitor's order: setFromJson fills it from a server record, and reset
 * empties it for the next.
 */
#include "Orders/OrderNpc.h"

#include "Base/ScreenLog.h"
#include "engine/Json.h"

void OrderNpc::reset()
{
    forget();
    m_chatId = 0;
    m_isStarted = false;
    m_isClosed = false;
    // The member is emptied first; the local reference keeps the visitor alive until he is
    // removed.
    if (const Ref<NPC> visitor = std::exchange(m_npcActor, nullptr))
        visitor->removeFromParent();
}

void OrderNpc::setFromJson(const Json::Value& record)
{
    if (json::member(record, "server_action_id").isNull()) {
        ScreenLog::instance()->trace("Received OrderNpc is empty.");
        return;
    }
    read(record);
    m_slot = json::number(record, "slot");
    m_chatId = json::number(record, "npc_chat_id");
    m_rewards = readOrderRewards(record);
}
