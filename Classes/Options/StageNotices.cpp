// The stage: notices and the portal.
#include "Farm/Stage.h"

#include "Base/EnvMgr.h"
#include "Base/SoundMgr.h"
#include "Modes/isPlayerFree.h"
#include "Options/NoticeMgr.h"
#include "Options/NoticeUI.h"
#include "Retention/loginChain.h"
#include "Shell/ApiCaller.h"

namespace {

constexpr float kUntilMusicSeconds = 1.98f;
constexpr const char* kCommunity = "openQuarl";
constexpr float kAloneSeconds = 5;

/// Of the present return home.
struct HomeNotices
{
    bool areDone = false;
};

} // namespace

// Puts up the next notice and returns true, or returns false when none can be shown. The first
// time that happens it saves, marks this round as done and starts what follows: the login chain at
// startup, the zoom at home. Later calls stop at the flag, so that does not start twice.
bool Stage::openNoticeUI(bool startup)
{
    // A reference, so that setting it below marks the flag in EnvMgr or the one of this return
    // home.
    bool& areDone = startup ? EnvMgr::instance()->startupNoticesDone : farmState<HomeNotices>().areDone;
    if (areDone)
        return false;

    NoticeMgr* notices = NoticeMgr::instance();
    const NoticeInfo* notice = startup ? notices->getNotice() : notices->getNoticeOnlyHome();
    if (const auto popup = notice ? NoticeUI::createFromUIFile() : nullptr) {
        popup->setNotice(*notice, startup);
        present(popup);
        return true;
    }
    notices->save();
    areDone = true;
    startup ? loginChain::begin() : animateDefaultZooming();
    return false;
}

void Stage::startBgm()
{
    if (!parent())
        return;
    // On the scene, so that it comes even when the farm is cleared meanwhile.
    parent()->run(sequence({delay(kUntilMusicSeconds), call([] {
                                // The setting is read when the delay is over, so a switch made in
                                // the meantime counts.
                                SoundMgr* sound = SoundMgr::instance();
                                sound->setBgm(sound->isBgmOn(), false);
                            })}));
}

void Stage::openQuarl()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    // The lambda keeps its own count between calls. Ten checks of 0.5 seconds in a row with the
    // player free make 5 and bring the greeting; a single busy check starts again from 0.
    schedule(kCommunity, every(0.5f), [this, alone = 0.f](float seconds) mutable {
        alone = isPlayerFree(*this) ? alone + seconds : 0;
        if (alone < kAloneSeconds)
            return;
        unschedule(kCommunity);
        ApiCaller::getInstance()->greetFromQuarl();
    });
}
