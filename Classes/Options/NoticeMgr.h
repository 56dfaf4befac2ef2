// The notices and banners of the day, and which of them the player has dismissed.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <cstdint>

class NoticeInfo;

class NoticeMgr : public Singleton<NoticeMgr>
{
public:
    bool initInfo(const Json::Value& /*root*/) { return PENDING("notices: NoticeMgr::initInfo"), true; }
    void load() { PENDING("notices: NoticeMgr::load"); }
    void save() { PENDING("notices: NoticeMgr::save"); }

    /// The next notice is the first again.
    void rewind() { PENDING("notices: NoticeMgr::rewind"); }
    /// The next one to show, or null.
    NoticeInfo* getNotice() { return PENDING("notices: NoticeMgr::getNotice"), nullptr; }
    NoticeInfo* getNoticeOnlyHome() { return PENDING("notices: NoticeMgr::getNoticeOnlyHome"), nullptr; }
    NoticeInfo* getBanner(int /*index*/) { return PENDING("notices: NoticeMgr::getBanner"), nullptr; }

    bool enabledGemBanner() const { return PENDING("notices: NoticeMgr::enabledGemBanner"), false; }
    /// Seconds until the banner of the gem sale comes, or until it goes.
    std::int64_t getGemBannerTime(bool /*toEnable*/) const
    {
        return PENDING("notices: NoticeMgr::getGemBannerTime"), 0;
    }
};
