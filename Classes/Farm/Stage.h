// The farm: the root of its scene, and the one object through which every feature reaches its map, its HUD
// and its screens. It brings the player from the login onto a farm.
//
// The class is declared whole. Each heading names the source that holds its operations.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Farm/StageLayout.h"
#include "Modes/StageInterface.h"
#include "engine/Named.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class Building;
class EventBuilding;
class EventInfo;
class Field;
class Item;
class JellButton;
class Level;
class Livestock;
class MakeItemInterface;
class MakeObjectInterface;
class MapLayer;
class MapObject;
class MoneyHUD;
class MysteryObject;
class MysteryPayObject;
class NPC;
class NewMark;
class Object;
class ObjectPriceInterface;
class OrderNpc;
class OrderTruck;
class Pasture;
class Resident;
class RoadsideShop;
class Shop;
class SocialBtn;
class Train;
class TrainStation;
class Truck;
class TsuriEntrance;
class TutorialMgr;
class WorkerBuilding;
struct ObjectPrice;
struct Price;
struct Reward;

/// What waits in the player's house.
struct HouseAlarm
{
    std::string type; ///< "NONE" when nothing does
    std::string productType;
    int typeId = 0;
};

class Stage : public StageInterface
{
public:
    /// Runs when the player has confirmed the place of a new object.
    using AfterMove = std::function<void(MapObject*)>;

    // --- The scene and its parts: Farm/Stage.cpp -----------------------------------------------------------
    /// The scene with a new stage, which is the current one from now on. Null when it cannot be built.
    static Ref<Scene> scene();
    /// Null while no farm is there.
    static Stage* g_stage;
    Stage();
    ~Stage() override;
    bool init() override;

    /// Both may be called again, and replace what they built.
    void initMap();
    void initUI();
    /// These three are null until the resource packs are there.
    MapLayer* mapLayer() const { return m_mapLayer; }
    Level* levelPanel() const { return m_level; }
    MoneyHUD* moneyHUD() const { return m_moneyHUD; }

    // --- From the login to a farm: Farm/StageHome.cpp ------------------------------------------------------
    /// The title of the game stands over the farm until the master data is there.
    void showLogo();
    void hideLogo();
    bool onUserLoggedIn() override;
    bool onDdrInitialized() override;
    bool onDdrDownloaded() override;
    void onDdrExtracted() override;
    /// The objects of a farm, the player's own or a neighbour's, stand on the map: all else follows.
    void onGetUserHome();
    void hideLoading(bool destroy) override;
    void animateDefaultZooming();
    /// Applies the levels that the experience has earned. True when the level has changed.
    bool refreshLevel();
    /// Moves the camera to the first object of a kind. False when the farm has none.
    bool centerMapPos(int objectId, Point offset, float seconds);
    HouseAlarm m_houseAlarm;

    // --- The HUD: Farm/StageHud.cpp ------------------------------------------------------------------------
    void showMainUI(bool show);
    void refreshHUD(bool skipCounting) override;
    void disableMenu();
    /// Not while an object is being moved.
    void enableMenu();

    // --- Away, back and the end: Farm/StageLifecycle.cpp ---------------------------------------------------
    void onEnterBackground() override;
    void onEnterForeground(double secondsAway) override;
    /// Asks again for what friends may have changed.
    void refreshSyncObject();
    /// Leaves an empty farm that the next home can fill.
    void clear() override;
    void onKeyReleased(Key key) override;

    // --- The developers' farm tool: Farm/StageEditMode.cpp -------------------------------------------------
    void saveLocal();
    void loadLocal();
    void onEditMode();
    void refreshMapPos();

