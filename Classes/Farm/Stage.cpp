// The stage: its scene, its map and the HUD on it.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Buildings/FisherUI.h"
#include "Buildings/MineUI.h"
#include "Buildings/ProductProgress.h"
#include "Buildings/WorkerProductUI.h"
#include "Comm/SslComm.h"
#include "Data/DataMgr.h"
#include "EventBuilding/EventBuildingProductUI.h"
#include "Events/EventInventoryGauge.h"
#include "Farm/SocialBtn.h"
#include "Farm/StageLayout.h"
#include "Growing/HarvestUI.h"
#include "Growing/PastureUI.h"
#include "House/HouseInventoryGauge.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryGauge.h"
#include "Map/MapLayer.h"
#include "MapObjects/MapObjectEditUI.h"
#include "MapObjects/RemoveUI.h"
#include "Progress/Level.h"
#include "Progress/RibbonGauge.h"
#include "Ranking/ScoreGauges.h"
#include "Residents/ResidentMgr.h"
#include "Social/VisitRewardGauge.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/readUI.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "engine/Scene.h"

// --- The scene ---------------------------------------------------------------------------------------------

Stage* Stage::g_stage = nullptr;

Ref<Scene> Stage::scene()
{
    // The table tells the reader which class to build for the nodes of these two names. Until the
    // reading is done, g_stage still holds its former value, so code that runs meanwhile does not
    // reach the new stage through it.
    const auto scene = readUI<Scene>("stage", ClassTable().add<Stage>("Stage").add<SocialBtn>("SocialBtn"));
    // A failure clears the pointer even if an earlier stage is still there.
    g_stage = scene ? scene->firstChild<Stage>() : nullptr;
    if (!g_stage) {
        logAssert("Stage creation failure!");
        return nullptr;
    }
    return scene;
}

// Each string ties a member to the node of that name, so a node renamed in the UI file needs the
// same change here. {n} takes the number of one of the three banners.
Stage::Stage()
    : m_socialBtnMenu(this, "social_btn_menu"),
      m_socialBtn(this, "social_btn"),
      m_socialLock(this, "social_lock"),
      m_shopBtnMenu(this, "shop_btn_menu"),
      m_shopBtn(this, "shop_btn"),
      m_bannerMenu(this, "banner_menu"),
      m_bannerBtns(this, "banner_btn{n}"),
      m_bannerNews(this, "banner_new{n}")
{
}

Stage::~Stage()
{
    // The next stage is built before this one goes, and has taken the check over.
    if (g_stage != this)
        return;
    // Only the current stage gets here. A replaced one would otherwise clear the pointer to its
    // successor.
    g_stage = nullptr;
    ResidentMgr::instance()->stopTrainPlayCheck();
}

bool Stage::init()
{
    // When the base fails, the shared managers below are left untouched.
    if (!StageInterface::init())
        return false;
    SslComm::instance()->moveInto(this);
    TsuriInventoryMgr::instance()->clear();
    ResidentMgr::instance()->introduced = false;
    // Ended by the destructor, provided this is still the current stage by then.
    ResidentMgr::instance()->startTrainPlayCheck();
    return true;
}

void Stage::onUILoaded()
{
    on("social_list", [this] { openSocialList(); });
    on("shop", [this] { openShop(); });
    on("onBanner", [this](Node* button) { onBanner(button); });
    // The menus start disabled, so the handlers above wait until something enables them.
    for (Menu* menu : {m_socialBtnMenu.get(), m_shopBtnMenu.get(), m_bannerMenu.get()}) {
        menu->setZ(stageZ::kHud);
        menu->setEnabled(false);
    }
}

// --- Map and HUD -------------------------------------------------------------------------------------------

void Stage::initMap()
{
    // Removing by tag first lets this run again without leaving two maps on the stage.
    removeChildByTag(stageTag::kMap);
    const auto map = make<MapLayer>();
    // The member is only a weak reference: the local one keeps the map alive until addChild takes
    // it. When no map could be made, the member becomes null and expectMap reports it.
    m_mapLayer = map;
    if (map)
        addChild(map, stageZ::kMap, stageTag::kMap);
}

MapLayer* Stage::expectMap() const
{
    if (!m_mapLayer)
        logAssert("m_mapLayer is nullptr.");
    return m_mapLayer;
}

