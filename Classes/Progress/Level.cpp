/*
 * Shows the state that the managers hold and turns taps into calls on the stage or requests to the
 * server. Level, experience, mail and events are read from their managers when refresh() runs, and
 * the panel keeps no copy, so a change appears once the matching refresh method is called. Going
 * home or visiting switches the layout by a timeline, and loadNeighborMode() also fills in the
 * host's part. The gacha mark stands apart: it is kept in a file flag, read when the layout is
 * loaded, and refresh() does not touch it.
 */
#include "Progress/Level.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/FileFlagUtil.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Gacha/GachaShop.h"
#include "Gacha/gachaMark.h"
#include "Hud/levelGauge.h"
#include "Inventory/InventoryMgr.h"
#include "Mail/MailMgr.h"
#include "Options/TestCall.h"
#include "Platform/ADRewardMgr.h"
#include "Shops/LimitedShopEvent.h"
#include "Shops/LimitedShopMissionMgr.h"
#include "Social/PortraitMgr.h"
#include "Social/ProfileUI.h"
#include "Social/showPeople.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr float kFullGauge = 39;
constexpr int kWidestName = 92;
constexpr int kMostMailsShown = 99;
constexpr Point kGachaFinger{24, 38};
// Shared by the read at load and by both gachaMark calls. With different keys the mark left from
// the last session would not come back.
constexpr const char* kGachaFlag = "gacha_new";
constexpr int kLimitedShopIntroduced = 101; // a step of the event's tutorial

std::string ownId()
{
    return std::to_string(EnvMgr::instance()->userId);
}

} // namespace

Ref<Level> Level::createFromUIFile()
{
    // The table ties the layout's name hud_icon to HudIcon, the type that m_levelIcon expects.
    auto panel = readUI<Level>("hud_hj", ClassTable().add<HudIcon>("hud_icon"));
    // A failed load is logged and the empty Ref is still returned, so the caller has to check it.
    if (!panel)
        logAssert("Failed to load level ui.");
    return panel;
}

void Level::onUILoaded()
{
    // These names have to match the callbacks in the layout. Both portraits lead to the same
    // handler, which is not told which one was tapped.
    on("home", [this] { onHome(); });
    on("on_profile", [this] { onProfile(); });
    on("on_other_profile", [this] { onProfile(); });
    on("follow_btn", [this] { onFollowBtn(); });
    on("unfollow_btn", [this] { onUnfollowBtn(); });
    on("like_btn", [this] { onLikeBtn(); });
    on("onAchieveBtn", [] { Stage::g_stage->openAchieveUI(); });
    on("onLetterBtn", [] { Stage::g_stage->openMailUI(); });
    on("onCollectionBtn", [] { Stage::g_stage->openResidentBookUI(); });
    on("on_gacha_btn", [this] { openGachaShop(); });
    on("onLimitedShopBtn", [this] { onLimitedShopBtn(); });
    on("onLoginStampBtn", [this] { onLoginStampBtn(); });
    m_gachaNew->setVisible(FileFlagUtil::readFlag("", kGachaFlag));
}

void Level::refresh()
{
    refreshPortrait();
    m_levelIcon->setLevel(InventoryMgr::instance()->getLevel());
    refreshGauge();
    const MailMgr* mail = MailMgr::instance();
    // Forced when mail arrived after the last reading, or when the count is above zero. Read at
    // 100 and received at 120 gives true even with a count of 0.
    showMailNewMark(mail->getMailReadTime() < mail->getMailReceiveTime() || mail->getMailCount() > 0);
    refreshLimiteShopBtn();
    refreshLoginStampBtn();
}

void Level::refreshGauge()
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    const int level = wallet->getLevel();
    // The top level has no next one, so its need is 0. With a maximum of 50, level 49 looks up its
    // need and level 50 does not.
    const int need = level < DataMgr::factors().userMaxLevel ? DataMgr::instance()->getNeedExp(level) : 0;
    showLevelGauge(*m_gauge, wallet->getExp(), need, kFullGauge);
}

void Level::refreshPortrait()
{
    PortraitMgr::instance()->showOwn(m_portrait);
    if (!EnvMgr::instance()->isOwnHome())
        refreshOtherPortrait();
}

