// The notices and banners of the day, and which of them the player has dismissed. A record keeps its address
// until the next initInfo().
#pragma once

#include "Base/Singleton.h"
#include "Options/NoticeInfo.h"

#include <string_view>
#include <vector>

class NoticeMgr : public Singleton<NoticeMgr>
{
public:
    /// Where the pictures of notices are kept.
    static constexpr const char* kFolder = "notice";

    bool initInfo(const Json::Value& document);
    /// What the player has dismissed. Pictures of another version go.
    void load();
    void save();

    // --- Popups, one after the other -----------------------------------------------------------------------
    /// The next notice is the first again.
    void rewind() { m_position = -1; }
    /// The next one that is due, or null.
    NoticeInfo* getNotice() { return nextDue(true); }
    /// The same without those that are only for the launch.
    NoticeInfo* getNoticeOnlyHome() { return nextDue(false); }
    NoticeInfo* getNoticeById(int id);

    // --- Banners, due or not -------------------------------------------------------------------------------
    const NoticeInfo* getBanner(int index) const;
    const NoticeInfo* getBanner(std::string_view link) const;
    bool enabledGemBanner() const;
    /// Seconds until the banner of the gem sale comes, or until it goes.
    std::int64_t getGemBannerTime(bool toEnable) const;

private:
    NoticeInfo* nextDue(bool isLaunch);

    int m_version = 0;
    std::vector<NoticeInfo> m_notices;
    std::vector<NoticeInfo> m_banners;
    int m_position = -1;
};
