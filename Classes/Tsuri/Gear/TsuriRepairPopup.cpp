/*
 * Works out what a repair costs, takes the payment and has the subclass mend the item. Both ways
 * to pay, with currency or with one tool, end in repair, which pays first, mends second and then
 * closes the popup. The subclasses supply worn, which looks the item up anew at each call, and
 * mend, which tells the server and updates the inventory. An item that is not found gives an empty
 * Worn: nothing is drawn for it and nothing charged.
 */
#include "Tsuri/Gear/TsuriRepairPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Shops/BuyTsuriItemUI.h"

void TsuriRepairPopup::onUILoaded()
{
    on("onCurrencyUse", [this] { onCurrencyUse(); });
    on("onRepairToolUse", [this] { onRepairToolUse(); });
    on("onCancel", [this] { close(); });
}

// --- What it costs -----------------------------------------------------------------------------------------

PriceList TsuriRepairPopup::price() const
{
    const Worn repaired = worn();
    if (repaired.perUse.type != Price::Currency) {
        logError("repair price is not currency");
        return {};
    }
    // The price grows with the wear: 12 uses at 5 each cost 60.
    return {payment::currency(static_cast<CURRENCY_TYPE>(repaired.perUse.id),
                              repaired.uses * repaired.perUse.value)};
}

void TsuriRepairPopup::refresh()
{
    const std::string icon = worn().icon;
    if (icon.empty())
        return; // a reload has taken it away
    m_image->swapPicture(icon);
    m_ownGem->setString(std::to_string(payment::held(payment::currency(CURRENCY_GEM, 0))));
    m_ownTools->setString(STR::get("TSURI_STOCKED_COUNT_DIA") +
                          std::to_string(payment::held(payment::currency(m_tool, 1))));
    // There is one entry at most. Without one, the price labels keep what they had.
    for (const Price& entry : price()) {
        IconUtil::showPrice(m_priceIcon, entry, true);
        m_price->setString(std::to_string(entry.value));
        m_ownPrice->setString(STR::get("TSURI_STOCKED_COUNT_DIA") + std::to_string(payment::held(entry)));
    }
}

// --- Paying ------------------------------------------------------------------------------------------------

void TsuriRepairPopup::onCurrencyUse()
{
    const PriceList asked = price();
    if (asked.empty())
        return;
    if (!payment::isAffordable(asked))
        return tellWhatIsMissing(asked.front());
    // Whether gems are part of the price decides which action the server is sent later.
    repair(asked, payment::hasGem(asked));
}

void TsuriRepairPopup::tellWhatIsMissing(const Price& price)
{
    // After this, no member of the popup is used. The price belongs to the list in onCurrencyUse,
    // so it outlasts the closing.
    close();
    if (price.id == CURRENCY_GEM)
        return StageTsuri::g_stageTsuri->openInsufficientDiaUI();
    if (const auto box =
            MsgBox::createWithFormat(STR::get("TSURI_CANNOT_FIX"), MsgBox::OK_CURRENCY_NOTITLE)) {
        box->setCurrency(price.id, price.value, payment::held(price), false);
        box->showOnStage();
    }
}

void TsuriRepairPopup::onRepairToolUse()
{
    // One tool is the price, whatever the wear. Without one, the shop gets this popup as its
    // caller, and itemPurchased then goes on with repairWithTool.
    const ObjectPrice tool = payment::currency(m_tool, 1);
    if (payment::isAffordable({tool}))
        repairWithTool();
    else
        BuyTsuriItemUI::offer(this, tool);
}

void TsuriRepairPopup::repairWithTool()
{
    repair({payment::currency(m_tool, 1)}, true);
}