    // --- New objects and animals: Farm/StagePlacing.cpp ----------------------------------------------------
    /// With move, the object stands at the point of the screen and waits for the player to place it.
    MapObject* addMapObject(bool move, Object* kind, Point point, AfterMove afterMove = {});
    MapObject* addMapObjectByTilePos(Object* kind, Point tile, AfterMove afterMove = {});
    /// Offers the next field or fence beside the one that was just placed.
    void addLinkMapObject(MapObject* placed);
    void centerMapPos(MapObject* object, Point offset, float seconds);
    /// The kind is "chicken", "cow", "pig" or "sheep".
    Livestock* addActor(const std::string& kind, Point point, Callback onPlaced = {});
    bool isPastureFull(const std::string& kind);
    bool addActorToEmptyPasture(const std::string& kind, Callback onPlaced = {});
    void setLastTouchedPasture(Pasture* pasture);

    // --- Another front for the house, another sign: Farm/StageExchange.cpp ---------------------------------
    /// The new one is shown in the place of the old, until the player confirms or reverts.
    void changeHouse(Object* kind, AfterMove afterMove = {});
    void confirmHouse(bool paidWithGems);
    void revertHouse();
    void showHouseChangeEffect();
    void changeSingDecoration(Object* kind, MapObject* oldSign, AfterMove afterMove = {});
    void confirmSignDecoration(MapObject* newSign, bool paidWithGems);
    void revertSignDecoration();
    void showObjectChangeKeepEffect(Point at, int objectId, float wait);

    // --- Moving an object, and popups beside objects: Farm/StageEditing.cpp --------------------------------
    using StageInterface::adjustUIAndMapPos;
    Point adjustUIAndMapPos(UILayerModaless* popup, MapObject* object);
    Point adjustResidentUIAndMapPos(UILayerModaless* popup, Resident* resident);
    void openObjectSignUI(MapObject* sign);
    /// Whether a field grows the crop, or holds it ripe.
    bool isPlantedCrop(int itemId) const;

    // --- Popups and screens of objects and stores: Farm/StageOpeners.cpp -----------------------------------
    void openUIModaless(UILayerModaless* popup, MapObject* object);
    void openUIModaless(UILayerModaless* popup, MapObject* object, Livestock* animal);
    void openSeedUI(Field* field);
    void openObjectUI(Building* building);
    void updateObjectUI(Building* building);
    void openMineUI(Building* mine);
    void openFisherUI(Building* fisher);
    void openFishShowUI(Item* fish, MapObject* fisher);
    void openHarvestUI(MapObject* object);
    void openRemoveUI(MapObject* object);
    void openRemoveUIWithHelpRequest(MapObject* object);
    void openPastureUI(Pasture* pasture);
    void openPastureUI(Pasture* pasture, Livestock* animal);
    void openProgressUI(MapObject* object);
    void closeProgressUI();
    void openMachineInfoUI(MapObject* object);
    void openMapExpandUI(MapObject* plot);
    void openUnlockObjectUI(Building* building);
    void openSiloUI();
    void openBarnUI();
    void openSiloExpandUI() override;
    void openBarnExpandUI() override;

    // --- Things that fly and sink: Farm/StageEffects.cpp ---------------------------------------------------
    using StageInterface::showInput;
    void showInput(MapObject* object, Item* item, int count, float wait);
    void showFieldInput(MapObject* field, Item* seed, float wait);
    /// The item is in its store already; the experience is credited here. Gathered is what was found by the
    /// way.
    void showOutput(MapObject* object, Item* item, float wait, bool gathered);
    void showOutput(Point at, Item* item, int count, int exp, float wait, bool gathered);
    void showGetItemEffect(Point onMap, float wait);
    void showInventoryGauge(const Item& item, int from, int to, float wait, bool gathered);
    void showKeepEffect(MapObject* object, float wait);
    void showSignDecoEffect();
    void showFullScreenEffect(const std::string& file, const std::string& sequence, Point at);

