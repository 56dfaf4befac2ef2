/*
 * Flies the farm prizes won on another stage into a gauge that counts them, opens the gem and
 * diamond dialogs above other screens, and sets the timers for the reports. init() builds the
 * gauge hidden through the virtual initUI(). wayOf() then hands out a flight whose callbacks open
 * the gauge on the way and play the sound on arrival. It reads the counts from what the player
 * owns at that moment, so a prize has to be credited before its way is asked for.
 */
#include "Modes/StageExFarm.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "GemShop/GemShopMgr.h"
#include "GemShop/GemShopUI.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/award.h"
#include "Modes/FarmInventoryGauge.h"
#include "Modes/Flight.h"
#include "Platform/KoravelManager.h"
#include "engine/View.h"

#include <algorithm>

namespace {

constexpr int kScreenZ = 95;
constexpr int kGaugeZ = 97;
constexpr float kGaugeBelowTop = 74;
constexpr float kCountSeconds = 0.25f;
constexpr float kUntilCountSeconds = 0.5f;

constexpr float kFirstReportSeconds = 5;
constexpr float kUserReportSeconds = 300;
constexpr float kEventReportSeconds = 60;

// An OBJECT counts as mapped plus mappable; every other type is asked of payment::held() by its
// kind and id. The id is narrowed from 64 bits, so it has to fit an int.
int ownedCount(const Reward& prize)
{
    const int id = static_cast<int>(prize.id);
    const ObjectCount count = InventoryMgr::instance()->getObjectCount(id);
    return prize.type == "OBJECT" ? count.mapped + count.mappable
                                  : payment::held({Price::kindOf(prize.type), id});
}

} // namespace

bool StageExFarm::init()
{
    // initUI() is virtual, so a mode's override runs here, and only once the base has come up.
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
    // The member is a weak reference; being a child of the stage is what keeps the gauge alive.
    addChild(gauge, kGaugeZ);
    return true;
}

int StageExFarm::dialogZ() const
{
    return kScreenZ;
}

void StageExFarm::showEffect(Point from, const std::string& type, std::int64_t id, int count, bool toMail,
                             float wait)
{
    const Reward prize{.type = type, .id = id, .value = count};
    toMail ? letFlyToMailbox(from, prize, wait) : award(prize, {.from = from, .wait = wait});
}

std::optional<Flight> StageExFarm::wayOf(const Reward& prize, bool)
{
    const int owned = ownedCount(prize);
    // Owned already includes the prize: with 12 owned and a prize of 5, the gauge counts from 7 to
    // 12. With 3 owned and a prize of 5, it starts at 0 and not at -2.
    const int before = std::max(owned - prize.value, 0);
    return Flight{
        .to = Flight::target(this, m_farmInventoryGauge ? m_farmInventoryGauge->getIconWorldPos() : Point()),
        .z = kGaugeZ,
        .onTheWay = call([=, this] { showFarmInventoryGauge(before, owned, kUntilCountSeconds); }),
        .onArrival = call([this] { playFarmAcquisitionSound(); })};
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
    presentOnTop(GemShopUI::createFromUIFile(), kScreenZ); // the shop that led here stays
}

void StageExFarm::refreshGemShopUI(bool byEvent)
{
    // shown() finds open screens only, so a refresh with the shop closed does nothing.
    if (auto* screen = shown<GemShopUI>())
        byEvent ? screen->refreshByEvent() : screen->refreshPrices();
}

void StageExFarm::openInsufficientDiaUI()
{
    presentOnTop(InsufficientDiaUI::createFromUIFile(), kScreenZ);
}

void StageExFarm::catchUpAfterLogin()
{
    Comm* server = Comm::instance();
    server->getUserCurrency();
    KoravelManager::instance()->koravelBillingInitialize();
    // The two calls above go out every time, the requests below only after a fresh login. The flag
    // is read here and not reset.
    if (!EnvMgr::instance()->justLoggedIn)
        return; // the farm has asked for all of this
    server->getUserProfileURL();
    server->followingGet();
    server->followerGet();
    server->getAchieve();
    server->userEventAllGet();
}

// --- Reports -----------------------------------------------------------------------------------------------

void StageExFarm::scheduleReports()
{
    // Both reports start after 5 seconds, then user info repeats every 300 and events every 60.
    // clear() unschedules everything, so a stage that is filled again has to call this again.
    schedule("sendUserInfo", every(kUserReportSeconds).startingAfter(kFirstReportSeconds),
             [this](float) { sendUserInfo(); });
    schedule("flushCustomEvent", every(kEventReportSeconds).startingAfter(kFirstReportSeconds),
             [this](float) { flushCustomEvent(); });
}
