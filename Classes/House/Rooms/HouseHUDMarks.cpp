// The HUD of the house: what is new in its gacha, and the banner of the event that adds to the score of
// rooms.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/FileFlagUtil.h"
#include "Events/EventMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseScoreBonusEvent.h"
#include "House/Rooms/StageHouse.h"
#include "Options/NoticeMgr.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"

namespace {

constexpr const char* kGachaFlag = "house_gacha_new";
constexpr const char* kGachaTimer = "HouseHUD_refreshGachaNewMark";
constexpr const char* kBannerTimer = "HouseHUD_refreshBanner";
constexpr std::string_view kScoreBonus = "ui_interior_score_bonus";

} // namespace

// --- The gacha ---------------------------------------------------------------------------------------------

void HouseHUD::showGachaNewMark(bool isNew)
{
    // Passing false does not ensure a hidden mark: the refresh at the end shows it again while the
    // house has a new event gacha.
    m_gachaNew->show(isNew);
    // The flag must change before the refresh, which reads it to decide whether the mark may be
    // taken away.
    isNew ? FileFlagUtil::writeFlag("", kGachaFlag) : FileFlagUtil::removeFlag("", kGachaFlag);
    refreshGachaNewMark();
}

// Follows the news of the house, but a mark set through showGachaNewMark stays while its flag is
// there, even without a new event gacha. It calls itself again through a timer when the next
// change is due.
void HouseHUD::refreshGachaNewMark()
{
    const HouseMgr* house = HouseMgr::instance();
    const std::int64_t change = house->getGachaRefreshNeedTime(), now = EnvMgr::instance()->serverNow();
    // Removed by name first, so that repeated calls leave one timer pending, and none once the
    // change has passed.
    SimpleTimer::instance()->removeTimer(kGachaTimer);
    if (change > now) {
        SimpleTimer::instance()->addTimer(
            this, static_cast<float>(change - now), [this] { refreshGachaNewMark(); }, kGachaTimer);
        ScreenLog::instance()->log(kLogTrace, "HOUSE_GACHA_NEW_REFRESH : %s, %lld",
                                   TimeUtil::toTimeString(change).c_str(), static_cast<long long>(now));
    }
    const bool hasNews = house->existNewEventGacha();
    if (hasNews || !FileFlagUtil::readFlag("", kGachaFlag))
        m_gachaNew->show(hasNews);
}

// --- The banner --------------------------------------------------------------------------------------------

void HouseHUD::refreshBanner()
{
    // Seconds until the next look. 0 means that nothing is due, and then no timer is set.
    std::int64_t next = 0;
    const auto lookAgain = [&next](std::int64_t seconds) { // the soonest counts
        if (seconds > 0 && (next == 0 || seconds < next))
            next = seconds;
    };
    const EventMgr* events = EventMgr::instance();
    int shown = kNoTag;
    const NoticeInfo* banner = nullptr;
    for (int i = 0; shown == kNoTag && (banner = NoticeMgr::instance()->getBanner(i)); ++i) {
        if (banner->link_url != kScoreBonus || !EnvMgr::instance()->homeHouseEnabled)
            continue;
        // A banner not yet due still counts for the timer. With waits of 300 and 120 seconds next
        // becomes 120, and the timer runs after 121, when the change has surely come.
        if (!banner->needToShow()) {
            lookAgain(banner->getTimeToEnable());
            continue;
        }
        lookAgain(banner->getTimeToDisable());
        lookAgain(events->getHouseScoreBonusEventRefreshTime());
        // Without a valid event no banner is shown, but the times gathered above still bring the
        // next look.
        if (!events->getValidHouseScoreBonusEvent())
            break;
        shown = i;
    }
    SimpleTimer::instance()->removeTimer(kBannerTimer);
    if (next > 0)
        SimpleTimer::instance()->addTimer(
            this, static_cast<float>(next + 1), [this] { refreshBanner(); }, kBannerTimer);
    showBanner(shown);
    m_bannerMenu->setEnabled(true);
}

void HouseHUD::showBanner(int index)
{
    m_bannerBtn->setVisible(index != kNoTag);
    // The tag is the banner's index in NoticeMgr, by which onBanner finds it again.
    m_bannerBtn->setTag(index);
    m_bannerNew->show(index != kNoTag);
}

void HouseHUD::onBanner(Node* button)
{
    ScreenLog::instance()->trace("HouseHUD::onBanner");
    if (!button || button->tag() == kNoTag)
        return logAssert("Invalid Banner button's tag");
    // The list is asked again, as it may have changed since the banner was shown. That is why the
    // link is checked once more too.
    const NoticeInfo* banner = NoticeMgr::instance()->getBanner(button->tag());
    if (!banner)
        return logAssert("Invalid Banner info");
    if (banner->link_url != kScoreBonus)
        return logAssert("HouseHUD::onBanner Invalid imageUrl");
    StageHouse* stage = StageHouse::g_stageHouse;
    // An event that has ended meanwhile, or a missing stage, makes the tap do nothing.
    if (const HouseScoreBonusEvent* event = EventMgr::instance()->getValidHouseScoreBonusEvent();
        event && stage) {
        stage->cancelMove(); // the banner can come while a thing is moved
        stage->openGacha();
        stage->scrollGacha(event->firstGacha());
    }
}
