// The house: a room under a HUD of its own. The player furnishes his, and looks at those of others. The stage
// brings him there and away, opens the screens of the house, and stands between the things in a room and what
// is shown beside them.
//
// The class is declared whole. Each heading names the source that holds its operations. Screens are opened as
// on every stage: present(screen, houseZ::kScreen).
#pragma once

#include "Data/Currency.h"
#include "Data/ObjectPrice.h"
#include "Modes/StageExFarm.h"

#include <json/forwards.h>

#include <cstdint>
#include <functional>
#include <string>

class HouseBuildingTileDeco;
class HouseGachaInfo;
class HouseHUD;
class HouseMapLayer;
class HouseMapObject;
class HouseMoneyHUD;
class HouseObject;
class HouseResident;
class Item;
class MakeObjectInterface;
struct HouseRoomInfo;

/// What stands over what in the house.
namespace houseZ {
inline constexpr int kHud = 2;
inline constexpr int kPopup = 3; ///< beside things; gauges too
inline constexpr int kEditBar = 4;
inline constexpr int kShop = 5; ///< under the money, which stays in use
inline constexpr int kMoney = 9;
inline constexpr int kList = 10;
inline constexpr int kVisitTitle = 11;
inline constexpr int kCurtain = 12;
inline constexpr int kScore = 13;
inline constexpr int kScreen = 95;
inline constexpr int kFlight = 97;
} // namespace houseZ

class StageHouse : public StageExFarm
{
public:
    /// Runs when the player has put a new thing in its place.
    using AfterMove = std::function<void(HouseMapObject*)>;

    // --- The scene and its parts: StageHouse.cpp -----------------------------------------------------------
    /// The scene with a new stage, which is the current one from now on. Null when it cannot be built.
    static Ref<Scene> scene();
    /// Null while the player is elsewhere.
    static StageHouse* g_stageHouse;
    static bool isRunning() { return g_stageHouse; }
    StageHouse();
    ~StageHouse() override;
    bool initUI() override;
    /// Null while no house is loaded.
    HouseMapLayer* mapLayer() const { return m_mapLayer; }
    HouseHUD* houseHUD() const { return m_houseHUD; }
    HouseMoneyHUD* moneyHUD() const { return m_houseMoneyHUD; }
    /// In the own house things can be moved and bought; on a visit they are looked at.
    static bool isOwnHouse();

    // --- The way into a house and out of it: StageHouse.cpp ------------------------------------------------
    void onDdrExtracted() override;
    /// What stands in the houses of the owner has come: all else follows.
    void onGetUserHouse(const Json::Value& result);
    /// The last answer that the loading screen waits for; it goes a moment later.
    void onGetHouseAchieve();
    void hideLoading(bool destroy) override;
    void startHouseBgm();
    /// Asks now, and again every minute.
    void guestBookGet();
    /// The title of a visit has been read.
    void endVisiteTitle();
    /// 0 stands for the player himself.
    static void goToFarm(std::int64_t userId);

    // --- The HUD: StageHouseHud.cpp ------------------------------------------------------------------------
    void refreshHUD(bool skipCounting) override;
    void setHUDVisible(bool visible);
    void showMainUI(bool show);
    /// Not while a thing is being moved.
    void enableMenu(bool enable);
    void refreshBanner() override;
    void showGuestBookNew(bool show) override;
    void refreshGuestBookNewTap() override;
    void setHouseResidentCountMark();
    void refreshHouseResidentNew();
    /// The owner of this house has been blocked.
    void setUserHomeBlock();

    // --- Screens: StageHouseScreens.cpp --------------------------------------------------------------------
    void showEventBoardNotice(const std::string& type) override;
    void openSiloExpandUI() override;
    void openBarnExpandUI() override;
    /// Offers for gems what the player lacks.
    void openBuyObjectUI(MakeObjectInterface* maker, const ObjectPriceInterface* prices);
    void openVisitor();
    void openHouseResidentUI();
    void openHouseResidentCollectionUI(int slot);
    void closeHouseResidentCollectionUI();
    void openHouseResidentBookUI();
    void openHouseResidentInfoUI(int residentId);
    void refreshHouseResidentEditUI();
    void openDailyMissionUI();
    void refreshDailyMissionUI();
    void openShop();
    void refreshShop(bool refreshList) override;
    void onHouseShopRoomCoinGet();
    void openGacha();
    void refreshGacha();
    void scrollGacha(int gachaId);
    /// A lodger who has been drawn, and what he had before.
    void openHouseGachaOpenUI(int mode, int residentId, int previousLevel, int previousExp);
    void openHouseGachaOpenUI(const Reward* reward);
    void openExpandShop();
    void refreshExpandShop();
    void showHouseExpandShopChangeUI(const HouseRoomInfo* room);

