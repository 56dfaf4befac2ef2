// Requests and replies about rods, baits and accessories. The game changes them before it asks; when the
// server does not agree, it fetches what the player really has.
#include "Base/STR.h"
#include "Comm/CommReply.h"
#include "Modes/StageInterface.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/CommTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "engine/Json.h"

namespace {

// Does nothing while there is no stage, as a reply may come in at such a time.
void refreshHud()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->refreshHUD(false);
}

// The callers pass __func__, so renaming a handler also changes the name that check receives. On a
// refusal recover() has already been called when this returns; a caller needs the result only for
// what should follow a success.
bool isAgreed(const char* handler, const Json::Value& reply)
{
    const bool isGood = check(handler, reply);
    if (!isGood)
        recover();
    return isGood;
}

// Materials 7 and 9 with result 3 become {"material_instance_id": [7, 9], "result_instance_id":
// 3}. Without materials the first key is left out, since only append creates it. The achievement
// counts on sending, before the server has answered, and the result is true whatever
// sendTsuriAction returns.
bool sendCompose(const char* action, const std::vector<int>& materials, int result)
{
    Json::Value compose;
    for (const int material : materials)
        compose["material_instance_id"].append(material);
    compose["result_instance_id"] = result;
    sendTsuriAction(action, only("compose_info", compose));
    TsuriAchieveMgr::instance()->onRodComposeCount(result);
    return true;
}

// Shared by two actions that differ only in name, so both count towards the achievement. It too
// counts on sending and returns true.
bool sendRodRepair(const char* action, int rodInstanceId)
{
    sendTsuriAction(action, only("rod_instance_id", rodInstanceId));
    TsuriAchieveMgr::instance()->onRodRepairCount(rodInstanceId);
    return true;
}

bool sendAccessoryRepair(const char* action, int accessoryClientId)
{
    sendTsuriAction(action, only("accessory_client_id", accessoryClientId));
    TsuriAchieveMgr::instance()->onAccRepair();
    return true;
}

} // namespace

// --- Rods and baits ----------------------------------------------------------------------------------------

bool Comm::tsuriRodEquip(int rodInstanceId)
{
    // Hands on the result of sendTsuriAction, as the other equip requests do; composing, repairing
    // and selling return true in any case.
    return sendTsuriAction("tsuri_rod_equip", only("rod_instance_id", rodInstanceId));
}

bool Comm::tsuriBaitEquip(int baitId)
{
    // The selection has to be made before this call, as TsuriSpot::equipDefaultBait does: the
    // request only reports it.
    return sendTsuriAction("tsuri_bait_equip", only("bait_id", baitId));
}

bool Comm::tsuriRodCompose(const std::vector<int>& materialInstanceIds, int resultInstanceId)
{
    return sendCompose("tsuri_rod_compose", materialInstanceIds, resultInstanceId);
}

bool Comm::tsuriRodComposeCost(const std::vector<int>& materialInstanceIds, int resultInstanceId)
{
    return sendCompose("tsuri_rod_compose_cost", materialInstanceIds, resultInstanceId);
}

bool Comm::tsuriRodRepair(int rodInstanceId)
{
    return sendRodRepair("tsuri_rod_repair", rodInstanceId);
}

bool Comm::tsuriRodRepairCost(int rodInstanceId)
{
    return sendRodRepair("tsuri_rod_repair_cost", rodInstanceId);
}

void Comm::processTsuriRodEquip(Json::Value& value)
{
    // The result can be dropped: a success needs nothing more, as the game has made the change
    // already, and a refusal is dealt with inside isAgreed.
    isAgreed(__func__, value);
}

void Comm::processTsuriBaitEquip(Json::Value& value)
{
    isAgreed(__func__, value);
}

void Comm::processTsuriRodCompose(Json::Value& value)
{
    isAgreed(__func__, value);
}

void Comm::processTsuriRodComposeCost(Json::Value& value)
{
    isAgreed(__func__, value);
}

