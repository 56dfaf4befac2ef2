/*
 * A row of missing things and one gem price for them. showShortfall has to come before open, which
 * decides by m_hasGemPrice whether the dialog may stay. hasEnoughGems then has to hold before
 * spendGems takes the price.
 */
#include "GemShop/ShortfallUI.h"

#include "Base/ScreenLog.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Inventory/oneTapDeals.h"
#include "Modes/StageInterface.h"

void ShortfallUI::onUILoaded()
{
    on("onBuy", [this] {
        // open starts the rest that is asked about here, so a tap that comes right after the
        // opening buys nothing.
        if (isOpen() && !oneTapDeals::areResting())
            onBuy();
    });
    on("onClose", [this] { close(); });
}

bool ShortfallUI::open()
{
    if (!UILayerModal::open())
        return false;
    oneTapDeals::rest(); // here, too: it may stand on a screen, where the stage does not open it
    if (m_hasGemPrice)
        closeForLackOfGems();
    return !m_hasGemPrice;
}

void ShortfallUI::showShortfall(const PriceList& missing, std::int64_t gems)
{
    m_necessaryGem = gems;
    m_hasGemPrice = payment::hasGem(missing);
    m_gemCount->setString(std::to_string(m_necessaryGem));

    std::size_t slot = 0;
    // Ends at the first slot that the UI file lacks. The count then names the animation: three
    // prices shown run item_count_3.
    for (; slot < missing.size() && slot < kMostSlots && m_icons[slot]; ++slot) {
        IconUtil::showPrice(m_icons[slot], missing[slot], false);
        m_counts[slot]->setString(std::to_string(missing[slot].value));
    }
    player()->run("item_count_" + std::to_string(slot));
}

bool ShortfallUI::hasEnoughGems() const
{
    // A price below 1 is never affordable, so a dialog without a price cannot be paid with 0 gems.
    return m_necessaryGem >= 1 && InventoryMgr::instance()->getCurrency(CURRENCY_GEM) >= m_necessaryGem;
}

void ShortfallUI::spendGems() const
{
    const int left = InventoryMgr::instance()->addCurrency(CURRENCY_GEM, -necessaryGem());
    ScreenLog::instance()->trace("Current Gem : %d", left);
    StageInterface::m_instance->refreshHUD(false);
}

void ShortfallUI::closeForLackOfGems()
{
    close();
    StageInterface::m_instance->openInsufficientDiaUI();
}
