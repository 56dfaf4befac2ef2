/*
 * Saves, loads or clears the farm of the running stage and switches music and effects. The sound
 * buttons flip the setting through Option and then redraw from SoundMgr, so the check mark follows
 * the real state.
 */
#include "Options/OptionOffline.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Farm/Stage.h"
#include "Options/Option.h"
#include "Toolkit/readUI.h"

namespace {

// Takes a pointer to a Stage method, so that the three farm buttons share one null check. Without
// a farm it only logs.
void withFarm(void (Stage::*act)())
{
    if (Stage::g_stage)
        (Stage::g_stage->*act)();
    else
        logAssert("Use only on farm.");
}

} // namespace

Ref<OptionOffline> OptionOffline::createFromUIFile()
{
    return readUI<OptionOffline>("option");
}

void OptionOffline::onUILoaded()
{
    on("onClose", [this] { removeFromParent(); });
    on("onBg", [this] { removeFromParent(); });
    on("onBoard", [] {});
    on("onSave", [] { withFarm(&Stage::saveLocal); });
    on("onLoad", [] { withFarm(&Stage::loadLocal); });
    on("onClear", [] { withFarm(&Stage::clear); });
    on("onBGMBtn", [this] {
        Option::switchMusic();
        refreshBgmBtn();
    });
    on("onEffectBtn", [this] {
        Option::switchEffects();
        refreshEffBtn();
    });
    refreshBgmBtn();
    refreshEffBtn();
}

void OptionOffline::refreshBgmBtn()
{
    m_bgm->setChecked(SoundMgr::instance()->isBgmOn());
}

void OptionOffline::refreshEffBtn()
{
    m_eff->setChecked(SoundMgr::instance()->isEffOn());
}
