// The stage: which screen is the current one, and what the HUD does meanwhile.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Battle/BattleCombatMgr.h"
#include "Events/eventEnd.h"
#include "Farm/ScreenKinds.h"
#include "Farm/SocialBtn.h"
#include "Farm/StageLayout.h"
#include "Hud/MoneyHUD.h"
#include "Mail/GuestBookMgr.h"
#include "Map/MapLayer.h"
#include "Market/RoadsideShop.h"
#include "Progress/Level.h"
#include "Social/SocialList.h"
#include "Toolkit/UILayerModal.h"
#include "Toolkit/UILayerModaless.h"
#include "Tutorial/TutorialMgr.h"

#include "engine/Clock.h"
#include <algorithm>

using namespace screenKinds;

namespace {

/// Screens that close in the next step. One that is opened again before that stays.
struct DeferredCloses
{
    std::vector<Ref<UILayer>> screens;
};

void closeSoon(Stage& stage, UILayer* screen)
{
    // The list says which closes are still wanted, and the step below closes only what it finds
    // there. A screen queued twice has two entries and two steps: the first step erases both and
    // closes it, the second erases 0 and does nothing.
    stage.farmState<DeferredCloses>().screens.emplace_back(screen);
    // The Ref keeps the screen alive until the step runs, even if the stage drops it before.
    stage.run(call([&stage, held = Ref<UILayer>(screen)] {
        if (std::erase(stage.farmState<DeferredCloses>().screens, held) > 0)
            held->close();
    }));
}

/// A screen that cannot be shown goes again: left on the stage, it would keep the HUD and the map at rest.
void openOrWithdraw(Stage& stage, UILayer* screen)
{
    // Takes back a close that is still pending. Without this, a screen opened again would be shut
    // by the step that closeSoon() queued earlier.
    std::erase(stage.farmState<DeferredCloses>().screens, screen);
    // Must be read before open(), which changes the answer. A screen that was already open counts
    // as shown even if open() returns false.
    const bool wasOpen = screen->isOpen();
    // The order matters: close() is reached only when the screen did not open, was not open before
    // and is not waiting for its turn. If it closes properly, nothing is left to tidy up.
    if (screen->open() || wasOpen || waitsForItsTurn(screen) || screen->close())
        return;
    // close() has refused too, so the stage is told by hand. Otherwise m_curUI would go on
    // pointing to a screen that nobody sees, and the HUD would stay disabled.
    if (stage.getCurUI() == screen)
        stage.onCloseUI(screen);
    if (dynamic_cast<UILayerModal*>(screen))
        screen->removeFromParent();
}

/// Whether it is open or not.
UILayer* childOfClass(const Stage& stage, std::string_view name)
{
    // Only the first child of that class is looked at; if it is no UILayer, the result is null.
    for (const Ref<Node>& child : stage.children())
        if (isOneOf(child, {name}))
            return dynamic_cast<UILayer*>(child.get());
    return nullptr;
}

void play(const Node* root, const char* sequence, float speed = 1)
{
    // The level panel and the money bar can be absent, so callers pass them without a check of
    // their own.
    if (root)
        Player::of(root)->run(sequence, speed);
}

struct HudEntrance
{
    std::int64_t beganAt = 0; ///< nanoseconds
};
// In nanoseconds: 100,000,000 are 0.1 seconds.
constexpr std::int64_t kHardlyBegun = 100'000'000;
constexpr float kAtOnce = 1000;

void goOnWithTutorial()
{
    // The lesson of the stage goes on only at the player's own home, not on a visit.
    if (EnvMgr::instance()->isOwnHome())
        TutorialMgr::readyTutorial("STAGE");
}

/// What the farm has to catch up with after a screen of that class.
const std::map<std::string, void (*)(Stage&)> kAfterClosing = {
    {"Shop", [](Stage&) { goOnWithTutorial(); }},
    {"GachaShop", [](Stage& stage) { stage.refreshHouseResidentMark(); }},
    {"RoadsideShopUI",
     [](Stage& stage) {
         if (RoadsideShop* stand = stage.roadsideShop())
             stand->animateNotice();
         if (EnvMgr::instance()->isUnclesHome())
             TutorialMgr::readyTutorial("STAGE_UNCLE");
     }},
    {"ResidentEditUI",
     [](Stage& stage) {
         stage.refreshHouseResidentMark();
         goOnWithTutorial();
     }},
    {"GemShopUI", [](Stage& stage) { stage.refreshBanner(); }},
    {"SocialInviteFriendsUI",
     [](Stage&) {
         if (SocialList* panel = SocialList::ofStage())
             panel->closeInviteUI();
     }},
    {"SocialBlockUI",
     [](Stage&) {
         if (SocialList* panel = SocialList::ofStage())
             panel->closeBlockUI();
     }},
    {"MassOrderUI",
     [](Stage& stage) {
         stage.refreshMassOrderHelpNotice();
         stage.refreshMassOrderFillableNotice();
     }},
    {"BuyItemUI", [](Stage& stage) { stage.refreshHUD(false); }},
    {"ResidentDetailUI",
     [](Stage& stage) {
         // Residents can be looked at from the gacha shop, which then still lies beneath and is
         // brought up to date.
         if (auto* gachaShop = dynamic_cast<UILayer*>(stage.childByTag(stageTag::kGachaShop)))
             gachaShop->refresh();
     }},
};

} // namespace

