// The stage: the three banners at its edge.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Events/EventMgr.h"
#include "GemShop/GemPackageEvents.h"
#include "GemShop/GemShopMgr.h"
#include "Inventory/InventoryMgr.h"
#include "MiniEvents/StickerEvent.h"
#include "MiniEvents/StickerEventUI.h"
#include "Options/NoticeMgr.h"
#include "Shell/ApiCaller.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/SimpleTimer.h"

namespace {

constexpr const char* kTimer = "refreshBanner";
constexpr std::string_view kPackage = "ui_package";
constexpr std::string_view kFishingPackage = "ui_package_tsuri";
constexpr std::string_view kPortal = "ui_pelzo_quarl";
constexpr std::string_view kSticker = "ui_mission_sticker";

// The keys are the link_url of a banner. A link that is missing here is logged by showPicture, and
// the button keeps the picture it had.
const std::map<std::string_view, const char*> kPictures = {
    {kPackage, "hud_banner_event_welcome_pkg.png"},
    {kFishingPackage, "hud_banner_event_welcome_pkg.png"},
    {kPortal, "hud_banner_event_quarl.png"},
    {kSticker, "hud_banner_event_stamp.png"},
    {"ui_zuno_anniversary", "hud_banner_event_zuno_anniversary.png"}};

int level()
{
    return InventoryMgr::instance()->getLevel();
}

bool isPackage(const NoticeInfo& banner)
{
    return banner.link_url == kPackage || banner.link_url == kFishingPackage;
}

/// The others have their places elsewhere.
bool isForTheseSlots(const NoticeInfo& banner)
{
    if (banner.link_url == kFishingPackage)
        return EnvMgr::instance()->tsuriEnabled;
    return banner.link_url != "ui_gem_store" && banner.link_url != "ui_interior_score_bonus";
}

// The sticker banner needs a valid sticker event besides its own time; for the others the time is
// enough.
bool isDue(const NoticeInfo& banner)
{
    return banner.needToShow() &&
           (banner.link_url != kSticker || EventMgr::instance()->getValidStickerEvent());
}

// Finds the package that a package banner stands for: ordinary ones first, then step-up ladders,
// then targeted offers. Withholding skips the ordinary ones only. Null means that there is nothing
// to sell, and the banner gets no slot.
const GemPackageEvent* packageOnSale()
{
    // One of the two times is enough: at level 10 a package with m_needLevel 10, no start and a
    // set end is offered, at level 9 it is not.
    const auto isOffered = [](const GemPackageEvent& package) {
        return package.m_needLevel <= level() && (package.m_userStartTime != 0 || package.m_userEndTime != 0);
    };
    // With a limit of 3 it is left after two purchases and gone after the third.
    const auto isLeft = [&](const GemPackageEvent& package) {
        return isOffered(package) && package.m_boughtCount < package.m_limit;
    };
    const auto hasStepsLeft = [&](const GemPackageEventStepUp& ladder) {
        return isOffered(ladder) && !ladder.isAllSoldOut();
    };
    const auto isBrought = [&](const TargetPackageEvent& offers) {
        return isOffered(offers) && offers.m_targetStartTime != 0;
    };

    const EventMgr* events = EventMgr::instance();
    if (!GemShopMgr::arePackagesWithheld())
        if (const auto* package = events->firstRunning<GemPackageEvent>(EventList::SHOP_PACKAGE, isLeft))
            return package;
    if (const auto* ladder =
            events->firstRunning<GemPackageEventStepUp>(EventList::SHOP_STEP_UP_PACKAGE, hasStepsLeft))
        return ladder;
    return events->firstRunning<TargetPackageEvent>(EventList::SHOP_PACKAGE_TARGET_PRODUCT, isBrought);
}

// Decides on the mark at the banner. Packages have it whenever they are shown, the sticker banner
// only while a finished mission waits to be collected, other banners not at all.
bool hasNews(const NoticeInfo& banner)
{
    if (banner.link_url != kSticker)
        return isPackage(banner);
    if (!ApiCaller::getInstance()->getGuestMid().empty())
        return false; // stickers are for those with an account
    const StickerEvent* mission = EventMgr::instance()->getValidStickerEvent();
    // Every condition must hold: the event exists, the level suffices, the reward has not been
    // taken and the mission is complete.
    return mission && level() >= mission->level && !mission->getAlready && mission->getMissionCompleted();
}

void showPicture(ImageButton& button, const NoticeInfo& banner)
{
    const auto file = kPictures.find(banner.link_url);
    if (file == kPictures.end())
        logAssert("Invalid Banner Info. linkUrl");
    else if (auto* picture = dynamic_cast<Picture*>(button.normalImage()))
        picture->swapPicture(file->second);
}

} // namespace

