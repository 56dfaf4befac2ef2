// What waits in a player's mailbox. It is his when he has taken it out.
#pragma once

#include "server/Player.h"

namespace server {

/// The game has a title and a text for each, and tells its analytics by the number why money came.
enum class MailText
{
    Present = 1,
    Update = 2,
    LevelUp = 3,
    EventReward = 5,
    LoginBonus = 6,
    AdvertReward = 7,
    Invitation = 9,
    ThanksForHelp = 10, ///< takes the sender's name
    MasteryReward = 20,
    Package = 26,
    EventShop = 27,
    TrainPlace = 29, ///< all places take the rank
    TrainPoints = 30,
    GoalPart = 35,
    GoalReached = 36,
    FishingAchievement = 39,
    SpotQuest = 40,
    FishingMission = 41,
    FishingLevel = 42,
    FishBook = 43,
    GoalPlace = 47,
    Catch = 49,
    SoldAccessory = 50,
    FishBallPrize = 51,
    Coupon = 52,
    ComebackBonus = 53,
    FishBallExchange = 54,
    RaidPoints = 69,
    RaidPlace = 70,
    DailyGems = 73,
};

struct Mail
{
    static constexpr const char* kTopic = "mail";

    Id id = 0;
    int text = 0; ///< a MailText
    Time sentAt = 0;
    Time endsAt = 0; ///< 0: never
    Goods attached;  ///< as the game spells it
    Id sender = 0;
    std::vector<std::string> params;

    void fields(auto&& field)
    {
        field("mail_id", id);
        field("msg_id", text);
        field("send_time", sentAt);
        field("end_time", endsAt);
        field("attach", attached);
        field("sender_id", sender);
        field("msg_param", params);
    }
};

struct Mailbox
{
    static constexpr const char* kTopic = "mailbox";

    Id lastId = 0;
    Time receivedAt = 0;
    Time readAt = 0; ///< when he last left it empty

    void fields(auto&& field)
    {
        field("last_id", lastId);
        field("receive_time", receivedAt);
        field("read_time", readAt);
    }
};

/// The fishing grounds have a mailbox of their own, which the player can open only there.
struct FishingMail : Mail
{
    static constexpr const char* kTopic = "tsuri_mail";
};

struct FishingMailbox : Mailbox
{
    static constexpr const char* kTopic = "tsuri_mailbox";
};

struct Envelope
{
    static constexpr Id kStaff = 100;
    static constexpr Id kFishingMaster = 101; ///< the game knows his name and his face
    static constexpr Time kForever = 0;

    Id from = kStaff;
    std::vector<std::string> params = {}; ///< for the "%s" of the text
    Time keptFor = 30 * kDay;
};

/// Whether these reach a player only through his mailbox: what is for the house, tickets for a pull, and
/// "CURRENCY_MAIL" or "RESIDENT_MAIL".
bool comesByMail(const Goods& goods);

/// Takes goods as Player::credit() does, and "CURRENCY_MAIL" or "RESIDENT_MAIL" for what they stand for.
/// What he cannot take yet waits, however long. False for what the farm's mailbox does not know: that is
/// credited at once.
bool sendMail(Player to, MailText text, Goods attached, const Envelope& envelope = {});

/// For what he wins while he fishes: that waits in fishing's mailbox. What only the farm can use goes to the
/// farm's.
void sendFishingMail(Player to, MailText text, Goods attached);

/// The mail is gone then; what was attached is the caller's to give. Refuses one that he does not have.
Goods takeFromMail(Player player, Id id);
/// What the game reads of each sender.
Json::Value senderOf(Player reader, Id id);

/// A sample player's "mails", the oldest first. One runs out after its "days", or never when those are 0.
void settleSampleMails(Player player, const Json::Value& mails);

} // namespace server
