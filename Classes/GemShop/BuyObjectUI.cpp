/*
 * Offers to pay in gems for what an object's price list lacks, and tells the requester whether
 * that was done. setBuyingInfo() keeps the requester and shows the cost; onBuy() checks the sale
 * and the gems, reports, takes the gems and passes on a yes. Any other way through close() passes
 * on a no. tellTarget() empties the pointers as it speaks, and that is what keeps a yes from being
 * followed by a no.
 */
#include "GemShop/BuyObjectUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"
#include "Platform/StatisticsMgr.h"

#include <map>
#include <utility>

namespace {

using Caller = PlumvexCaller;

constexpr std::size_t kMostPrices = 4;

const std::map<int, const char*> kMessages = {
    {CURRENCY_COIN, "BUY_COIN_UI_MESSAGE"},
    {CURRENCY_BLUE_MARBLE, "BUY_BLUE_MARBLE_UI_MESSAGE"},
};

struct Report
{
    Caller::MoneyReason reason;
    bool namesObject;
};

// The first member's text is compared with the one found for the requester; the second decides
// whether the object's code goes along or an empty one.
constexpr Report kReports[] = {
    {Caller::MONEY_U_OBJECT_MAKE_COST_ObjectMakeCost, true},
    {Caller::MONEY_U_OBJECT_MAKE_ObjectMake, true},
    {Caller::MONEY_U_LACK_COUPON_LackCoupon, false},
    {Caller::MONEY_U_TOBBIN_HOUSE_SLOT_EXPAND_TobbinHouseSlotExpand, false},
    {Caller::MONEY_U_ROOM_EXPAND_COST_RoomExpandCost, true},
    {Caller::MONEY_U_ROOM_RESIDENT_SLOT_EXPAND_RoomResidentSlotExpand, false},
};

} // namespace

Ref<BuyObjectUI> BuyObjectUI::createFromUIFile()
{
    return readUI<BuyObjectUI>("buy_object_ui");
}

void BuyObjectUI::setBuyingInfo(MakeObjectInterface* target, const ObjectPriceInterface* priceSource)
{
    // Stored before the prices are checked, so that a requester whose list is refused still hears
    // a no when the dialog closes.
    m_target = target;
    m_heldTarget = dynamic_cast<RefCounted*>(target);
    const PriceList missing = priceSource->getInsufficientPrices(false);
    if (missing.empty() || missing.size() > kMostPrices)
        return logAssert("Not supported price count.");

    // The last match wins: coins followed by blue marbles show the marble message.
    for (const ObjectPrice& price : missing)
        if (price.kind == Price::Currency && kMessages.contains(price.id))
            m_message->setString(STR::get(kMessages.at(price.id)));
    showShortfall(missing, gemsFor(missing));
}

std::int64_t BuyObjectUI::gemsFor(const PriceList& missing) const
{
    return payment::gemsFor(missing, payment::ItemCharge::OncePerKind);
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
    // This needs m_target, which tellTarget() clears, so it must come before it.
    reportGemUse();
    spendGems();
    // It must come before close(), which would otherwise tell the requester that nothing was paid.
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
    // Both members are emptied before the call, so a requester that closes this dialog in its
    // answer is not told twice. The local reference keeps it alive until the call returns.
    const Ref<RefCounted> held = std::exchange(m_heldTarget, nullptr);
    if (MakeObjectInterface* target = std::exchange(m_target, nullptr))
        target->objectPurchased(paid);
}