// Deals the banners of NoticeMgr out to the buttons and sets a timer to do so again when one is
// due to come or go. Here i counts banners and slot counts buttons: if banner 0 is not due, banner
// 1 takes slot 0, and the tag 1 tells onBanner which one it was.
void Stage::refreshBanner()
{
    // A timer from the last run would otherwise compete with the times found now.
    SimpleTimer::instance()->removeTimer(kTimer);
    // Less than a second, zero or a negative number sets no timer. The extra second for an end
    // lets it pass first: 30 seconds left means a look after 31.
    const auto lookAgain = [this](std::int64_t seconds, int later) { // the soonest counts
        if (seconds >= 1)
            SimpleTimer::instance()->addTimer(
                this, static_cast<float>(seconds + later), [this] { refreshBanner(); }, kTimer);
    };

    int slot = 0;
    const GemPackageEvent* package = nullptr;
    const NoticeInfo* banner = nullptr;
    // Ends when the slots are full or the banners run out, whichever comes first.
    for (int i = 0; slot < m_bannerBtns.size() && (banner = NoticeMgr::instance()->getBanner(i)); ++i) {
        if (!isForTheseSlots(*banner))
            continue;
        // Takes no slot, but the timer brings it in once its time has come.
        if (!isDue(*banner)) {
            lookAgain(banner->getTimeToEnable(), 0);
            continue;
        }
        if (isPackage(*banner)) {
            // One package banner at most gets a slot. If nothing is on sale, package stays null
            // and the banner is passed over.
            if (package || !(package = packageOnSale()))
                continue;
            lookAgain(package->m_userEndTime - EnvMgr::instance()->serverNow(), 1);
        }
        m_bannerNews[slot]->show(hasNews(*banner));
        m_bannerBtns[slot]->setVisible(true);
        m_bannerBtns[slot]->setTag(i);
        // The slot moves on only here, after news, visibility, tag and picture have all gone to
        // the same button.
        showPicture(*m_bannerBtns[slot++], *banner);
        lookAgain(banner->getTimeToDisable(), 1);
    }
    // Buttons left over are hidden and lose their tag, so that none keeps the index of an earlier
    // banner.
    for (; slot < m_bannerBtns.size(); ++slot) {
        m_bannerNews[slot]->show(false);
        m_bannerBtns[slot]->setVisible(false);
        m_bannerBtns[slot]->setTag(kNoTag);
    }
    m_bannerMenu->setEnabled(true);
}

void Stage::onBanner(Node* button)
{
    if (!button || button->tag() == kNoTag)
        return logAssert("Invalid Banner button's tag");
    // The tag is an index from the last refresh and is looked up afresh, so the result may be
    // null.
    const NoticeInfo* banner = NoticeMgr::instance()->getBanner(button->tag());
    if (!banner)
        logAssert("Invalid Banner info");
    else if (isPackage(*banner))
        openGemShopUI();
    else if (banner->link_url == kPortal)
        ApiCaller::getInstance()->startQuarlHome();
    else if (banner->link_url == kSticker)
        present(StickerEventUI::createFromUIFile(*banner), stageZ::kDialog);
    else
        logAssert("Stage::onBanner Invalid imageUrl");
}
