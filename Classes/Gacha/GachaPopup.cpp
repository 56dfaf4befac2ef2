/*
 * Asks for a pull on the farm and sends the request that fits the gacha and the payment. The
 * shared base takes price, offer and remaining count from farmGachas; GachaPopup adds the gacha
 * that gives nothing twice, whose prizes run out until a reset. A tap goes through onBuy() to the
 * purchase code, which comes back to send() once the price is settled. The reset has a dialog of
 * its own, opened on top of the popup.
 */
#include "Gacha/GachaPopup.h"

#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Gacha/GachaDetailUI.h"
#include "Gacha/PullPayment.h"
#include "Gacha/farmGachas.h"
#include "Modes/StageInterface.h"
#include "engine/Durations.h"

namespace {

int leftOf(int gachaId)
{
    return EventMgr::instance()->getGachaNonOverLapCount(gachaId);
}

std::string leftText(int gachaId)
{
    return STR::get("LEFT_COUNT_GACHA") + std::to_string(leftOf(gachaId));
}

} // namespace

// --- What they have in common ------------------------------------------------------------------------------

void FarmGachaPull::onUILoaded()
{
    GachaPull::onUILoaded();
    for (const char* selector : {"on_list", "onGachaList"})
        on(selector, [this] { GachaDetailUI::present(*gachaInfo()); });
    // The qualified call skips overrides: each minute only the count text changes, while the prize
    // count and the button of GachaPopup wait for a full refresh().
    schedule("timeLeft", every(kMinute), [this](float) { FarmGachaPull::refresh(); });
}

void FarmGachaPull::refresh()
{
    if (!m_countNode)
        return;
    const std::string left = farmGachas::offerOf(*gachaInfo()).left;
    m_countNode->setVisible(!left.empty());
    m_countLeft->setString(left);
}

Price FarmGachaPull::price() const
{
    return farmGachas::priceOf(*gachaInfo());
}

bool FarmGachaPull::isOffered() const
{
    return farmGachas::isOpen(*gachaInfo());
}

void FarmGachaPull::send(const PullPayment& paid)
{
    Comm* comm = Comm::instance();
    const std::vector<int> gachaIds = {gachaInfo()->gachaId};
    // A payment in gems has its own request; what else pays goes with the plain one. Both take a
    // list of gachas, here with a single id.
    paid.isInGems() ? comm->gachaPickCost(gachaIds, paid.attachment())
                    : comm->gachaPick(gachaIds, paid.attachment());
}

// --- A season's gacha, and one that gives nothing twice ----------------------------------------------------

Ref<GachaPopup> GachaPopup::createFromUIFile(const GachaInfo& gacha)
{
    return create<GachaPopup>(gacha.gachaType == "NONOVERLAP" ? "gacha_popup_limit" : "resident_gacha_popup",
                              gacha);
}

void GachaPopup::onUILoaded()
{
    FarmGachaPull::onUILoaded();
    on("on_reset", [this] {
        StageInterface::m_instance->presentOnTop(GachaPopupConfirm::createFromUIFile(*gachaInfo()),
                                                 stageZ::kDialog);
    });
}

void GachaPopup::refresh()
{
    FarmGachaPull::refresh();
    if (!givesNothingTwice())
        return;
    m_limit->setString(leftText(gachaInfo()->gachaId));
    m_buyButton->setEnabled(leftOf(gachaInfo()->gachaId) > 0);
}

void GachaPopup::onBuy()
{
    // The button's state may date from an earlier refresh(), so it is brought up to date before it
    // decides anything.
    refresh();
    // With 0 prizes left and the event still running, the tap does nothing. With the event over,
    // the tap goes on although the button is off, because the purchase code then tells the player
    // and closes the popup.
    if (m_buyButton->isEnabled() || !isOffered()) // an event that is over also leaves nothing
        FarmGachaPull::onBuy();
}

void GachaPopup::send(const PullPayment& paid)
{
    const int id = gachaInfo()->gachaId;
    // This request names the event as well as the gacha, and is the same whether or not gems pay.
    if (givesNothingTwice())
        Comm::instance()->gachaNonOverlapPickCost(EventMgr::instance()->getGachaNonOverLapEventId(id), {id},
                                                  paid.attachment());
    else
        FarmGachaPull::send(paid);
}

// --- Starting it anew --------------------------------------------------------------------------------------

Ref<GachaPopupConfirm> GachaPopupConfirm::createFromUIFile(const GachaInfo& gacha)
{
    const auto popup = readUI<GachaPopupConfirm>("gacha_popup_limit_confirm");
    // The id is set only after the UI file has been read, so the text that depends on it is
    // written in open() and not in onUILoaded().
    if (popup)
        popup->m_gachaId = gacha.gachaId;
    return popup;
}

void GachaPopupConfirm::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
    on("on_rest", [this] { reset(); });
}

bool GachaPopupConfirm::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    m_limit->setString(leftText(m_gachaId));
    return true;
}

void GachaPopupConfirm::reset()
{
    // A further tap after the dialog has closed must not send a second reset.
    if (!isOpen())
        return;
    const EventMgr* events = EventMgr::instance();
    // The event can end while the dialog stands open, so it is asked for again here. Either way
    // the dialog closes.
    if (events->isEnableGachaNonOverlapEvent(m_gachaId)) {
        StageInterface::m_instance->showPacketLoading();
        Comm::instance()->gachaNonOverlapReset(events->getGachaNonOverLapEventId(m_gachaId), {m_gachaId});
    } else {
        GachaStrip::tellIsOver();
    }
    close();
}

// --- For friendship points and coupons ---------------------------------------------------------------------

Ref<FrptGachaUI> FrptGachaUI::createFromUIFile(const GachaInfo& gacha)
{
    return create<FrptGachaUI>("frpt_gacha_popup", gacha);
}

Ref<CouponGachaUI> CouponGachaUI::createFromUIFile(const GachaInfo& gacha)
{
    return create<CouponGachaUI>("coupon_gacha_popup", gacha);
}
