// The house: what the rest of the game shows on its HUD.
#include "House/Rooms/StageHouse.h"

#include "Base/EnvMgr.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMapObjectEditUI.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Shops/HouseGachaThemePreview.h"
#include "Mail/GuestBookMgr.h"
#include "Social/SocialMgr.h"

#include <algorithm>

namespace {

/// Over the shops of the house, the money bar has no button for the options.
void arrangeMoney(const StageHouse& stage, const UILayer* closing)
{
    // A screen that is closing may still be a child and count as open, so it is left out by its
    // pointer. If a shop closes and no other such screen is open, the bar returns to MAIN; if
    // another one is, it stays SUB. On opening, closing is null and no screen is left out.
    const bool isInUse = std::ranges::any_of(stage.children(), [closing](Node* child) {
        auto* screen = dynamic_cast<UILayer*>(child);
        return screen && screen != closing && screen->isOpen() && screen->keepsMoneyInUse();
    });
    if (HouseMoneyHUD* money = stage.moneyHUD())
        money->setMode(isInUse ? HouseMoneyHUD::SUB : HouseMoneyHUD::MAIN);
}

} // namespace

void StageHouse::refreshHUD(bool skipCounting)
{
    if (m_houseHUD)
        m_houseHUD->refresh();
    if (m_houseMoneyHUD)
        m_houseMoneyHUD->refresh(skipCounting);
    // The preview is only refreshed while it is shown; otherwise there is nothing to update.
    if (auto* theme = shown<HouseGachaThemePreview>())
        theme->refresh();
}

void StageHouse::refreshPortraits()
{
    StageExFarm::refreshPortraits();
    if (m_houseHUD)
        m_houseHUD->refresh();
}

void StageHouse::setHUDVisible(bool visible)
{
    // Both bars change together or not at all: if one is missing, the other keeps its state.
    if (!m_houseHUD || !m_houseMoneyHUD)
        return;
    if (visible) {
        m_houseHUD->restore();
        // A money bar that is already visible is not restored again, so calling this twice with
        // true leaves it alone.
        if (!m_houseMoneyHUD->isVisible())
            m_houseMoneyHUD->restore();
    } else {
        m_houseHUD->hideAll();
        m_houseMoneyHUD->hide();
    }
}

void StageHouse::onScreenOpened(UILayer*)
{
    arrangeMoney(*this, nullptr);
}

void StageHouse::onScreenClosed(UILayer* screen, bool)
{
    arrangeMoney(*this, screen);
}

// Concerns the house HUD alone; the money bar stays as it is, unlike with setHUDVisible.
void StageHouse::showMainUI(bool show)
{
    if (!m_houseHUD)
        return;
    if (show)
        m_houseHUD->show(HouseHUD::MAIN);
    else
        m_houseHUD->suddenHide();
}

void StageHouse::enableMenu(bool enable)
{
    // While the edit bar is shown, calls to enable and to disable are both ignored, so a screen
    // cannot free the menu in the middle of a move. onMoving speaks to the HUD directly and is not
    // held back by this.
    if (m_houseHUD && !shown<HouseMapObjectEditUI>())
        enable ? m_houseHUD->enableMenu() : m_houseHUD->disableMenu();
}

void StageHouse::refreshBanner()
{
    if (m_houseHUD)
        m_houseHUD->refreshBanner();
}

void StageHouse::showGuestBookNew(bool show)
{
    if (m_houseHUD)
        m_houseHUD->showGuestBookNew(show);
}

void StageHouse::refreshGuestBookNewTap()
{
    if (m_houseHUD)
        m_houseHUD->showGuestBookNewTap(GuestBookMgr::instance()->isNewTap());
}

void StageHouse::setHouseResidentCountMark()
{
    if (m_houseHUD)
        m_houseHUD->setResidentCount();
}

void StageHouse::refreshHouseResidentNew()
{
    // On a visit the mark is left untouched, because the new residents are those of the player and
    // not of the house on show.
    if (m_houseHUD && isOwnHouse())
        m_houseHUD->showResidentNew(HouseResidentMgr::instance()->existNewHouseResident());
}

// The owner is taken out of both lists, friends and following, by homeUserId. It therefore has to
// run while the blocked player's house is still the current one.
void StageHouse::setUserHomeBlock()
{
    if (m_houseHUD)
        m_houseHUD->showFollowBtn(true);
    SocialMgr* people = SocialMgr::instance();
    people->deleteFriend(EnvMgr::instance()->homeUserId);
    people->deleteFollowing(EnvMgr::instance()->homeUserId);
}