void Comm::processTsuriRodRepair(Json::Value& value)
{
    // The HUD is refreshed after a refusal too, while the accessory repairs refresh it only after
    // a success.
    isAgreed(__func__, value);
    refreshHud();
}

void Comm::processTsuriRodRepairCost(Json::Value& value)
{
    // Goes through confirm with its own message, not through isAgreed, so this handler does not
    // call recover() itself.
    if (confirm(__func__, value, {"tsuri_rod_repair_cost failed", "error_message"}))
        refreshHud();
}

// Here the server gives and the game follows: the rods enter the inventory only with this reply,
// one for each entry of rod_info.
void Comm::processTsuriRodGet(Json::Value& value)
{
    traceReply(__func__, value);
    // The keys "spend_durablity" and "is_epuipped" are part of the message format; spelled
    // otherwise, they would not match what is sent. The initializers have to keep the order in
    // which TsuriRod declares its fields, or this does not compile.
    for (const Json::Value& rod : json::list(value, "rod_info"))
        TsuriInventoryMgr::instance()->addRod({.level = json::number(rod, "level"),
                                               .exp = json::number(rod, "exp"),
                                               .instance_id = json::number(rod, "instance_id"),
                                               .rod_id = json::number(rod, "rod_id"),
                                               .spend_durability = json::number(rod, "spend_durablity"),
                                               .is_equipped = json::flag(rod, "is_epuipped"),
                                               .create_time = json::number(rod, "create_time")});
    // Comes after the loop, so that whoever was waiting finds the new rods in the inventory.
    endWait();
}

// --- Accessories -------------------------------------------------------------------------------------------

bool Comm::tsuriAccessoryEquip(int accessoryClientId, int rodInstanceIdBefore, int rodInstanceId,
                               int slotIndex)
{
    // Names both the rod it was on and the one it goes to, so a move between rods is a single
    // request.
    Json::Value equip;
    equip["accessory_client_id"] = accessoryClientId;
    equip["before_rod_instance_id"] = rodInstanceIdBefore;
    equip["rod_instance_id"] = rodInstanceId;
    equip["rod_slot_idx"] = slotIndex;
    return sendTsuriAction("tsuri_slot_accessory_equip", only("equip_info", equip));
}

bool Comm::tsuriAccessoryUnEquip(int accessoryClientId)
{
    return sendTsuriAction("tsuri_slot_accessory_unequip", only("accessory_client_id", accessoryClientId));
}

bool Comm::tsuriAccessoryRepair(int accessoryClientId)
{
    return sendAccessoryRepair("tsuri_slot_accessory_repair", accessoryClientId);
}

bool Comm::tsuriAccessoryRepairCost(int accessoryClientId)
{
    return sendAccessoryRepair("tsuri_slot_accessory_repair_cost", accessoryClientId);
}

bool Comm::tsuriAccessorySell(int accessoryClientId)
{
    sendTsuriAction("tsuri_slot_accessory_sell", only("accessory_client_id", accessoryClientId));
    // Counted on sending; a refusal in the reply does not take it back here.
    TsuriAchieveMgr::instance()->onAccSell();
    return true;
}

void Comm::processTsuriAccessoryEquip(Json::Value& value)
{
    isAgreed(__func__, value);
}

void Comm::processTsuriAccessoryUnEquip(Json::Value& value)
{
    isAgreed(__func__, value);
}

void Comm::processTsuriAccessoryRepair(Json::Value& value)
{
    if (isAgreed(__func__, value))
        refreshHud();
}

void Comm::processTsuriAccessoryRepairCost(Json::Value& value)
{
    if (isAgreed(__func__, value))
        refreshHud();
}

void Comm::processTsuriAccessorySell(Json::Value& value)
{
    // After a refusal there is neither the sale message nor the mark for new mail.
    if (!isAgreed(__func__, value))
        return;
    MsgBox::show(STR::get("TSURI_PARTS_SALE_COMPLETE"));
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD) // the money waits there
        hud->showMailNew(true);
    refreshHud();
    endWait();
}
