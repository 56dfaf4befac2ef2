#include "Mail/MailInfo.h"

#include "Base/STR.h"
#include "Base/fillText.h"
#include "Engine.h"
#include "engine/Json.h"

#include <algorithm>
#include <ranges>

namespace {
constexpr std::ptrdiff_t kMostParams = 4;
constexpr std::size_t kLongestParam = 60; ///< bytes

/// It may be a name that another player has chosen, and must not crowd out the letter.
std::string tamed(std::string param)
{
    std::ranges::replace(param, '\n', ' ');
    if (param.size() <= kLongestParam)
        return param;
    std::size_t end = kLongestParam;
    while (end > 0 && (param[end] & 0xC0) == 0x80) // inside a character
        --end;
    return param.substr(0, end) + "…";
}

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
    for (const Json::Value& param : json::list(entry, "msg_param"))
        mail.msgParams.push_back(param.isNumeric() ? param.asString() : json::text(param));
    mail.sendTime = json::integer(entry, "send_time");
    mail.endTime = json::integer(entry, "end_time");
    mail.isDeletable = json::flag(entry, "is_deletable");
    return mail;
}

std::string MailInfo::body() const
{
    const std::string& text = STR::getMailDesc(msgId);
    // A text need not use all of them.
    std::vector<std::string> params;
    for (const std::string& param : msgParams | std::views::take(kMostParams))
        params.push_back(tamed(param));
    std::vector<TextValue> values(params.begin(), params.end());
    for (; !values.empty(); values.pop_back())
        if (std::string filled = fillText(text, values); filled != text)
            return filled;
    return text;
}
