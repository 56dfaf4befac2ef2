// What waits in a player's mailbox. It is his when he has taken it out.
#pragma once

#include "server/Player.h"

namespace server {

/// The game has a title and a text for each.
enum class MailText
{
    LoginBonus = 1,
    ComebackBonus,
    EventReward,
    MasteryReward = 20,
    Package = 30,
    DailyGems = 31,
};

struct Mail
{
    static constexpr const char* kTopic = "mail";

    Id id = 0;
    int text = 0; ///< a MailText
    Time sentAt = 0;
    Time endsAt = 0;
    Goods attached;

    void fields(auto&& field)
    {
        field("mail_id", id);
        field("msg_id", text);
        field("send_time", sentAt);
        field("end_time", endsAt);
        field("attach", attached);
    }
};

void sendMail(Player to, MailText text, const Goods& attached);

} // namespace server
