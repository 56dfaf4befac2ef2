/*
 * Answers what the farm's gachas offer, cost and open. offerOf() gathers a card's state and texts,
 * taking the price from priceOf(), which applies discounts and changes of currency. isOpen() rests
 * on listed() and offerOf(), so a card and the next pull from a result are judged alike. Popups
 * are chosen by gachaType through one table. Events are asked anew on each call, so an answer can
 * change from one call to the next.
 */
#include "Gacha/farmGachas.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Data/priceKinds.h"
#include "Events/EventMgr.h"
#include "Gacha/ChoiceGachaUI.h"
#include "Gacha/EventGachaPopups.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/GachaPopup.h"
#include "Gacha/ResidentBuyUI.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"

#include <algorithm>
#include <map>

namespace farmGachas {
namespace {

// Null when no discount runs for the gacha, so callers need a single check.
const GachaDisCountEvent* discountOf(const GachaInfo& gacha)
{
    const EventMgr* events = EventMgr::instance();
    return events->isEnableGachaDisCountEvent(gacha.gachaId)
               ? events->getValidGachaDisCountEvent(gacha.gachaId)
               : nullptr;
}

/// What the event that runs for the gacha leaves of it.
void tellTerms(const GachaInfo& gacha, GachaOffer& offer)
{
    const EventMgr* events = EventMgr::instance();
    const int id = gacha.gachaId;
    // A limit of the event comes first and ends the matter. Below, the first event found decides,
    // and later kinds are not asked.
    if (offer.tellLimit(id))
        return;
    if (const GachaDisCountEvent* discount = discountOf(gacha)) {
        // Once all steps are used no rate is shown, and the card has no such line; with 3 steps,
        // counts 0 to 2 show one.
        if (discount->count < std::ssize(discount->steps))
            offer.left =
                fillText(STR::get("DISCOUNT_RATE"), {static_cast<int>(discount->getDisCountPersent())});
    } else if (const GachaChoiceEvent* choice = events->getValidGachaChoiceEvent(id)) {
        offer.left = fillText(STR::get("LEFT_COUNT"), {choice->getLeftCount()});
    } else if (const GachaBonusRewardEvent* bonus = events->getValidGachaBonusRewardEvent(id)) {
        // With a limit of 10 and 3 pulls made, 7 are left.
        offer.limitTo(bonus->limitCount - bonus->count);
    } else if (events->isEnableGachaStepUpEvent(id)) {
        const GachaStepUpEvent* steps = events->getValidGachaStepUpEvent(id);
        if (steps && steps->limitCount > 0) // it may have ended since the last line
            offer.limitTo(steps->limitCount - steps->count);
    }
}

// --- Popups ------------------------------------------------------------------------------------------------

template <class Popup>
void present(const GachaInfo& gacha)
{
    StageInterface::m_instance->presentOnTop(Popup::createFromUIFile(gacha), stageZ::kDialog);
}

/// How each kind is pulled. A new kind is one more line.
const std::map<std::string, void (*)(const GachaInfo&)> kPopups = {
    {"SEASON", present<GachaPopup>},
    {"NONOVERLAP", present<GachaPopup>},
    {"FRIEND", present<FrptGachaUI>},
    {"COUPON", present<CouponGachaUI>},
    {"STEPUP", present<GachaPopupStepUp>},
    {"DISCOUNT", present<GachaPopupDisCount>},
    {"BONUS_REWARD", present<GachaPopupBonusReward>},
    {"RESIDENT", present<ResidentBuyUI>},
    {"CHOICE",
     [](const GachaInfo& gacha) { // it has popups of its own
         // Presented without the dialog layer that present() passes for the others.
         StageInterface::m_instance->presentOnTop(ChoiceGachaUI::createFromUIFile(gacha));
     }},
};

} // namespace

std::vector<const GachaInfo*> listed()
{
    std::vector<const GachaInfo*> gachas;
    // Positions without a gacha are skipped, so an index in the result need not be the position in
    // DataMgr.
    for (int position = 0; position < DataMgr::instance()->getGachaInfoSize(); ++position)
        if (const GachaInfo* gacha = DataMgr::instance()->getGachaInfo(position))
            gachas.push_back(gacha);
    return gachas;
}

GachaOffer offerOf(const GachaInfo& gacha)
{
    GachaOffer offer{.name = titleOf(gacha), .tag = gacha.tagCategory};
    // A locked card stops here: it gets neither event terms nor a price.
    if (InventoryMgr::instance()->getLevel() < gacha.unlockLevel) {
        offer.lockUntil(gacha.unlockLevel);
        return offer;
    }
    if (offer.tag == "EVENT")
        tellTerms(gacha, offer);
    offer.tellEnd(gacha.gachaId);
    // Only an offer that is still open can become Collected; a state set above by the event's
    // limit stays.
    if (offer.state == GachaOffer::Open && !gacha.isEnableGacha())
        offer.state = GachaOffer::Collected;

    const Price price = priceOf(gacha);
    offer.price = std::to_string(price.value);
    // A price of kind Other keeps an empty icon and shows just its number.
    if (price.kind != Price::Other)
        offer.priceIcon = IconUtil::getFromType(priceKinds::nameOf(price.kind), price.id, nullptr, true);
    // Looks at the price after priceOf(): when that has switched to gems, the ticket fields stay
    // empty.
    if (price.kind == Price::Currency && price.id == CURRENCY_GACHA_RESIDENT_TICKET) {
        offer.ticketIcon = offer.priceIcon;
        offer.tickets = std::to_string(payment::held(price));
    }
    return offer;
}

bool isOpen(const GachaInfo& gacha)
{
    // Compares addresses, so the gacha must be the very object that DataMgr hands out; a copy
    // would count as not listed.
    return std::ranges::count(listed(), &gacha) > 0 && offerOf(gacha).state == GachaOffer::Open;
}

Price priceOf(const GachaInfo& gacha)
{
    Price price = gacha.price;
    // These two types take only the amount from the data. Their currency is fixed here, and they
    // return before any discount is applied.
    if (gacha.gachaType == "FRIEND")
        return {Price::Currency, CURRENCY_FRIENDSHIP_POINT, price.value};
    if (gacha.gachaType == "COUPON")
        return {Price::Currency, CURRENCY_BLUE_MARBLE, price.value};
    // Must come before the check for residents below, so that the tickets held are measured
    // against the discounted price.
    if (const GachaDisCountEvent* discount = discountOf(gacha))
        price.value = EventMgr::instance()->getGachaDiscountStepPrice(discount->count, gacha.gachaId);
    // One ticket short is enough: with 9 held of 10 the price turns to gems, worked out from the
    // full 10. A price in coins is left as it is, even when the player has too few.
    if (gacha.gachaType == "RESIDENT" && price.id != CURRENCY_COIN && payment::held(price) < price.value) {
        // Whatever it is priced in, gems make up for it as they do for tickets.
        const ObjectPrice tickets = payment::currency(CURRENCY_GACHA_RESIDENT_TICKET, price.value);
        return {Price::Currency, CURRENCY_GEM, static_cast<int>(payment::gemsFor({tickets}))};
    }
    return price;
}

void openPopup(const GachaInfo& gacha)
{
    // An unknown type is logged and opens nothing; a gacha without prizes is passed over silently.
    const auto popup = kPopups.find(gacha.gachaType);
    if (popup == kPopups.end())
        logAssert("GachaShopTabelItem : Invalid gacha type");
    else if (!gacha.probList.empty())
        popup->second(gacha);
}

void openNextPull(int gachaId)
{
    const GachaInfo* gacha = DataMgr::instance()->getGachaInfoById(gachaId);
    // The id may no longer belong to a gacha, and everything below needs one.
    if (!gacha)
        return logAssert("Invalid GACHA_ID");
    // Anything but Open, thus also Locked or Collected, leads to the same message.
    if (isOpen(*gacha))
        openPopup(*gacha);
    else
        GachaStrip::tellIsOver();
}

} // namespace farmGachas
