#include "Orders/TrainStation.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/BuildingUnlockInfoUI.h"
#include "MapObjects/ObjectBalloon.h"
#include "Orders/MassOrderNotice.h"
#include "Orders/OrderMgr.h"
#include "Platform/ADRewardMgr.h"
#include "Platform/StatisticsMgr.h"
#include "engine/Player.h"

namespace {

constexpr Point kHelpNoticePlace{30, -160};
constexpr Point kBalloonPlace{-90, 10};
constexpr int kAdBalloon = 10000; // its tag and its order
constexpr const char* kAdIcon = "ad_play";
constexpr int kOrdersBehindTheTrain = 2; // the bonus box is between them

const OrderMass& order()
{
    return OrderMgr::instance()->m_orderMass;
}

template <class T>
void drop(Ref<T>& child)
{
    if (const Ref<T> dropped = std::exchange(child, nullptr))
        dropped->removeFromParent();
}

} // namespace

TrainStation::TrainStation() = default;
TrainStation::~TrainStation() = default;

int TrainStation::calcZOrder()
{
    return Train::kZOrder - kOrdersBehindTheTrain;
}

// --- From a ruin to a station ------------------------------------------------------------------------------

void TrainStation::deserialize(const Json::Value& record)
{
    MapObject::deserialize(record);
    readConstruction(record, "TrainStation open info mismatch.");
    if (!m_isOpen) {
        m_isCompleteShown = isConstructionDone();
        showSite(UnderConstruction::STATION, m_isCompleteShown ? "complete_idle" : "build_idle");
        if (m_openableTime == 0)
            showRuin();
    }
    startTicking();
}

void TrainStation::showRuin()
{
    if (m_construction) {
        Player::of(m_construction)->stop();
        m_construction->setVisible(false);
    }
    drop(m_beforeConstruction);
    m_beforeConstruction = BeforeConstruction::createFromUIFile(BeforeConstruction::STATION);
    if (!m_beforeConstruction)
        return;
    m_beforeConstruction->setScale(isFlipped() ? -1 : 1, 1);
    addChild(m_beforeConstruction);
}

void TrainStation::onTick()
{
    if (!m_isOpen)
        Building::onTick();
    if (m_isOpen || m_isCompleteShown)
        stopTicking();
}

void TrainStation::unlock(const std::vector<UnlockValue>& prices, bool withGem)
{
    if (m_openableTime != 0)
        return logError("TrainStation unlock logic error.");
    Building::unlock(prices, withGem);
    m_openableTime = EnvMgr::instance()->serverNow() + m_object->buildTime;
    for (const UnlockValue& price : prices)
        if (price.amount != 0 && !price.isTaken)
            StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_OBJECT_MAKE_ObjectMake, price.currency,
                                     price.amount, m_object->code);
    takeUnlockPrice(prices);
    if (Stage* stage = Stage::g_stage) {
        stage->refreshHUD(false);
        stage->refreshLevel();
    }
    drop(m_beforeConstruction);
    doRandAni("idle");
    showSite(UnderConstruction::STATION, "build_new");
}

// --- Taps --------------------------------------------------------------------------------------------------

void TrainStation::onTouched(Touch*)
{
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    if (!EnvMgr::instance()->isOwnHome()) {
        bounce();
        if (m_isOpen)
            stage->openMassOrderUI();
    } else if (InventoryMgr::instance()->getLevel() < kLevel) {
        bounce();
        BuildingUnlockInfoUI::showBeside(this);
    } else if (m_isOpen) {
        bounce();
        isTrainWaiting() ? stage->openMassOrderUI() : stage->openMassOrderPreview();
    } else if (m_openableTime == 0) {
        stage->openUnlockObjectUI(this);
        bounce();
    } else if (!isConstructionDone() || isOpenCutsceneDone()) {
        touchSite();
        if (m_isOpen)
            stage->refreshMassOrders(); // asks for the first train
    }
}

void TrainStation::bounce()
{
    if (m_beforeConstruction)
        runSequence(m_beforeConstruction, Player::of(m_beforeConstruction), "click", false, isFlipped());
    else
        Building::bounce();
}

// --- The train ---------------------------------------------------------------------------------------------

bool TrainStation::isTrainWaiting()
{
    return order().m_regTime != 0 && order().m_regTime <= EnvMgr::instance()->serverNow() &&
           order().isTrainWaiting();
}

void TrainStation::alarm()
{
    doRandAni("alarm");
}

void TrainStation::animateNotice()
{
    if (EnvMgr::instance()->isOwnHome() || order().m_boxCount == 0 || order().getHelpCount() == 0)
        return drop(m_helpNotice);
    if (m_helpNotice)
        return;
    m_helpNotice = MassOrderNotice::createFromUIFile();
    if (!m_helpNotice) {
        ScreenLog::instance()->trace("m_helpNotice is nullptr.");
        return;
    }
    m_helpNotice->setPosition(kHelpNoticePlace);
    addChild(m_helpNotice);
    m_helpNotice->play();
}

void TrainStation::showFillableNotice()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    if (!isTrainWaiting() || !order().isBoxFillable())
        return hideFillableNotice();
    if (m_completeNotice)
        return;
    m_completeNotice = ObjectBalloon::createFromUIFile<ResidentReward>("resident_reward");
    if (!m_completeNotice) {
        ScreenLog::instance()->trace("m_completeNotice is nullptr.");
        return;
    }
    m_completeNotice->setPosition(kBalloonPlace);
    addChild(m_completeNotice);
    m_completeNotice->open();
}

void TrainStation::hideFillableNotice()
{
    drop(m_completeNotice);
}

void TrainStation::showAdNotice()
{
    if (!(ADRewardMgr::instance()->getADRewardState(AD_REWARD_ORDER_MASS) & AD_STATE_AVAILABLE))
        return hideAdNotice();
    if (auto* shown = dynamic_cast<ObjectBalloon*>(childByTag(kAdBalloon))) {
        if (Player::of(shown)->running().empty())
            shown->play(kAdIcon);
    } else if (const auto balloon = ObjectBalloon::createFromUIFile<ObjectBalloon>("npc_talk_think_aditem")) {
        balloon->play(kAdIcon);
        balloon->setPosition(kBalloonPlace);
        addChild(balloon, kAdBalloon, kAdBalloon);
    }
}

void TrainStation::hideAdNotice()
{
    if (Node* balloon = childByTag(kAdBalloon))
        balloon->removeFromParent();
}
