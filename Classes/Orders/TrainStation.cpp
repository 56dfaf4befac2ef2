/*
 * Decides what a tap on the station does and which balloons it wears, from the state of the
 * building, whose farm it is, and the train order in OrderMgr. A tap on the own farm goes through
 * touchBeforeUse() first and reaches the order screens only if that declines it. The three notices
 * can be called repeatedly: each checks its condition, removes a balloon that no longer applies
 * and leaves one that is already up. Two balloons are held in members, while the advert's is found
 * by its tag.
 */
#include "Orders/TrainStation.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "MapObjects/ObjectBalloon.h"
#include "Orders/MassOrderNotice.h"
#include "Orders/OrderMgr.h"
#include "Platform/ADRewardMgr.h"
#include "Platform/StatisticsMgr.h"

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
    // The member is null before the node leaves its parent, and an empty one is simply passed
    // over.
    if (const Ref<T> dropped = std::exchange(child, nullptr))
        dropped->removeFromParent();
}

} // namespace

TrainStation::TrainStation()
    : RepairedBuilding({"TrainStation", BeforeConstruction::STATION, UnderConstruction::STATION, kLevel})
{
}

TrainStation::~TrainStation() = default;

int TrainStation::calcZOrder()
{
    // With the train at 3000 this gives 2998, which leaves 2999 free for the box.
    return Train::kZOrder - kOrdersBehindTheTrain;
}

// --- From a ruin to a station ------------------------------------------------------------------------------

void TrainStation::offerRepair()
{
    Stage::g_stage->openUnlockObjectUI(this);
}

void TrainStation::unlock(const std::vector<UnlockValue>& prices, bool withGem)
{
    // Reported before the base method runs, while isRuin() still tells the state before this
    // payment. Prices of 0 and those already taken are left out, so they aren't counted as
    // spending.
    for (const UnlockValue& price : prices)
        if (isRuin() && price.amount != 0 && !price.isTaken)
            StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_OBJECT_MAKE_ObjectMake, price.currency,
                                     price.amount, m_object->code);
    RepairedBuilding::unlock(prices, withGem);
}

// --- Taps --------------------------------------------------------------------------------------------------

void TrainStation::onTouched(Touch*)
{
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    // touchBeforeUse() can open the station, so the state before it is kept to tell this one tap
    // from later ones.
    const bool wasOpen = m_isOpen;
    if (!EnvMgr::instance()->isOwnHome()) {
        bounce();
        if (m_isOpen)
            stage->openMassOrderUI();
    } else if (!touchBeforeUse()) {
        bounce();
        isTrainWaiting() ? stage->openMassOrderUI() : stage->openMassOrderPreview();
    } else if (m_isOpen && !wasOpen) {
        stage->refreshMassOrders(); // asks for the first train
    }
}

// --- The train ---------------------------------------------------------------------------------------------

bool TrainStation::isTrainWaiting()
{
    // A time of 0 means that none is set; without the first test it would pass as long gone.
    return order().m_regTime != 0 && order().m_regTime <= EnvMgr::instance()->serverNow() &&
           order().isTrainWaiting();
}

void TrainStation::alarm()
{
    doRandAni("alarm");
}

void TrainStation::animateNotice()
{
    // This balloon is for visitors to another's farm; at home it is removed.
    if (EnvMgr::instance()->isOwnHome() || !isTrainWaiting() || order().getHelpCount() == 0)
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
    // If creation fails the member stays null, so the next call tries again.
    if ((m_completeNotice = ResidentReward::over(this, kBalloonPlace, "m_completeNotice is nullptr.")))
        m_completeNotice->playByImageName("check.png");
}

void TrainStation::hideFillableNotice()
{
    drop(m_completeNotice);
}

void TrainStation::showAdNotice()
{
    if (!EnvMgr::instance()->isOwnHome() ||
        !(ADRewardMgr::instance()->getADRewardState(AD_REWARD_ORDER_MASS) & AD_STATE_AVAILABLE))
        return hideAdNotice();
    if (auto* shown = dynamic_cast<ObjectBalloon*>(childByTag(kAdBalloon))) {
        // A balloon that is still playing is left alone, since repeated calls would otherwise
        // restart it.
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
