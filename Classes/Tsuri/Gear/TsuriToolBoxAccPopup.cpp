/*
 * Shows one accessory and lets the player equip, remove, repair or sell it. The popup keeps only
 * the id and asks the inventory for the accessory at each step, so a missing one ends the action.
 * m_slot decides the course: with a slot number the accessory goes straight there, and without one
 * chooseSlot() leads to the rod in hand. Equipping, removing and selling each change the
 * inventory, send a request through Comm and close the popup.
 */
#include "Tsuri/Gear/TsuriToolBoxAccPopup.h"

#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Data/Currency.h"
#include "Hud/IconUtil.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/openOver.h"
#include "Tsuri/Core/AccessoryHelp.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/TsuriRepairPopup.h"
#include "Tsuri/Gear/TsuriRodSlotAcc.h"
#include "Tsuri/Gear/TsuriToolBox.h"
#include "Tsuri/Gear/TsuriToolBoxPopup.h"

#include <algorithm>

namespace {

TsuriInventoryMgr* gear()
{
    return TsuriInventoryMgr::instance();
}

/// A line for each.
std::string effectsOf(const TsuriAccessoryInfo& kind)
{
    std::string lines;
    for (const TsuriAccessoryInfoSpec& spec : kind.specs) {
        // Every type but SPEED is labelled as power. A SPEED value of 10 in PERCENT gives the
        // speed text, then " 10%". Each line, the last included, ends in a line break.
        const bool isSpeed = spec.spec_type == TsuriAccessoryInfoSpec::SPEED;
        lines += STR::get(isSpeed ? "TSURI_SPEEDDOWN_EN" : "TSURI_POWER_EN") + " " +
                 std::to_string(spec.spec_value) +
                 (spec.numeral_type == TsuriAccessoryInfoSpec::PERCENT ? "%\n" : "\n");
    }
    return lines;
}

/// In fish coins, for what is left of it.
int priceOf(const TsuriAccessory& accessory, const TsuriAccessoryInfo& kind)
{
    // With a durability of 100, 30 spent and a sell value of 2, the price is 70 * 2 = 140. At 100
    // or more spent nothing is left, and the fixed price applies instead of zero or a negative
    // sum.
    const int left = kind.durability - accessory.spend_durability;
    return left > 0 ? left * kind.sell_conf.value : TsuriMgr::factors().accessoryZeroDurabilitySellPrice;
}

} // namespace

// --- Whose it is, and where it is --------------------------------------------------------------------------

Ref<TsuriToolBoxAccPopup> TsuriToolBoxAccPopup::createFromUIFile(std::int64_t clientActionId, TsuriSlot slot)
{
    // Checked before the UI is read, so a popup is only made for an owned accessory of a known
    // kind. Callers get null otherwise.
    const TsuriAccessoryRef owned = gear()->getAccessoryByClientActionId(clientActionId);
    if (!owned || !TsuriMgr::instance()->getAccessoryInfo(owned->accessory_id))
        return nullptr;
    auto popup = readUI<TsuriToolBoxAccPopup>("tsuri_tool_box_acc_popup");
    if (popup) {
        popup->m_clientActionId = clientActionId;
        popup->m_slot = slot;
    }
    return popup;
}

void TsuriToolBoxAccPopup::onUILoaded()
{
    on("onUnequip", [this] { onUnEquip(); });
    on("onEquip", [this] { onEquip(); });
    on("onSell", [this] { onSell(); });
    on("onRepair", [this] { onRepair(); });
    on("onClose", [this] { close(); });
}

TsuriAccessoryRef TsuriToolBoxAccPopup::accessory() const
{
    // Null as soon as the inventory no longer has the accessory; callers check this each time.
    return gear()->getAccessoryByClientActionId(m_clientActionId);
}

bool TsuriToolBoxAccPopup::isOnRod(int rodInstanceId) const
{
    const TsuriAccessoryRef owned = accessory();
    return owned && owned->is_equipped && owned->equip_rod_instance_id == rodInstanceId;
}

const char* TsuriToolBoxAccPopup::look() const
{
    // With a slot given, only the rod is compared: an accessory in another slot of the same rod
    // also gets "open_remove". Without one, the rod in hand counts, and an accessory on a
    // different rod gets "open_sell".
    if (m_slot.number > 0)
        return isOnRod(m_slot.rodInstanceId) ? "open_remove" : "open_equip";
    const TsuriRod* inHand = gear()->getSelectedRod();
    return inHand && isOnRod(inHand->instance_id) ? "open_remove_sell" : "open_sell";
}

// --- What it shows -----------------------------------------------------------------------------------------

void TsuriToolBoxAccPopup::refresh()
{
    const TsuriAccessoryRef owned = accessory();
    const TsuriAccessoryInfo* kind =
        owned ? TsuriMgr::instance()->getAccessoryInfo(owned->accessory_id) : nullptr;
    if (!kind)
        return;
    const int id = kind->accessory_id;
    m_image->swapPicture(IconUtil::getFromType("TSURI_ACCESSORY", id, nullptr, false));
    m_name->setString(STR::getTsuri(id));
    m_description->setString(STR::getTsuriDescription(id));
    m_effects->setString(effectsOf(*kind));
    // Wear can exceed the durability: 120 spent of 100 shows 0, not -20.
    m_durabilityFront->setString(std::to_string(std::max(kind->durability - owned->spend_durability, 0)));
    m_durabilityBack->setString(std::to_string(kind->durability));
    m_wornOut->setVisible(isWornOut(*owned));
    // Repair is offered from the first wear on, not only when the accessory is worn out.
    m_repairButton->setEnabled(owned->spend_durability != 0);
    m_equipButton->setEnabled(!isWornOut(*owned));
}

