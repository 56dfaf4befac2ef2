// What stands over the fishing grounds: the player's fishing level, his coins and gems, the running boost,
// and the buttons to every screen of fishing and back to the farm. Inside a spot it shows the buttons of that
// spot instead.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"
#include "engine/Picture.h"

#include <cstdint>
#include <string>

class HudIcon;
class JellButton;
class NewMark;
class TsuriBoostIcon;

class TsuriHUD : public Layer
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
    /// As it was before it was hidden. One that is shown stays as it is.
    void restore();

    // --- What it shows -------------------------------------------------------------------------------------
    /// Coins and gems show the next amount that waits; with skipCounting, the present one.
    void refresh(bool skipCounting);
    void refreshBanner();
    void refreshGachaNewMark();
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
    void showGachaNewMark(bool isNew);
    void setSpotQuestNew(bool isNew);

    /// On the list of rods, or on that of baits.
    void openToolBox(bool rods);

    // --- Where prizes fly to, in the world -----------------------------------------------------------------
    Point getExpWorldPos() const;
    Point getCoinWorldPos() const;
    Point getGemWorldPos() const;
    Point getToolBoxBtnPos() const;
    Point getLetterBtnPos() const;
    Point getShopBtnPos() const;
    Point getBoostBtnPos() const;
};
