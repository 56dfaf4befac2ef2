/*
 * Turns a server entry into a mail and works out its text and the time it has left. The parameters
 * are stored apart from the text and are put into it only when body is called.
 */
#include "Mail/MailInfo.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/fillText.h"
#include "Base/readTime.h"
#include "Engine.h"
#include "engine/Durations.h"
#include "engine/Json.h"

#include <algorithm>
#include <limits>

namespace {
constexpr std::ptrdiff_t kMostParams = 4;
constexpr std::int64_t kKeptSeconds = 30 * kDay;
// Half the range leaves room to add the thirty days without overflow.
constexpr std::int64_t kLastTime = std::numeric_limits<std::int64_t>::max() / 2;
} // namespace

MailInfo MailInfo::read(const Json::Value& entry)
{
    MailInfo mail;
    mail.mailId = json::integer(entry, "mail_id");
    mail.senderId = json::integer(entry, "sender_id");
    mail.senderImgUrl = json::text(entry, "sender_img_url");
    mail.senderMid = json::text(entry, "sender_mid");
    mail.senderNickname = json::text(entry, "sender_nickname");
    mail.msgId = json::number(entry, "msg_id");
    mail.attach = Reward::read(json::member(entry, "attach"));
    // Numbers and texts end up in one list of strings, in the order in which they were sent.
    for (const Json::Value& param : json::list(entry, "msg_param"))
        mail.msgParams.push_back(param.isNumeric() ? param.asString() : json::text(param));
    mail.sendTime = readTime(entry, "send_time");
    mail.endTime = readTime(entry, "end_time");
    mail.isDeletable = json::flag(entry, "is_deletable");
    return mail;
}

std::string MailInfo::body() const
{
    const std::string& text = STR::getMailDesc(msgId);
    // A text need not use all of them.
    std::vector<TextValue> values(msgParams.begin(),
                                  msgParams.begin() + std::min(std::ssize(msgParams), kMostParams));
    // Drops the last value until fillText changes the text: if three leave it as it was, two are
    // tried, then one. With none left, the bare text is returned.
    for (; !values.empty(); values.pop_back())
        if (std::string filled = fillText(text, values); filled != text)
            return filled;
    return text;
}

std::int64_t MailInfo::remainingTime() const
{
    // A positive end time wins. Otherwise the send time is clamped before the addition, so -5
    // counts as 0. The result is zero or negative once the end has come.
    const std::int64_t end =
        endTime > 0 ? endTime : std::clamp<std::int64_t>(sendTime, 0, kLastTime) + kKeptSeconds;
    return end - EnvMgr::instance()->serverNow();
}
