/*
 * Shows gachas as a row of cards and keeps them true while the strip is open. A derived shop
 * supplies the gachas, their offers and the events; refresh() turns these into cards, and a tap
 * asks for the offer again before it opens a popup. The cards are redone each minute for the time
 * left, and the whole list at the next start or end of an event. The static methods reach
 * whichever strip or popup the stage is showing.
 */
#include "Gacha/GachaStrip.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Data/GachaInfo.h"
#include "Events/EventInfo.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Gacha/GachaPull.h"
#include "GemShop/GemShopMgr.h"
#include "Modes/StageInterface.h"
#include "Toolkit/SimpleTimer.h"
#include "engine/Durations.h"

#include <algorithm>
#include <cctype>

namespace {

constexpr std::size_t kShortPrice = 3;
constexpr float kRoomForDigit = 5;

} // namespace

std::string titleOf(const GachaInfo& gacha)
{
    std::string key = gacha.name;
    // The letter is taken as unsigned char because toupper() is undefined for negative values.
    std::ranges::transform(key, key.begin(), [](unsigned char letter) { return std::toupper(letter); });
    return STR::get(key);
}

void GachaOffer::lockUntil(int level)
{
    state = Locked;
    priceIcon = "shop_item_lock.png";
    price = "Lv." + std::to_string(level);
}

void GachaOffer::limitTo(int pulls)
{
    // limitTo(3) leaves the state alone, while limitTo(0) makes it UsedUp, which takes the price
    // off the card and disables its button.
    left = fillText(STR::get("LEFT_COUNT"), {pulls});
    if (pulls < 1)
        state = UsedUp;
}

bool GachaOffer::tellLimit(int gachaId)
{
    const EventMgr* events = EventMgr::instance();
    // A limit on pulls goes before a limit by contents when a gacha has both.
    if (events->isEnableGachaLimitEvent(gachaId)) {
        limitTo(events->getGachaLeftCount(gachaId));
        return true;
    }
    if (!events->isEnableGachaNonOverlapEvent(gachaId))
        return false;
    const int prizes = events->getGachaNonOverLapCount(gachaId);
    // With no prizes left the state is not set to UsedUp: the card must stay open to taps, since
    // its popup is where the reset is.
    left = prizes < 1 ? STR::get("RESET") : fillText(STR::get("LEFT_COUNT"), {prizes});
    return true;
}

void GachaOffer::tellEnd(int gachaId)
{
    // Builds on the text already in left, so it belongs after limitTo() and tellLimit(), which
    // overwrite that text.
    left = withTimeLeft(left, EventMgr::instance()->getGachaEventRemainTime(gachaId));
}

// --- A card ------------------------------------------------------------------------------------------------

void GachaStripCard::onUILoaded()
{
    on("onPurchased", [this] {
        if (const auto tapped = onTapped) // it may fill this card anew
            tapped();
    });
    // The place from the UI file is the fixed base for show(). Moving the icon from its current
    // place would push it further with every refill.
    m_iconPlace = m_priceIcon->position();
}

void GachaStripCard::show(const GachaInfo& gacha, const GachaOffer& offer)
{
    setName("gacha_" + std::to_string(gacha.gachaId));
    m_picture->swapPicture(make_string::format("gacha_shop_item_%02d.png", gacha.gachaId));
    m_name->setString(offer.name);
    // A collected gacha keeps its button, so that onTapped() can explain why there is nothing to
    // pull. Locked and used up ones do not react.
    m_button->setEnabled(offer.state == GachaOffer::Open || offer.state == GachaOffer::Collected);
    m_hot->setVisible(offer.tag == "HOT");
    m_new->setVisible(offer.tag == "NEW");
    m_event->setVisible(offer.tag == "EVENT");

    const bool isOver = offer.state == GachaOffer::UsedUp || offer.state == GachaOffer::Collected;
    m_soldOut->setVisible(isOver);
    m_countNode->setVisible(!isOver && !offer.left.empty());
    m_countLeft->setString(offer.left);
    m_ticketNode->setVisible(!isOver && !offer.ticketIcon.empty());
    if (!offer.ticketIcon.empty())
        m_ticketIcon->swapPicture(offer.ticketIcon);
    m_ticketCount->setString(offer.tickets);

    m_priceTag->setVisible(!isOver);
    m_price->setString(offer.price);
    // The icon is hidden both when the offer names none and when its picture cannot be swapped in.
    m_priceIcon->setVisible(!offer.priceIcon.empty() && m_priceIcon->swapPicture(offer.priceIcon));
    // Each character beyond the third moves the icon 5 to the left: "1200" moves it by 5, "50" by
    // 0. Taking the maximum first keeps the unsigned subtraction from wrapping for short prices.
    const std::size_t digits = std::max(offer.price.size(), kShortPrice) - kShortPrice;
    m_priceIcon->setPosition(m_iconPlace - Point{kRoomForDigit * static_cast<float>(digits), 0});
}