    // --- Rewards, money and experience: Farm/StageRewards.cpp ----------------------------------------------
    std::optional<Flight> wayOf(const Reward& prize, bool byMail) override;
    /// Only shows the reward. The experience that comes with it is credited here.
    void showReward(Point at, const Price& reward, int exp, float wait);
    /// These credit what they show, unless they are told not to.
    void showExpEffect(Point at, int exp, float wait);
    void showExpEffect(MapObject* object, int exp, float wait);
    void showCoinEffect(Point at, int amount, float wait, bool credit);
    void showCoinEffect(MapObject* object, int amount, float wait);
    void showGemEffect(Point at, int amount, float wait, bool credit);
    void showCouponEffect(Point at, int amount, float wait, CURRENCY_TYPE currency);

    // --- Ribbons, hearts and scores fly to their gauges: Farm/StageGauges.cpp ------------------------------
    void showRibbonOutput(Point at, int objectId, int count, float wait);
    void showRibbonGauge(int objectId, int from, int to, float wait);
    void onRibbonOutputEnd(int objectId);
    void showVisitRewardOutput(Point at, int count, float wait);
    void onVisitRewardOutputEnd();
    void showRankScoreOutput(Point at, int count, float wait);
    void showRankScoreGauge(int from, int to, float wait);
    void showContributionOutput(Point at, int count, float wait);
    void showContributionGauge(int from, int to, float wait);

    // --- The shop, and marks on the HUD: Farm/StageMarks.cpp -----------------------------------------------
    /// Once; from then on it waits out of the scene while it is closed.
    void loadShop();
    /// Null until the player has been on his own farm.
    Shop* shop();
    void openShop();
    void openShopObject(int objectId);
    void refreshShop(bool reload) override;
    /// Adds to the number on the shop button; 0 hides it.
    void setShopNewMark(int count);
    bool isShopNewMarkVisible() const;
    void showShopBtnIndicator(bool show);
    void showShopBtnIndicatorIfExist(bool show);
    void showGachaBtnIndicator(bool show);
    /// Lets go of the popups that screens keep for their next opening.
    void clearGlobalVariable();

    // --- Levels, mastery, achievements and missions: Progress/StageProgress.cpp ----------------------------
    /// Celebrates a new level. True when there is one.
    bool refreshLevelByExp();
    void showLevelupNoticeByTest();
    void openMasteryUI(Building* building);
    void openMasteryNoticeUI(MapObject* building);
    void openMasteryBonusUI(MapObject* building);
    void openMasterySpUI(MapObject* building);
    void openMasteryRibbonUI(int objectId, int count);
    void openAchieveUI();
    void showAchieveNew(bool show) override;
    void openDailyMissionUI();
    void showRouletteNotice();

    // --- Orders, visitors and the train: Orders/StageOrders.cpp --------------------------------------------
    /// Null while the farm has none.
    OrderTruck* orderTruck() const;
    TrainStation* trainStation() const;
    Truck* truck() const;
    Train* trainActor();
    Truck* addTruck();
    NPC* addNpc(const std::string& name, Callback callback = {});
    Train* addTrain();
    void resetTrain();
    void openOrderBoardUI();
    void openOrderBoardUIAndMapCenter();
    /// The slots are those whose express buttons work again.
    void refreshOrderBoard(const std::vector<int>* slots = nullptr);
    void showOrderDelivery(int slot);
    void showOrderComplete(int slot);
    void claimOrderReward();
    void onGetNpcOrders();
    void refreshNpcOrders();
    void openNPCOrderUI(OrderNpc* order);
    bool isTrainStationOpened() const;
    void onGetMassOrders();
    void refreshMassOrders();
    /// Asks for it now, or only after a while.
    void awaitNextTrain(bool asksNow);
    void openMassOrderUI();
    void openMassOrderPreview();
    void refreshMassOrderUI();
    void closeMassOrderUI();
    void refreshMassOrderHelpNotice();
    void refreshMassOrderFillableNotice();
    void showTrainStationAlarm();
    void refreshAdNotice();
    void showTrainCompleteEffect();
    void refreshHelp();
    void refreshMassOrderBonus();
    void showMassOrderBonus(bool unlocked, const std::string& file);
    void hideMassOrderBonus();
    void readyMassOrderBonusShowUI();
    void openMassOrderBonusShowUI(const Price& reward);

