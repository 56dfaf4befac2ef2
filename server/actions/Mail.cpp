// The mailbox. A player reaches only his own, and a mail that he has taken is gone.
#include "server/Mail.h"

#include "server/Adverts.h"
#include "server/Experience.h"
#include "server/Fishing.h"
#include "server/Residents.h"
#include "server/Session.h"
#include "server/Social.h"
#include "server/Texts.h"

#include <algorithm>
#include <map>
#include <ranges>
#include <set>

namespace server {
namespace {

// Goods enter by sendMail, which brings their type into the mailbox's form and then picks one of
// three ways: the fishing mailbox, an immediate credit, or a mail written by post. getMail shows
// the box and clears out what has long run out. takeFromMail removes one mail and returns its
// goods without crediting them; that is left to the caller, as takeAttachment does.
constexpr std::string_view kByMail = "_MAIL";
constexpr const char* kTicket = "PICKUP_TICKET";

// An end of 0 means that it does not run out. The end itself is already too late: a mail with
// endsAt 1000 has run out at 1000.
bool hasRunOut(const Mail& mail, Time now)
{
    return mail.endsAt != 0 && mail.endsAt <= now;
}

bool isForTheHouse(const Goods& goods)
{
    return goods.type == "HOUSE_OBJECT" || goods.type == "HOUSE_RESIDENT";
}

/// Whether the farm's mailbox can show it and hand it over.
bool fitsTheMailbox(const Goods& goods)
{
    static const std::set<std::string> kTypes{"ITEM", "OBJECT", "RESIDENT", "HOUSE_SHARE_DATA", kTicket};
    static const std::set kFurtherCurrencies{Currency::Leaf, Currency::RoomCoin, Currency::TrainCoupon};
    if (goods.type == "ETC")
        return goods.id == kFarmExperience;
    if (goods.type != "CURRENCY")
        return kTypes.contains(goods.type) || isForTheHouse(goods);
    const Currency currency{goods.id};
    // The range goes by the numbers of the enumeration, so a currency placed between these two is
    // accepted without a change here.
    return (currency >= Currency::Gem && currency <= Currency::DailyMissionPoint) ||
           kFurtherCurrencies.contains(currency);
}

/// From this level on the game lets him take it.
int levelToTake(const MasterData& data, const Goods& goods)
{
    static const std::map<int, const char*> kCurrencies{
        {static_cast<int>(Currency::BlueMarble), "CURRENCY_BLUE_MARBLE_PROB_UNLOCK_LEVEL"},
        {static_cast<int>(Currency::FriendshipPoint), "CURRENCY_FRIENDSHIP_POINT_PROB_UNLOCK_LEVEL"},
        {static_cast<int>(Currency::GachaResidentTicket), "CURRENCY_GACHA_RESIDENT_TICKET_PROB_UNLOCK_LEVEL"},
        {static_cast<int>(Currency::DailyMissionPoint), "CURRENCY_DAILY_MISSION_POINT_PROB_UNLOCK_LEVEL"},
        {static_cast<int>(Currency::TrainCoupon), "CURRENCY_TRAIN_COUPON_PROB_UNLOCK_LEVEL"}};
    constexpr int kLevelForObjects = 8;
    const auto factor = [&data](const char* name) { return static_cast<int>(data.factor(name)); };
    if (goods.type == "RESIDENT")
        return factor("CURRENCY_GACHA_RESIDENT_TICKET_PROB_UNLOCK_LEVEL");
    if (goods.type == "HOUSE_SHARE_DATA")
        return factor("GACHA_HOUSE_RESIDENT_TICKET_PROB_UNLOCK_LEVEL");
    if (goods.type == "CURRENCY")
        return kCurrencies.contains(goods.id) ? factor(kCurrencies.at(goods.id)) : 0;
    const int level = goods.type == "OBJECT" ? kLevelForObjects : 0;
    // Ids of different types may coincide, hence the check of the type; the first row that fits
    // decides. An object unlocked at level 5 still needs 8, one unlocked at 12 needs 12, and an
    // item without a row needs 0.
    for (const Json::Value& unlock : data.rows("base/unlock_user_level", "target_id", goods.id))
        if (json::text(unlock, "type") == goods.type)
            return std::max(level, json::number(unlock, "user_level"));
    return level;
}

/// The game knows the things of the house only while that is open.
bool isHeldBack(const Mail& mail, const World& world)
{
    return isForTheHouse(mail.attached) && world.data().factor("HOUSEING_OPEN_FLAG_KR") == 0;
}

/// Under the next free number.
template <class Letter, class Box>
void post(Player to, MailText text, const Goods& attached, const Envelope& envelope, Time end)
{
    const Records<Letter> mails = to.records<Letter>();
    Box& box = to.state<Box>();
    // With lastId at 7 and mails 8 and 9 present, the new one gets 10.
    do
        ++box.lastId;
    while (mails.find(box.lastId)); // older stores numbered them otherwise
    box.receivedAt = to.world().now();
    Letter letter;
    // Filled by position, so the order must match the fields of Mail. Just the Mail part is
    // assigned; whatever else a Letter has keeps its defaults.
    static_cast<Mail&>(letter) = {box.lastId, static_cast<int>(text), box.receivedAt, end,
                                  attached,   envelope.from,          envelope.params};
    mails.put(letter.id, letter);
}

/// The newest first.
Json::Value getMail(const Call& call)
{
    const Records<Mail> box = call.player.records<Mail>();
    // A copy of its own, since the loop erases from the box.
    const std::vector<Mail> mails = box.all();
    const Time now = call.world.now();
    std::map<Id, Json::Value> senders;
    Json::Value list(Json::arrayValue);
    for (const Mail& mail : mails | std::views::reverse) {
        // A mail disappears from the list at its end but is erased kTimeInTransit later. In
        // between, takeFromMail still accepts it, for a request that was on its way.
        if (hasRunOut(mail, now - kTimeInTransit))
            box.erase(mail.id);
        if (hasRunOut(mail, now) || isHeldBack(mail, call.world))
            continue;
        // Kept per sender, so that several mails from one sender need one lookup.
        Json::Value& sender = senders[mail.sender];
        if (sender.isNull())
            sender = senderOf(call.player, mail.sender);
        Json::Value& entry = list.append(toJson(mail));
        entry["is_deletable"] = mail.endsAt != 0;
        for (const std::string& key : sender.getMemberNames())
            entry[key] = sender[key];
    }
    return record({{"mail_list", list}});
}

Json::Value takeAttachment(const Call& call)
{
    const Id id = json::integer(call.data);
    const Goods attached = takeFromMail(call.player, id);
    require(attached.type != kTicket, kForbidden, "A ticket is used by a pull.");
    require(!isForTheHouse(attached), kForbidden, "This is taken in the house.");
    // The goods may differ from what was attached, so the reply below goes by what he really got:
    // the resident is added if they are still one.
    const Goods goods = worthTo(call.player, attached);
    call.player.credit({goods});
    const Json::Value result = record({{"mail_id", id}});
    return goods.type == "RESIDENT"
               ? withResident(result, call.player, goods.id, record({{"is_gacha_get", true}})) // he is shown
               : result;
}

Json::Value payForAdvert(const Call& call)
{
    takeAdReward(call.player, "MAIL", call.data, call.world.now());
    const Json::Value& prizes = call.world.data().section("mail_advert_prizes");
    const Goods prize = Goods::read(call.world.lots("adverts for mail").anyRow(prizes));
    // Asked before sendMail takes the ending off the type, for the ending is one of the signs. The
    // reply names the prize as it was drawn.
    if (comesByMail(prize))
        sendMail(call.player, MailText::AdvertReward, prize);
    else
        call.player.credit({prize});
    return toJson(prize);
}

const AddActions kActions{once("mail_get", getMail), each("mail_take_attach", "mail_id_list", takeAttachment),
                          once("mail_after_ad", payForAdvert)};

} // namespace

bool comesByMail(const Goods& goods)
{
    return goods.type.ends_with(kByMail) || goods.type == kTicket || isForTheHouse(goods);
}

// True when a mail was written, false when the goods were credited at once instead.
bool sendMail(Player to, MailText text, Goods attached, const Envelope& envelope)
{
    // "ITEM_MAIL" loses its last five letters and becomes "ITEM", the form that the checks below
    // know.
    if (attached.type.ends_with(kByMail))
        attached.type.resize(attached.type.size() - kByMail.size());
    else if (attached.type == "EXP")
        attached = {"ETC", kFarmExperience, attached.amount};
    // Must follow the change of the type, or goods for fishing with the ending might not be
    // recognised.
    if (isForFishing(attached)) {
        sendFishingMail(to, text, attached);
        return true;
    }
    if (!fitsTheMailbox(attached)) {
        to.credit({attached});
        return false;
    }
    // Things of the house and goods above his present level get no end, so they cannot run out
    // before he is able to take them. The level is judged now, not when he opens the mail.
    const bool isForever = envelope.keptFor == Envelope::kForever || isForTheHouse(attached) ||
                           to.level() < levelToTake(to.world().data(), attached);
    post<Mail, Mailbox>(to, text, attached, envelope, isForever ? 0 : to.world().now() + envelope.keptFor);
    return true;
}

void sendFishingMail(Player to, MailText text, Goods attached)
{
    // Gems of any amount count here too, though sendMail alone would put them into the farm's
    // mailbox. The two functions call each other without going round in circles: what isForFishing
    // accepts is posted here.
    if (isForFishing(attached) || attached == Goods::of(Currency::Gem, attached.amount))
        post<FishingMail, FishingMailbox>(to, text, attached, {.from = Envelope::kFishingMaster}, 0);
    else
        sendMail(to, text, attached);
}

Goods takeFromMail(Player player, Id id)
{
    World& world = player.world();
    const Records<Mail> box = player.records<Mail>();
    const Mail* mail = id > 0 ? box.find(id) : nullptr;
    require(mail, kUnknown, "He has no such mail.");
    require(!hasRunOut(*mail, world.now() - kTimeInTransit), kNotNow, "This mail has run out.");

    // Copied, and the time sent is read, while the mail is still in the box; the pointer leads
    // into it.
    const Goods attached = mail->attached;
    noteArrival(player, mail->sentAt);
    box.erase(id);
    // Once nothing is left that he could see, the mailbox counts as read. An empty box passes this
    // test, and so does one with nothing but held back mails.
    if (std::ranges::all_of(box.ids(), [&](Id left) { return isHeldBack(*box.find(left), world); }))
        player.state<Mailbox>().readAt = world.now();
    return attached;
}

Json::Value senderOf(Player reader, Id id)
{
    World& world = reader.world();
    // A sender who is no player, or no longer one, appears under a general name and without a
    // picture.
    if (!world.hasPlayer(id))
        return record({{"sender_nickname", textFor(reader, "mail", "SENDER")}});
    const Player sender = world.player(id);
    return record(
        {{"sender_nickname", json::text(sender["nickname"])}, {"sender_img_url", pictureOf(sender)}});
}

void settleSampleMails(Player player, const Json::Value& mails)
{
    for (const Json::Value& line : mails) {
        const auto mail = fromJson<Mail>(line);
        // Number and sending time are given anew by sendMail, whatever the line says. Sender 0
        // becomes the staff, and 3 days become an end 3 * kDay from now, unless sendMail finds
        // that the mail must stay.
        sendMail(player, MailText{mail.text}, mail.attached,
                 {mail.sender != 0 ? mail.sender : Envelope::kStaff, mail.params,
                  json::integer(line, "days") * kDay});
    }
}

} // namespace server
