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
};
