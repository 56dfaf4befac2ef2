// Fishing's own mailbox, and the boosts that come out of it.
#include "server/Actions.h"
#include "server/Deeds.h"
#include "server/Fishing.h"
#include "server/Mail.h"

namespace server {
namespace {

Json::Value getMail(const Call& call)
{
    Json::Value list(Json::arrayValue);
    for (const FishingMail& mail : call.player.records<FishingMail>().all()) {
        // append() gives back the entry inside the list, so what is added below lands in the
        // answer itself.
        Json::Value& entry = list.append(toJson(mail));
        if (!call.world.hasPlayer(mail.sender))
            continue; // the game knows him
        const Json::Value sender = senderOf(call.player, mail.sender);
        // The sender's fields are laid flat beside those of the mail. Where both have a key of the
        // same name, the sender's value wins.
        for (const std::string& key : sender.getMemberNames())
            entry[key] = sender[key];
    }
    return record({{"mail_list", list}});
}

Json::Value takeAttachment(const Call& call)
{
    const Records<FishingMail> box = call.player.records<FishingMail>();
    const Id id = json::integer(call.data);
    // Ids of zero and below are not looked up at all, and end in the same refusal as an unknown
    // mail.
    const FishingMail* mail = id > 0 ? box.find(id) : nullptr;
    require(mail, kUnknown, "He has no such mail.");
    // Copied before the erasure, since mail points at the record that is about to go.
    const Goods attached = mail->attached;
    box.erase(id);
    // The mailbox counts as read when its last mail has been taken. Listing the mails does not
    // change the time.
    if (box.ids().empty())
        call.player.state<FishingMailbox>().readAt = call.world.now();
    return handOver(call.player, attached);
}

Goods priceOfBoost(const World& world, int kind)
{
    const Json::Value& row = world.data().row("tsuri/boost_list", "boost_id", kind);
    // Only the first entry of boost_detail is looked at for the price.
    const Json::Value& detail = json::element(json::list(row, "boost_detail"), 0);
    const Json::Value& price = json::member(json::member(detail, "condition"), "price_info");
    const Goods gems = Goods::of(Currency::Gem, json::integer(price, "prdValue"));
    // A boost is sold here for a positive number of gems and nothing else. A price in another
    // currency is refused, not converted.
    require(json::text(price, "prdType") == "CURRENCY" && json::number(price, "prdId") == gems.id &&
                gems.amount > 0,
            kForbidden, "It is not for sale.");
    return gems;
}

/// One that he lacks is bought with gems as he starts it. The game also tells when one has run out; it needs
/// no answer.
void useBoost(const Call& call)
{
    if (!call.flag("is_equipped"))
        return;
    const int kind = call.number("boost_id");
    std::vector<fishing::Boost>& boosts = fisherOf(call.player).boosts;
    auto boost = std::ranges::find(boosts, kind, &fishing::Boost::kind);
    // The entry stays in the list when its count falls to zero, because it also holds the time of
    // the start. With a count of zero the next start is paid in gems.
    if (boost != boosts.end() && boost->count > 0)
        --boost->count;
    else
        call.player.pay({priceOfBoost(call.world, kind)});
    // Inserting can move the whole vector, so the iterator is taken anew from insert(). The boost
    // just bought is used at once and is not added to the count.
    if (boost == boosts.end())
        boost = boosts.insert(boost, {.kind = kind});
    // Starting a kind again overwrites its earlier start, as there is one entry for each kind.
    boost->startedAt = call.time("start_time");
    countDeed(call.player, {fishingDeed("BOOST_USE_COUNT")});
}

const AddActions kActions{once("tsuri_mail_get", getMail),
                          each("tsuri_mail_take_attach", "mail_id_list", takeAttachment),
                          once("tsuri_boost_use", within("boost_info", useBoost))};

} // namespace
} // namespace server
