/*
 * Brings a HUD in and out as a whole and decides whether its single banner is seen. showBanner
 * searches the list of NoticeMgr for the first due banner with the HUD's link, and sets a named
 * timer that calls the subclass's refreshBanner when something is about to change. The index it
 * finds is kept as the tag of the button, with kNoTag for none; onBanner reads it back from there
 * when the button is pressed.
 */
#include "Modes/ExFarmHUD.h"

#include "Base/ScreenLog.h"
#include "Gacha/gachaMark.h"
#include "Options/NoticeMgr.h"
#include "Toolkit/SimpleTimer.h"

namespace {

constexpr const char* kBannerTimer = "ExFarmHUD_refreshBanner";

} // namespace

ExFarmHUD::ExFarmHUD(const char* gachaFlag, std::string_view bannerLink)
    : m_gachaFlag(gachaFlag), m_bannerLink(bannerLink)
{
}

void ExFarmHUD::onUILoaded()
{
    on("onBanner", [this] { onBanner(); });
}

// --- Shown and hidden --------------------------------------------------------------------------------------

void ExFarmHUD::comeIn(const char* sequence)
{
    m_isShown = true;
    setVisible(true);
    Player::of(this)->run(sequence);
    fillBanner(kNoTag);
}

void ExFarmHUD::goAway(const char* sequence)
{
    m_isShown = false;
    Player::of(this)->run(sequence);
    fillBanner(kNoTag);
}

// --- The gachas --------------------------------------------------------------------------------------------

void ExFarmHUD::showGachaNewMark(bool isNew)
{
    gachaMark::show(*m_gachaNew, m_gachaFlag, isNew);
    refreshGachaNewMark();
}

void ExFarmHUD::refreshGachaMark(bool hasNews, std::int64_t changesAt)
{
    gachaMark::refresh(*m_gachaNew, m_gachaFlag, hasNews, changesAt, [this] { refreshGachaNewMark(); });
}

// --- The banner --------------------------------------------------------------------------------------------

void ExFarmHUD::showBanner(bool isOnOffer, std::int64_t secondsUntilChange)
{
    // The timer of the last call goes first, or it would still fire for a state that no longer
    // holds.
    SimpleTimer::instance()->removeTimer(kBannerTimer);
    const auto lookAgain = [this](std::int64_t seconds) { // the soonest counts
        // 0 or less means that no change is known, so no timer is set. The extra second puts the
        // look behind the change: with 10 seconds to go it comes after 11.
        if (seconds > 0)
            SimpleTimer::instance()->addTimer(
                this, static_cast<float>(seconds + 1), [this] { refreshBanner(); }, kBannerTimer);
    };
    lookAgain(secondsUntilChange);
    int shown = kNoTag;
    const NoticeInfo* banner = nullptr;
    // Ends at the first due banner, or when getBanner has none for the index. Without an offer it
    // does not begin, and only secondsUntilChange can then bring another look.
    for (int i = 0; isOnOffer && shown == kNoTag && (banner = NoticeMgr::instance()->getBanner(i)); ++i) {
        if (banner->link_url != m_bannerLink)
            continue;
        const bool isDue = banner->needToShow();
        // A banner that is not due yet sets a look for its beginning, and the search goes on, as a
        // later one with the same link may be due now.
        lookAgain(isDue ? banner->getTimeToDisable() : banner->getTimeToEnable());
        if (isDue)
            shown = i;
    }
    fillBanner(shown);
    m_bannerMenu->setEnabled(true);
}

void ExFarmHUD::fillBanner(int index)
{
    m_bannerBtn->setVisible(index != kNoTag);
    m_bannerBtn->setTag(index);
    m_bannerNew->show(index != kNoTag);
}

void ExFarmHUD::onBanner()
{
    // The tag is a place in the list and not the banner itself, so the link is compared once more:
    // another banner may stand there by now.
    const int index = m_bannerBtn->tag();
    const NoticeInfo* banner = NoticeMgr::instance()->getBanner(index);
    if (index == kNoTag)
        logAssert("Invalid Banner button's tag");
    else if (!banner)
        logAssert("Invalid Banner info");
    else if (banner->link_url != m_bannerLink)
        logAssert("Stage::onBanner Invalid imageUrl");
    else
        openOffer();
}
