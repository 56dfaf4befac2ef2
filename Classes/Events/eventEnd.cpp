/*
 * Shows how long an event still runs, and closes screens with a notice once it is over. Labels and
 * watched screens each carry a schedule that looks again every second and measures against the
 * server's time or the event's present record. The ways of telling the player all go through one
 * notice, which is not put up twice; closeWithNotice ties the closing to it.
 */
#include "Events/eventEnd.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Events/EventInfo.h"
#include "Events/EventMgr.h"
#include "Modes/StageInterface.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/TimeUtil.h"
#include "Toolkit/UILayer.h"
#include "engine/Durations.h"
#include "engine/Label.h"

#include <algorithm>
#include <climits>

namespace {

constexpr const char* kWatch = "closeWhenOver";
constexpr const char* kClock = "timeLeft";

std::string timeLeft(std::int64_t seconds, char between = ' ')
{
    const auto shown = static_cast<int>(std::clamp<std::int64_t>(seconds, 0, INT_MAX));
    return STR::get("REMAIN_TIME") + between + TimeUtil::toString(shown);
}

/// A minute at least: whoever shows it looks again each minute only.
std::int64_t inWholeUnits(std::int64_t seconds)
{
    // 190,800 seconds, 2 days and 5 hours, become 172,800; 59 become 60.
    for (const std::int64_t unit : {kDay, kHour, kMinute})
        if (seconds >= unit)
            return seconds - seconds % unit;
    return kMinute;
}

/// Null when it stands there already.
MsgBox* showNotice()
{
    StageInterface* stage = StageInterface::m_instance;
    const auto notice = stage ? MsgBox::createWithFormat(STR::get("COUPON_EVENT_CLOSE")) : nullptr;
    if (notice)
        stage->addChild(notice, stage->dialogZ());
    return notice.get();
}

} // namespace

void showTimeLeft(Label& label, std::int64_t seconds, char between)
{
    // The end is fixed once and each tick subtracts the server's time from it, so late ticks add
    // no error.
    const auto show = [&label, between, end = EnvMgr::instance()->serverNow() + seconds](float) {
        label.setString(timeLeft(end - EnvMgr::instance()->serverNow(), between));
    };
    show(0);
    label.schedule(kClock, every(1), show);
}

std::string withTimeLeft(const std::string& text, std::int64_t seconds)
{
    if (seconds < 1)
        return text;
    const std::int64_t rough = inWholeUnits(seconds);
    return text.empty() ? timeLeft(rough) : text + " · " + TimeUtil::toString(static_cast<int>(rough));
}

void tellEventIsOver()
{
    showNotice();
}

void closeWithNotice(UILayer* screen)
{
    if (!screen)
        return;
    // Held weakly, as the screen may go while the notice is still up.
    const auto close = [screen = Weak<UILayer>(screen)] {
        if (screen && screen->isOpen())
            screen->close();
    };
    if (MsgBox* notice = showNotice())
        notice->setSelector(close);
    else
        close();
}

void closeWhenOver(UILayer& screen, const EventInfo& event)
{
    // Keeps the id and not the event, whose record may be gone by a later tick; a missing one
    // counts as over.
    screen.schedule(kWatch, every(1), [&screen, id = event.eventId](float) {
        if (const EventInfo* watched = EventMgr::instance()->getEventById(id); watched && watched->isEnable())
            return;
        screen.unschedule(kWatch);
        screen.close();
        tellEventIsOver();
    });
}
