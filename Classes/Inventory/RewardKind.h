// The table of prizes: one row for each kind of reward that the server names. It says how the kind looks and
// how it is booked. Screens use what stands on it: Inventory/Payment.h, RewardLook.h and award.h.
#pragma once

#include <string>

struct RewardKind
{
    /// How it reaches a player who wins it on his farm.
    enum Way
    {
        AtOnce,
        ByMail,
        WithReply ///< the server sends a record of it
    };

    /// Null for an unknown one.
    static const RewardKind* find(const std::string& type);

    Way way;
    /// Empty for an unknown id.
    std::string (*icon)(int id, bool small);
    std::string (*name)(int id);
    /// Null for what comes only with a reply. False when nothing was booked.
    bool (*credit)(int id, int value) = nullptr;
    const char* record = nullptr; ///< what the id must name, as complaints call it; null where any will do
    /// Lets the player own so many more; null for what he may own without end.
    void (*allow)(int id, int more) = nullptr;
};
