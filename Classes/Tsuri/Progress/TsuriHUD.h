// What stands over the fishing grounds: the player's fishing level, his coins and gems, the running boost,
// and the buttons to every screen of fishing and back to the farm. Inside a spot it shows the buttons of that
// spot instead.
#pragma once

#include "Base/Singleton.h"
#include "Hud/HudIcon.h"
#include "Modes/ExFarmHUD.h"
#include "Tsuri/Progress/TsuriBoostIcon.h"
#include "engine/Label.h"
#include "engine/Picture.h"

#include <cstdint>
#include <string>

class TsuriSpot;

class TsuriHUD : public ExFarmHUD
{
public:
    enum TSURI_HUD_MODE : int
    {
        ALL,      ///< over the list of areas
        CURRENCY, ///< coins and gems only
        SPOT      ///< all but the way home
    };

    static Ref<TsuriHUD> createFromUIFile();
    /// Null while the player is elsewhere.
    static inline auto& g_tsuriHUD = classWide<Weak<TsuriHUD>>();
    TsuriHUD();

    // --- Shown and hidden ----------------------------------------------------------------------------------
    void show(TSURI_HUD_MODE mode);
    void hide();
    /// As it was before it was hidden.
    void restore() { show(m_mode); }

    // --- What it shows -------------------------------------------------------------------------------------
    /// Coins and gems show the next amount that waits; with skipCounting, the present one.
    void refresh(bool skipCounting);
    void refreshGachaNewMark() override;
    void refreshBanner() override;
    void startBoostIcon(int boostId, std::int64_t endTime);
    /// Without the show of a boost that begins.
    void restartBoostIcon(int boostId, std::int64_t endTime);
    /// The sound of a prize that has reached its place.
    void showSoundEffect(const std::string& type, std::int64_t id);

    // --- Marks on what is new ------------------------------------------------------------------------------
    void showAchieveNewMark(bool isNew);
    void showDailyMissionNew(bool isNew);
    void showMailNew(bool isNew);
    void showToolboxNew(bool isNew);
    void setSpotQuestNew(bool isNew);

    /// On the list of rods, or on that of baits.
    void openToolBox(bool rods);
    /// While it slides away, it cannot be touched any more.
    bool showsChildrenAt(Point) const override { return isShown(); }

    // --- Where prizes fly to, in the world -----------------------------------------------------------------
    Point getExpWorldPos() const;
    Point getCoinWorldPos() const;
    Point getGemWorldPos() const;
    Point getToolBoxBtnPos() const;
    Point getLetterBtnPos() const;
    Point getShopBtnPos() const;
    Point getBoostBtnPos() const;

private:
    void onUILoaded() override;
    void refreshGauge();
    void sayLocked(const Picture& lock, int level);

    void onToolbox();
    void onShop();
    void onGacha();
    void onFarm();
    void onCoin();
    void onProfile();
    void onOption();
    void onAchieve();
    void openOffer() override;
    TsuriSpot* expectSpot() const;

    Named<JellButton> m_levelBtn{this, "level_btn"};
    Named<JellButton> m_letterBtn{this, "letter_btn"};
    Named<JellButton> m_toolBoxBtn{this, "tool_box_btn"};
    Named<JellButton> m_shopBtn{this, "shop_btn"};
    Named<HudIcon> m_gemIcon{this, "icon_gem"};
    Named<HudIcon> m_coinIcon{this, "icon_coin"};
    Named<HudIcon> m_levelIcon{this, "icon_exp"};
    Named<Label> m_coin{this, "coin"};
    Named<Label> m_gem{this, "gem"};
    Named<Label> m_level{this, "level"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<NewMark> m_achieveNew{this, "achieve_new"};
    Named<NewMark> m_missionNew{this, "daily_mission_new"};
    Named<NewMark> m_mailNew{this, "mail_new"};
    Named<NewMark> m_toolNew{this, "tool_new"};
    Named<NewMark> m_shopNew{this, "shop_new"};
    Named<NewMark> m_spotNew{this, "spot_new"};
    Named<NewMark> m_optionNew{this, "option_new"};
    Named<Picture> m_shopLock{this, "shop_lock"};
    Named<Picture> m_gachaLock{this, "gacha_lock"};
    Named<TsuriBoostIcon> m_boost{this, "icon_boost"};

    TSURI_HUD_MODE m_mode = ALL;
};
