/*
 * Sends a coupon code to each valid coupon event and shows what comes back. m_requestedCount holds
 * how many answers are still out; each one arrives through setRewardList() or onFail(). Rewards go
 * into a queue, and checkReward() shows them one popup at a time: a closing popup calls it again.
 * When the queue is empty, no answer is out and all uses are spent, the screen closes.
 */
#include "Options/OptionCoupon.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Inventory/RewardLook.h"
#include "Modes/StageInterface.h"
#include "Toolkit/openOver.h"
#include "engine/Json.h"

namespace {

// Fetched anew for each use and not kept, since events can end while the screen is open.
std::vector<CouponEvent*> validEvents()
{
    std::vector<CouponEvent*> events;
    EventMgr::instance()->getValidCouponEvent(&events);
    return events;
}

} // namespace

void CouponEdit::onUILoaded()
{
    TextLine::onUILoaded();
    m_box->setMaxLength(DataMgr::factors().couponCodeMaxLength);
}

// --- The code ----------------------------------------------------------------------------------------------

Ref<OptionCoupon> OptionCoupon::createFromUIFile()
{
    auto screen =
        readUI<OptionCoupon>("coupon_event_input_popup", ClassTable().add<CouponEdit>("CouponEdit"));
    if (!screen)
        logAssert("Failed to load coupon_event_onput_popup.");
    return screen;
}

void OptionCoupon::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    m_btnLabel->setString(STR::get("GET"));
    m_desc1->setString(STR::get("COUPON_EVENT_TEXT_1"));
    m_desc2->setString(STR::get("COUPON_EVENT_TEXT_2"));
    m_error->setString(STR::get("COUPONT_EVENT_ERROR"));
}

bool OptionCoupon::open()
{
    if (!UILayerModal::open())
        return false;
    s_current = this;
    m_edit->openKeyboard();
    refreshCounts();
    m_count->setVisible(false);
    player()->run("open");
    return true;
}

void OptionCoupon::onOk()
{
    const std::string code = m_edit->getCouponNum();
    // While answers are out, another press does nothing, so the answers of two codes cannot mix in
    // one count.
    if (code.empty() || m_requestedCount > 0)
        return;
    StageInterface* stage = StageInterface::m_instance;
    const auto events = validEvents();
    if (events.empty()) {
        stage->showMessage(STR::get("COUPON_EVENT_CLOSE"), 0, 0);
        close();
        return;
    }
    m_anySuccess = false;
    // One code may belong to any of the events, so it is tried on all. Only requests that
    // couponSend() reports as sent are counted: with three events and one refusal, two answers are
    // awaited.
    for (const CouponEvent* event : events)
        m_requestedCount += Comm::instance()->couponSend(code, event->eventId) ? 1 : 0;
    if (m_requestedCount > 0)
        stage->showPacketLoading();
}

// Sums over all valid events: limits of 1 and 3 with 1 and 2 uses give 3 of 4, so the screen may
// stay open for one more.
void OptionCoupon::refreshCounts()
{
    m_totalMaximum = m_totalUsed = 0;
    for (const CouponEvent* event : validEvents()) {
        m_totalMaximum += event->limit;
        m_totalUsed += event->count;
    }
}

// --- The answers -------------------------------------------------------------------------------------------

void OptionCoupon::countAnswer()
{
    // An answer too many is logged and not subtracted, so the count cannot fall below zero and
    // block the comparison with 0.
    if (m_requestedCount < 1)
        logAssert("m_requestedCount corrupted.");
    else
        --m_requestedCount;
    if (m_requestedCount == 0)
        StageInterface::m_instance->hidePacketLoading();
}

void OptionCoupon::setRewardList(const Json::Value& rewards, int eventId)
{
    ScreenLog::instance()->trace("OptionCoupon::setRewardList : %s", rewards.toStyledString().c_str());
    countAnswer();
    // One success is enough for the whole code: failures from the other events then show no error.
    m_anySuccess = true;
    for (const Json::Value& reward : rewards)
        m_rewards.push_back(Reward::read(reward));
    m_error->setVisible(false);
    // The cast gives null if the event is gone or of another kind. Counting the use here lets
    // refreshCounts() see it at once.
    if (auto* event = dynamic_cast<CouponEvent*>(EventMgr::instance()->getEventById(eventId)))
        ++event->count;
    m_edit->reset();
    checkReward();
}

void OptionCoupon::onFail()
{
    ScreenLog::instance()->trace("OptionCoupon::onFail");
    countAnswer();
    // With two events and two failures, the first leaves the count at 1 and shows nothing; the
    // second brings it to 0 and shows the error. After a success the failure may be the last
    // answer, the one that closing was waiting for, so checkReward() has to look again.
    if (m_anySuccess)
        checkReward();
    else if (m_requestedCount == 0)
        m_error->setVisible(true);
}

void OptionCoupon::checkReward()
{
    // The remaining rewards wait in the queue until this popup closes and calls back.
    if (m_popup && m_popup->isOpen())
        return;
    if (!m_rewards.empty()) {
        // Copied, because pop_front() destroys the element.
        const Reward next = m_rewards.front();
        m_rewards.pop_front();
        return onSuccess(next);
    }
    refreshCounts();
    // If no event is valid any more, both sums are 0 and the screen closes too.
    if (m_requestedCount == 0 && m_totalUsed >= m_totalMaximum)
        close();
}

void OptionCoupon::onSuccess(const Reward& reward)
{
    ScreenLog::instance()->trace("OptionCoupon::onSuccess");
    const auto popup = OptionCouponPopup::createFromUIFile();
    if (!popup)
        return checkReward();
    // Without a popup this reward is skipped on screen and the next is tried. The calls come to an
    // end because each one has taken an entry from the queue.
    popup->setItem(reward.type, static_cast<int>(reward.id), reward.value);
    m_popup = popup.get();
    openOver(this, popup);
}

// --- What it has brought -----------------------------------------------------------------------------------

Ref<OptionCouponPopup> OptionCouponPopup::createFromUIFile()
{
    auto popup = readUI<OptionCouponPopup>("coupon_event_get_popup");
    if (!popup)
        logAssert("Failed to load coupon_event_get_popup.");
    return popup;
}

void OptionCouponPopup::onUILoaded()
{
    on("onOk", [this] { close(); });
    m_title->setString(STR::get("COUPON_EVENT_GET_TITLE"));
    m_desc->setString(STR::get("COUPON_EVENT_GET_TEXT"));
    m_ok->setString(STR::get("OK"));
}

void OptionCouponPopup::setItem(const std::string& type, int id, int value)
{
    const RewardLook look = RewardLook::of({.type = type, .id = id, .value = value});
    // A reward without an icon leaves the name and picture as the UI file has them.
    if (look.icon.empty())
        return;
    // A reward named "Gem" with the value 5 reads "Gem(+5)".
    m_itemName->setString(look.name + "(+" + std::to_string(value) + ")");
    m_icon->swapPicture(look.icon);
}

bool OptionCouponPopup::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

bool OptionCouponPopup::close()
{
    // The base closes first, since checkReward() returns at once while this popup still counts as
    // open, and the queue would stop there. The coupon screen may already be gone, hence the test
    // for null.
    if (!UILayerModal::close())
        return false;
    if (OptionCoupon* screen = OptionCoupon::shown())
        screen->checkReward();
    return true;
}
