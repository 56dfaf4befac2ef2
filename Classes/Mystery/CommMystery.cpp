// Requests and replies about the mystery box.
#include "Comm/CommReply.h"
#include "Comm/CommSend.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Mystery/MysteryBoxShowUI.h"
#include "engine/Json.h"

bool Comm::mysteryBoxOpen(const std::vector<std::int64_t>& serverActionIds)
{
    return sendFarmAction("mystery_box_open", listOfAll("server_action_id_list", serverActionIds));
}

bool Comm::mysteryBoxClose(const std::vector<std::int64_t>& serverActionIds)
{
    return sendFarmAction("mystery_box_close", listOfAll("server_action_id_list", serverActionIds));
}

void Comm::processMysteryBoxOpen(Json::Value& value)
{
    // The box has to be stored first, because the prizes are then read back from the inventory.
    const auto take = [](const Json::Value& box) {
        InventoryMgr::instance()->setMysteryBox(box);
        for (const Price& prize : InventoryMgr::instance()->getMysteryBoxRewards())
            award(MysteryBoxShowUI::asReward(prize),
                  {.reason = PlumvexCaller::MONEY_G_MYSTERYBOX_OPEN_MysteryBoxOpen});
    };
    // The order of the conditions matters: prizes are awarded inside confirmEach, so they are
    // given even when there is no stage to show them on. The screen opens only after everything
    // was confirmed.
    if (hasResults(__func__, value) && confirmEach(__func__, value, {}, take) && Stage::g_stage)
        Stage::g_stage->openMysteryBoxShowUI();
}

// The reply is only traced; nothing of the player's state changes here.
void Comm::processMysteryBoxClose(Json::Value& value)
{
    traceReply(__func__, value);
}
