// One mail and what is attached to it, on the farm or at the fishing grounds.
#pragma once

#include "Data/Reward.h"

#include <vector>

struct MailInfo
{
    static MailInfo read(const Json::Value& entry);

    /// The letter, with its parameters filled in.
    std::string body() const;
    std::int64_t remainingTime() const;
    bool hasRunOut() const { return isDeletable && remainingTime() <= 0; }

    std::int64_t mailId = 0;
    std::int64_t senderId = 0;
    std::string senderImgUrl;
    std::string senderMid;
    std::string senderNickname;
    int msgId = 0; ///< of its title and text
    Reward attach;
    bool isTaken = false; ///< on this device; the server forgets the mail
    std::vector<std::string> msgParams;
    std::int64_t sendTime = 0;
    std::int64_t endTime = 0; ///< 0: thirty days after it was sent
    bool isDeletable = false; ///< only then it runs out
};
