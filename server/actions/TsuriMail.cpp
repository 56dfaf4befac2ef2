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
        Json::Value& entry = list.append(toJson(mail));
        const Json::Value sender = senderOf(call.player, mail.sender);
        for (const std::string& key : sender.getMemberNames())
            entry[key] = sender[key];
    }
    return record({{"mail_list", list}});
}

Json::Value takeAttachment(const Call& call)
{
    const Records<FishingMail> box = call.player.records<FishingMail>();
    const Id id = json::integer(call.data);
    const FishingMail* mail = id > 0 ? box.find(id) : nullptr;
    require(mail, kUnknown, "He has no such mail.");
    const Goods attached = mail->attached;
    box.erase(id);
    if (box.ids().empty())
        call.player.state<FishingMailbox>().readAt = call.world.now();

    const std::size_t rodsBefore = fisherOf(call.player).rods.size();
    call.player.credit({attached});
    const std::vector<fishing::Rod>& rods = fisherOf(call.player).rods;
    return withRods(Json::Value(Json::objectValue),
                    {rods.begin() + static_cast<std::ptrdiff_t>(rodsBefore), rods.end()});
}

/// The game also tells when one has run out; it needs no answer.
void useBoost(const Call& call)
{
    std::vector<fishing::Boost>& boosts = fisherOf(call.player).boosts;
    const auto boost = std::ranges::find(boosts, call.number("boost_id"), &fishing::Boost::kind);
    require(boost != boosts.end(), kUnknown, "He has no such boost.");
    if (!call.flag("is_equipped"))
        return;
    require(boost->count > 0, kTooPoor, "He has none left.");
    --boost->count;
    boost->startedAt = call.time("start_time");
    countDeed(call.player, {fishingDeed("BOOST_USE_COUNT")});
}

const AddActions kActions{once("tsuri_mail_get", getMail),
                          each("tsuri_mail_take_attach", "mail_id_list", takeAttachment),
                          once("tsuri_boost_use", within("boost_info", useBoost))};

} // namespace
} // namespace server
