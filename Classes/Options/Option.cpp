/*
 * Builds the options screen and connects its buttons to sound, account, language, messages and
 * coupons. The state of the switches lives in SoundMgr: a button changes it there, and
 * refreshSwitches() reads it back. Further screens either open over this one or, through
 * replaceBy(), take its place. Wishes about messages are asked for when the screen loads and sent
 * when it closes.
 */
#include "Options/Option.h"

#include "Base/DeveloperSettings.h"
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Options/MessageWishes.h"
#include "Options/OptionCoupon.h"
#include "Options/OptionLanguage.h"
#include "Options/OptionMessage.h"
#include "Options/OptionTemp.h"
#include "Platform/KoravelManager.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "Shell/MigrationLoginPopup.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/openOver.h"
#include "Tsuri/Core/TsuriMgr.h"

#include <utility>

namespace {

constexpr int kElsewhereZ = 95; ///< over all else in the fishing grounds and in the house

// Without a GameApp the layer is that of the stage, as it is outside the fishing grounds and the
// house.
int screenZ()
{
    const GameApp* game = GameApp::instance();
    return game && (game->isTsuriMode() || game->isHouseMode()) ? kElsewhereZ : stageZ::kScreen;
}

} // namespace

Ref<Option> Option::createFromUIFile()
{
    return readUI<Option>("setting_aos", ClassTable().add<MessageOption>("message_option"));
}

bool Option::isNew()
{
    return !FileMgr::instance()->isExist("", "voice");
}

void Option::openOnStage(NewMark* mark)
{
    // This comes before the screen is built, so the mark goes even if the UI file cannot be read.
    // isNew() depends on a saved file and not on the mark itself.
    if (mark && mark->isVisible()) {
        mark->show(false);
        FileMgr::instance()->saveVoiceOption();
    }
    const auto screen = createFromUIFile();
    if (!screen)
        return;
    screen->setTag(kTag);
    StageInterface::m_instance->present(screen, screenZ());
}

void Option::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("on_notice_btn", [this] {
        close(); // the community takes pictures of what is open
        ApiCaller::getInstance()->startQuarlHome();
    });
    on("on_help_btn", [] { KoravelManager::instance()->showHelpBoard(); });
    on("on_coupon_btn", [this] { onCouponBtn(); });
    on("on_purchase_info_btn", [this] { onPurchaseInfoBtn(); });
    on("on_bgm_btn", [this] {
        switchMusic();
        refreshSwitches();
    });
    on("on_sound_btn", [this] {
        switchEffects();
        refreshSwitches();
    });
    // Language and voice replace the options instead of standing over them, so these handlers need
    // nothing of this screen.
    on("on_lang_btn", [] { replaceBy(OptionLanguage::createFromUIFile()); });
    on("on_voice_btn", [] { replaceBy(OptionVoice::createFromUIFile()); });
    on("on_message_btn", [this] { openOver(this, OptionMessage::createFromUIFile()); });
    on("on_logout_btn", [this] { askAboutAccount(UnlinkZunoPopup::LOGOUT); });
    on("on_withdrawal", [this] { askAboutAccount(UnlinkZunoPopup::WITHDRAW); });
    on("on_Migration_btn", [] { onMigrationBtn(); });
    on("on_dev_btn", [] { OptionTemp::openOnStage(); });

    m_dev->setVisible(DeveloperSettings::instance()->testOperations);
    m_version->setString("v " + ApiCaller::getInstance()->getVersionName());
    showCouponBtn();
    schedule("coupon", every(1),
             [this](float) { showCouponBtn(); }); // he may use the last one, or its event end
    refreshSwitches();
    showProvider();
    MessageWishes::ofSession().ask();
}

void Option::showCouponBtn()
{
    m_coupon->setVisible(EventMgr::instance()->getValidCouponEvent());
}

// The full message screen, if open, is a child of this one and shows the same wishes, so both are
// brought up to date.
void Option::refresh()
{
    m_messages->refresh();
    if (auto* screen = firstChild<OptionMessage>())
        screen->refresh();
}

void Option::showProvider()
{
    const std::string provider = KoravelManager::instance()->getProviderID();
    // With no provider known, the panels stay as the UI file has them.
    if (provider.empty())
        return;
    const std::pair<const char*, Node*> panels[] = {{"PELZO", m_pelzo},
                                                    {"FACEBOOK", m_facebook},
                                                    {"GOOGLE", m_google},
                                                    {"APPLE", m_apple},
                                                    {"GUEST", m_guest}};
    // At most one panel stays visible. A provider outside this list hides all five.
    for (const auto& [id, panel] : panels)
        panel->setVisible(provider == id);
}

