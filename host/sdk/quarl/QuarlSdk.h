// The players' community: what they write, vote on and show each other. Its screens belong to the phone.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

namespace quarl {

/// Hears of what the player does there, on any thread.
class QuarlListener
{
public:
    virtual ~QuarlListener() = default;
    virtual void onQuarlSdkStarted() = 0;
    virtual void onQuarlSdkStopped() = 0;
    virtual void onQuarlSdkClickAppSchemeBanner(const std::string& address) = 0;
    virtual void onQuarlSdkJoined() = 0;
    virtual void onQuarlSdkPostedArticle(std::int32_t menu, std::int32_t pictures, std::int32_t videos) = 0;
    virtual void onQuarlSdkPostedComment(std::int32_t article) = 0;
    virtual void onQuarlSdkDidVote(std::int32_t article) = 0;
    virtual void onQuarlSdkWidgetScreenshotClick() = 0;
    virtual void onQuarlSdkOnRecordFinished(const std::string& path) = 0;
};

class QuarlSdk
{
public:
    static void setQuarlListener(QuarlListener* listener);
    /// Opens the screen on which a player writes something to go with the file.
    static void startImageWrite(const std::string& path);
    static void startVideoWrite(const std::string& path);

    // For the phone that has the screens.
    static QuarlListener* listener();
    /// With the screen for writing.
    static void start(std::function<void(const std::string& path)> writer);
};

} // namespace quarl
