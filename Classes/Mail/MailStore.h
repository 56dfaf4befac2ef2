// What the mail boxes of the farm and of the fishing grounds have in common: the mails as the server has last
// listed them, and the times at which the last one came and was read. Screens keep a mail's id, since the
// next list replaces them all.
#pragma once

#include "Mail/MailInfo.h"

#include <vector>

class MailStore
{
public:
    void clear() { m_mailInfos.clear(); }
    /// Another player has come.
    void forget();
    /// One that is known is overwritten and keeps its place.
    void insertMailInfo(const MailInfo& mail);
    void removeTakenMails();

    const std::vector<MailInfo>& mailInfos() const { return m_mailInfos; }
    int getMailCount() const { return static_cast<int>(m_mailInfos.size()); }
    /// Of those that can still be taken.
    int getMailViewCount() const;
    /// Both answer null when there is none.
    MailInfo* getMailInfoByIndex(std::int64_t index);
    MailInfo* getMailInfoById(std::int64_t mailId);

    /// Times below 1 change nothing.
    void setMailReceiveTime(std::int64_t time);
    void setMailReadTime(std::int64_t time);
    std::int64_t getMailReceiveTime() const { return m_mailReceiveTime; }
    std::int64_t getMailReadTime() const { return m_mailReadTime; }
    /// An empty box that was read counts as having got a mail just now.
    void setMailNewForce();

protected:
    void readTimes(const Json::Value& record);
    /// The box counts as read once nothing is left in it to take.
    bool readIfAllTaken();

    std::vector<MailInfo> m_mailInfos;

private:
    std::int64_t m_mailReceiveTime = 0;
    std::int64_t m_mailReadTime = 0;
};
