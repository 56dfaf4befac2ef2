// What the server answers to a mixture.
#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Gacha/pullReplies.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Mystery/GachaItemMixEvent.h"

#include <cstdlib>

namespace {

void reportMix(const Reward& prize, const Json::Value& mixed)
{
    const std::string name = reportedPrize(prize);
    const GachaItemMixEvent* event = EventMgr::instance()->getValidGachaItemMixEvent();
    // Without a running event the list of names is empty and nothing is reported.
    for (const std::string& number : event ? mixed.getMemberNames() : Json::Value::Members()) {
        // A name that is not a number becomes 0, which the range check below turns away.
        const int kind = std::atoi(number.c_str());
        if (kind < GachaItemMixEventMgr::ORDER_MASS || kind > GachaItemMixEventMgr::ORDER_NPC) {
            logAssert("Unknow Event Currency Type.");
            continue;
        }
        // Kind 1 gets the first currency tag and kind 4 the one three further on. The sign of the
        // amount is turned round, so an entry of -2 is reported as 2.
        PlumvexCaller::MONEY_U_USE_GACHA_Gacha(
            InventoryMgr::instance()->getLevel(),
            PlumvexCaller::MONEY_TAG{PlumvexCaller::TAG_EVENT_CURRENCY_A + kind - 1}, name, event->eventType,
            0, 0, -json::number(mixed[number]), GachaItemMixEventMgr::instance()->getItem(kind));
    }
}

} // namespace

void Comm::processGachaItemMix(Json::Value& value)
{
    const Json::Value& mixed = json::member(attachmentOf(value), "gacha_item_mix");
    takePulls(__func__, value, [&mixed](const Json::Value& result) {
        const int gachaId = json::number(result, "gacha_id");
        // An unknown id is only logged; the prize is still awarded.
        if (!DataMgr::instance()->getGachaInfoById(gachaId))
            logAssert("processGachaPick : Invalid gacha id");
        const Reward prize = Reward::read(result);
        // Reported before the award, so the level sent is the one the player had before this
        // prize.
        reportMix(prize, mixed);
        award(prize, {.reason = PlumvexCaller::MONEY_G_GACHA_REWARD_GachaReward});
        if (prize.type != "RESIDENT") { // his own result follows, and the wait ends with it
            endWait();
            // The prize is a local of this callback, so the pointer is good only until the
            // callback returns.
            if (Stage::g_stage)
                Stage::g_stage->openMixGachaDetailUI(&prize, gachaId);
        }
        Comm::instance()->userEventGet(json::number(result, "event_id"));
    });
}
