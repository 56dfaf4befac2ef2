/*
 * Shows or hides the mark for new gachas and remembers it in a flag under an empty first key.
 * show() sets mark and flag together; refresh() reads the flag but never changes it.
 */
#include "Gacha/gachaMark.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Data/FileFlagUtil.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/SimpleTimer.h"
#include "Toolkit/TimeUtil.h"

void gachaMark::show(NewMark& mark, const char* flag, bool isNew)
{
    mark.show(isNew);
    isNew ? FileFlagUtil::writeFlag("", flag) : FileFlagUtil::removeFlag("", flag);
}

void gachaMark::refresh(NewMark& mark, const char* flag, bool hasNews, std::int64_t changesAt,
                        std::function<void()> lookAgain)
{
    // A timer is set only for a change still to come; at a past or present time it would have
    // nothing to wait for.
    if (const std::int64_t now = EnvMgr::instance()->serverNow(); changesAt > now) {
        SimpleTimer::instance()->addTimer(&mark, static_cast<float>(changesAt - now), std::move(lookAgain),
                                          "GACHA_NEW_REFRESH");
        ScreenLog::instance()->log(kLogTrace, "GACHA_NEW_REFRESH : %s, %lld",
                                   TimeUtil::toTimeString(changesAt).c_str(), static_cast<long long>(now));
    }
    // News always shows the mark. Without news it is hidden only if no flag is stored; otherwise
    // it is left as it stands.
    if (hasNews || !FileFlagUtil::readFlag("", flag))
        mark.show(hasNews);
}
