/*
 * Offers a pull of a house gacha, with its price, the stock of tickets and the way to its prizes.
 * The general pull popup drives it and gets the price, the offer and the request from the
 * overrides here. The step-up variant ties the offer to a running event and counts each pull on
 * it. Both refresh the stage's gacha right after sending, without waiting for the reply.
 */
#include "House/Shops/HouseGachaPopupUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/priceKinds.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaEvents.h"
#include "Gacha/PullPayment.h"
#include "House/Rooms/HouseRecords.h"
#include "House/Rooms/StageHouse.h"
#include "House/Shops/HouseGachaDetailUI.h"
#include "House/Shops/HouseGachaThemePreview.h"
#include "House/Shops/houseGachas.h"
#include "Inventory/Payment.h"

namespace {

// Needs a living house stage, since the pointer is not checked.
StageHouse& stage()
{
    return *StageHouse::g_stageHouse;
}

} // namespace

Ref<HouseGachaPopupUI> HouseGachaPopupUI::createFromUIFile(const HouseGachaInfo& gacha)
{
    // The kind of price picks the layout; the class is the same for both.
    const bool isForTickets = houseGachas::priceOf(gacha).kind == priceKinds::kHouseShareData;
    const auto popup =
        readUI<HouseGachaPopupUI>(isForTickets ? "house_gacha_popup_room_point" : "house_gacha_popup");
    if (popup)
        popup->setGachaInfo(&gacha);
    return popup;
}

// Valid only after setGachaInfo(). The cast holds because both factories take a HouseGachaInfo.
const HouseGachaInfo& HouseGachaPopupUI::gacha() const
{
    return static_cast<const HouseGachaInfo&>(*m_gacha);
}

void HouseGachaPopupUI::onUILoaded()
{
    GachaPull::onUILoaded();
    on("on_list", [this] { onListBtn(); });
}

bool HouseGachaPopupUI::open()
{
    if (!GachaPull::open())
        return false;
    // While a theme preview is shown, the button that could lead to one is hidden.
    m_listButton->setVisible(!stage().shown<HouseGachaThemePreview>());
    m_listCaption->setString(STR::get(gacha().themeId != 0 ? "ROOM_GACHA_SHOWROOM" : "GACHA_LIST"));
    return true;
}

void HouseGachaPopupUI::showPrice(const Price& price)
{
    GachaPull::showPrice(price);
    const bool isForTickets = price.kind == priceKinds::kHouseShareData;
    // Tested because a layout may lack these nodes.
    if (m_ticketNode)
        m_ticketNode->setVisible(isForTickets);
    // Counts what the player holds of the price's own kind.
    if (m_tickets)
        m_tickets->setString(STR::get("STOCKED_COUNT") + make_string::formatNumber(payment::held(price)));
}

Price HouseGachaPopupUI::price() const
{
    return houseGachas::priceOf(gacha());
}

bool HouseGachaPopupUI::isOffered() const
{
    return houseGachas::isOpen(gacha());
}

void HouseGachaPopupUI::send(const PullPayment& paid)
{
    Comm* comm = Comm::instance();
    const std::vector<int> gachaIds = {gacha().gachaId};
    // Gems go through the cost request, everything else through the plain one.
    paid.isInGems() ? comm->houseGachaPickCost(gachaIds, paid.attachment())
                    : comm->houseGachaPick(gachaIds, paid.attachment());
    stage().refreshGacha(); // the price has gone already
}

const char* HouseGachaPopupUI::lackText(const Price& price) const
{
    return price.kind == priceKinds::kHouseShareData ? "ROOM_GACHA_NO_TICKET" : GachaPull::lackText(price);
}

void HouseGachaPopupUI::onListBtn()
{
    if (gacha().probList.empty())
        return logAssert("gacha output list is empty");
    // Without a theme the prizes open as a list above this popup, which stays; with a theme the
    // popup gives way to the showroom.
    if (gacha().themeId == 0)
        return stage().presentOnTop(HouseGachaDetailUI::createFromUIFile(gacha()), houseZ::kScreen);
    // Holds a reference across close(), which might otherwise release the popup before gacha() is
    // read on the next line.
    const Ref<HouseGachaPopupUI> self = this;
    close();
    stage().openTheme(&gacha());
}

// --- Rewards at certain pulls ------------------------------------------------------------------------------

Ref<HouseGachaPopupUIStepup> HouseGachaPopupUIStepup::createFromUIFile(const HouseGachaInfo& gacha)
{
    const auto popup = readUI<HouseGachaPopupUIStepup>(
        EventMgr::instance()->getHouseEventGachaPopupUIFile("STEPUP", gacha.gachaId));
    if (popup)
        popup->setGachaInfo(&gacha);
    return popup;
}

// Looked up at each call, because the event can end while the popup is open. Null means that no
// step-up is enabled and valid for this gacha.
HouseGachaStepUpEvent* HouseGachaPopupUIStepup::event() const
{
    const EventMgr* events = EventMgr::instance();
    const int id = gacha().gachaId;
    return events->isEnableHouseGachaStepUpEvent(id) ? events->getValidHouseGachaStepUpEvent(id) : nullptr;
}

void HouseGachaPopupUIStepup::refresh()
{
    // Once the event has ended, the steps stay as they were last drawn.
    if (const HouseGachaStepUpEvent* running = event())
        m_steps.show(*running);
}

bool HouseGachaPopupUIStepup::isOffered() const
{
    // Both must hold: a running event and a gacha that is itself open.
    return event() && HouseGachaPopupUI::isOffered();
}

void HouseGachaPopupUIStepup::send(const PullPayment& paid)
{
    // Fetched once, so the id sent and the count raised belong to the same event. Unlike the base,
    // this sends the cost request for every kind of price.
    HouseGachaStepUpEvent* running = event();
    // One that ends in this instant is named by no id: the refusal brings the price back.
    Comm::instance()->houseGachaStepUpPickCost(running ? running->eventId : 0, {gacha().gachaId},
                                               paid.attachment());
    // Counted before the refresh and ahead of the reply: a count of 4 is already 5 when the stage
    // refreshes its gacha.
    if (running)
        ++running->count;
    stage().refreshGacha();
}
