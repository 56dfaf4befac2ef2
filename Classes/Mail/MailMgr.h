// The player's mails and what is attached to them.
#pragma once

#include "Base/Singleton.h"
#include "engine/Json.h"
#include "engine/Log.h"

class MailMgr : public Singleton<MailMgr>
{
public:
    /// Takes the times of the last mail that came and of the last that was read.
    void setUserInfo(const Json::Value& /*userInfo*/, bool /*fromHome*/)
    {
        PENDING("mail: MailMgr::setUserInfo");
    }
    void setMailNewForce() { PENDING("mail: MailMgr::setMailNewForce"); }
    int getMailViewCount() const { return PENDING("mail: MailMgr::getMailViewCount"), 0; }
    /// A mail is about to expire.
    bool isDeleteSoon() const { return PENDING("mail: MailMgr::isDeleteSoon"), false; }
};
