/*
 * Shows the sticker mission in one of four looks, chosen by account, level and progress. In all
 * but the completed look, opening also loads the banner's picture, starts a clock and fills the
 * gauge. While the picture is pending, m_isWaiting keeps the window open and the loading display
 * up. The mission is looked up anew at each use, because it can end while the window is shown.
 */
#include "MiniEvents/StickerEventUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/StickerEvent.h"
#include "Shell/ApiCaller.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/TimeUtil.h"
#include "engine/Device.h"
#include "engine/Texture.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* kDownload = "checkDownload";
constexpr const char* kTime = "time";
constexpr const char* kStandIn = "login_bonus_popup_illust.png";

StickerEvent* validMission()
{
    return EventMgr::instance()->getValidStickerEvent();
}

const char* lookFor(const StickerEvent& mission)
{
    // The order decides: a guest gets this look whatever the level or points, and a level that is
    // too low hides a goal already reached.
    if (!ApiCaller::getInstance()->getGuestMid().empty())
        return "open_zuno"; // stickers are for those with an account
    if (InventoryMgr::instance()->getLevel() < mission.level)
        return "open";
    return mission.getMissionCompleted() ? "open_complete" : "open_gauge";
}

} // namespace

Ref<StickerEventUI> StickerEventUI::createFromUIFile(const NoticeInfo& banner)
{
    const auto window = readUI<StickerEventUI>("stamp_event_popup");
    if (window)
        window->m_banner = banner;
    else
        logAssert("StickerEventUI loading failed.");
    return window;
}

void StickerEventUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onReceive", [this] { onReceive(); });
    on("onZuno", [] {});
    // The size in the layout stands for a full gauge, so it is kept before setCounts shrinks it.
    m_fullGauge = m_gauge->size();
}

bool StickerEventUI::open()
{
    const StickerEvent* mission = validMission();
    if (!mission) {
        logAssert("Invalid sticker event");
        return false;
    }
    if (!UILayerModal::open())
        return false;
    const std::string look = lookFor(*mission);
    player()->run(look);
    // This look goes without the picture, the clock and the counts, so none of them is started.
    if (look == "open_complete")
        return true;
    // Hidden until checkDownload has put in a picture, so that the layout's own one doesn't show
    // first.
    m_image->setVisible(false);
    m_picture.load(m_banner);
    m_isWaiting = m_picture.isPending();
    if (m_isWaiting) {
        // Each hold is matched by one hide, in checkDownload when the picture is settled or in
        // onExit when the window goes earlier.
        Stage::g_stage->holdPacketLoading();
        schedule(kDownload, everyFrame(), [this](float) { checkDownload(); });
    } else {
        checkDownload();
    }
    showTimeLeft();
    schedule(kTime, every(1), [this](float) { showTimeLeft(); });
    setCounts();
    return true;
}

bool StickerEventUI::close()
{
    return !m_isWaiting && UILayerModal::close();
}

void StickerEventUI::onExit()
{
    UILayerModal::onExit();
    // The window can leave the stage without close, even with the download unfinished. Clearing
    // the flag while reading it keeps the display from being hidden twice.
    if (std::exchange(m_isWaiting, false) && Stage::g_stage)
        Stage::g_stage->hidePacketLoading();
}

void StickerEventUI::checkDownload()
{
    if (m_picture.isPending())
        return;
    unschedule(kDownload);
    if (std::exchange(m_isWaiting, false))
        Stage::g_stage->hidePacketLoading();
    if (const Ref<Texture> picture = m_picture.take())
        m_image->swapPicture(picture);
    else
        m_image->swapPicture(kStandIn);
    m_image->setVisible(true);
}

void StickerEventUI::showTimeLeft()
{
    const StickerEvent* mission = validMission();
    if (!mission) {
        // The text no longer changes once the event is over, so the clock stops.
        unschedule(kTime);
        return m_timeLeft->setString(STR::get("EVENT_BOARD_ENDED"));
    }
    const auto seconds = std::max<std::int64_t>(mission->getRemainTime(), 0);
    m_timeLeft->setString(STR::get("EVERY_REMAIN_TIME") + " " +
                          TimeUtil::toString(static_cast<int>(seconds)));
}

void StickerEventUI::setCounts()
{
    StickerEvent* mission = validMission();
    if (!mission)
        return;
    const bool hasGoal = mission->pointsNeeded > 0;
    // This trims the mission's own points, not just the text: 7 of 5 becomes 5 for later readers,
    // too.
    mission->points = std::min(mission->points, mission->pointsNeeded);
    m_percent->setVisible(hasGoal);
    m_gauge->setVisible(hasGoal && mission->points > 0);
    if (!hasGoal)
        return;
    m_percent->setString(make_string::format("%s %d/%d", STR::get("TOTAL_ARCHIEVEMENT").c_str(),
                                             mission->points, mission->pointsNeeded));
    // The goal is above 0 here, so the division holds. With 3 of 5 points, a gauge 200 wide is
    // drawn 120 wide.
    const float share = static_cast<float>(mission->points) / static_cast<float>(mission->pointsNeeded);
    m_gauge->setSize({m_fullGauge.width * share, m_fullGauge.height});
}

/// The link comes with the reward, and leads to it again.
void StickerEventUI::onReceive()
{
    const StickerEvent* mission = validMission();
    if (!mission) {
        MsgBox::show(STR::get("EVENT_BOARD_ENDED"));
    } else if (mission->getAlready) {
        Device::openWebAddress(mission->linkUrl);
    } else {
        Comm::instance()->userEventRewardCheckByType({"MISSION_STICKER"});
        // The window closes below without waiting for the answer; the loading display stays up in
        // its stead.
        Stage::g_stage->showPacketLoading();
    }
    close();
}
