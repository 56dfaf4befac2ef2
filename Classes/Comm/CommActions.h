// What the game knows of each action. CommActions.cpp has one row for each; nothing is guessed from a name.
#pragma once

#include "Comm/Comm.h"

#include <cstdint>
#include <string_view>

/// What an action is about. A deed outdates the answers about the same that are still on their way.
enum class CommTopic : std::uint32_t
{
    None = 0, ///< no deed of the player changes the answer
    // Of the farm that is shown: the next one brings its own.
    Objects = 1u << 0,
    Residents = 1u << 1,
    FishFarm = 1u << 2,
    Orders = 1u << 3,
    Visitors = 1u << 4,
    Train = 1u << 5,
    Delivery = 1u << 6,
    Market = 1u << 7,
    GuestBook = 1u << 8,
    ShownFarm = Objects | Residents | FishFarm | Orders | Visitors | Train | Delivery | Market | GuestBook,
    // Of the player, wherever he is.
    Adverts = 1u << 9,
    Billboard = 1u << 10,
    Blocks = 1u << 11,
    Contribution = 1u << 12,
    Friends = 1u << 13,
    GemShop = 1u << 14,
    Mailbox = 1u << 15,
    Tutorials = 1u << 16,
    // Of the other modes. All deeds of fishing are about Fishing, all of the house about House.
    Fishing = 1u << 17,
    FishingMailbox = 1u << 18,
    FishingShop = 1u << 19,
    House = 1u << 20,
    CoinShop = 1u << 21,
    Everything = ~0u ///< of a question: each deed changes the answer
};

constexpr CommTopic operator|(CommTopic one, CommTopic other)
{
    return CommTopic{static_cast<std::uint32_t>(one) | static_cast<std::uint32_t>(other)};
}
constexpr bool haveInCommon(CommTopic one, CommTopic other)
{
    return (static_cast<std::uint32_t>(one) & static_cast<std::uint32_t>(other)) != 0;
}

struct CommAction
{
    enum Kind
    {
        Question, ///< asked again when a deed has outdated its answer
        Refresh, ///< a question to which the game has an answer already, from the reply that brought the farm
        Journey, ///< a question whose answer brings another farm or house
        Deed,    ///< changes what the player has. It still leaves when the game ends
        Aside,   ///< a deed that changes nothing but what it is about
        Told     ///< never sent: the server adds it to a reply, or answers a login with it
    };

    /// Null for an unknown one.
    static const CommAction* find(std::string_view name);

    bool isDeed() const { return kind == Deed || kind == Aside; }

    std::string_view name;
    Comm::Handler handler;
    Kind kind;
    CommTopic about = CommTopic::None;
};