    // --- Residents and workers: Residents/StageResidents.cpp -----------------------------------------------
    void openResidentUI();
    void openResidentBookUI();
    void openResidentInfoUI(int residentId);
    void openResidentProgressUI(Resident* resident);
    void refreshResidentEditUI();
    void openResidentCollectionUI(int slot);
    void closeResidentCollectionUI();
    void openResidentDetailUI(int mode, int residentId, int previousLevel, int previousExp);
    void openResidentDetailUI(const Reward* reward, int eventId);
    void openResidentBuyPickDetailUI(int mode, int residentId, int previousLevel, int previousExp,
                                     bool reveal);
    void openWorkerInfoUI(Resident* worker);
    /// The id is that of the resident whom the choice replaces; 0 for an empty place.
    void openWorkerCollectionUI(int residentId, WorkerBuilding* building);
    int getWorkerCollectionUISlot() const;
    void closeWorkerCollectionUI();
    void refreshHouseResidentMark();
    void setResidentCountMark();

    // --- Tutorials: Tutorial/StageTutorial.cpp -------------------------------------------------------------
    /// Of "STAGE", "SHOP" …; null for a category that the stage does not keep.
    TutorialMgr* tutorial(const std::string& category);
    void initTutorial();
    void uninitTutorial() override;
    void activateTutorial(const std::string& category);
    void activateIndicator(const std::string& category, int index);
    void deactivateIndicator(const std::string& category);
    void showUnlockHouse();

    // --- Friends and the profile: Social/StageSocial.cpp ---------------------------------------------------
    void openSocialList();
    void requestSocialListAll();
    void refreshSocialList();
    void onGetSocialInfo();
    void unlockSocialBtn();
    void openBlockUI();
    void refreshBlockUI();
    void setUserHomeBlock();
    void refreshInviteFriendsUI();
    void showInviteFriendUI(const std::string& friendCode);
    void hideInviteFriendUI();
    void showInviteFriendCheckUI(const std::string& text, const std::string& pictureUrl,
                                 const std::string& name, const std::string& friendCode);
    void hideInviteFriendCheckUI();
    /// False while the link waits for the loading screen to go.
    bool processAppLinks(bool force);
    /// Edits the name, or else the message.
    void openFarmNameUI(bool name);
    void openFarmNameUIContract();
    void closeFarmNameUI();
    void showProfileUnavilable();
    void showVisitRewardGauge(int from, int to, float wait);
    bool m_farmNameFlag = false; ///< the profile opens again when its editor closes
    static inline std::int64_t& s_socialLastGetTime = classWide<std::int64_t>();
    static inline int& g_socialLoadCount = classWide(0); ///< lists that are still to come

    // --- Mail and the guest book: Mail/StageMail.cpp -------------------------------------------------------
    void openMailUI();
    void refreshMailUI(bool all);
    void showMailNew(bool isNew);
    void showMainADRewardDetailUI(const Reward* reward);
    /// Asks now, and again every minute.
    void guestBookGet();
    void showGuestBookNew(bool show) override;
    void refreshGuestBookNewTap() override;

    // --- The market: Market/StageMarket.cpp ----------------------------------------------------------------
    RoadsideShop* roadsideShop() const;
    void openRoadsideShopUI();
    void refreshRoadsideShop(bool loaded);
    void openBillboardUI();
    void refreshBillboardUI(bool fromFirstPage, bool wasReset);

    // --- Gems: GemShop/StageGemShop.cpp --------------------------------------------------------------------
    void openGemShopUI() override;
    void refreshGemShopUI(bool byEvent) override;
    void openInsufficientDiaUI() override;
    void openTargetPackageBuyUI();
    void doPurchaseTargetPackage();
    /// These offer for gems what the player lacks. The mode is a BuyItemUI::MODE.
    void openBuyItemUI(int mode, MakeItemInterface* requester, const std::vector<ObjectPrice>& missing);
    void openBuyItemUIAsMake(MakeItemInterface* requester, Item* item, int extraPercent);
    void openBuyObjectUI(MakeObjectInterface* maker, ObjectPriceInterface* prices);

