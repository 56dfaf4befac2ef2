// Gives the players' community the pictures and films that a player wants to show there.
#pragma once

#include "Base/Singleton.h"
#include "quarl/QuarlSdk.h"

class PelzoQuarlListener : public quarl::QuarlListener, public Singleton<PelzoQuarlListener>
{
public:
    static PelzoQuarlListener* getInstance() { return instance(); }

    void onQuarlSdkStarted() override {}
    void onQuarlSdkStopped() override {}
    void onQuarlSdkClickAppSchemeBanner(const std::string&) override {}
    void onQuarlSdkJoined() override {}
    void onQuarlSdkPostedArticle(std::int32_t, std::int32_t, std::int32_t) override {}
    void onQuarlSdkPostedComment(std::int32_t) override {}
    void onQuarlSdkDidVote(std::int32_t) override {}
    /// The picture is of the game as it is now.
    void onQuarlSdkWidgetScreenshotClick() override;
    void onQuarlSdkOnRecordFinished(const std::string& path) override;
};
