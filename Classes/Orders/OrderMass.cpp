/*
 * Holds the train's order and answers what can be done with its boxes. A record is read in two
 * steps: setFromJson() takes the order itself, readBoxes() the boxes, and resetItems() empties
 * them in between or beforehand. Boxes are numbered from 1 outside and go through box(), while
 * most questions look at boxesInUse(). Requests for help and thanks change the box here at once
 * and then go to the server.
 */
#include "Orders/OrderMass.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Orders/Order.h"
#include "engine/Json.h"

#include <algorithm>

void OrderMassItem::setFromJson(const Json::Value& record)
{
    m_slot = json::number(record, "slot");
    m_itemId = json::number(record, "item_id");
    const Item* item = DataMgr::instance()->getItem(m_itemId);
    m_itemCode = item ? item->code : "";
    m_itemCount = readOrderAmount(record, "item_count");
    m_rewards = readOrderRewards(record);
    m_isHelp = json::flag(record, "is_help");
    m_isReplied = json::flag(record, "is_replied");
    m_helperId = json::integer(record, "helper_id");
    m_helperImgUrl = json::text(record, "helper_img_url");
    m_deliveredTime = readTime(record, "delivered_time");
}

bool OrderMassItem::checkDeliverable() const
{
    return InventoryMgr::instance()->isEnough(m_itemId, m_itemCount);
}

void OrderMass::setFromJson(const Json::Value& record)
{
    m_status = json::text(record, "status");
    m_serverActionId = json::integer(record, "server_action_id");
    m_regTime = readTime(record, "reg_time");
    m_limitTime = readTime(record, "limit_time");
    m_boxCount = std::min<int>(json::list(record, "order_items").size(), kMaxBoxes);
    m_rewards = readOrderRewards(record);
}

void OrderMass::resetItems()
{
    m_boxes.fill({});
}

void OrderMass::readBoxes(const Json::Value& record)
{
    // Boxes that the record does not name keep what they held, so resetItems() must come first
    // where old ones may not stay. A bad slot is logged and the remaining entries are still read.
    for (const Json::Value& entry : json::list(record, "order_items"))
        if (OrderMassItem* named = box(json::number(entry, "slot")))
            named->setFromJson(entry);
        else
            logAssert("order items index error.");
}

OrderMassItem* OrderMass::box(int number)
{
    return number >= 1 && number <= kMaxBoxes ? &m_boxes[number - 1] : nullptr;
}

std::span<const OrderMassItem> OrderMass::boxesInUse() const
{
    // Stops at the first gap: with boxes 1, 2 and 4 set, the span holds 1 and 2. It points into
    // m_boxes and copies nothing.
    return {m_boxes.begin(), std::ranges::find_if_not(m_boxes, &OrderMassItem::exists)};
}

bool OrderMass::isHelpPossible() const
{
    // Answered requests count as well. With two boxes waiting and one helped, getHelpCount() gives
    // 2 and getHelpedCount() 1, but the limit of 3 is reached and this is false.
    return std::ranges::count_if(boxesInUse(), &OrderMassItem::m_isHelp) < kMaxHelps;
}

int OrderMass::getHelpCount() const
{
    return std::min<int>(std::ranges::count_if(boxesInUse(), &OrderMassItem::awaitsHelp), kMaxHelps);
}

int OrderMass::getHelpedCount() const
{
    return std::min<int>(std::ranges::count_if(boxesInUse(), &OrderMassItem::wasHelped), kMaxHelps);
}

void OrderMass::requestHelp(int number)
{
    OrderMassItem* asking = box(number);
    if (!asking)
        return logAssert("slot index error in requestHelp.");
    // Set without waiting for the reply, so the counts include this box at once. The limit of
    // isHelpPossible() is not tested here; that is up to the caller.
    asking->m_isHelp = true;
    Comm::instance()->requestOrderMassItemHelp(m_serverActionId, number);
}

void OrderMass::replyHelp(int number)
{
    OrderMassItem* helped = box(number);
    if (!helped)
        return logAssert("slot index error in replyHelp.");
    helped->m_isReplied = true;
    Comm::instance()->replyOrderMassItemHelp(m_serverActionId, number);
}

bool OrderMass::isBoxFillable() const
{
    // Each box is held against the whole stock by itself. With 5 in stock and two boxes that need
    // 4 each, both count as fillable, though only one can be filled.
    return std::ranges::any_of(m_boxes, [](const OrderMassItem& box) {
        return box.exists() && !box.isFilled() && box.checkDeliverable();
    });
}

bool OrderMass::isDeliverable() const
{
    const auto boxes = boxesInUse();
    // The test for no boxes is needed because all_of is true for an empty range.
    return EnvMgr::instance()->isOwnHome() && !boxes.empty() &&
           std::ranges::all_of(boxes, &OrderMassItem::isFilled);
}

bool OrderMass::isAllBoxClean() const
{
    return std::ranges::none_of(m_boxes,
                                [](const OrderMassItem& box) { return box.isFilled() || box.m_isHelp; });
}

bool OrderMass::isTrainWaiting() const
{
    return m_train && m_train->isWaiting();
}

int OrderMass::getExp() const
{
    int exp = 0;
    for (const Reward& reward : m_rewards)
        exp += isExpReward(reward) ? reward.value : 0;
    return exp;
}
