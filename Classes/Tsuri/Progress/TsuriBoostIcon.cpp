/*
 * Shows the time left of a running boost and ends it at zero, or offers a boost when pressed. The
 * end is kept as a server time and not as a remainder, so pausing merely stops the timer and
 * resuming reads the right time again. The icon reports the end to the stage, which must therefore
 * exist while a boost runs.
 */
#include "Tsuri/Progress/TsuriBoostIcon.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Toolkit/InfoUI.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriBoostPopup.h"

namespace {

constexpr const char* kCountDown = "countDown";
constexpr float kCountSeconds = 0.03f;
constexpr Point kTextAbove{0, 30};

} // namespace

void TsuriBoostIcon::onUILoaded()
{
    on("on_use", [this] { onBoostUse(); });
}

// --- The boost that runs -----------------------------------------------------------------------------------

void TsuriBoostIcon::run(const char* look, int boostId, std::int64_t endTime)
{
    // Both fields are set before runResume, which counts down at once and would otherwise judge
    // the new boost by the old end.
    m_boostId = boostId;
    m_endTime = endTime;
    Player::of(this)->run(look);
    runResume();
}

void TsuriBoostIcon::runPause()
{
    unschedule(kCountDown);
}

void TsuriBoostIcon::runResume()
{
    if (m_boostId == 0)
        return;
    countDown();
    // Asked again because the countdown above may just have ended the boost; a timer started then
    // would go on with no boost.
    if (m_boostId != 0)
        schedule(kCountDown, every(kCountSeconds), [this](float) { countDown(); });
}

void TsuriBoostIcon::runStop()
{
    m_boostId = 0;
    Player::of(this)->run("active_stop");
    unschedule(kCountDown);
}

void TsuriBoostIcon::countDown()
{
    const std::int64_t left = m_endTime - EnvMgr::instance()->serverNow();
    if (left > 0)
        return m_time->setString(timeText(left));
    // runStop sets the id to 0, so it is kept here for the stage. Stopping first also means that
    // the timer is gone before the stage reacts.
    const int ended = m_boostId;
    runStop();
    StageTsuri::g_stageTsuri->stopBoost(ended);
}

std::string TsuriBoostIcon::timeText(std::int64_t seconds)
{
    // The second % 60 drops whole hours: 3725 seconds are 62 minutes, which leaves 2, and the text
    // is 01:02:05. Below an hour, 125 seconds give 02:05.
    const int minutes = static_cast<int>(seconds / 60 % 60);
    const int rest = static_cast<int>(seconds % 60);
    if (seconds < 3600)
        return make_string::format("%02d:%02d", minutes, rest);
    return make_string::format("%02d:%02d:%02d", static_cast<int>(seconds / 3600), minutes, rest);
}

// --- The offer ---------------------------------------------------------------------------------------------

void TsuriBoostIcon::onBoostUse()
{
    if (m_lock->isVisible())
        InfoUI::say(StageTsuri::g_stageTsuri->getBoostBtnPos() + kTextAbove,
                    fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {TsuriMgr::factors().tsuriBoostUnlockLevel}));
    else if (!TsuriInventoryMgr::instance()->isExpBoostRunning())
        doExpBoostPopup();
}

void TsuriBoostIcon::doExpBoostPopup()
{
    const TsuriBoostInfo* boost = TsuriMgr::instance()->getExpBoostInfo();
    if (!boost)
        return logAssert("EXP Boost is nothing!!!");
    if (const auto popup = TsuriBoostPopup::createFromUIFile()) {
        popup->setBoost(boost->boost_id);
        StageTsuri::g_stageTsuri->present(popup, tsuriZ::kScreen);
    }
}
