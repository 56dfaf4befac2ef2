// The stage: notices and the portal.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/SoundMgr.h"
#include "Options/NoticeMgr.h"
#include "Options/NoticeRounds.h"
#include "Options/NoticeUI.h"
#include "Retention/loginChain.h"
#include "Shell/ApiCaller.h"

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
    const NoticeInfo* notice = startup ? notices->getNotice() : notices->getNoticeOnlyHome();
    if (const auto popup = notice ? NoticeUI::createFromUIFile() : nullptr) {
        round.hasShownAny = true;
        popup->setNotice(*notice);
        present(popup);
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

void Stage::openQuarl()
{
    if (EnvMgr::instance()->isOwnHome())
        ApiCaller::getInstance()->startQuarlHome();
}