void Level::refreshOtherPortrait()
{
    const EnvMgr* env = EnvMgr::instance();
    showPortrait(m_otherPortrait, env->homeUserId, env->homeImageUrl);
}

void Level::setMenusEnabled(bool enabled)
{
    // The element type is spelled out because the members are Named wrappers, from which a plain
    // list could not deduce Menu pointers.
    for (Menu* menu : std::initializer_list<Menu*>{m_menuUp, m_menuOther, m_menuLeft, m_menuGacha})
        menu->setEnabled(enabled);
}

void Level::enableMenu()
{
    // Does more than undo disableMenu(): features that a popup hid through showFeatures(false)
    // come back here too.
    setMenusEnabled(true);
    showFeatures(true);
}

void Level::showFeatures(bool show)
{
    m_menuLeft->setVisible(show);
    m_menuGacha->setVisible(show);
}

void Level::onProfile()
{
    Stage::g_stage->present(ProfileUI::createFromUIFile());
}

// --- What flies in -----------------------------------------------------------------------------------------

void Level::onExpEffect()
{
    m_levelIcon->runAction();
    SoundMgr::instance()->playEff("xp_up.mp3");
    // The icon's motion and the sound need no farm; the new figures are fetched through the stage,
    // which may be gone.
    if (Stage* stage = Stage::g_stage)
        stage->refreshLevelByExp();
}

Point Level::getExpIconWorldPos() const
{
    return worldPlaceOf(m_levelIcon);
}

Point Level::getPortraitIconWorldPos() const
{
    return worldPlaceOf(m_portrait);
}

Point Level::getMailBtnPos() const
{
    return worldPlaceOf(m_mailBtn);
}

Point Level::getLimitedShopButton() const
{
    return worldPlaceOf(m_limitedBtn);
}

// --- At home and away --------------------------------------------------------------------------------------

void Level::loadHomeMode()
{
    Player::of(this)->run("home");
}

void Level::loadNeighborMode()
{
    // EnvMgr must already describe the visited farm, since the portrait, name and help mark below
    // are taken from it.
    const EnvMgr* env = EnvMgr::instance();
    Player::of(this)->run("other");
    refreshOtherPortrait();
    m_otherHelpRequested->setVisible(env->isHelped);
    m_otherLevel->setString(std::to_string(InventoryMgr::instance()->getNeighborLevel()));
    // The uncle's name comes from the string table, so it follows the language. A player's
    // nickname is cut to the label's width.
    if (env->isUnclesHome())
        m_otherFarmName->setString(STR::get("UNCLE"));
    else
        make_string::trunc(m_otherFarmName, env->homeNickname, kWidestName);
    refreshFollow();
    refreshLikeBtn();
    showGuestBookNew(false); // his own book opens at home only
}

void Level::onHome()
{
    // Asks for the farm and its data; the panel itself changes when loadHomeMode() is called.
    Comm::instance()->getUserHome(EnvMgr::instance()->userId, false);
    Comm::instance()->req_user_home_data_get();
}

// --- Mail, guest book, residents ---------------------------------------------------------------------------

void Level::showMailNewMark(bool force)
{
    MailMgr* mail = MailMgr::instance();
    // A reward ad that is ready counts as one more mail. With 99 mails the sum is 100 and the
    // badge reads "99+"; with 98 it reads "99".
    const bool hasAd = ADRewardMgr::instance()->getADRewardState(AD_REWARD_MAIL) == AD_STATE_AVAILABLE;
    const std::string count = mailBadgeText(mail->getMailViewCount() + (hasAd ? 1 : 0));
    m_mailCount->setString(count);
    m_mailBadge->setVisible(!count.empty());
    // Affects the mail box, not the badge, whose count is already taken above. The separate new
    // mark warns of mail that is soon deleted.
    if (force)
        mail->setMailNewForce();
    m_mailNew->show(mail->isDeleteSoon());
}

std::string Level::mailBadgeText(int count)
{
    if (count < 1)
        return "";
    return make_string::formatNumber(std::min(count, kMostMailsShown)) + (count > kMostMailsShown ? "+" : "");
}

