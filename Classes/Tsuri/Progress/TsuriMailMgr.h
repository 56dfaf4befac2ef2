// Fishing's own mailbox.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

#include <json/value.h>

#include <cstdint>
#include <string>
#include <vector>

struct TsuriMailInfo
{
    std::int64_t mail_id = 0;
    int msg_id = 0;
    std::int64_t send_time = 0;
    std::int64_t sender_id = 0;
    std::string sender_img_url;
    std::string sender_mid;
    std::string sender_nickname;
    std::string attach_type; ///< such as "TSURI_ROD"
    std::int64_t attach_id = 0;
    int attach_value = 0;
    std::vector<std::string> msg_param = {};
};

class TsuriMailMgr : public Singleton<TsuriMailMgr>
{
public:
    /// With ask, the mails are fetched when there are new ones and the box is empty.
    void setMailInfo(const Json::Value& /*status*/, bool /*ask*/)
    {
        PENDING("fishing mail: TsuriMailMgr::setMailInfo");
    }
    void clear() { m_mails.clear(); }
    void insertTsuriMailInfo(const TsuriMailInfo& mail) { m_mails.push_back(mail); }
    void sortTsuriMailInfos() { PENDING("fishing mail: TsuriMailMgr::sortTsuriMailInfos"); }
    bool hasNews() const { return !m_mails.empty() || lastReadTime < lastReceiveTime; }

    std::int64_t lastReceiveTime = 0; ///< server seconds
    std::int64_t lastReadTime = 0;

private:
    std::vector<TsuriMailInfo> m_mails;
};