void TsuriRepairPopup::repair(const PriceList& paid, bool isDear)
{
    // The wear is checked before the payment, so an item that has none, or that is gone, costs
    // nothing. Only a payment that succeeds leads on to mend.
    const bool isRepaired = worn().uses > 0 && payment::pay(paid, [this](CURRENCY_TYPE currency, int amount) {
                                StatisticsMgr::reportUse(m_reason, currency, amount);
                            });
    if (isRepaired) {
        mend(isDear);
        MsgBox::show(STR::get("TSURI_FIX_FINISHED"));
        SoundMgr::instance()->playEff("ui_fx_repair.mp3");
        StageTsuri::g_stageTsuri->refreshHUD(false);
    }
    // It closes even when nothing was repaired. After a repair the inventory is already up to date
    // here, so the screens that closing refreshes read the mended item.
    close();
}

// --- A rod -------------------------------------------------------------------------------------------------

TsuriRodRepairPopup::TsuriRodRepairPopup()
    : TsuriRepairPopup(CURRENCY_ROD_REPAIR_TOOL, PlumvexCaller::MONEY_U_TSURI_ROD_REPAIR_TsuriRodRepair)
{
}

Ref<TsuriRodRepairPopup> TsuriRodRepairPopup::createFromUIFile(int rodInstanceId)
{
    // The id has to be set before the popup opens, since opening calls refresh, which looks the
    // rod up through worn.
    auto popup = readUI<TsuriRodRepairPopup>("tsuri_toolbox_repair_popup");
    if (popup)
        popup->m_rodInstanceId = rodInstanceId;
    return popup;
}

// The wear comes from the player's own rod, the icon and the price per use from its kind. If
// either is missing, the result is empty, with 0 uses.
TsuriRepairPopup::Worn TsuriRodRepairPopup::worn() const
{
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getRodByInstanceId(m_rodInstanceId);
    const RodInfo* kind = rod ? TsuriMgr::instance()->getRodInfo(rod->rod_id) : nullptr;
    if (!kind)
        return {};
    return {IconUtil::getFromType("TSURI_ROD", rod->rod_id, nullptr, false), rod->spend_durability,
            kind->repair_conf};
}

void TsuriRodRepairPopup::mend(bool isDear)
{
    Comm* comm = Comm::instance();
    // The inventory is mended right after the request, without looking at an answer.
    isDear ? comm->tsuriRodRepairCost(m_rodInstanceId) : comm->tsuriRodRepair(m_rodInstanceId);
    TsuriInventoryMgr::instance()->repairRod(m_rodInstanceId);
}

// --- An accessory ------------------------------------------------------------------------------------------

TsuriAccRepairPopup::TsuriAccRepairPopup()
    : TsuriRepairPopup(CURRENCY_ACCESSORY_REPAIR_TOOL,
                       PlumvexCaller::MONEY_U_TSURI_ACCESSORY_REPAIR_TsuriAccessoryRepair)
{
}

Ref<TsuriAccRepairPopup> TsuriAccRepairPopup::createFromUIFile(std::int64_t clientActionId)
{
    auto popup = readUI<TsuriAccRepairPopup>("tsuri_acc_repair_popup");
    if (popup)
        popup->m_clientActionId = clientActionId;
    return popup;
}

// Like that of a rod, but the accessory is found by its client action id, and its kind by
// accessory_id.
TsuriRepairPopup::Worn TsuriAccRepairPopup::worn() const
{
    const TsuriAccessoryRef owned =
        TsuriInventoryMgr::instance()->getAccessoryByClientActionId(m_clientActionId);
    const TsuriAccessoryInfo* kind =
        owned ? TsuriMgr::instance()->getAccessoryInfo(owned->accessory_id) : nullptr;
    if (!kind)
        return {};
    return {IconUtil::getFromType("TSURI_ACCESSORY", owned->accessory_id, nullptr, false),
            owned->spend_durability, kind->repair_conf};
}

void TsuriAccRepairPopup::mend(bool isDear)
{
    Comm* comm = Comm::instance();
    const auto id = static_cast<int>(m_clientActionId);
    isDear ? comm->tsuriAccessoryRepairCost(id) : comm->tsuriAccessoryRepair(id);
    TsuriInventoryMgr::instance()->repairAcc(m_clientActionId);
}
