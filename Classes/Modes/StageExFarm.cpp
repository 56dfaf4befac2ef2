#include "Modes/StageExFarm.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "GemShop/GemShopMgr.h"
#include "GemShop/GemShopUI.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/FarmInventoryGauge.h"
#include "Modes/Flight.h"
#include "engine/View.h"

namespace {

constexpr int kScreenZ = 95;
constexpr int kGaugeZ = 97;
constexpr float kGaugeBelowTop = 74;
constexpr float kCountSeconds = 0.25f;
constexpr float kUntilCountSeconds = 0.5f;

constexpr float kFirstReportSeconds = 5;
constexpr float kUserReportSeconds = 300;
constexpr float kEventReportSeconds = 60;

int ownedCount(int id)
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    if (DataMgr::instance()->getObject(id))
        if (const ObjectCount count = wallet->getObjectCount(id); count.mapped + count.mappable > 0)
            return count.mapped + count.mappable;
    return DataMgr::instance()->getItem(id) ? wallet->getCount(id) : 0;
}

} // namespace

bool StageExFarm::init()
{
    return StageInterface::init() && initUI();
}

bool StageExFarm::initUI()
{
    const auto gauge = FarmInventoryGauge::createFromUIFile();
    m_farmInventoryGauge = gauge;
    if (!gauge) {
        logAssert("Failed to load FarmInventoryGauge");
        return false;
    }
    gauge->setPosition(View::designSize().width / 2, View::designSize().height - kGaugeBelowTop);
    gauge->setVisible(false);
    addChild(gauge, kGaugeZ);
    return true;
}

void StageExFarm::showFarmAcquisition(Point from, int id, const std::string& icon, int amount, float wait)
{
    const int count = ownedCount(id);
    Flight{.icon = icon,
           .count = amount,
           .from = from,
           .to =
               Flight::target(this, m_farmInventoryGauge ? m_farmInventoryGauge->getIconWorldPos() : Point()),
           .wait = wait,
           .z = kGaugeZ,
           .onTheWay = call([=, this] { showFarmInventoryGauge(count, count + amount, kUntilCountSeconds); }),
           .onArrival = call([this] { playFarmAcquisitionSound(); })}
        .start(this);
}

void StageExFarm::showFarmInventoryGauge(int fromCount, int toCount, float wait)
{
    // A gauge with nothing to count would never close again.
    if (!m_farmInventoryGauge || toCount <= fromCount)
        return;
    m_farmInventoryGauge->open();
    m_farmInventoryGauge->addGaugeAnimation(fromCount, toCount, wait, kCountSeconds);
}

// --- Gems --------------------------------------------------------------------------------------------------

void StageExFarm::openGemShopUI()
{
    GemShopMgr::instance()->clearGemInfo();
    present(GemShopUI::createFromUIFile(), kScreenZ);
}

void StageExFarm::refreshGemShopUI(bool byEvent)
{
    if (auto* screen = shown<GemShopUI>())
        byEvent ? screen->refreshByEvent() : screen->refreshPrices();
}

void StageExFarm::openInsufficientDiaUI()
{
    presentOnTop(InsufficientDiaUI::createFromUIFile(), kScreenZ);
}

// --- Reports -----------------------------------------------------------------------------------------------

void StageExFarm::scheduleReports()
{
    schedule("sendUserInfo", every(kUserReportSeconds).startingAfter(kFirstReportSeconds),
             [this](float) { sendUserInfo(); });
    schedule("flushCustomEvent", every(kEventReportSeconds).startingAfter(kFirstReportSeconds),
             [this](float) { flushCustomEvent(); });
}