// --- Opening -----------------------------------------------------------------------------------------------

void Stage::present(UILayer* screen, int z)
{
    if (!screen)
        return;
    // A screen that is already on the stage is not added a second time; it keeps its z and is only
    // opened again.
    if (screen->parent() != this)
        addChild(screen, z);
    openUI(screen);
}

void Stage::presentOnTop(UILayer* screen, int z, int tag)
{
    if (!screen)
        return;
    if (screen->parent() != this)
        addChild(screen, z, tag);
    // Unlike present(), this leaves m_curUI alone: the screen below stays the current one and is
    // not closed.
    openOrWithdraw(*this, screen);
}

bool Stage::expectEvent(const EventInfo* running)
{
    if (!running)
        tellEventIsOver();
    return running;
}

bool Stage::expectFlag(const std::string& flag)
{
    // When the flag is missing, the player is shown the guide instead, and the caller should give
    // up what it was about to do.
    if (TutorialMgr::isFlagSet(flag))
        return true;
    TutorialMgr::runIndicatorGuide("STAGE");
    return false;
}

// Makes a screen the current one. The old one is only queued for closing, the new one takes its
// place and is opened, and then the menus are set to suit it.
void Stage::openUI(UILayer* screen)
{
    if (!screen)
        return logAssert("Openning UI is NULL.");
    if (isSelfClosingGauge(screen))
        logAssert(className(*screen) + " is used in openUI.");

    if (auto* popup = dynamic_cast<UILayerModaless*>(m_curUI.get()))
        popup->revertSelectedIcon();
    // If the screen is the current one already, this queues its own close, and openOrWithdraw()
    // takes it off the queue again. So opening it twice leaves it open.
    closeCurUI();
    // Set before opening, because openOrWithdraw() and onCloseUI() compare with it. When the old
    // screen closes in the next step, it is no longer current, and its closing does not enable the
    // HUD under the new one.
    m_curUI = screen;
    openOrWithdraw(*this, screen);

    // A screen that cannot be shown has closed again, or opened another in its place.
    if (m_curUI == screen && (isProductPopup(screen) || dynamic_cast<UILayerModal*>(screen))) {
        // disableMenu() also switches off the money bar, so the exception for screens that need it
        // has to come after.
        disableMenu();
        if (m_moneyHUD && keepsMoneyInUse(screen))
            m_moneyHUD->enableMenu();
    }
    // The progress gauge does not outlast the opening of another screen. The comparison spares it
    // when it is the one being opened.
    if (UILayer* progress = childOfClass(*this, "ProductProgress"); progress && progress != screen)
        progress->close();
}

void Stage::refreshCurUI()
{
    if (m_curUI)
        m_curUI->refresh();
}

