// The stage: gacha.
#include "Farm/Stage.h"

#include "Events/EventMgr.h"
#include "Gacha/GachaResults.h"
#include "Gacha/GachaShop.h"
#include "Mystery/GachaItemMixDetailUI.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Mystery/GachaItemMixUI.h"
#include "Residents/ResidentDetailUI.h"

namespace {

// Both kinds of mix result end here. The gacha, its detail items and the single button are set
// before the popup is presented, so it opens with them.
void presentMixResult(Stage& stage, GachaItemMixDetailUI* result, int gachaId)
{
    // Creation gave no popup, so there is nothing to set up or present.
    if (!result)
        return;
    result->setGachaId(gachaId, GachaItemMixEventMgr::instance()->m_detailItems);
    result->setNeedOneBtn(true);
    stage.presentOnTop(result);
}

} // namespace

// Needs nothing of this stage: the strip finds by itself where gachas are shown.
void Stage::refreshGachaShop()
{
    GachaStrip::refreshShown();
}

void Stage::openCouponGachaDetailUI(const Reward* reward, int gachaId)
{
    presentOnTop(CouponGachaDetailUI::createFromUIFile(reward, gachaId));
}

void Stage::openFrptGachaDetailUI(const Reward* reward)
{
    presentOnTop(FrptGachaDetailUI::createFromUIFile(reward));
}

void Stage::openChoiceGachaResidentDetailUI(int gachaId, int mode, int residentId, int previousLevel,
                                            int previousExp)
{
    // Without a popup for these values nothing opens; otherwise it learns its gacha before it is
    // presented.
    if (const auto popup = ResidentDetailUI::createFromUIFile(mode, residentId, previousLevel, previousExp)) {
        popup->setGachaId(gachaId);
        presentOnTop(popup);
    }
}

void Stage::openGachaItemMixUI()
{
    // The screen is created only when expectEvent() accepts the running event.
    if (expectEvent(EventMgr::instance()->getValidGachaItemMixEvent()))
        present(GachaItemMixUI::createFromUIFile());
}

void Stage::refreshGachaItemMixUI()
{
    // Does nothing while the screen is not shown; it is never opened from here.
    if (auto* screen = shown<GachaItemMixUI>())
        screen->refresh();
}

void Stage::openMixGachaDetailUI(const Reward* reward, int gachaId)
{
    presentMixResult(*this, GachaItemMixDetailUI::createFromUIFile(reward), gachaId);
}

void Stage::openMixGachaResidentDetailUI(int gachaId, int mode, int residentId, int previousLevel,
                                         int previousExp)
{
    presentMixResult(
        *this, GachaItemMixDetailUI::createFromUIFile(mode, residentId, previousLevel, previousExp), gachaId);
}

// The shop may close while there is no stage, hence the check before the resident mark on the
// house is brought up to date.
void GachaShop::onLeaving()
{
    if (Stage::g_stage)
        Stage::g_stage->refreshHouseResidentMark();
}
