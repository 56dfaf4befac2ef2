// Replies to what the player claims of events. It is the server that gives the rewards, most by mail.
#include "Base/ScreenLog.h"
#include "Comm/CommReply.h"
#include "Data/FileMgr.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/StickerEvent.h"
#include "Options/OptionCoupon.h"
#include "Retention/LoginEvent.h"
#include "Retention/ReviewEvent.h"
#include "Retention/WelcomeMissionMgr.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "engine/Device.h"
#include "engine/Json.h"

#include <algorithm>

namespace {

// A refusal with one of these error names restarts the session with the server's message; the
// comparison is exact.
constexpr std::string_view kPortalErrors[] = {"WPQ_NOT_ZUNO_USER", "WPQ_VERIFY_FAILED_RETRY",
                                              "WPQ_MISSION_STICKER_ERROR"};

void fetchMail()
{
    // A reply can arrive while there is no farm stage, and then there is nothing to mark.
    if (Stage::g_stage)
        Stage::g_stage->showMailNew(true);
}

/// False when no such board runs.
bool confirmLogin(const Json::Value& result, LoginDays* board, const char* mismatch,
                  void (Stage::*showDrawn)())
{
    // Only the first reward is looked at. An empty list is not an error: the answer is true, but
    // no login is counted for the missions.
    const Json::Value& rewards = json::list(json::member(result, "rewards"), "reward_list");
    if (rewards.empty())
        return true;
    if (!board)
        return false;

    LoginReward given{Reward::read(rewards[0]), json::flag(rewards[0], "is_random")};
    given.isBonus = json::flag(rewards[0], "is_bonus");
    // The entry may be missing for this day. The board then stays as it is, and the login still
    // counts below.
    LoginReward* today = board->rewardOf(board->day);
    // Master data and server must agree on whether the day's reward is drawn. If they differ, that
    // is logged and the board keeps its entry. If both say drawn, the server's reward replaces the
    // entry before the window opens. A fixed reward needs no change.
    if (today && today->isRandomReward != given.isRandomReward) {
        logAssert(mismatch);
    } else if (today && today->isRandomReward) {
        *today = given;
        if (Stage::g_stage)
            (Stage::g_stage->*showDrawn)();
    }

    // The three mission counters move only here, after the server has confirmed a reward, and even
    // when the mismatch above was logged.
    BingoEventMgr::instance()->setMissionCount("LOGIN_COUNT", 1);
    LimitedShopMissionMgr::instance()->onLogin();
    WelcomeMissionMgr::instance()->onLogin();
    return true;
}

/// It may have ended since it was asked for.
StickerEvent* claimedSticker()
{
    // Claimable means completed and not yet taken. The null test is needed because there may be no
    // running event.
    const auto isClaimable = [](const StickerEvent* event) {
        return event && event->getMissionCompleted() && !event->getAlready;
    };
    StickerEvent* running = EventMgr::instance()->getValidStickerEvent();
    if (isClaimable(running))
        return running;
    // An event that has ended is no longer the running one but may still be among the records. If
    // none there is claimable either, the running one is returned, which can be null or already
    // taken.
    const auto all = EventMgr::instance()->records<StickerEvent>(EventList::MISSION_STICKER);
    const auto found = std::ranges::find_if(all, isClaimable);
    return found == all.end() ? running : *found;
}

/// False when there is no such event.
bool confirmSticker()
{
    StickerEvent* event = claimedSticker();
    if (!event) {
        logAssert("Invalid event info");
        return false;
    }
    // From now on claimedSticker no longer counts this event as claimable.
    event->getAlready = true;
    endWait();
    if (StageInterface::m_instance)
        StageInterface::m_instance->refreshBanner();
    Device::openWebAddress(event->linkUrl);
    return true;
}

/// They were credited before they were claimed.
void takeThanksBack()
{
    if (ReviewEvent* review = EventMgr::instance()->getValidReviewEvent())
        review->getAlready = false;
    recover();
}

/// False when the rest of the reply is of no use.
bool confirmClaim(const Json::Value& result)
{
    const EventMgr* events = EventMgr::instance();
    const std::string type = json::text(result, "event_type");
    // Logins and stickers return their own verdict, and a false one makes the caller drop the
    // results that follow. The types further down end in true.
    if (type == "LOGIN")
        return confirmLogin(result, events->getValidLoginEvent(), "LoginReward ERROR!",
                            &Stage::openLoginBonusShowUI);
    if (type == "COMEBACK_LOGIN_BONUS")
        return confirmLogin(result, events->getValidComebackLoginEvent(), "ComebackLoginReward ERROR!",
                            &Stage::openComebackLoginBonusShowUI);
    if (type == "MISSION_STICKER")
        return confirmSticker();

    if (type == "REVIEW") {
        fetchMail();
    } else if (type == "BEGINNING_GEM_BONUS") {
        if (BeginningGemEvent* bonus = events->getValidBeginningGemEvent()) {
            // isUsedUp() compares this count with the goal, so without the step the bonus would
            // still seem open until the state is next read.
            ++bonus->count;
            fetchMail();
        }
    } else if (const char* marker = claimMarkerOf(type)) {
        // claimMarkerOf gives null for a type without a marker file. Where there is one, it goes
        // only now that the server has confirmed the claim.
        if (FileMgr::instance()->isExist("", marker))
            FileMgr::instance()->removeFile(marker);
        fetchMail();
    }
    return true;
}

} // namespace

void Comm::processUserEventRewardCheckByType(Json::Value& value)
{
    traceReply("processUserEventRewardCheckByType", value);
    // Results stand in the order of the types that were sent, so one index serves both lists.
    const Json::Value& types = json::list(attachmentOf(value), "event_type_list");
    const Json::Value& results = json::list(value, "result_list");
    for (Json::ArrayIndex i = 0; i < results.size(); ++i) {
        const Json::Value& result = results[i];
        if (json::flag(result, "result")) {
            if (!confirmClaim(result))
                return;
            continue;
        }
        // Its marker stays, so the next start asks again.
        logAssert("UserEventRewardCheckByType failed");
        // For a review the local mark is taken back. For another type the state of all events is
        // read anew from the server.
        if (json::element(types, i) == "REVIEW")
            takeThanksBack();
        else
            userEventAllGet(); // the game has stamped its card for the day already
        if (std::ranges::count(kPortalErrors, json::text(result, "error_name")) > 0)
            restartSession("MissionSticker failure.", json::text(result, "message"));
    }
}

void Comm::processCouponSend(Json::Value& value)
{
    traceReply(__func__, value);
    const Json::Value& sent = attachmentOf(value);
    // couponSend put the event id here. Without it no event's state can be asked for, so only the
    // wait is ended.
    if (sent.isNull()) {
        ScreenLog::instance()->trace("client logic error : eventId.");
        return endWait();
    }
    const int eventId = json::number(sent, "event_id");
    const Json::Value& result = json::element(json::list(value, "result_list"), 0);
    const bool isGood = json::flag(result, "result");
    // The player may have left the page before the reply came. An open page is handed the outcome,
    // good or bad; without one the wait is ended here.
    OptionCoupon* page = OptionCoupon::shown();
    if (!page)
        endWait();
    else if (isGood)
        page->setRewardList(json::list(result, "reward_list"), eventId);
    else
        page->onFail();
    if (isGood)
        fetchMail();
    // A success changes the player's state in the event, so it is read again. It is also read
    // after a failure that no page was there to show; with the page open, onFail is the whole
    // answer.
    if (isGood || !page)
        userEventGet(eventId);
}