void Level::showGuestBookNew(bool show)
{
    // While the housing flag is 0 the mark stays hidden, even if the caller asks for it.
    m_guestBookNew->show(show && DataMgr::factors().houseingOpenFlagKr != 0);
}

void Level::setResidentCount(int count)
{
    // A count that comes while the badge is hidden is dropped, so the badge must be visible before
    // the count is set.
    if (m_residentBadge->isVisible())
        m_residentCount->setString(std::to_string(count));
}

// --- The buttons of events ---------------------------------------------------------------------------------

void Level::refreshLimiteShopBtn()
{
    const LimitedShopEvent* event = EventMgr::instance()->getValidLimitedShopEvent();
    m_limitedBtn->setVisible(event != nullptr);
    // Marked until the introduction has been started, and later whenever a mission is complete.
    // Without an event the mark is left as it is, since the button is hidden.
    if (event)
        showLimitedShopNewMark(event->getTutorialStep() == 0 ||
                               LimitedShopMissionMgr::instance()->isMissionComplete());
}

void Level::onLimitedShopBtn()
{
    // The event can end between the last refresh and the tap. Then the tap merely brings the
    // button up to date, which hides it.
    LimitedShopEvent* event = EventMgr::instance()->getValidLimitedShopEvent();
    if (!event)
        return refreshLimiteShopBtn();
    if (event->getTutorialStep() >= kLimitedShopIntroduced)
        return Stage::g_stage->openLimitedShopUI(false);
    if (!TutorialMgr::playCutscene("OPEN_LIMITEDSHOP", "event_cutscene/limited_shop_%s.json"))
        Stage::g_stage->openLimitedShopUI(false); // in place of the script's last step
    // Recorded on the server and in the local event, whether or not a script was found. A step of
    // 0 becomes 101, so the next tap passes the test above and goes straight to the shop.
    Comm::instance()->eventTutorialUpdate(event->eventId, kLimitedShopIntroduced);
    event->updateTutorial(kLimitedShopIntroduced);
}

void Level::refreshLoginStampBtn()
{
    m_loginStampBtn->setVisible(EventMgr::instance()->getValidLoginStampEvent() != nullptr);
}

void Level::onLoginStampBtn()
{
    // The event may have run out since the button was last refreshed.
    if (!EventMgr::instance()->getValidLoginStampEvent())
        return;
    Stage::g_stage->openLoginStampUI();
    showLoginStampNewMark(false);
}

// --- Gacha -------------------------------------------------------------------------------------------------

void Level::showGachaNewMark(bool show)
{
    // First the caller's wish, then the events: the refresh comes second so that it works on the
    // flag just handled.
    gachaMark::show(*m_gachaNew, kGachaFlag, show);
    refreshGachaNewMark();
}

void Level::refreshGachaNewMark()
{
    const DataMgr* data = DataMgr::instance();
    // The callback enters this same method, which hands over a new callback, so one call keeps the
    // mark following the events.
    gachaMark::refresh(*m_gachaNew, kGachaFlag, data->existNewEventGacha(), data->getGachaRefreshNeedTime(),
                       [this] { refreshGachaNewMark(); });
}

void Level::showGachaBtnIndicator(bool show)
{
    m_gachaBtn->indicate(show, kGachaFinger);
}

void Level::openGachaShop()
{
    const auto shop = GachaShop::createFromUIFile();
    // Leaves before the mark is cleared: a shop that could not be built has not been seen.
    if (!shop)
        return;
    Stage::g_stage->addChild(shop, stageZ::kShop, stageTag::kGachaShop);
    Stage::g_stage->openUI(shop);
    showGachaNewMark(false);
}

// --- For developers ----------------------------------------------------------------------------------------

void Level::resetLevelForTest()
{
    TestCall::send("reset_user/" + ownId() + "/1", stageZ::kDialog);
}

void Level::plusLevelForTest(int levels)
{
    // For user 77 and three levels the call is "level_up/77/3".
    TestCall::send("level_up/" + ownId() + "/" + std::to_string(levels), stageZ::kDialog);
}
