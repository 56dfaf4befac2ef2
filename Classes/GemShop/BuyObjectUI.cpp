#include "GemShop/BuyObjectUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Data/Factors.h"
#include "Farm/StageInterface.h"
#include "Inventory/Payment.h"
#include "Platform/StatisticsMgr.h"
#include "Tsuri/TsuriMgr.h"

#include <algorithm>
#include <map>
#include <utility>

namespace {

using Caller = PlumvexCaller;

constexpr std::size_t kMostPrices = 4;

constexpr int kChargedCurrencies[] = {CURRENCY_COIN,
                                      CURRENCY_BLUE_MARBLE,
                                      CURRENCY_FRIENDSHIP_POINT,
                                      CURRENCY_GACHA_RESIDENT_TICKET,
                                      CURRENCY_DAILY_MISSION_POINT,
                                      CURRENCY_SECRET_COUPON};

const std::map<int, const char*> kMessages = {
    {CURRENCY_COIN, "BUY_COIN_UI_MESSAGE"},
    {CURRENCY_BLUE_MARBLE, "BUY_BLUE_MARBLE_UI_MESSAGE"},
};

struct Report
{
    Caller::MoneyReason reason;
    bool namesObject;
};

constexpr Report kReports[] = {
    {Caller::MONEY_U_OBJECT_MAKE_COST_ObjectMakeCost, true},
    {Caller::MONEY_U_OBJECT_MAKE_ObjectMake, true},
    {Caller::MONEY_U_LACK_COUPON_LackCoupon, false},
    {Caller::MONEY_U_TOBBIN_HOUSE_SLOT_EXPAND_TobbinHouseSlotExpand, false},
};

std::int64_t gemsFor(const ObjectPrice& missing)
{
    // An item is charged once, however many are missing. The server counts the same way.
    if (missing.kind == Price::Item)
        return payment::gemsFor({payment::items(missing.id, 1)});
    if (missing.id == CURRENCY_FISH_COIN)
        return Factors::gemsAtRate(TsuriMgr::instance()->exchangeRateGemFishCoin, missing.value);
    return std::ranges::count(kChargedCurrencies, missing.id) > 0 ? payment::gemsFor({missing}) : 0;
}

} // namespace

Ref<BuyObjectUI> BuyObjectUI::createFromUIFile()
{
    return readUI<BuyObjectUI>("buy_object_ui");
}

void BuyObjectUI::setBuyingInfo(MakeObjectInterface* target, const ObjectPriceInterface* priceSource)
{
    m_target = target;
    m_heldTarget = dynamic_cast<RefCounted*>(target);
    const PriceList missing = priceSource->getInsufficientPrices(false);
    if (missing.empty() || missing.size() > kMostPrices)
        return logAssert("Not supported price count.");

    std::int64_t gems = 0;
    for (const ObjectPrice& price : missing) {
        gems += gemsFor(price);
        if (price.kind == Price::Currency && kMessages.contains(price.id))
            m_message->setString(STR::get(kMessages.at(price.id)));
    }
    showShortfall(missing, gems);
}

bool BuyObjectUI::close()
{
    tellTarget(false);
    return ShortfallUI::close();
}

void BuyObjectUI::onExit()
{
    ShortfallUI::onExit();
    // The requester may be the screen that this one stands on; they would hold each other for ever.
    m_target = nullptr;
    m_heldTarget = nullptr;
}

void BuyObjectUI::onBuy()
{
    if (m_target && !m_target->checkStillOnSale()) {
        close();
        return;
    }
    if (!hasEnoughGems())
        return closeForLackOfGems();
    reportGemUse();
    spendGems();
    tellTarget(true);
    close();
    if (m_closeCurUI)
        StageInterface::m_instance->closeCurUI();
}

void BuyObjectUI::reportGemUse() const
{
    std::string code, text;
    if (!StatisticsMgr::getObjectCode(m_target, &code, &text))
        return;
    for (const auto& [reason, namesObject] : kReports)
        if (text == reason.text)
            StatisticsMgr::reportUse(reason, CURRENCY_GEM, necessaryGem(), namesObject ? code : "");
}

void BuyObjectUI::tellTarget(bool paid)
{
    const Ref<RefCounted> held = std::exchange(m_heldTarget, nullptr);
    if (MakeObjectInterface* target = std::exchange(m_target, nullptr))
        target->objectPurchased(paid);
}
