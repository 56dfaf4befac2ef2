// The player's panel on the HUD: portrait, level and experience, and the buttons of the features with their
// marks. On another's farm it also tells whose farm that is, and has the button that leads home.
#pragma once

#include "Hud/HudIcon.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/readUI.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Menu.h"
#include "engine/Picture.h"

#include <string>

class Level : public Layer
{
public:
    static Ref<Level> createFromUIFile();

    void refresh();
    void refreshPortrait();
    void disableMenu() { setMenusEnabled(false); }
    void enableMenu();
    /// The buttons along the edge, where a popup may lie. They come back when the menus do.
    void showFeatures(bool show);

    // --- What flies in -------------------------------------------------------------------------------------
    /// A star has reached its icon.
    void onExpEffect();
    Point getExpIconWorldPos() const;
    Point getPortraitIconWorldPos() const;
    Point getMailBtnPos() const;
    Point getLimitedShopButton() const;

    // --- At home and away ----------------------------------------------------------------------------------
    void loadHomeMode();
    void loadNeighborMode();
    /// Following and liking: Social/LevelSocial.cpp
    void refreshFollow();
    void showFollowBtn(bool follow);
    /// The server has agreed.
    void processFollowingAdd();
    void refreshLikeBtn();

    // --- Marks and buttons ---------------------------------------------------------------------------------
    /// Counts the mail anew. With force, the mail box takes it as not yet seen.
    void showMailNewMark(bool force);
    /// Empty: no badge.
    static std::string mailBadgeText(int count);
    void showAchieveNewMark(bool show) { m_achieveNew->show(show); }
    void showLimitedShopNewMark(bool show) { m_limitedShopNew->show(show); }
    void showLoginStampNewMark(bool show) { m_loginStampNew->show(show); }
    /// The farm on screen asks for help.
    void showHelpRequest(bool show) { m_otherHelpRequested->setVisible(show); }
    bool isHelpRequestShown() const { return m_otherHelpRequested->isVisible(); }
    void showGuestBookNew(bool show);
    void showGuestBookNewTap(bool show) { m_guestBookTapNew->show(show); }
    void setResidentCount(int count);
    void refreshLimiteShopBtn();
    void refreshLoginStampBtn();

    /// This mark outlasts the game.
    void showGachaNewMark(bool show);
    /// By the events that run; it looks again when the next one begins or ends.
    void refreshGachaNewMark();
    void showGachaBtnIndicator(bool show);
    void openGachaShop();

    // --- For developers: see Options/TestCall.h ------------------------------------------------------------
    void resetLevelForTest();
    void plusLevelForTest(int levels);

private:
    void onUILoaded() override;
    void onHome();
    void onProfile();
    void onFollowBtn();
    void onUnfollowBtn();
    void onLikeBtn();
    void onLimitedShopBtn();
    void onLoginStampBtn();
    void setMenusEnabled(bool enabled);
    void refreshGauge();
    void refreshOtherPortrait();

    Named<HudIcon> m_levelIcon{this, "icon_level"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Menu> m_menuUp{this, "menu_up"};
    Named<Menu> m_menuOther{this, "menu_other"};
    Named<Menu> m_menuLeft{this, "menu_left"};
    Named<Menu> m_menuGacha{this, "menu_gacha"};

    Named<Picture> m_otherPortrait{this, "other_portrait"};
    Named<Picture> m_otherHelpRequested{this, "other_help_requested"};
    Named<Label> m_otherLevel{this, "other_level"};
    Named<Label> m_otherFarmName{this, "other_farm_name"};
    Named<Menu> m_menuFollow{this, "menu_follow"};
    Named<Menu> m_menuUnfollow{this, "menu_unfollow"};
    Named<JellButton> m_likeBtn{this, "like_btn"};

    Named<JellButton> m_mailBtn{this, "mail_btn"};
    Named<JellButton> m_gachaBtn{this, "gacha_btn"};
    Named<JellButton> m_limitedBtn{this, "limited_btn"};
    Named<JellButton> m_loginStampBtn{this, "loginStamp_btn"};
    Named<Node> m_mailBadge{this, "mail_badge"};
    Named<Label> m_mailCount{this, "mail_count"};
    Named<Node> m_residentBadge{this, "resident_badge"};
    Named<Label> m_residentCount{this, "resident_count"};

    Named<NewMark> m_achieveNew{this, "achieve_new"};
    Named<NewMark> m_mailNew{this, "mail_new"};
    Named<NewMark> m_gachaNew{this, "gacha_new"};
    Named<NewMark> m_guestBookNew{this, "guest_book_new"};
    Named<NewMark> m_guestBookTapNew{this, "guest_book_tap_new"};
    Named<NewMark> m_limitedShopNew{this, "limitedshop_new"};
    Named<NewMark> m_loginStampNew{this, "loginStamp_new"};
};
