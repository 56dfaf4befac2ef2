/*
 * Keeps the mails in one vector and, beside it, the times of the last mail received and the last
 * one read. A box counts as read when the read time is not behind the receive time, so the methods
 * that change its state do so by moving one of the two to the server's present time.
 */
#include "Mail/MailStore.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "engine/Json.h"

#include <algorithm>

void MailStore::insertMailInfo(const MailInfo& mail)
{
    // Overwriting replaces isTaken as well. Appending may move the vector's storage, so pointers
    // from the getters must not be kept across this call.
    if (MailInfo* known = getMailInfoById(mail.mailId))
        *known = mail;
    else
        m_mailInfos.push_back(mail);
}

void MailStore::forget()
{
    clear();
    // Set directly, because the setters refuse 0.
    m_mailReceiveTime = m_mailReadTime = 0;
}

void MailStore::removeTakenMails()
{
    std::erase_if(m_mailInfos, [](const MailInfo& mail) { return mail.isTaken; });
}

int MailStore::getMailViewCount() const
{
    return static_cast<int>(std::ranges::count_if(
        m_mailInfos, [](const MailInfo& mail) { return !mail.isTaken && !mail.hasRunOut(); }));
}

MailInfo* MailStore::getMailInfoByIndex(std::int64_t index)
{
    return index >= 0 && index < getMailCount() ? m_mailInfos.data() + index : nullptr;
}

MailInfo* MailStore::getMailInfoById(std::int64_t mailId)
{
    const auto found = std::ranges::find(m_mailInfos, mailId, &MailInfo::mailId);
    return found == m_mailInfos.end() ? nullptr : &*found;
}

// --- The two times -----------------------------------------------------------------------------------------

void MailStore::readTimes(const Json::Value& record)
{
    setMailReceiveTime(readTime(record, "mail_receive_time"));
    setMailReadTime(readTime(record, "mail_read_time"));
}

void MailStore::setMailReceiveTime(std::int64_t time)
{
    if (time > 0)
        m_mailReceiveTime = time;
    else
        ScreenLog::instance()->trace("invalid mail receive time.");
}

void MailStore::setMailReadTime(std::int64_t time)
{
    if (time > 0)
        m_mailReadTime = time;
    else
        ScreenLog::instance()->trace("invalid mail read time.");
}

void MailStore::setMailNewForce()
{
    // Equal times count as read: with both at 0, an empty box gets the present as its receive time
    // and is unread again.
    if (m_mailReadTime >= m_mailReceiveTime && m_mailInfos.empty())
        setMailReceiveTime(EnvMgr::instance()->serverNow());
}

bool MailStore::readIfAllTaken()
{
    // An empty box does not count. One with two mails taken and a third run out does, since the
    // view count leaves out both kinds.
    const bool isRead = !m_mailInfos.empty() && getMailViewCount() == 0;
    if (isRead)
        setMailReadTime(EnvMgr::instance()->serverNow());
    return isRead;
}
