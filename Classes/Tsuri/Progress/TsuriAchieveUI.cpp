/*
 * Fills the fishing versions of the shared achievement row, list and claim popup with data from
 * the one achievement manager. A row opens the popup on top of the stage, and the popup's pay
 * sends the claim, plays the effects and then brings the mark of the HUD up to date. Picture and
 * text come from one function, which the passing notice uses too, so they agree wherever a step is
 * shown.
 */
#include "Tsuri/Progress/TsuriAchieveUI.h"

#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/flyToMailbox.h"

AchieveLook lookOfTsuriAchieve(int achieveId, int step)
{
    // The id is padded to four digits: id 7 gives tsuri_achieve_0007_icon.png.
    return {.icon = make_string::format("tsuri_achieve_%04d_icon.png", achieveId),
            .text = STR::getTsuriAchieve(achieveId),
            .step = step};
}

// --- A row -------------------------------------------------------------------------------------------------

AchieveStepList& TsuriAchieveCell::list() const
{
    return *TsuriAchieveMgr::instance();
}

AchieveLook TsuriAchieveCell::lookOf(const AchieveStepInfo& info, int step) const
{
    return lookOfTsuriAchieve(info.id, step);
}

void TsuriAchieveCell::openClaim(const AchieveStepInfo& info, const AchieveLook& look)
{
    if (const auto popup = readUI<TsuriAchieveTimelinePopupUI>("tsuri_achieve_timeline_popup")) {
        // The popup has to know its row, step and gem bonus before it is presented.
        popup->setInfo(this, info, look, TsuriMgr::instance()->getTimelineRewardGem());
        StageTsuri::g_stageTsuri->presentOnTop(popup, tsuriZ::kScreen);
    }
}

// --- The list ----------------------------------------------------------------------------------------------

Ref<TsuriAchieveUI> TsuriAchieveUI::createFromUIFile()
{
    return readUI<TsuriAchieveUI>("tsuri_achieve_ui");
}

void TsuriAchieveUI::onUILoaded()
{
    AchieveListScreen::onUILoaded();
    const TsuriAchieveMgr* achievements = TsuriAchieveMgr::instance();
    m_rows = make<ItemList<TsuriAchieveCell>>(m_tableLayer, ListLayout{.item = "tsuri_achieve_cell"});
    // Rows are filled by index from the manager, so the index of a row and the index that scrollTo
    // gets below must follow the same order.
    m_rows->show(achievements->goals().size(), [](TsuriAchieveCell& row, int index) {
        row.setInfo(TsuriAchieveMgr::instance()->getAchieveInfoByIndex(index));
    });
    m_rows->scrollTo(achievements->getFirstAchieveIndex());
    showCount(achievements->getCompletedCount(), achievements->getAchieveCount());
}

// --- The claim ---------------------------------------------------------------------------------------------

AchieveStepList& TsuriAchieveTimelinePopupUI::list() const
{
    return *TsuriAchieveMgr::instance();
}

void TsuriAchieveTimelinePopupUI::pay(const AchieveStepInfo& info, int step, bool isShared)
{
    Comm::instance()->tsuriGetAchieveReward(info.id, step, isShared);
    // The flight to the mailbox returns a time, which is handed to the gem effect below so that
    // the two are timed together.
    const float wait = flyToMailbox(info, step);
    if (isShared) // these are his at once
        StageTsuri::g_stageTsuri->showEffect(middleOfScreen(), "CURRENCY", CURRENCY_GEM,
                                             TsuriMgr::instance()->getTimelineRewardGem(), false, wait);
    // The claim can be paid without a HUD; then there is no mark to change.
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->showAchieveNewMark(list().existRewardable());
}
