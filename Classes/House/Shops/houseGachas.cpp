/*
 * Works out, for each gacha of the house, the card that the shop shows, the price of the next pull
 * and whether a pull is possible. priceOf decides between tickets and the other price, and offerOf
 * and isOpen build on it, so the card and the check agree on the cost. Nothing is stored here:
 * each call reads the managers afresh. openNextPull asks isOpen before it opens a popup, while
 * openPopup itself tests just that there are prizes.
 */
#include "House/Shops/houseGachas.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/priceKinds.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaEvents.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseGachaPopupUI.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"

#include <algorithm>

namespace {

/// One of the highest level turns into a few gems.
bool isOfUse(const GachaOutputInfo& prize)
{
    // Only residents are looked up. Another kind of prize, or a resident the player does not have,
    // leaves this null and counts as useful. A lodger of grade 3 out of 5 is of use, one of 5 out
    // of 5 is not.
    const HouseResident* lodger =
        prize.type == "HOUSE_RESIDENT"
            ? HouseResidentMgr::instance()->getHouseResidentFromId(static_cast<int>(prize.id))
            : nullptr;
    return !lodger || lodger->grade < lodger->info()->maxGrade;
}

} // namespace

namespace houseGachas {

std::vector<const GachaInfo*> listed()
{
    const HouseMgr* data = HouseMgr::instance();
    std::vector<const GachaInfo*> gachas;
    // A position without a gacha is skipped, so the list can be shorter than getGachaInfoSize().
    for (int position = 0; position < data->getGachaInfoSize(); ++position)
        if (const GachaInfo* gacha = data->getGachaInfo(position))
            gachas.push_back(gacha);
    return gachas;
}

GachaOffer offerOf(const HouseGachaInfo& gacha)
{
    GachaOffer offer{.name = titleOf(gacha), .tag = gacha.tagCategory};
    // The level lock goes before everything else: such an offer returns without price, tickets or
    // end.
    if (HouseInventoryMgr::instance()->getLevel() < gacha.unlockLevel) {
        offer.lockUntil(gacha.unlockLevel);
        return offer;
    }
    const EventMgr* events = EventMgr::instance();
    // The step-up event is asked for a limit only when tellLimit has returned false. With a
    // limitCount of 10 and a count of 4, 6 pulls remain; a limitCount of 0 sets no limit.
    if (offer.tag == "EVENT" && !offer.tellLimit(gacha.gachaId) &&
        events->isEnableHouseGachaStepUpEvent(gacha.gachaId)) {
        const GachaStepUpEvent* steps = events->getValidHouseGachaStepUpEvent(gacha.gachaId);
        if (steps && steps->limitCount > 0)
            offer.limitTo(steps->limitCount - steps->count);
    }
    offer.tellEnd(gacha.gachaId);
    // Only an open offer can become collected, so a state set further up stays. An empty probList
    // also ends here, as none of its prizes is of use.
    if (offer.state == GachaOffer::Open && std::ranges::none_of(gacha.probList, isOfUse))
        offer.state = GachaOffer::Collected;

    const Price price = priceOf(gacha);
    offer.price = std::to_string(price.value);
    offer.priceIcon = IconUtil::getFromType(priceKinds::nameOf(price.kind), price.id, nullptr, true);
    // This is the price after the choice in priceOf, so the tickets held are shown only while
    // tickets pay.
    if (price.kind == priceKinds::kHouseShareData) {
        offer.ticketIcon = offer.priceIcon;
        offer.tickets = make_string::formatNumber(payment::held(price));
    }
    return offer;
}

bool isOpen(const HouseGachaInfo& gacha)
{
    // The gacha is compared by address, so it must be the object that HouseMgr holds; a copy would
    // count as not listed.
    return priceOf(gacha).value > 0 && std::ranges::count(listed(), &gacha) > 0 &&
           offerOf(gacha).state == GachaOffer::Open;
}

Price priceOf(const HouseGachaInfo& gacha)
{
    // With a price of 10 tickets, 7 held and a changePrice of 300, the pull costs 300. With 10
    // held it costs the tickets. Without a changePrice the ticket price stays, even if too few are
    // held.
    const bool lacksTickets =
        gacha.price.kind == priceKinds::kHouseShareData && payment::held(gacha.price) < gacha.price.value;
    return lacksTickets && gacha.changePrice.value > 0 ? gacha.changePrice : gacha.price;
}

bool isOwned(const GachaOutputInfo& prize)
{
    const int id = static_cast<int>(prize.id);
    if (prize.type == "HOUSE_OBJECT")
        return HouseInventoryMgr::instance()->isOwned(id);
    // The prefix lets in longer resident types too, where isOfUse wants the exact name.
    return prize.type.starts_with("HOUSE_RESIDENT") &&
           HouseResidentMgr::instance()->getHouseResidentFromId(id);
}

void openPopup(const HouseGachaInfo& gacha)
{
    if (gacha.probList.empty())
        return;
    Ref<HouseGachaPopupUI> popup;
    if (gacha.gachaType == "HOUSE_STEPUP")
        popup = HouseGachaPopupUIStepup::createFromUIFile(gacha);
    else
        popup = HouseGachaPopupUI::createFromUIFile(gacha);
    StageHouse::g_stageHouse->presentOnTop(popup, houseZ::kScreen);
}

void openNextPull(int gachaId)
{
    const HouseGachaInfo* gacha = HouseMgr::instance()->getGachaInfoById(gachaId);
    if (!gacha)
        return logAssert("Invalid GACHA_ID");
    // The result may outlast the offer, so level, limit, end and price are judged again.
    if (isOpen(*gacha))
        openPopup(*gacha);
    else
        GachaStrip::tellIsOver();
}

} // namespace houseGachas
