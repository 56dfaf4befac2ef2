// The stage: its HUD, and what that does while screens are open.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Battle/BattleCombatMgr.h"
#include "Events/eventEnd.h"
#include "Farm/SocialBtn.h"
#include "Hud/MoneyHUD.h"
#include "Mail/GuestBookMgr.h"
#include "Map/MapLayer.h"
#include "Progress/Level.h"
#include "Toolkit/UILayer.h"
#include "Tutorial/TutorialMgr.h"

#include "engine/Clock.h"

namespace {

// Shows and hides the farm's HUD and switches its menus on and off as screens open and close.
// Showing and hiding run animation sequences on the stage, the money display and the level
// display. Switching goes through setHudEnabled, which disableMenu, enableMenu and onScreenClosed
// call; the banner is handled apart from it. The money and level displays may be absent and are
// tested before use, while the button menus have to exist already.
void play(const Node* root, const char* sequence, float speed = 1)
{
    if (root)
        Player::of(root)->run(sequence, speed);
}

// showMainUI writes the time on each show and reads it on each hide. Left at 0, a hide before the
// first show measures the whole clock reading and normally plays at full length.
struct HudEntrance
{
    std::int64_t beganAt = 0; ///< nanoseconds
};
// A tenth of a second: a hide 50 ms after the show plays at speed 1000, one after 100 ms or more
// at speed 1.
constexpr std::int64_t kHardlyBegun = 100'000'000;
constexpr float kAtOnce = 1000;

} // namespace

bool Stage::expectEvent(const EventInfo* running)
{
    if (!running)
        tellEventIsOver();
    return running;
}

bool Stage::expectFlag(const std::string& flag)
{
    if (TutorialMgr::isFlagSet(flag))
        return true;
    // A missing flag also starts the guide, so this is no silent query.
    TutorialMgr::runIndicatorGuide("STAGE");
    return false;
}

// --- What follows when screens come and go -----------------------------------------------------------------

void Stage::onScreenOpened(UILayer* screen)
{
    if (!screen->keepsHudAtRest())
        return;
    disableMenu();
    m_socialBtnMenu->setVisible(!screen->coversLeftEdge());
    if (m_level)
        m_level->showFeatures(!screen->coversLeftEdge());
    // Has to follow disableMenu, which has just switched the money off with the rest.
    if (m_moneyHUD && screen->keepsMoneyInUse())
        m_moneyHUD->enableMenu();
}

void Stage::onScreenClosed(UILayer* screen, bool wasCurrent)
{
    if (isMapObjectEditUIVisible())
        return;
    BattleCombatMgr::instance()->onCloseUI(screen);
    // openUIModaless switches these menus off, so they come back whichever screen closes; the rest
    // of the HUD waits for the current one.
    m_socialBtnMenu->setEnabled(true);
    m_shopBtnMenu->setEnabled(true);
    if (m_bannerMenu->isVisible())
        m_bannerMenu->setEnabled(true);
    if (wasCurrent)
        setHudEnabled(true);
}

void Stage::closeOrAssert(UILayer* screen, const char* complaint)
{
    if (!screen)
        return;
    screen->close();
    if (screen->isOpen())
        logAssert(complaint);
}

// --- The HUD -----------------------------------------------------------------------------------------------

void Stage::showMainUI(bool show)
{
    const bool isOwn = EnvMgr::instance()->isOwnHome();
    // At another player's farm a repeated call is let through, so the sequences run again and the
    // guest book mark is renewed.
    if (isOwn && show == m_mainUIState)
        return;
    m_mainUIState = show;
    std::int64_t& entrance = farmState<HudEntrance>().beganAt;
    if (!show) {
        // It leaves from its full place: between two lines of a cutscene that would be a flash.
        const float speed = Clock::monotonicNanoseconds() - entrance < kHardlyBegun ? kAtOnce : 1;
        play(this, "hide", speed);
        play(m_moneyHUD, "hide", speed);
        play(m_level, isOwn ? "home_hide" : "other_hide", speed);
        return;
    }
    entrance = Clock::monotonicNanoseconds();
    play(this, "show");
    refreshHUD(false);
    play(m_level, isOwn ? "home_show" : "other_show");
    if (m_level && !isOwn)
        m_level->showGuestBookNewTap(GuestBookMgr::instance()->isNewTap());
}

void Stage::refreshHUD(bool skipCounting)
{
    if (m_moneyHUD)
        m_moneyHUD->refresh(skipCounting);
}

void Stage::disableMenu()
{
    setHudEnabled(false);
    m_bannerMenu->setEnabled(false);
}

void Stage::enableMenu()
{
    if (isMapObjectEditUIVisible())
        return;
    setHudEnabled(true);
    m_bannerMenu->setEnabled(true);
}

void Stage::setHudEnabled(bool enabled)
{
    if (m_level)
        enabled ? m_level->enableMenu() : m_level->disableMenu();
    if (m_moneyHUD)
        enabled ? m_moneyHUD->enableMenu() : m_moneyHUD->disableMenu();
    m_shopBtn->setEnabled(enabled);
    m_socialBtn->setEnabled(enabled);
    // Only ever turned on here: onScreenOpened may have hidden the menu for a screen over the left
    // edge.
    if (enabled)
        m_socialBtnMenu->setVisible(true);
}
