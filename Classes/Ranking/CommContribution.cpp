// A delivery towards the goal of all players.
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"

#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Inventory/InventoryMgr.h"
#include "Ranking/ContributionEvent.h"

#include <algorithm>

namespace {
constexpr int kEventIsOver = 409;
}

bool Comm::orderEveryDeliver(int eventId, int itemId, int itemCount)
{
    Json::Value data;
    Json::Value& delivery = data["data"];
    delivery["event_id"] = eventId;
    delivery["item_id"] = itemId;
    delivery["item_count"] = itemCount;
    return sendAttached("order_every_deliver", data, delivery);
}

/// The event may end while a delivery is on its way: the player gets his goods back.
void Comm::processOrderEveryDeliver(Json::Value& value)
{
    if (!refusalOf(__func__, value, {kEventIsOver}))
        return;
    const Json::Value& delivery = attachmentOf(value);
    const int count = json::number(delivery, "item_count");
    InventoryMgr::instance()->increaseCount(json::number(delivery, "item_id"), count);
    const int eventId = json::number(delivery, "event_id");
    if (auto* goal = dynamic_cast<ContributionEvent*>(EventMgr::instance()->getEventById(eventId))) {
        goal->score = std::max(goal->score - count, 0);
        userEventGet(eventId); // some of its rewards may have been claimed for this
    }
    tellEventIsOver();
}