    // --- Things in the room, and popups beside them: StageHouseEditing.cpp ---------------------------------
    /// With moveMode, the new thing stands at the point of the screen and waits for the player to place it.
    HouseMapObject* addMapObject(bool moveMode, const HouseObject* kind, Point at, AfterMove afterMove = {});
    /// These cover the room on the screen. False when nothing changes.
    bool placeFloor(const HouseObject* floor, bool keepId, bool withEffect);
    bool placeWall(const HouseObject* wall, bool keepId, bool withEffect);
    /// Whether the room wears this floor or wall.
    bool isCountObjectFull(int objectId) const;
    HouseMapObject* getCurrentCountTypeObject(const std::string& type) const;
    void openHouseResidentProgressUI(HouseResident* resident);
    void openHouseBuildingProgressUI(HouseBuildingTileDeco* deco);
    Point adjustResidentUIAndMapPos(UILayerModaless* popup, HouseResident* resident);

    // --- Other rooms of the house, and what events change: StageHouseRooms.cpp -----------------------------
    HouseMapLayer* getMapLayer(int houseId, std::int64_t ownerId) const;
    bool changeMapLayer(HouseMapLayer* room);
    /// Moves all that stands in the room into another size of it, and from a larger one into the store
    /// (StageHouseMoving.cpp). The server hears of it from the caller.
    bool mapExpand(int expandId);
    /// A room that shows what the gacha can give. It is built once.
    void openTheme(const HouseGachaInfo* gacha);
    /// The server describes such a room.
    void onGachaThemeGet(const Json::Value& result);
    /// Each sets its own timer.
    void refreshScoreBonusEvent();
    void refreshResidentEventReward();

    // --- Lessons: StageHouseTutorial.cpp -------------------------------------------------------------------
    void onGetTutorial() override;
    void startTutorial();
    void activateTutorial(const std::string& category);
    void activateIndicator(const std::string& category, int objectId, int index);
    void deactivateIndicator(const std::string& category);

    // --- What the player gains flies to where it is counted: StageHouseRewards.cpp -------------------------
    std::optional<Flight> wayOf(const Reward& prize, bool byMail) override;
    /// What the player pays leaves his purse, one thing after the other.
    void showPriceInput(Point at, const PriceList& prices);
    void showFloorEffect();
    void showWallEffect();
    void showObjectEffect(HouseMapObject* object);
    void showResidentBtnIndicator(bool show);
    void showShopBtnIndicator(bool show);
    void onHouseShopRoomCoinBuy(int shopId, int count);

    // --- The score of the room, and what a visit brings: StageHouseScore.cpp -------------------------------
    /// Something has changed what the room is worth: that flies from there into the gauge, or from the middle
    /// of the screen.
    void showHouseScoreAction(bool centered);
    void showHouseVisitRewardOutput(Point from, int count, float wait);

private:
    void refreshPortraits() override;
    void onScreenOpened(UILayer* screen) override;
    void onScreenClosed(UILayer* screen, bool wasCurrent) override;
    void onMoving(bool isMoving) override;
    void forget() override;
    Ref<LoadingLayer> makeLoadingLayer() override;
    bool routesTouches() const override { return true; }
    LayerTouch* routedMap() override;
    /// Null, with an assertion, while there is no room.
    HouseMapLayer* expectMap() const;
    void showFarmname();
    void showTheme(const HouseGachaInfo& gacha, const Json::Value& theme);
    /// It sets out for its counter.
    void onGain(const Reward& gain);
    void takeGoods(Reward goods, int count);
    void showSurfaceEffect(const char* surface, const char* complaint);

    Weak<HouseMapLayer> m_mapLayer; ///< HouseMapMgr holds it
    Weak<HouseHUD> m_houseHUD;
    Weak<HouseMoneyHUD> m_houseMoneyHUD;
    Weak<Layer> m_visitTitle;
};