void Stage::initUI()
{
    // Several nodes can share a tag, and childByTag yields one at a time, so each tag is asked
    // until nothing is left. The removal at the end of the body is what lets the loop finish.
    for (const int tag : {stageTag::kLevel, stageTag::kMoney, stageTag::kPopup, stageTag::kGauge})
        while (Node* former = childByTag(tag)) {
            // The current screen may be one of these nodes; without this, m_curUI would go on
            // naming a screen that has left the stage.
            if (former == m_curUI)
                m_curUI = nullptr;
            removeChild(former);
        }

    // As with the map, the member is weak and the local reference holds the panel until it is
    // added. A panel that fails to load leaves its member null, and the rest is still built.
    const auto level = Level::createFromUIFile();
    m_level = level;
    if (level)
        addChild(level, stageZ::kHud, stageTag::kLevel);
    const auto money = MoneyHUD::createFromUIFile();
    m_moneyHUD = money;
    if (money)
        addChild(money, stageZ::kMoney, stageTag::kMoney);

    // The product popups get a height of their own, kProductPopup; the others, SeedUI among them,
    // share kScreen.
    addPopup(SeedUI::createFromUIFile(), stageZ::kScreen, "Failed to load SeedUI");
    addPopup(ProductUI::createFromUIFile(), stageZ::kProductPopup, "Failed to load ObjectUI.");
    addPopup(WorkerProductUI::createFromUIFile(), stageZ::kProductPopup, "Failed to load ObjectUI.");
    addPopup(EventBuildingProductUI::createFromUIFile(), stageZ::kProductPopup, "Failed to load ObjectUI.");
    addPopup(MineUI::createFromUIFile(), stageZ::kScreen, "Failed to load MineUI.");
    addPopup(FisherUI::createFromUIFile(), stageZ::kScreen, "Failed to load FisherUI.");
    addPopup(HarvestUI::createFromUIFile(), stageZ::kScreen, "Failed to load HarvestUI.");
    addPopup(RemoveUI::createFromUIFile(), stageZ::kScreen, "Failed to load RemoveUI.");
    addPopup(MapObjectEditUI::createFromUIFile(), stageZ::kScreen, "Failed to load MapObjectEditUI.");
    addPopup(PastureUI::createFromUIFile(), stageZ::kScreen, "Failed to load PastureUI.");
    addPopup(ProductProgress::createFromUIFile(), stageZ::kScreen, "Failed to load ProgressUI");

    addGauge(InventoryGauge::createFromUIFile(), "Failed to load InventoryGauge");
    addGauge(RibbonGauge::createFromUIFile(), "Failed to load RibbonGauge");
    addGauge(VisitRewardGauge::createFromUIFile(), "Failed to load VisitRewardGauge");
    addGauge(RankScoreGauge::createFromUIFile(), "Failed to load RankScoreGauge");
    addGauge(ContributionGauge::createFromUIFile(), "Failed to load ContributionGauge");
    // With the flag at 0 this gauge is not built, so whoever wants it must allow for its absence.
    if (DataMgr::factors().houseingOpenFlagKr != 0)
        addGauge(HouseInventoryGauge::createFromUIFile(), "Failed to load HouseInventoryGauge");
    // The lambda's own reference ends with the return, so the pointer it hands back relies on
    // addGauge having put the gauge on the stage. A failed load gives null.
    const auto addEventGauge = [this](const char* file, const char* failure) {
        const auto gauge = EventInventoryGauge::createFromUIFile(file);
        addGauge(gauge, failure);
        return gauge.get();
    };
    // The season file is loaded twice, for two separate gauges; only the second is remembered, as
    // the puzzle gauge.
    addEventGauge(EventInventoryGauge::kSeasonFile, "Failed to load EventInventoryGauge");
    // Both pointers are replaced together, so a repeated initUI does not leave them at the gauges
    // of the former HUD.
    stageState<EventGauges>() = {
        .puzzle = addEventGauge(EventInventoryGauge::kSeasonFile, "Failed to load PuzzleEventInventoryGauge"),
        .compose =
            addEventGauge(EventInventoryGauge::kLaboratoryFile, "Failed to load ComposeEventInventoryGauge")};
}

LayerTouch* Stage::routedMap()
{
    // Without a map this returns null quietly, whereas expectMap logs it.
    return m_mapLayer;
}
