// The game's end of the rewarded ads, which the activity shows. It asks for one, follows the activity's
// reports, tells the analytics, and hands one result to the listener. Main thread only.
#pragma once

#include "Base/Singleton.h"
#include "Data/ADRewardInfo.h"
#include "Platform/IAdMobListener.h"

#include <jni.h>

#include <map>

class AdMobPlatformBridge : public Singleton<AdMobPlatformBridge>
{
public:
    AdMobPlatformBridge();
    static AdMobPlatformBridge* sharedInstance() { return instance(); }

    /// Ignored while another is shown. One that cannot be shown ends at once, as an error.
    void showAD(IAdMobListener* listener, eADRewardType type);
    bool isShowing() const { return m_view.has_value(); }

    // What the activity reports.
    void onADLoaded(const std::string& text);
    void setRewarded();
    void onAdMobResult(eAdMobResultType result);

private:
    struct View
    {
        std::weak_ptr<IAdMobListener> listener;
        eADRewardType type;
        std::string adUnit;
        std::int64_t startTime;
        std::string loadedText = {};
        bool isRewarded = false;

        void report(int action) const;
    };

    std::map<eADRewardType, std::string> m_adUnits;
    std::optional<View> m_view;
};

extern "C" {
JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardADLoaded(JNIEnv*, jclass, jstring text);
JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardRewarded(JNIEnv*, jclass);
JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardADNotReady(JNIEnv*, jclass);
JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardClosed(JNIEnv*, jclass);
JNIEXPORT void Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardError(JNIEnv*, jclass);
}
