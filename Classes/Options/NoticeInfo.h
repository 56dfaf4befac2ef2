// A notice of the publisher: a picture that greets the player, or a banner in the HUD. It knows when it is
// due.
#pragma once

#include <json/value.h>

#include <array>
#include <cstdint>
#include <string>

class NoticeInfo
{
public:
    void init(const Json::Value& element);

    /// Days are those of the phone, at the server's time.
    bool needToShow() const;
    /// Seconds until it may become due; 0 once its window has begun.
    std::int64_t getTimeToEnable() const;
    /// Seconds until midnight or its end, whichever comes first; 0 after its end.
    std::int64_t getTimeToDisable() const;

    bool isPicture() const { return contentsType.starts_with("IMAGE"); }
    /// What a web page says, without its markup. Empty for the other kinds.
    std::string words() const;

    std::string contentsType;
    std::string contents; ///< the address of its picture, or its HTML
    int noticeId = 0;
    std::string noticeType;
    std::string countryCode;
    int order = 0;
    bool isForAndroid = false;
    bool isForIPhone = false;
    std::array<bool, 7> weekdays{}; ///< Sunday first
    bool isOnlyAtLaunch = false;
    int startLevel = 0; ///< 0: no bound, here and below
    int endLevel = 0;
    std::string link_url; ///< a web address; of a banner, the key of where it leads
    std::int64_t startTime = 0;
    std::int64_t endTime = 0; ///< its last second
    bool isActive = false;
    std::int64_t dismissedAt = 0;
    int eventId = 0;

private:
    void readContents(const Json::Value& source);
};