// --- Closing -----------------------------------------------------------------------------------------------

void Stage::onCloseUI(UILayer* screen)
{
    // Runs for any screen with a row in the table, current or not, and while m_curUI still has its
    // old value.
    if (screen)
        if (const auto row = kAfterClosing.find(className(*screen)); row != kAfterClosing.end())
            row->second(*this);

    // Remembered before m_curUI is cleared, since the HUD is decided on at the end.
    const bool wasCurrent = screen == m_curUI;
    if (wasCurrent)
        m_curUI = nullptr;
    // While a map object is being edited, the menus stay as they are. m_curUI has been cleared by
    // then all the same.
    if (isMapObjectEditUIVisible())
        return;

    BattleCombatMgr::instance()->onCloseUI(screen);
    m_socialBtnMenu->setEnabled(true);
    m_shopBtnMenu->setEnabled(true);
    if (m_bannerMenu->isVisible())
        m_bannerMenu->setEnabled(true);
    // Only the current screen gives the HUD back. If A was replaced by B, the late closing of A
    // leaves it disabled, and the closing of B enables it.
    if (wasCurrent)
        setHudEnabled(true);
}

void Stage::closeCurUI()
{
    if (m_curUI)
        closeSoon(*this, m_curUI);
}

void Stage::closeOrAssert(UILayer* screen, const char* complaint)
{
    if (!screen)
        return;
    screen->close();
    if (screen->isOpen())
        logAssert(complaint);
}

void Stage::closeModaless()
{
    // The Ref keeps the popup alive through close(), during which m_curUI may let go of it.
    const Ref<UILayer> popup = dynamic_cast<UILayerModaless*>(m_curUI.get());
    if (!popup || isSelfClosingGauge(popup))
        return;
    popup->close();
    // Checked again, because closing may already have emptied m_curUI or put another screen there,
    // which must stay.
    if (m_curUI == popup)
        m_curUI = nullptr;
    closeProgressUI(); // an animal's stands beside the pasture's popup
}

// False when a blocking notice is on the stage. The other screens are closed even then.
bool Stage::closeAllUI()
{
    revertEditedObject();
    bool isFree = true;
    for (const Ref<Node>& child : children()) {
        auto* screen = dynamic_cast<UILayer*>(child.get());
        if (isBlockingNotice(child))
            isFree = false;
        else if (screen && screen->isOpen() && !isSelfClosingGauge(screen) && !isHelpPopup(screen))
            closeSoon(*this, screen);
    }
    return isFree;
}

bool Stage::closeUIByCamera()
{
    revertEditedObject();
    for (const char* name :
         {"SeedUI", "ProductUI", "WorkerProductUI", "EventBuildingProductUI", "MineUI", "HarvestUI",
          "RemoveUI", "PastureUI", "ProductProgress", "MapObjectEditUI", "BuildingUnlockInfoUI"})
        if (UILayer* popup = childOfClass(*this, name))
            popup->close();
    return true;
}

void Stage::onUIShown()
{
    // A count, not a flag: with two screens shown it is 2, and after one is hidden the remaining 1
    // still locks the map.
    if (m_mapLayer)
        ++m_mapLayer->m_touchLockCount;
}

void Stage::onUIHidden()
{
    // Stops at 0, so that one hide too many does not eat up the lock of the next screen.
    if (m_mapLayer)
        m_mapLayer->m_touchLockCount = std::max(m_mapLayer->m_touchLockCount - 1, 0);
}

// --- The HUD -----------------------------------------------------------------------------------------------

void Stage::showMainUI(bool show)
{
    const bool isOwn = EnvMgr::instance()->isOwnHome();
    // A repeated call is skipped only at the player's own home. On other farms the sequences are
    // played again each time.
    if (isOwn && show == m_mainUIState)
        return;
    m_mainUIState = show;
    // A reference into the state of the farm, so the time written further down is there for the
    // next hide.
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
    // Mirrors onCloseUI(): during the editing of a map object nothing may bring the menus back.
    // disableMenu() has no such limit.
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
}