    // --- Gacha: Gacha/StageGacha.cpp -----------------------------------------------------------------------
    void refreshGachaShop();
    void openCouponGachaDetailUI(const Reward* reward, int gachaId);
    void openFrptGachaDetailUI(const Reward* reward);
    void openChoiceGachaResidentDetailUI(int gachaId, int mode, int residentId, int previousLevel,
                                         int previousExp);
    void openGachaItemMixUI();
    void refreshGachaItemMixUI();
    void openMixGachaDetailUI(const Reward* reward, int gachaId);
    void openMixGachaResidentDetailUI(int gachaId, int mode, int residentId, int previousLevel,
                                      int previousExp);

    // --- The mystery box and mystery objects: Mystery/StageMystery.cpp -------------------------------------
    void showMysteryBox();
    void hideMysteryBox();
    void readyMysteryBoxOpen();
    void openMysteryBoxShowUI();
    void showMysteryObject();
    void showMysteryPayObject();
    MysteryObject* findMysteryObject(int key);
    MysteryPayObject* findMysteryPayObject(int key);
    void hideMysteryObject(int key);
    void hideMysteryPayObject(int key);
    void openMysteryObjectShowUI(int key);
    void openMysteryPayObjectShowUI(int key);
    /// For the end of their event.
    void hideAllMysteryObjects();
    void hideAllMysteryPayObjects();

    // --- Events begin and end; each refresher sets its own timer: Events/StageEvents.cpp -------------------
    void refreshBillboardEvent();
    void refreshContributionEvent();
    void refreshBingoEvent();
    void refreshGachaItemMixEvent();
    void refreshSecretShopEvent();
    void refreshLimitedShopEvent();
    void refreshEventBuildingEvent();
    void refreshTargetPackageEvent();
    void refreshMysteryObjectEvent(bool request);
    void refreshMysteryPayObjectEvent(bool request);
    void refreshPuzzleEvent();
    void refreshResidentEventReward();
    void refreshLoginStampEvent();
    void refreshComposEvent();
    void refreshOrderRewardEvent();
    void refreshWelcomeMissionEvent();
    /// Fruit trees whose harvests are used up start anew.
    void refreshAbnormalObject();

    // --- The camera introduces events: Events/StageEventCamera.cpp -----------------------------------------
    /// Shows the player one event that is new to him.
    void moveEventCamera();
    void moveEventCameraEnd();
    bool checkStartHomeOpenUI() const;

    // --- The screens of events: Events/StageEventScreens.cpp -----------------------------------------------
    void openEventBoardUI();
    void showEventBoardNotice(const std::string& type) override;
    void openItemGetEventUI(const std::string& url);
    void openRankingUI();
    void refreshRankingUI();
    void openContributionUI();
    void refreshContributionUI();
    void closeContributionUI();
    void showContributionNotice();
    void openBingoUI();
    void refreshBingoUI();
    void openSecretShopUI();
    /// The shop itself, or else its missions.
    void openLimitedShopUI(bool shop);
    void showLimitedShopEffect();
    void openEventBuildingShopUI();
    void openEventBuildingInfoUI(Resident* worker);
    void openEventBuildingCollectionUI(int residentId, EventBuilding* building);
    int getEventBuildingCollectionUISlot() const;
    void closeEventBuildingCollectionUI();
    void openPuzzleEventUI();
    void refreshPuzzleEventUI();
    void showPuzzleEventAlarm();
    void openComposeUI();
    void openBattleCombatCollectionUI(int slot, const std::string& attribute, int mode);
    void refreshBattleCombatCollection();
    void closeBattleCombatCollectionUI();
    void openBattleRankingUI();
    void refreshBattleRanKingUI();

