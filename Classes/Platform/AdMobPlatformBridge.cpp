/*
 * Runs one rewarded ad at a time between the game and the Java activity. A request is kept as
 * m_view; the activity's JNI callbacks then fill it in, mark it rewarded and finally end it. The
 * end empties m_view, reports to the analytics and answers the listener if it still lives.
 * Callbacks that come while no ad is kept change nothing.
 */
#include "Platform/AdMobPlatformBridge.h"

#include "Base/EnvMgr.h"
#include "Inventory/InventoryMgr.h"
#include "Platform/AppActivity.h"
#include "Platform/PlatformSettings.h"
#include "Platform/PlumvexCaller.h"
#include "engine/Log.h"

namespace {

void trace(const std::string& text)
{
    Log::write("AdMobPlatform: " + text);
}

bool showAD(const std::string& adUnitId)
{
    if (adUnitId.empty())
        return false;
    trace("showAD");
    if (!AppActivity::callOnActivity("showAdMobAD", {adUnitId}))
        return false;
    trace("showAD call");
    return true;
}

} // namespace

AdMobPlatformBridge::AdMobPlatformBridge()
{
    // Slots whose name has no reward type are left out.
    for (const auto& [slot, adUnit] : PlatformSettings::read().adUnits)
        if (const auto type = toADRewardType(slot))
            m_adUnits[*type] = adUnit;
}

void AdMobPlatformBridge::showAD(IAdMobListener* listener, eADRewardType type)
{
    if (m_view)
        return;
    // A type without a unit yields an empty text here, which the free showAD refuses, so the
    // request ends as an error.
    const std::string& adUnit = m_adUnits[type];
    // Kept before the activity is called, since onAdMobResult drops a result that has no view.
    m_view = View{listener->whileListening(), type, adUnit, EnvMgr::instance()->serverNow()};
    // The leading :: picks the free function, which the member of the same name hides. A failure
    // reaches the listener before this method returns.
    if (!::showAD(adUnit))
        onAdMobResult(ADMOB_ERROR);
}

void AdMobPlatformBridge::onADLoaded(const std::string& text)
{
    if (!m_view)
        return;
    // Stored first, because this and later reports carry it.
    m_view->loadedText = text;
    m_view->report(PlumvexCaller::AD_CLICK);
    m_view->report(PlumvexCaller::AD_IMPRESSION);
}

void AdMobPlatformBridge::setRewarded()
{
    if (m_view)
        m_view->isRewarded = true;
}

void AdMobPlatformBridge::onAdMobResult(eAdMobResultType result)
{
    // Emptied before the listener hears, so that he may ask for the next ad from his answer. A
    // second result for the same ad finds nothing and stops.
    const std::optional<View> view = std::exchange(m_view, std::nullopt);
    if (!view)
        return;
    // The reward and the closing are reported separately: setRewarded followed by ADMOB_CLOSED
    // counts as rewarded, ADMOB_CLOSED alone as cancelled.
    if (result == ADMOB_CLOSED && view->isRewarded)
        result = ADMOB_REWARDED;

    if (result == ADMOB_REWARDED) {
        view->report(PlumvexCaller::AD_VIEW_END);
        view->report(PlumvexCaller::AD_RECEIVE_REWARD);
    } else {
        view->report(result == ADMOB_CLOSED ? PlumvexCaller::AD_VIEW_FAIL_CANCEL
                                            : PlumvexCaller::AD_VIEW_FAIL_ERROR);
    }
    if (const auto listener = view->listener.lock())
        listener->onAdMobResult(result, view->startTime);
}

void AdMobPlatformBridge::View::report(int action) const
{
    PlumvexCaller::instance()->ADVERTISEMENT(PlumvexCaller::AD_REWARD, InventoryMgr::instance()->getLevel(),
                                             type, adUnit, loadedText,
                                             static_cast<PlumvexCaller::ADVERTISEMENT_ACTION>(action));
}

// --- What the activity calls -------------------------------------------------------------------------------

extern "C" {

// The Java machine finds these functions by package, class and method name, so a rename here must
// be matched in Java.
JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardADLoaded(JNIEnv* java, jclass,
                                                                            jstring text)
{
    if (text)
        AdMobPlatformBridge::sharedInstance()->onADLoaded(javaText(java, text));
}

JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardRewarded(JNIEnv*, jclass)
{
    trace("  onAdMobRewardRewarded.");
    AdMobPlatformBridge::sharedInstance()->setRewarded();
}

JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardADNotReady(JNIEnv*, jclass)
{
    trace("  onAdMobRewardADNotReady.");
    AdMobPlatformBridge::sharedInstance()->onAdMobResult(ADMOB_NOT_READY);
}

JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardClosed(JNIEnv*, jclass)
{
    trace("  onAdMobRewardClosed.");
    AdMobPlatformBridge::sharedInstance()->onAdMobResult(ADMOB_CLOSED);
}

JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardError(JNIEnv*, jclass)
{
    trace("  onAdMobRewardError.");
    AdMobPlatformBridge::sharedInstance()->onAdMobResult(ADMOB_ERROR);
}

} // extern "C"
