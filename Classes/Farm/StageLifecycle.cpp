// The stage: the player goes away and comes back, and what the farm forgets before the next one.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Battle/BattleCombatMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "GemShop/GemShopMgr.h"
#include "Growing/Field.h"
#include "Growing/FruitTree.h"
#include "Mail/GuestBookMgr.h"
#include "Map/MapLayer.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/ComposeEventMgr.h"
#include "Mystery/GachaItemMixEventMgr.h"
#include "Orders/DeliveryMgr.h"
#include "Orders/OrderMgr.h"
#include "Orders/Truck.h"
#include "Ranking/ContributionMgr.h"
#include "Residents/ResidentMgr.h"
#include "Retention/loginChain.h"
#include "Shops/SecretShopMgr.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/SimpleTimer.h"
#include "host/DeveloperKey.h"

#include <set>

namespace {

// Handles the player's leaving and returning, and the clearing of what belongs to one farm. On
// return, the own farm's truck, mass orders and next login day are seen to first, then trees
// waiting for help are asked about at any farm. Clearing saves the tutorials and empties the
// orders, while forget resets the feature managers and the map's objects. The ids of the crops at
// home are kept outside the stage, so that isPlantedCrop can still answer while another farm is
// shown.
constexpr double kTruckGivesUpSeconds = 10;

void resetFeatures()
{
    ResidentMgr::instance()->clearAll();
    SimpleTimer::instance()->cleanUp();
    DeliveryMgr::instance()->clear();
    GuestBookMgr::instance()->clear();
    ContributionMgr::instance()->reset();
    BingoEventMgr::instance()->reset();
    GachaItemMixEventMgr::instance()->reset();
    SecretShopMgr::instance()->reset();
    SecretShopMgr::instance()->buying = false;
    ComposeEventMgr::instance()->reset();
    GemShopMgr::instance()->m_purchaseInfo = {};
}

auto& g_cropsAtHome = classWide<std::set<int>>(); ///< as he has left them

void noteCrops(const MapLayer* map)
{
    // Without a map, without fields or at another's farm the old note stays as it is, so an
    // emptied map can't wipe it.
    if (!map || map->m_fieldList.empty() || !EnvMgr::instance()->isOwnHome())
        return;
    g_cropsAtHome.clear();
    // Both the growing and the finished crop count. As this is a set, twelve fields of one crop
    // leave a single id.
    for (MapObject* field : map->m_fieldList)
        for (const Item* crop : {field->getMakingItem(), field->getCompletedItem()})
            if (crop)
                g_cropsAtHome.insert(crop->id);
}

} // namespace

// --- Away and back -----------------------------------------------------------------------------------------

void Stage::onEnterBackground()
{
    closeMassOrderUI();
}

void Stage::onEnterForeground(double secondsAway)
{
    if (EnvMgr::instance()->isOwnHome()) {
        // Exactly 10 seconds away leaves the truck alone; anything longer resets it.
        if (secondsAway > kTruckGivesUpSeconds && truck())
            truck()->reset();
        refreshMassOrders(); // a full train pays before it goes
        OrderMgr::instance()->checkOrderMass();
        loginChain::beginNextDay(*this);
    }
    refreshSyncObject();
    StageInterface::onEnterForeground(secondsAway);
    if (DataMgr::factors().houseingOpenFlagKr != 0)
        Comm::instance()->houseAlarmGet();
}

void Stage::refreshSyncObject()
{
    if (mapLayer())
        for (MapObject* object : mapLayer()->getMapObjects())
            if (const auto* tree = dynamic_cast<FruitTree*>(object); tree && tree->isWaitingForHelp())
                Comm::instance()->objectGet(tree->clientActionId());
}

bool Stage::isPlantedCrop(int itemId) const
{
    // At home this renews the note from the fields as they are now; elsewhere the last note
    // answers.
    noteCrops(m_mapLayer);
    return g_cropsAtHome.contains(itemId);
}

// --- An empty farm -----------------------------------------------------------------------------------------

void Stage::clear()
{
    ScreenLog::instance()->log(kLogTrace, "Stage::clear START");
    // Taken before the clearing below, while the fields can still be read.
    noteCrops(m_mapLayer);
    m_shopBtn->destroyIndicator();
    saveTutorials();
    OrderMgr::instance()->clear();
    Field::clearStackedItems();
    StageInterface::clear();
    // Does nothing if the map object edit UI is still visible.
    enableMenu();
    ScreenLog::instance()->log(kLogTrace, "Stage::clear END");
}

void Stage::forget()
{
    resetFeatures();
    BattleCombatMgr::instance()->clear();
    // The map layer itself stays; only its objects go.
    if (m_mapLayer)
        m_mapLayer->removeAllObject();
}

void Stage::onKeyReleased(Key key)
{
    // The short way to another farm for developers and scripts, at any level.
    if (key == host::kDeveloperKey && m_mapLayer && !isLoading()) {
        Comm::instance()->getUserHome(EnvMgr::kUncleId, false);
        Comm::instance()->req_user_home_data_get();
    }
    StageInterface::onKeyReleased(key);
}