    // --- What events give: Events/StageEventOutputs.cpp ----------------------------------------------------
    void showEventItemEffect(Point at, const std::string& type, std::int64_t id, int count, float wait);
    void showEventCurrencyEffect(Point at, Point target, int eventCurrency, int amount, float wait);
    void showEventShareDataEffect(Point at, Point target, EVENT_SHARE_DATA_TYPE type, int amount, float wait);

    // --- Rewards for coming back: Retention/StageRetention.cpp ---------------------------------------------
    void openLoginEventUI();
    void openLoginEventPopup();
    void openLoginBonusShowUI();
    void openComebackLoginEventUI();
    void closeComebackLoginEventUI();
    void openComebackLoginBonusShowUI();
    void openLoginStampUI();
    void openWelcomeMissionUI();
    void showWelcomeMissionAllComplete();
    void showWelcomeMissionEventAlarm(bool show);

    // --- Notices, banners and the portal: Options/StageNotices.cpp -----------------------------------------
    /// Opens the next notice of the start, or of a return home; after the last, what follows them. True when
    /// notices were shown.
    bool openNoticeUI(bool startup);
    /// The music of the farm takes over from that of the loading screen, or goes on.
    void startBgm();
    void refreshBanner() override;
    void onBanner(Node* button);
    /// The players' community greets him at home, once nobody has spoken to him and no window has been open
    /// for a moment.
    void openQuarl();

    // --- The way to the fishing grounds: Tsuri/StageTsuriEntrance.cpp --------------------------------------
    void addTsuriEntranceNPC(bool walkOut);
    void removeTsuriEntranceNPC();
    void openUnlockTsuriUI(TsuriEntrance* boat);

    // --- What arrives for the house: House/StageHouseOutputs.cpp -------------------------------------------
    void onMailAttachHouse(const Reward& forHouse, const Reward& other);
    void showHouseInventoryGauge();

private:
    void onUILoaded() override;
    void onScreenOpened(UILayer* screen) override;
    void onScreenClosed(UILayer* screen, bool wasCurrent) override;
    void refreshPortraits() override;
    void onMoving(bool isMoving) override;
    void forget() override;
    bool routesTouches() const override { return true; }
    LayerTouch* routedMap() override;
    /// Null, with an assertion, while there is no map.
    MapLayer* expectMap() const;
    /// False without an event; the player is then told that it is over.
    bool expectEvent(const EventInfo* running);
    /// False while the tutorial has not come so far; it then points to what is next.
    static bool expectFlag(const std::string& flag);
    /// Closes a screen, if there is one, that has no right to refuse.
    static void closeOrAssert(UILayer* screen, const char* complaint);
    Flight wayToHouse(const Reward& prize);
    /// The icon of an object that goes into the store.
    void flyToShop(Point from, const Object& kind, float wait, Action atLast = {});
    /// Plays a UI file once over the whole screen.
    void celebrate(const std::string& file);

    void showProgress(int phase, const char* textKey, const char* plainTitle);
    void downloadGuestBookIcons();
    void onGuestBookIconDownloaded();
    void onGetSocial();
    void requestPeople();
    void prepareOwnFarm();
    void prepareVisit();
    void showHudMode(bool atHome);
    void welcomeAfterLogin();
    void welcomeBackHome();
    void refreshEvents();
    void loadTutorials();
    void saveTutorials();
    void setHudEnabled(bool enabled);

    Weak<MapLayer> m_mapLayer;
    Weak<Level> m_level;
    Weak<MoneyHUD> m_moneyHUD;
    Named<Menu> m_socialBtnMenu;
    Named<SocialBtn> m_socialBtn;
    Named<Picture> m_socialLock;
    Named<Menu> m_shopBtnMenu;
    Named<JellButton> m_shopBtn;
    Named<Menu> m_bannerMenu;
    Numbered<JellButton, 3> m_bannerBtns;
    Numbered<NewMark, 3> m_bannerNews;

    bool m_mainUIState = true; ///< the HUD is shown
};
