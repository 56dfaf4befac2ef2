/*
 * Shows the price of a plot beside what the player holds, and carries out the purchase.
 * setExpandPrices() works out what is missing, and from that which of two buttons appears and what
 * the lack costs in gems. Both buttons end in mapExpanded(), which removes the plot; the one for
 * gems first credits the missing things and takes the gems.
 */
#include "MapObjects/MapExpandUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Farm/Stage.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/Payment.h"
#include "Inventory/oneTapDeals.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapExpand.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"
#include "Toolkit/MsgBox.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int kSlotsWithBalloon = 3;
constexpr Color kLackingColor{255, 125, 105, 255};

bool isGems(const Price& price)
{
    return price.kind == Price::Currency && price.id == CURRENCY_GEM;
}

// Adds up only the gem entries; a list without any gives 0.
std::int64_t gemsIn(const PriceList& prices)
{
    std::int64_t gems = 0;
    for (const Price& price : prices)
        gems += isGems(price) ? price.value : 0;
    return gems;
}

} // namespace

Ref<MapExpandUI> MapExpandUI::createFromUIFile()
{
    return readUI<MapExpandUI>("map_expand_ui");
}

void MapExpandUI::onUILoaded()
{
    on("onExpand", [this] { onExpand(); });
    on("onExpandCost", [this] { onExpandCost(); });
    on("onClose", [this] { close(); });
    m_message->setString(STR::getDescription("MAP_EXPAND"));
}

// --- The price ---------------------------------------------------------------------------------------------

void MapExpandUI::setExpandPrices(MapExpand* plot, const PriceList& prices)
{
    m_plot = plot;
    m_prices = prices;
    // Limits only what is displayed. Prices beyond the fourth still count towards what is missing
    // and what it costs in gems.
    const int shown = std::min(static_cast<int>(prices.size()), kSlots);
    for (int slot = 0; slot < shown; ++slot)
        showPrice(slot, prices[slot]);
    // Picks the layout by the number of slots in use, for instance "item_count_3" for three
    // prices.
    player()->run("item_count_" + std::to_string(shown));

    // Exactly one button shows: the plain one if nothing is missing, else the one for gems. This
    // must come before setNecessaryGem(), which reads m_missing.
    m_missing = payment::missing(prices);
    m_expandButton->setVisible(m_missing.empty());
    m_gemButton->setVisible(!m_missing.empty());
    setNecessaryGem();
}

void MapExpandUI::showPrice(int slot, const Price& price)
{
    const int held = payment::held(price);
    const std::string heldText = std::to_string(held);
    IconUtil::showPrice(m_icons[slot], price, false);
    m_counts[slot]->setString(heldText + "/" + std::to_string(price.value));
    m_checks[slot]->setVisible(held >= price.value);
    // Colours only the digits of the amount held: for 5 of 12 the text is "5/12", and just the
    // character at index 0 changes.
    if (held < price.value)
        for (int digit = 0; digit < std::ssize(heldText); ++digit)
            m_counts[slot]->setCharacterColor(digit, kLackingColor);
}

// A price of 0 shows as "-", and onExpandCost() refuses to sell at it.
void MapExpandUI::setNecessaryGem()
{
    m_gemPrice = payment::gemsFor(m_missing);
    m_gemCount->setString(m_gemPrice > 0 ? std::to_string(m_gemPrice) : "-");
}

// --- Buying ------------------------------------------------------------------------------------------------

void MapExpandUI::onExpand()
{
    // Asked again at the press, since the player's goods may have changed after the prices were
    // shown.
    if (payment::isAffordable(m_prices))
        mapExpanded(false);
    else
        giveUp("necessary price calculation error.");
}

// All tests come before the first change to the player's goods, so every early return leaves them
// untouched.
void MapExpandUI::onExpandCost()
{
    if (oneTapDeals::areResting())
        return;
    if (m_gemPrice < 1 || !m_plot)
        return giveUp("necessary gem calculation error.");
    // A plot asks for 10 gems and some wood, the player has 12 gems, and the missing wood costs 4.
    // Needed are 4 + 10 - 0 = 14, so 12 do not suffice. Gems that are themselves missing are
    // subtracted, as m_gemPrice covers them already.
    InventoryMgr* wallet = InventoryMgr::instance();
    // Gems that the plot itself asks for cannot pay for the rest too.
    if (wallet->getCurrency(CURRENCY_GEM) < m_gemPrice + gemsIn(m_prices) - gemsIn(m_missing)) {
        close();
        return Stage::g_stage->openInsufficientDiaUI();
    }

    // Fills up what is lacking before the gems are taken, so that the price is complete when
    // mapExpanded() deletes the plot.
    for (const Price& lacking : m_missing) {
        ScreenLog::instance()->trace(lacking.kind == Price::Item
                                         ? "MapExpandUI::onExpandCost ITEM_ID : %d, COUNT : %d"
                                         : "MapExpandUI::onExpandCost CURRENCY_TYPE : %d, VALUE : %d",
                                     lacking.id, lacking.value);
        payment::credit(lacking);
    }
    const int gems = static_cast<int>(m_gemPrice);
    StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_LAND_EXPAND_LandExpand, CURRENCY_GEM, gems);
    wallet->addCurrency(CURRENCY_GEM, -gems);
    ScreenLog::instance()->trace("Current Gem : %d", wallet->getCurrency(CURRENCY_GEM));
    Stage::g_stage->refreshHUD(false);
    mapExpanded(true);
}

// The common end of both ways to pay, and of itemPurchased().
void MapExpandUI::mapExpanded(bool withGems)
{
    // First, for closing wakes the menus that the plot puts to rest.
    close();
    MapLayer* map = Stage::g_stage->mapLayer();
    // The plot is held weakly and may be gone by now. If it is, or if it refuses, it stays out of
    // the steps below and no achievement is counted.
    if (!map || !m_plot || !m_plot->deleteObject(withGems))
        return;
    map->removeMapExpandFromList(m_plot);
    AchieveMgr::instance()->onExpand();
}

void MapExpandUI::giveUp(const std::string& message)
{
    close();
    Stage::g_stage->showMessage(message, MsgBox::OK, 0);
}

// --- The balloon -------------------------------------------------------------------------------------------

bool MapExpandUI::pbTouchBegan(Touch* touch)
{
    const int slots = std::min(static_cast<int>(m_prices.size()), kSlotsWithBalloon);
    // Only items have a balloon; slots that show a currency are passed over. The touch is claimed
    // in any case, so that its end arrives here and hides the balloon.
    for (int slot = 0; slot < slots; ++slot)
        if (m_prices[slot].kind == Price::Item)
            ItemInfo::showIfTouched(this, m_icons[slot], m_prices[slot].id, touch->location());
    return true;
}

bool MapExpandUI::pbTouchEnded(Touch*)
{
    ItemInfo::hide(this);
    return false;
}
