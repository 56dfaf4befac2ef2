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
    std::int64_t getMailReceiveTime() const { return PENDING("mail: MailMgr::getMailReceiveTime"), 0; }
    std::int64_t getMailReadTime() const { return PENDING("mail: MailMgr::getMailReadTime"), 0; }
    int getMailCount() const { return PENDING("mail: MailMgr::getMailCount"), 0; }
    /// Of those that are not read yet.
    int getMailViewCount() const { return PENDING("mail: MailMgr::getMailViewCount"), 0; }
    /// A mail is about to expire.
    bool isDeleteSoon() const { return PENDING("mail: MailMgr::isDeleteSoon"), false; }
};
