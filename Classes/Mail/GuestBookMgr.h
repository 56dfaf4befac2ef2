// The messages that visitors leave on the farm, and the stickers for them.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

class GuestBookMgr : public Singleton<GuestBookMgr>
{
public:
    void setGuestBookIconInfo(const Json::Value& /*stickers*/)
    {
        PENDING("mail: GuestBookMgr::setGuestBookIconInfo");
    }
    /// Whether the pictures of all stickers are there.
    bool checkIconFiles() { return PENDING("mail: GuestBookMgr::checkIconFiles"), true; }
    /// Polled; true when it is done.
    bool downloadIcons() { return PENDING("mail: GuestBookMgr::downloadIcons"), true; }
    bool isNewTap() const { return PENDING("mail: GuestBookMgr::isNewTap"), false; }
    void clear() { PENDING("mail: GuestBookMgr::clear"); }
};
