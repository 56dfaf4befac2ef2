#include "Inventory/award.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Events/flyEventMoney.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "Inventory/Payment.h"
#include "Inventory/RewardKind.h"
#include "Inventory/RewardLook.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/Level.h"

namespace {

constexpr float kMailFlightWait = 0.5f;

void markNewInShop(int objectId)
{
    Object* kind = DataMgr::instance()->getObject(objectId);
    if (!kind)
        return;
    kind->isNewOnShop = true;
    if (Stage* stage = Stage::g_stage)
        stage->setShopNewMark(1);
}

void flyToMailbox(Stage& stage, Point from, const Reward& prize, float wait)
{
    const Level* panel = stage.levelPanel();
    stage.showAcquisition(from, panel ? panel->getMailBtnPos() : Point{}, stageZ::kFlyingItem,
                          RewardLook::withFace(prize).icon, prize.value, {}, wait);
}

void book(const Reward& prize, const PlumvexCaller::MoneyReason& reason, const std::string& detail)
{
    const RewardKind* kind = RewardKind::find(prize.type);
    if (!kind)
        return logAssert("unexpected reward type.");
    if (kind->way == RewardKind::ByMail) {
        if (Stage* stage = Stage::g_stage)
            stage->showMailNew(true);
        return;
    }
    if (kind->way == RewardKind::WithReply || !payment::credit(prize))
        return;
    StatisticsMgr::reportGain(reason, prize, detail);
    if (prize.type == "OBJECT")
        markNewInShop(static_cast<int>(prize.id));
}

} // namespace

void award(const Reward& prize, const PlumvexCaller::MoneyReason& reason, const std::string& detail)
{
    book(prize, reason, detail);
    if (Stage* stage = Stage::g_stage)
        stage->refreshHUD(false);
}

void awardFrom(Point from, const Reward& prize, const PlumvexCaller::MoneyReason& reason,
               const std::string& detail)
{
    letFly(from, prize); // first, for the gauge of a store starts from what was there before
    book(prize, reason, detail);
}

void letFly(Point from, const Reward& prize, float wait)
{
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    const int id = static_cast<int>(prize.id);
    const Price::Kind kind = prize.type == "OBJECT" ? Price::Object : Price::kindOf(prize.type);
    if (kind == Price::Currency && id == CURRENCY_EVENT)
        return flyEventMoney(*stage, from, prize.value, wait);
    if (kind == Price::Item || kind == Price::Object || kind == Price::Currency)
        return stage->showReward(from, {kind, id, prize.value}, 0, wait, true);
    if (prize.type == "EVENT_SHARE_DATA")
        return flyLaboratoryPart(*stage, from, id, prize.value, wait);
    const RewardKind* row = RewardKind::find(prize.type);
    if (row && row->way == RewardKind::ByMail)
        flyToMailbox(*stage, from, prize, wait + kMailFlightWait);
}

void letFlyToMailbox(Point from, const Reward& prize, float wait)
{
    Stage* stage = Stage::g_stage;
    if (!stage)
        return;
    flyToMailbox(*stage, from, prize, wait);
    stage->showMailNew(true);
}
