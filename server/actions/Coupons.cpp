// The codes of coupons. What a code is worth stands in the sample "coupons"; it comes by mail, once for each
// player.
#include "server/Actions.h"
#include "server/Events.h"
#include "server/HourlyLimit.h"
#include "server/Mail.h"
#include "server/Session.h"

#include <algorithm>
#include <limits>

namespace server {
namespace {

// Turns a coupon code into mail. A request passes the limit on wrong codes, then the event's dates
// and its number of coupons for each player, and only then is the code looked up and checked
// against those he has used. If it is refused, a second handler looks the code up again and adds
// to the tally of wrong ones, which the next request is checked against.
constexpr int kWrongPerHour = 10;
constexpr const char* kWrongCodes = "wrong_coupon_codes";

struct Coupons
{
    static constexpr const char* kTopic = "coupons";

    // Kept for the player and not for an event, so a code used in one event is refused in the
    // next.
    std::vector<std::string> used;

    void fields(auto&& field) { field("used", used); }
};

/// As the player may have copied it: in small letters, with hyphens.
std::string codeIn(const Call& call)
{
    // "abcd-12 34" becomes "ABCD1234". The keys in the sample must therefore be in capitals,
    // without hyphens or spaces, to be found.
    std::string code = json::text(call.data, "coupon_num");
    std::erase_if(code, [](char sign) { return sign == '-' || sign == ' '; });
    std::ranges::transform(code, code.begin(), [](char sign) {
        return 'a' <= sign && sign <= 'z' ? char(sign - 'a' + 'A') : sign;
    });
    return code;
}

const Json::Value& worthOf(const Call& call)
{
    return json::list(call.world.data().section("coupons"), codeIn(call).c_str());
}

Json::Value registerCode(const Call& call)
{
    // This is a copy, so the question leaves the stored tally as it was.
    Json::Value wrongCodes = call.player[kWrongCodes];
    countAgainst(wrongCodes, call.world.now(), kWrongPerHour); // only asks whether there may be one more

    const Event event = Calendar(call.world).event(call.integer("event_id"));
    require(event.type == "COUPON_OFFLINE" && call.world.hasCome(event.start) &&
                call.world.now() < event.end + kTimeInTransit,
            kNotNow, "No coupons are taken now.");
    Json::Value& count = eventState(call.player, event)["count"];
    require(json::number(count) <
                json::number(json::member(json::element(event.details(), 0), "condition"), "count"),
            kNotNow, "He has had as many as he may.");

    const Json::Value& rewards = worthOf(call);
    require(!rewards.empty(), kUnknown, "There is no such code.");
    auto& used = call.player.state<Coupons>().used;
    const std::string code = codeIn(call);
    require(std::ranges::count(used, code) == 0, kNotNow, "He has had this one.");
    used.push_back(code);
    count = json::number(count) + 1;
    for (const Json::Value& reward : rewards)
        sendMail(call.player, MailText::Coupon, Goods::read(reward));
    return record({{"reward_list", rewards}});
}

/// So that codes cannot be guessed.
void countWrongCode(const Call& call)
{
    // A real code that was refused, because it was used before or the event is over, does not
    // count as wrong. The highest possible limit lets the tally grow here; registerCode is what
    // enforces kWrongPerHour.
    if (worthOf(call).empty())
        countAgainst(call.player[kWrongCodes], call.world.now(), std::numeric_limits<int>::max());
}

NamedAction registering()
{
    NamedAction action = once("user_coupon_register", within("data", registerCode));
    action.whenRefused = [](const Call& call) { within("data", countWrongCode)(call); };
    return action;
}

const AddActions kActions{registering()};

} // namespace
} // namespace server
