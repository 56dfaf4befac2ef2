// The player's panel on the HUD: portrait, level and experience. On another's farm it also tells whose farm
// that is, and has the button that leads home.
#pragma once

#include "Hud/HudIcon.h"
#include "Toolkit/readUI.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Menu.h"
#include "engine/Picture.h"

// PENDING levels: the buttons of the features with their marks, and the portraits
class Level : public Layer
{
public:
    static Ref<Level> createFromUIFile();

    void refresh();
    void loadHomeMode();
    void loadNeighborMode();
    void refreshFollow();

    /// A star has reached its icon.
    void onExpEffect();
    Point getExpIconWorldPos() const;
    Point getPortraitIconWorldPos() const;

    void disableMenu() { setMenusEnabled(false); }
    void enableMenu() { setMenusEnabled(true); }

    void refreshGachaNewMark();
    void showGachaBtnIndicator(bool) { PENDING("levels: Level::showGachaBtnIndicator"); }
    void showAchieveNewMark(bool) { PENDING("levels: Level::showAchieveNewMark"); }
    void setResidentCount(int) { PENDING("levels: Level::setResidentCount"); }
    Point getLimitedShopButton() const { return PENDING("levels: Level::getLimitedShopButton"), Point(); }
    void refreshLimiteShopBtn() { PENDING("levels: Level::refreshLimiteShopBtn"); }
    void refreshLoginStampBtn() { PENDING("levels: Level::refreshLoginStampBtn"); }
    void showLoginStampNewMark(bool) { PENDING("levels: Level::showLoginStampNewMark"); }
    void showFollowBtn(bool) { PENDING("levels: Level::showFollowBtn"); }
    void showGuestBookNew(bool show);
    void showGuestBookNewTap(bool show);

private:
    void onUILoaded() override;
    void onHome();
    void setMenusEnabled(bool enabled);
    void refreshGauge();

    Named<HudIcon> m_levelIcon{this, "icon_level"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Menu> m_menuOther{this, "menu_other"};
    Named<Picture> m_otherPortrait{this, "other_portrait"};
    Named<Picture> m_otherHelpRequested{this, "other_help_requested"};
    Named<Label> m_otherLevel{this, "other_level"};
    Named<Label> m_otherFarmName{this, "other_farm_name"};
};
