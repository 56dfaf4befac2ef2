// The fishing grounds: the list of their areas under a HUD of its own, and the spot at which the player
// fishes, which lies over that list. It leads there from the login or from the boat of the farm, moves the
// player in and out of a spot, and opens the screens of fishing.
//
// Screens are opened as on every stage: present(screen, tsuriZ::kScreen).
#pragma once

#include "Modes/StageExFarm.h"
#include "Tsuri/Shops/TsuriShopItem.h"
#include "engine/Json.h"
#include "engine/Named.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class MsgBox;
class TsuriAreaTableLayer;
class TsuriHUD;
class TsuriShop;
class TsuriSpot;
class TsuriToolBox;
struct Reward;
struct TsuriBoost;

/// What stands over what on the fishing grounds.
namespace tsuriZ {
inline constexpr int kSpot = 1;
inline constexpr int kHud = 2;
inline constexpr int kShop = 4;
inline constexpr int kScreen = 95;
inline constexpr int kFlight = 97;
} // namespace tsuriZ

class StageTsuri : public StageExFarm
{
public:
    /// The scene with a new stage, which is the current one from now on. Null when it cannot be built.
    static Ref<Scene> scene();
    /// Null while the player is elsewhere.
    static StageTsuri* g_stageTsuri;
    StageTsuri();
    ~StageTsuri() override;
    bool initUI() override;

    // --- From the login or the farm to the list of areas ---------------------------------------------------
    void onDdrExtracted() override;
    /// What the player owns for fishing has come. The first time, all else follows; later, only what is shown
    /// changes.
    void onGetUserTsuri();
    /// The last answer that the start waits for: the loading screen goes a moment later, and lessons begin.
    void onGetTsuriAchieve();
    void hideLoading(bool destroy) override;
    void startTutorial();
    void startTsuriBgm();

    // --- Into a spot and out of it -------------------------------------------------------------------------
    /// With a rod and a bait; without, it says what is missing.
    void enterSpot(int spotId);
    /// The way there or, with 0, back, behind a curtain of waves.
    void showSpotMoveEffect(bool enter, int spotId);
    void goToTsuriSpot();
    void goToTsuriStage();
    /// What the list of areas shows has changed.
    void refreshArea();
    /// Null on the list of areas.
    TsuriSpot* getSpot() const;
    /// A lesson has the player cast.
    void startTsuri();
    /// The server has said what bites: the open spot can be tapped.
    void processTsuriFishCast(const Json::Value& dropList);
    void processTsuriFishFinish() {}

    // --- Money, prizes and boosts --------------------------------------------------------------------------
    void refreshHUD(bool skipCounting) override;
    /// Message boxes that tell how many gems the player has.
    void addRefreshGemListener(MsgBox* box);
    void removeRefreshGemListener(MsgBox* box);
    std::optional<Flight> wayOf(const Reward& prize, bool byMail) override;
    void startBoost(int boostId);
    /// One that was running before the player came.
    void restartBoost(const TsuriBoost& boost);
    void stopBoost(int boostId);

    // --- Screens -------------------------------------------------------------------------------------------
    void openGemShopUI() override;
    void openDailyMissionUI();
    void openMailUI();
    void openShop(TSURI_SHOP_TYPE tab);
    void refreshShop(bool reload) override;
    /// A purchase asks for its confirmation, or tells what was bought.
    void showShopMessage(bool asks, const std::string& icon, int count, const std::string& title,
                         const std::string& text, std::function<void()> onOk = {});
    void openTsuriGachaOpenUI(const Reward& reward, int gachaId);
    void openTsuriFishballGachaOpenUI(const Reward& reward);
    void refreshGachaShop();
    TsuriToolBox* getToolbox() const;
    void refreshBanner() override;

    // --- What lessons and notices point at, in the world ---------------------------------------------------
    Point getToolBoxBtnPos() const;
    Point getBoostBtnPos() const;
    Point getShopSelectedItemWorldPos() const;
    void activateIndicator(const std::string& category, int index);
    void deactivateIndicator(const std::string& category);

    void onExit() override;

private:
    void onUILoaded() override;
    void forget() override;
    Ref<LoadingLayer> makeLoadingLayer() override;
    TsuriHUD* expectHud() const;
    void playSpotBgm(int spotId);

    Named<Node> m_bay; ///< what lies behind all
    Named<TsuriAreaTableLayer> m_areaTableLayer;
    Weak<TsuriHUD> m_tsuriHUD;
    Weak<Layer> m_spotMoveEffect;
    std::vector<Weak<MsgBox>> m_gemListeners;
    int m_targetSpotId = 0;
    bool m_isStarted = false; ///< the requests and reports of the start have left
};