bool Option::close()
{
    // The base may refuse to close; then nothing is sent, and the changes wait for the close that
    // succeeds.
    if (!UILayerModal::close())
        return false;
    MessageWishes::sendChanges();
    return true;
}

void Option::onBg()
{
    // A tap on the background counts only when no animation is running, so a tap during the
    // opening does not shut the screen at once.
    if (player()->running().empty())
        close();
}

// --- Sound -------------------------------------------------------------------------------------------------

void Option::switchMusic()
{
    SoundMgr* sound = SoundMgr::instance();
    const GameApp* game = GameApp::instance();
    // The new state is worked out once, before the mode is chosen, so each branch turns the music
    // to the opposite of what isBgmOn() says. The mode only decides which music is meant: that of
    // the fishing spot, of the house, or the general one.
    const bool on = !sound->isBgmOn();
    if (game && game->isTsuriMode()) {
        const int spot = EnvMgr::instance()->tsuriSpotId;
        const TsuriMgr* grounds = TsuriMgr::instance();
        sound->setTsuriBgm(on, false, grounds->getAreaIdBySpotId(spot), spot, grounds->getSpotAreaCode(spot),
                           false);
    } else if (game && game->isHouseMode()) {
        sound->setHouseBgm(on, false);
    } else {
        sound->setBgm(on, false);
    }
    FileMgr::instance()->saveSoundOption();
}

void Option::switchEffects()
{
    SoundMgr::instance()->eff(!SoundMgr::instance()->isEffOn());
    FileMgr::instance()->saveSoundOption();
}

// Reads the state back instead of flipping the buttons, so they show what SoundMgr really holds
// after a switch.
void Option::refreshSwitches()
{
    m_bgm->setChecked(SoundMgr::instance()->isBgmOn());
    m_sound->setChecked(SoundMgr::instance()->isEffOn());
}

// --- What they open ----------------------------------------------------------------------------------------

void Option::onCouponBtn()
{
    // Asked again, because the button is refreshed only once a second and the event may have ended
    // since. In that case the player gets a message, and the button goes without waiting for the
    // next tick.
    if (EventMgr::instance()->getValidCouponEvent())
        return openOver(this, OptionCoupon::createFromUIFile());
    StageInterface::m_instance->showMessage(STR::get("COUPON_EVENT_CLOSE"), MsgBox::OK, 0);
    m_coupon->setVisible(false);
}

void Option::onPurchaseInfoBtn()
{
    const auto info = OptionPurchaseInfo::createFromUIFile();
    if (!info)
        return;
    // The numbers are read at the moment of opening and are not followed while the popup is up.
    info->setInfo(InventoryMgr::instance()->getPaidGem(), InventoryMgr::instance()->getFreeGem());
    openOver(this, info);
}

void Option::replaceBy(const Ref<UILayer>& screen)
{
    // The new screen is built by the caller before anything closes, so if it fails to load the
    // options simply stay open.
    if (!screen)
        return;
    // This closes the options screen as well. The function is static and must not touch a member
    // after this call; the reference in the parameter keeps the new screen alive until it is
    // presented.
    StageInterface::m_instance->closeAllUI();
    StageInterface::m_instance->present(screen, screenZ());
}

void Option::askAboutAccount(UnlinkZunoPopup::UnlinkType question)
{
    const auto popup = UnlinkZunoPopup::createFromUIFile();
    if (!popup)
        return;
    popup->setContent(question);
    addChild(popup);
}

void Option::onMigrationBtn()
{
    // Added to the stage itself, not to this screen, at the same height as the options.
    if (const auto popup = MigrationLoginPopup::createFromUIFile())
        StageInterface::m_instance->addChild(popup, screenZ());
}

// --- Gems --------------------------------------------------------------------------------------------------

Ref<OptionPurchaseInfo> OptionPurchaseInfo::createFromUIFile()
{
    return readUI<OptionPurchaseInfo>("setting_purchase_info");
}

void OptionPurchaseInfo::onUILoaded()
{
    on("onClose", [this] { close(); });
}

void OptionPurchaseInfo::setInfo(int paid, int free)
{
    m_paid->setString(std::to_string(paid));
    m_free->setString(std::to_string(free));
}

bool OptionPurchaseInfo::open()
{
    if (!UILayerModal::open())
        return false;
    // The animation starts only if the base has agreed to open.
    player()->run("open");
    return true;
}