// --- In and out of a slot ----------------------------------------------------------------------------------

void TsuriToolBoxAccPopup::onEquip()
{
    const TsuriAccessoryRef owned = accessory();
    if (!owned)
        return;
    // No slot was given, so one has to be chosen first, and nothing is equipped yet.
    if (m_slot.number == 0)
        return chooseSlot();
    // Moving it takes it from the rod that has it now, so the player is asked first. The Ref keeps
    // this popup alive until the message box lets go of its handler.
    if (owned->is_equipped)
        MsgBox::show(STR::get("TSURI_PARTS_IN_USE"), MsgBox::OK_CANCEL,
                     [held = Ref<TsuriToolBoxAccPopup>(this)] { held->equip(); });
    else
        equip();
}

void TsuriToolBoxAccPopup::equip()
{
    const TsuriAccessoryRef owned = accessory();
    // The answer can come after the popup has closed or the accessory or rod has gone, so
    // everything is checked again here.
    if (!isOpen() || !owned || !gear()->getRodByInstanceId(m_slot.rodInstanceId))
        return;
    // Read before setAccessoryEquip() records the new rod; both calls below need the old one as
    // well.
    const int rodBefore = owned->equip_rod_instance_id;
    Comm::instance()->tsuriAccessoryEquip(static_cast<int>(m_clientActionId), rodBefore, m_slot.rodInstanceId,
                                          m_slot.number);
    gear()->setAccessoryEquip(m_clientActionId, rodBefore, m_slot.rodInstanceId, m_slot.number);
    // Taken before close(), while the popup still has its parent. It is null when the popup was
    // not opened from a slot's list, and then only the popup closes.
    const Ref<TsuriRodSlotAcc> list = dynamic_cast<TsuriRodSlotAcc*>(parent());
    close();
    if (list)
        list->close();
}

/// In the rod that he has in his hand.
void TsuriToolBoxAccPopup::chooseSlot()
{
    const TsuriRod* rod = gear()->getSelectedRod();
    const RodInfo* kind = rod ? TsuriMgr::instance()->getRodInfo(rod->rod_id) : nullptr;
    StageTsuri* stage = StageTsuri::g_stageTsuri;
    // A rod whose kind has slots is opened for choosing one. With no rod in hand, or one without
    // slots, the player is offered the rods tab.
    if (kind && kind->slot_num > 0)
        stage->presentOnTop(
            TsuriToolBoxPopup::createFromUIFile(rod->instance_id, TsuriToolBoxPopup::Aim::Slot),
            tsuriZ::kScreen);
    else
        MsgBox::show(STR::get("TSURI_PARTS_NEED_CHANGE_ROD"), MsgBox::OK_CANCEL, [stage] {
            // Asked for when the player answers, as the tool box may have closed by then. The
            // handler holds the stage and not this popup, which closes right away.
            if (TsuriToolBox* box = stage->getToolbox())
                box->onRod();
        });
    close();
}

void TsuriToolBoxAccPopup::onUnEquip()
{
    const TsuriAccessoryRef owned = accessory();
    // An accessory that is on no rod sends nothing, but the popup closes all the same.
    if (owned && owned->is_equipped) {
        gear()->setAccessoryUnEquip(m_clientActionId, owned->equip_rod_instance_id);
        Comm::instance()->tsuriAccessoryUnEquip(static_cast<int>(m_clientActionId));
    }
    close();
}

// --- Repair and sale ---------------------------------------------------------------------------------------

void TsuriToolBoxAccPopup::onRepair()
{
    openOver(this, TsuriAccRepairPopup::createFromUIFile(m_clientActionId));
}

void TsuriToolBoxAccPopup::onSell()
{
    const TsuriAccessoryRef owned = accessory();
    const TsuriAccessoryInfo* kind =
        owned ? TsuriMgr::instance()->getAccessoryInfo(owned->accessory_id) : nullptr;
    const auto question =
        kind ? MsgBox::createWithFormat(STR::get("TSURI_PARTS_SALE"), MsgBox::OK_CANCEL_CURRENCY) : nullptr;
    // A question exists only if the kind was found, and the kind only if the accessory was, so
    // both can be used below without another check.
    if (!question)
        return;
    question->setCurrency(CURRENCY_FISH_COIN, priceOf(*owned, *kind), gear()->getCurrency(CURRENCY_FISH_COIN),
                          true);
    question->setSelector([held = Ref<TsuriToolBoxAccPopup>(this)] { held->sell(); });
    question->showOnStage();
}

void TsuriToolBoxAccPopup::sell()
{
    // Runs when the question is answered. A popup closed meanwhile, or an accessory already gone,
    // must not send a second sale.
    if (!isOpen() || !accessory())
        return;
    gear()->removeAccessory(m_clientActionId);
    Comm::instance()->tsuriAccessorySell(static_cast<int>(m_clientActionId)); // the money comes by mail
    StageInterface::m_instance->showPacketLoading();
    close();
}
