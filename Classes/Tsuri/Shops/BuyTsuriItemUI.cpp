/*
 * Sells for gems what a fishing screen lacks. offer creates the popup, gives it the requester and
 * the missing price, and presents it; gemsFor turns that price into gems. On buying, the goods are
 * credited, the gems spent and the requester told through itemPurchased, in that order, before the
 * popup closes. The requester is held from setBuyingInfo until onExit, so onBuy and doBuy work
 * only between the two.
 */
#include "Tsuri/Shops/BuyTsuriItemUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/priceKinds.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"

namespace {

using Caller = PlumvexCaller;

/// 0 for what is not for sale here.
std::int64_t gemsFor(const Price& missing)
{
    const TsuriFactors& factors = TsuriMgr::factors();
    if (missing.kind == priceKinds::kFishingBoost) {
        const TsuriBoostInfo* boost = TsuriMgr::instance()->getBoostInfo(missing.id);
        // A boost sold for another currency is logged and gets 0; an unknown id gets 0 without a
        // message.
        const bool costsGems =
            boost && boost->price_info.type == Price::Currency && boost->price_info.id == CURRENCY_GEM;
        if (boost && !costsGems)
            logError("Invalid price type.");
        return costsGems ? boost->price_info.value : 0;
    }
    // A kind other than currency is turned into CURRENCY_NONE and so ends in the default case,
    // which logs it and gives 0.
    switch (missing.kind == Price::Currency ? missing.id : CURRENCY_NONE) {
    case CURRENCY_GEM:
    case CURRENCY_FISH_COIN:
        return payment::gemsFor({{missing}});
    case CURRENCY_ROD_REPAIR_TOOL:
        return factors.exchangeRateGemPerRodRepairTool;
    case CURRENCY_ACCESSORY_REPAIR_TOOL:
        return factors.exchangeRateGemPerAccessoryRepairTool;
    default:
        logError(missing.kind == Price::Currency ? "Unknown currency_type." : "Unknown price type.");
        return 0;
    }
}

} // namespace

void BuyTsuriItemUI::offer(UILayerModal* requester, const Price& missing)
{
    const auto popup = createFromUIFile();
    if (!popup)
        return logAssert("Failed to load BuyTsuriItemUI");
    // Comes before presenting, because the buttons rely on the requester and the price set here.
    popup->setBuyingInfo(requester, missing);
    StageTsuri::g_stageTsuri->presentOnTop(popup, tsuriZ::kScreen);
}

Ref<BuyTsuriItemUI> BuyTsuriItemUI::createFromUIFile()
{
    return readUI<BuyTsuriItemUI>("buy_item_ui");
}

void BuyTsuriItemUI::setBuyingInfo(UILayerModal* requester, const Price& missing)
{
    m_requester = requester;
    m_missing = missing;
    if (missing.kind == Price::Currency && missing.id == CURRENCY_FISH_COIN)
        m_message->setString(STR::get("BUY_FISHCOIN_UI_MESSAGE"));
    showShortfall({{missing}}, gemsFor(missing));
}

void BuyTsuriItemUI::onExit()
{
    ShortfallUI::onExit();
    m_requester = nullptr;
}

void BuyTsuriItemUI::onBuy()
{
    if (!m_requester->isOpen()) { // nobody would use what is bought
        close();
        return;
    }
    if (hasEnoughGems())
        return doBuy();
    // The action runs on the requester that it closes and carries its own pointer, because
    // m_requester is cleared when this popup exits.
    m_requester->run(call([requester = m_requester.get()] { requester->close(); }));
    closeForLackOfGems();
}

void BuyTsuriItemUI::doBuy()
{
    if (m_missing.kind == Price::Currency) {
        const auto currency = static_cast<CURRENCY_TYPE>(m_missing.id);
        constexpr bool kIsBought = true; // so it counts for no mission
        TsuriInventoryMgr::instance()->addCurrency(currency, m_missing.value, 0, kIsBought);
        StatisticsMgr::reportGain(Caller::MONEY_G_BUY_TSURI_CURRENCY_BuyTsuriCurrency,
                                  {.type = "CURRENCY", .id = currency, .value = m_missing.value},
                                  "Buy Currency");
    } else {
        TsuriInventoryMgr::instance()->addBoost(m_missing.id, m_missing.value, 0);
    }
    StatisticsMgr::reportUse(Caller::MONEY_U_BUY_TSURI_CURRENCY_BuyTsuriCurrency, CURRENCY_GEM,
                             necessaryGem());
    spendGems();
    // A copy is needed because onExit clears m_requester: without it the requester could be
    // released while itemPurchased is still running.
    const Ref<UILayerModal> requester = m_requester; // what it does now may close this popup
    requester->itemPurchased();
    close();
}