// --- The strip ---------------------------------------------------------------------------------------------

void GachaStrip::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
    m_cards = make<ItemList<GachaStripCard>>(
        m_tableBoxes,
        ListLayout{.item = m_cardFile, .direction = ScrollView::Direction::Horizontal, .centred = true},
        m_card);
}

bool GachaStrip::open()
{
    if (!UILayerModal::open())
        return false;
    GemShopMgr::instance()->askForPrices();
    refresh();
    // Needs the strip open, and starts the chain of timers that renews itself at each change.
    addTimerByEvent();
    schedule("timeLeft", every(kMinute), [this](float) { m_cards->refresh(); });
    return true;
}

void GachaStrip::refresh()
{
    m_gachas = listGachas();
    m_cards->stopPointing(); // the card may stand elsewhere now; the lesson finds it again
    // The cards keep their own copy of the list, so an index still means the same gacha if
    // m_gachas is replaced.
    m_cards->show(m_gachas.size(), [this, gachas = m_gachas](GachaStripCard& card, int index) {
        const GachaInfo* gacha = gachas[static_cast<std::size_t>(index)];
        card.show(*gacha, offerOf(*gacha));
        card.onTapped = [this, gacha] { onTapped(*gacha); };
    });
}

void GachaStrip::refreshShown()
{
    StageInterface* stage = StageInterface::m_instance;
    // Without a stage, or with neither screen shown, nothing happens.
    if (auto* shop = stage ? stage->shown<GachaStrip>() : nullptr)
        shop->refresh();
    if (auto* popup = stage ? stage->shown<GachaPull>() : nullptr)
        popup->refresh();
}

void GachaStrip::scrollToGachaId(int gachaId)
{
    const auto found = std::ranges::find(m_gachas, gachaId, &GachaInfo::gachaId);
    // An id that is not in the strip leaves the scroll position as it is.
    if (found != m_gachas.end())
        m_cards->scrollTo(static_cast<int>(found - m_gachas.begin()));
}

void GachaStrip::pointAt(const GachaInfo* gacha, const std::string& key)
{
    const auto found = std::ranges::find(m_gachas, gacha);
    // A gacha that is not listed, null included, ends the pointing. One already pointed at is left
    // alone, so repeated calls do not start it again.
    if (found == m_gachas.end())
        m_cards->stopPointing();
    else if (const auto index = static_cast<int>(found - m_gachas.begin()); index != m_cards->pointedAt())
        m_cards->pointAt(index, key, nullptr);
}

void GachaStrip::tellIsOver()
{
    // Cards and popup are brought up to date before the message appears over them.
    refreshShown();
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showMessage(STR::getError(kIsOver).description, 0, 0);
}

void GachaStrip::onTapped(const GachaInfo& gacha)
{
    // The offer is worked out anew, as it may have changed since the card was filled.
    if (offerOf(gacha).state == GachaOffer::Collected)
        StageInterface::m_instance->showMessage(STR::getDescription("GACHA_COMPLETE"), 0, 0);
    else
        openPopup(gacha);
}

void GachaStrip::addTimerByEvent()
{
    const std::int64_t now = EnvMgr::instance()->serverNow();
    std::int64_t next = 0;
    for (const EventInfo* event : listEvents())
        for (const std::int64_t change : {event->startTime, event->endTime + 1})
            if (change > now && (next == 0 || change < next))
                next = change;
    // With no change ahead the chain of timers ends until the strip is opened again.
    if (next == 0)
        return;
    const auto onChange = [this] {
        refresh();
        addTimerByEvent();
    };
    SimpleTimer::instance()->addTimer(this, static_cast<float>(next - now), onChange, "addTimerByEvent");
}
