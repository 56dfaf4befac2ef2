/*
 * Fills three kinds of package dialog from a shop item and passes a yes back to its opener. Each
 * setInfo() stores the callback, then shows the price, pictures and time left of the package
 * behind the item. onOk() uses that callback up and closes the dialog. In the dialog with steps,
 * each step is a layer of its own whose button leads to the same onOk(), but only for the step now
 * on sale.
 */
#include "GemShop/GemPackageBuyUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Events/EventFields.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "GemShop/GemPackageEvents.h"
#include "GemShop/GemShopMgr.h"
#include "Toolkit/showFirst.h"

namespace {

// Logs the fault when the file cannot be read, but still returns the null, so callers must be
// ready for it.
template <class Dialog>
Ref<Dialog> readDialog(const char* file, const char* fault, const ClassTable& classes = {})
{
    auto dialog = readUI<Dialog>(file, classes);
    if (!dialog)
        logAssert(fault);
    return dialog;
}

} // namespace

void PackageDialog::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onClose", [this] { close(); });
}

void PackageDialog::onOk()
{
    // The callback is taken out of the member first, so a second tap cannot agree twice.
    if (const Agreed agreed = std::exchange(m_agreed, {}))
        agreed();
    close();
}

void PackageDialog::showEnd(const GemPackageEvent& package)
{
    // Measured by the server's clock and up to the end of the player's own period, not that of the
    // event.
    showTimeLeft(*m_timeLeft, package.m_userEndTime - EnvMgr::instance()->serverNow());
}

Ref<GemPackageBuyUI> GemPackageBuyUI::createFromUIFile()
{
    return readDialog<GemPackageBuyUI>("gem_shop_package_popup", "Failed to create GemPackageBuyUI.");
}

void GemPackageBuyUI::setInfo(const GemShopItem* item, Agreed agreed)
{
    m_agreed = std::move(agreed);
    m_price->setString(item->m_displayPrice);
    const GemPackageEvent* package = item->package();
    if (!package)
        return logAssert("Invalid gemPackageEvent");
    showEnd(*package);
    m_image->swapPicture(package->m_detailImg);
    if (package->isForFishing())
        m_note->setString(STR::get("PACKAGE_NOTE_TSURI"));
    // A note for the group, if there is a text for it, replaces the one for fishing, so this test
    // must come second.
    if (const std::string forGroup = "PACKAGE_NOTE_" + package->m_groupId; STR::has(forGroup))
        m_note->setString(STR::get(forGroup));
}

Ref<EverydayDiaTicketBuyUI> EverydayDiaTicketBuyUI::createFromUIFile()
{
    return readDialog<EverydayDiaTicketBuyUI>("gem_shop_ticket_popup",
                                              "Failed to create EverydayDiaTicketBuyUI.");
}

void EverydayDiaTicketBuyUI::setInfo(const GemShopItem* item, Agreed agreed)
{
    m_agreed = std::move(agreed);
    const GemPackageEvent* ticket = item->package();
    // A ticket counts as bought once it has a time of purchase. Then the price gives way to a
    // text, the button is disabled and the time left is hidden.
    const bool isBought = ticket && ticket->m_buyTime > 0;
    m_price->setString(isBought ? STR::get("PURCHASED") : item->m_displayPrice);
    m_ok->setEnabled(!isBought);
    m_timeLeft->setVisible(!isBought);
    if (ticket)
        showEnd(*ticket);
}

// --- Steps -------------------------------------------------------------------------------------------------

void GemPackageBuyUIStepUpItem::onUILoaded()
{
    on("purchase_btn", [this] { onPurchased(); });
}

void GemPackageBuyUIStepUpItem::setinfo(int eventId, int stepIndex, std::function<void()> buy)
{
    GemPackageEventStepUp* ladder = EventMgr::instance()->getValidGemPackageEventStepUp(eventId);
    // The index counts from 0 and the steps from 1: index 0 looks for step 1.
    const auto* step =
        ladder ? findEntry(ladder->m_steps, stepIndex + 1, &GemPackageEventStepUpItem::step) : nullptr;
    // A step that is not found keeps m_isOnSale false, so a tap never reaches the empty m_buy.
    if (!step)
        return;
    m_buy = std::move(buy);
    m_isOnSale = step->step == ladder->m_curStep;
    // With step 3 current, step 2 shows as sold out, 3 as on sale and 4 as locked.
    Player::of(this)->run(m_isOnSale ? "on_sale" : step->step < ladder->m_curStep ? "sold_out" : "lock");
    if (!step->subImg.empty())
        m_bg->swapPicture(step->subImg);
    m_price->setString(step->m_displayPrice);
    // A hidden price also blocks the purchase: onPurchased() asks for its visibility, so nothing
    // is bought before its price is known.
    m_price->setVisible(!step->m_displayPrice.empty());
}

void GemPackageBuyUIStepUpItem::onPurchased()
{
    if (m_isOnSale && m_price->isVisible())
        m_buy();
}

Ref<GemPackageBuyUIStepUp> GemPackageBuyUIStepUp::createFromUIFile()
{
    return readDialog<GemPackageBuyUIStepUp>(
        "gem_shop_stepup_popup", "Failed to create GemPackageBuyUIStepUp.",
        ClassTable().add<GemPackageBuyUIStepUpItem>("StepUpPackageItem"));
}

void GemPackageBuyUIStepUp::setInfo(const GemShopItem* item, Agreed agreed)
{
    m_agreed = std::move(agreed);
    const auto* ladder = dynamic_cast<const GemPackageEventStepUp*>(item->package());
    if (!ladder)
        return logAssert("Invalid GemPackageBuyUIStepUp");
    showEnd(*ladder);
    m_bg->swapPicture(ladder->m_detailImg);
    // Seven steps would show the first five, since the layout has no more slots.
    const int shown = std::min(static_cast<int>(ladder->m_steps.size()), m_steps.size());
    for (int i = 0; i < shown; ++i)
        m_steps[i]->setinfo(ladder->eventId, i, [this] { onOk(); });
    showFirst(shown, m_steps);
}
