// What stands over a room of the house: the player's level, and the buttons to every screen of the house and
// back to the farm. On a visit it tells whose house that is, lets the player follow and like him, and has a
// button that leads into the player's own house.
#pragma once

#include "Base/Singleton.h"
#include "Hud/HudIcon.h"
#include "Modes/ExFarmHUD.h"
#include "engine/Label.h"
#include "engine/Picture.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class HouseHUD : public ExFarmHUD
{
public:
    static Ref<HouseHUD> createFromUIFile();
    /// Null while the player is elsewhere.
    static inline auto& g_houseHUD = classWide<Weak<HouseHUD>>();
    HouseHUD();

    // --- Shown and hidden ----------------------------------------------------------------------------------
    enum HOUSE_HUD_MODE : int
    {
        MAIN
    };
    void show(HOUSE_HUD_MODE mode);
    /// It slides away.
    void hide();
    void hideAll();
    /// At once.
    void suddenHide();
    void restore() { show(MAIN); }
    void enableMenu() { setMenusEnabled(true); }
    void disableMenu() { setMenusEnabled(false); }

    // --- What it shows -------------------------------------------------------------------------------------
    void refresh();
    void setResidentCount();
    /// Those of today whom the player has not seen. Once hidden, the badge stays so.
    void setVisitorCount(bool show);
    void refreshGachaTicket();

    // --- On a visit ----------------------------------------------------------------------------------------
    void refreshFollow();
    void showFollowBtn(bool follow);
    /// The server has agreed.
    void processFollowingAdd();
    void refreshLike();

    // --- Marks on what is new ------------------------------------------------------------------------------
    void setShopNewMark(int count) { m_shopNew->show(count != 0); }
    bool isShopNewMarkVisible() const { return m_shopNew->isVisible(); }
    void showGuestBookNew(bool isNew) { m_guestBookNew->show(isNew); }
    void showGuestBookNewTap(bool isNew) { m_guestBookTapNew->show(isNew); }
    void showResidentNew(bool isNew) { m_residentNew->show(isNew); }
    void showAchieveNewMark(bool isNew) { m_achieveNew->show(isNew); }
    void showDailyMissionNew(bool isNew) { m_missionNew->show(isNew); }
    void refreshGachaNewMark() override;
    void refreshBanner() override;

    // --- Where gains fly to, in the world ------------------------------------------------------------------
    Point getExpWorldPos() const { return worldPlaceOf(m_levelIcon); }
    Point getToolBoxBtnPos() const { return worldPlaceOf(m_toolBoxBtn); }
    Point getShopBtnPos() const { return worldPlaceOf(m_shopBtn); }
    Point getGotoFarmBtnPos() const { return worldPlaceOf(m_homeBtn); }
    void showSoundEffect(const std::string& type, std::int64_t id);

    /// Where lessons point.
    JellButton* shopButton() const { return m_shopBtn; }
    JellButton* residentButton() const { return m_residentBtn; }

private:
    void onUILoaded() override;
    void setMenusEnabled(bool enabled);
    void refreshGauge();
    void refreshOwner();

    /// While a lesson points at one of these buttons, a tap on another only reminds the player of it.
    void onUnlessPointedAt(std::vector<const JellButton*> buttons, const char* selector,
                           std::function<void()> handler);
    void onFarm();
    void onRoom();
    void onGacha();
    void onAchieve();
    void onProfile();
    void onUnfollowBtn();
    void onLikeBtn();
    void openOffer() override;

    Named<HudIcon> m_levelIcon{this, "icon_exp"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Menu> m_menuUp{this, "menu_up"};

    Named<JellButton> m_homeBtn{this, "to_home"};
    Named<JellButton> m_shopBtn{this, "shop_btn"};
    Named<JellButton> m_gachaBtn{this, "gacha_btn"};
    Named<JellButton> m_expandBtn{this, "expand_btn"};
    Named<JellButton> m_residentBtn{this, "resident_btn"};
    Named<JellButton> m_visitorBtn{this, "to_visitor"};
    Named<JellButton> m_achieveBtn{this, "achieve_btn"};
    Named<JellButton> m_toolBoxBtn{this, "tool_box_btn"};

    Named<Node> m_residentBadge{this, "collection_count"};
    Named<Label> m_residentCount{this, "resident_count"};
    Named<Node> m_visitorBadge{this, "visitor_count"};
    Named<Label> m_visitorCount{this, "visitors"};
    Named<Node> m_ticketBadge{this, "gacha_ticket"};
    Named<Label> m_ticketCount{this, "ticket_count"};

    Named<Picture> m_otherPortrait{this, "other_portrait"};
    Named<Label> m_otherLevel{this, "other_level"};
    Named<Label> m_otherName{this, "other_farm_name"};
    Named<Picture> m_otherHelpRequested{this, "other_help_requested"};
    Named<Menu> m_menuFollow{this, "menu_follow"};
    Named<Menu> m_menuUnfollow{this, "menu_unfollow"};
    Named<JellButton> m_likeBtn{this, "btn_like"};
    Named<JellButton> m_roomBtn{this, "btn_room"};

    Named<NewMark> m_shopNew{this, "shop_new"};
    Named<NewMark> m_guestBookNew{this, "guest_book_new"};
    Named<NewMark> m_guestBookTapNew{this, "guest_book_tap_new"};
    Named<NewMark> m_residentNew{this, "resident_new"};
    Named<NewMark> m_achieveNew{this, "achieve_new"};
    Named<NewMark> m_missionNew{this, "daily_mission_new"};
};
