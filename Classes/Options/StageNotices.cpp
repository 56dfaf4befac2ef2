// The stage: notices, banners and the portal.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Options/NoticeMgr.h"
#include "Options/NoticeRounds.h"
#include "Retention/loginChain.h"
#include "Shell/ApiCaller.h"
#include "engine/Log.h"

#include <utility>

namespace {

constexpr float kUntilMusicSeconds = 1.98f;

struct FarmMusic
{
    bool isStarted = false;
};

} // namespace

bool Stage::openNoticeUI(bool startup)
{
    NoticeRounds& rounds = sessionState<NoticeRounds>();
    rounds.isStartup = startup;
    NoticeRounds::Round& round = startup ? rounds.startup : rounds.backHome;
    if (round.isDone)
        return false;

    NoticeMgr* notices = NoticeMgr::instance();
    if (startup ? notices->getNotice() : notices->getNoticeOnlyHome()) {
        round.hasShownAny = true;
        PENDING("notices: a NoticeUI shows it as the current screen");
    } else {
        notices->save();
        round.isDone = true;
        startup ? loginChain::begin() : animateDefaultZooming();
    }
    if (startup)
        startBgm();
    return round.hasShownAny;
}

void Stage::startBgm()
{
    if (!parent() || std::exchange(sessionState<FarmMusic>().isStarted, true))
        return;
    // On the scene, so that it comes even when the farm is cleared meanwhile.
    parent()->run(sequence({delay(kUntilMusicSeconds), call([] {
                                SoundMgr* sound = SoundMgr::instance();
                                sound->setBgm(sound->isBgmOn(), false);
                            })}));
}

void Stage::refreshBanner()
{
    PENDING("notices: Stage::refreshBanner");
}

void Stage::onBanner(Node* button)
{
    if (!button || button->tag() == kNoTag)
        return logAssert("Invalid Banner button's tag");
    if (!NoticeMgr::instance()->getBanner(button->tag()))
        return logAssert("Invalid Banner info");
    PENDING("notices: where a banner leads, by its link");
}

void Stage::openQuarl()
{
    if (EnvMgr::instance()->isOwnHome())
        ApiCaller::getInstance()->startQuarlHome();
}
