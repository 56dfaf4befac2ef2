// What the live line tells of the train on the farm that is shown.
#include "Comm/SslComm.h"

#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Orders/OrderMgr.h"
#include "engine/Json.h"

namespace {

OrderMass& order()
{
    return OrderMgr::instance()->m_orderMass;
}

// Entries are matched to boxes by their slot, not by their place in the list.
void takeBoxes(const Json::Value& data)
{
    for (const Json::Value& entry : json::list(data, "result_list"))
        if (OrderMassItem* box = order().box(json::number(entry, "slot")))
            box->setFromJson(entry);
        else
            logAssert("processOrderMassItemDeliver items index error.");
    // Follows the boxes, since the help count they give decides whether a connection is needed.
    SslComm::instance()->followTrainHelp();
    if (Stage* stage = Stage::g_stage) {
        stage->refreshMassOrderUI();
        stage->refreshHelp();
        stage->refreshMassOrderHelpNotice();
        stage->refreshMassOrderFillableNotice();
    }
}

// Closes the screen and refreshes the stage while the order is still there, and only then lets it
// leave. The order leaves even when there is no stage.
void seeOff(void (OrderMgr::*leave)())
{
    if (Stage* stage = Stage::g_stage) {
        stage->closeMassOrderUI();
        stage->refreshMassOrders();
    }
    (OrderMgr::instance()->*leave)();
}

} // namespace

// Holds a connection just as long as there is an order with help asked for. Repeated calls keep
// the one that is open, so it can be called after any change.
void SslComm::followTrainHelp()
{
    if (order().m_serverActionId == 0 || order().getHelpCount() == 0)
        m_trainHelpUse = nullptr;
    else if (!m_trainHelpUse)
        m_trainHelpUse = connect();
}

void SslComm::processDeliverOrderMassItem(const Json::Value& data)
{
    takeBoxes(data);
    if (order().m_train)
        order().m_train->showHelperUI();
}

void SslComm::processRequestOrderMassItemHelp(const Json::Value& data)
{
    takeBoxes(data);
}

void SslComm::processDeliverOrderMass(const Json::Value&)
{
    seeOff(&OrderMgr::deliverOrderMass);
}

void SslComm::processDeleteOrderMass(const Json::Value&)
{
    seeOff(&OrderMgr::deleteOrderMass);
}
