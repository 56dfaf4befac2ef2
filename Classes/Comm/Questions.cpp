#include "Comm/Questions.h"

#include "engine/Json.h"

#include <algorithm>
#include <string_view>
#include <vector>

using namespace engine;

struct Questions::Kind
{
    enum Scope
    {
        Player, ///< the game knows it only from here
        Wallet, ///< the game has it already, from the reply that brought the farm
        Farm    ///< of the farm that is shown: the next one brings its own
    };

    std::string_view name;
    Scope scope;
    std::vector<std::string_view> deeds = {}; ///< how the names of those begin that it covers
};

namespace {

constexpr int kMostWithheld = 3; // in a row
const std::vector<std::string_view> kAll{""};

/// No deed of the player changes what they tell.
constexpr std::string_view kAboutOthers[] = {"follower_get",
                                             "helper_get",
                                             "visitor_get",
                                             "friend_invited_get",
                                             "ranking_get",
                                             "user_target_group_get",
                                             "user_gacha_notice_get",
                                             "user_profile_history_get",
                                             "profile_image_list_get",
                                             "user_my_koravel_profile_image_get",
                                             "user_push_get",
                                             "house_alarm_get",
                                             "random_user_house_get",
                                             "house_visitor_get",
                                             "house_follower_get",
                                             "house_recommend_user_get"};
constexpr std::string_view kJourneys[] = {"user_home_get", "user_home_first_get", "user_house_get"};
/// They change neither the wallet nor what is counted.
constexpr std::string_view kAsides[] = {
    "error_write", "verify_auth", "user_delete_account", "check_play_start", "user_push_",
    "user_link_",  "user_ad_",    "user_timeline",       "user_tutorial_",   "block_"};

bool isClaim(std::string_view action)
{
    return action.ends_with("_reward_get") || action.ends_with("_bonus_get");
}

bool isLock(std::string_view action)
{
    return action.ends_with("_lock") || action.ends_with("_unlock");
}

/// Others have done it.
bool isNews(std::string_view action)
{
    return action.ends_with("_sync");
}

bool covers(std::string_view start, std::string_view deed)
{
    if (!start.empty())
        return deed.starts_with(start);
    return !isNews(deed) &&
           std::ranges::none_of(kAsides, [=](auto aside) { return deed.starts_with(aside); });
}

} // namespace

const Questions::Kind* Questions::kindOf(const std::string& action)
{
    static const std::vector<Kind> kKinds{
        {"user_status_get", Kind::Wallet, kAll},
        {"user_currency_get", Kind::Wallet, kAll},
        {"user_event_get", Kind::Wallet, kAll},
        {"user_event_share_data_get", Kind::Wallet, kAll},
        {"user_event_all_get", Kind::Player, kAll},
        {"achieve_get", Kind::Player, kAll},
        {"daily_mission_get", Kind::Player, kAll},
        {"user_home_data_get",
         Kind::Player,
         {"daily_mission_after", "mail_after", "order_mass_regenerate_after"}},
        {"user_tutorial_get", Kind::Player, {"user_tutorial_"}},
        {"mail_get", Kind::Player, {"mail_", "house_mail_", "pickup_gacha_"}},
        {"following_get", Kind::Player, {"following_"}},
        {"blocked_get", Kind::Player, {"block_"}},
        {"unblocked_get", Kind::Player, {"block_"}},
        {"roadshop_ad_get", Kind::Player, {"roadshop_billboard_"}},
        {"gemshop_get", Kind::Player, {"billing_"}},
        {"event_global_get", Kind::Player, {"order_every_"}},
        {"user_tsuri_get", Kind::Player, {"tsuri_"}},
        {"tsuri_achieve_get", Kind::Player, {"tsuri_"}},
        {"tsuri_daily_mission_get", Kind::Player, {"tsuri_"}},
        {"tsuri_mail_get", Kind::Player, {"tsuri_mail_"}},
        {"tsuri_status_get", Kind::Player, {"tsuri_mail_"}},
        {"tsuri_shop_get", Kind::Player, {"tsuri_shop_buy"}},
        {"tsuri_fishball_shop_get", Kind::Player, {"tsuri_fishball_shop_buy"}},
        {"house_achieve_get", Kind::Player, {"house_"}},
        {"house_daily_mission_get", Kind::Player, {"house_"}},
        {"house_following_get", Kind::Player, {"following_"}},
        {"house_coin_shop_get", Kind::Player, {"house_coin_shop_"}},
        {"guest_book_get", Kind::Farm, {"guest_book_"}},
        {"roadshop_get", Kind::Farm, {"roadshop_"}},
        {"order_get", Kind::Farm, {"order_de", "order_re", "order_make_"}},
        {"order_delivered_reward_get", Kind::Farm, {"order_deliver", "order_reward"}},
        {"order_npc_get", Kind::Farm, {"order_npc_"}},
        {"order_mass_get", Kind::Farm, {"order_mass_"}},
        {"delivery_get", Kind::Farm, {"delivery_"}},
        {"object_get", Kind::Farm, {"object_"}},
        {"resident_all_get",
         Kind::Farm,
         {"resident_", "building_resident_", "event_building_", "limited_event_"}},
        {"fish_get", Kind::Farm, {"fish_"}},
        {"mine_get", Kind::Farm, {"mine_"}},
    };
    static const Kind kAboutOther{"", Kind::Player};
    static const Kind kAnyOther{"", Kind::Player, kAll};
    if (const auto found = std::ranges::find(kKinds, action, &Kind::name); found != kKinds.end())
        return &*found;
    if (std::ranges::count(kAboutOthers, action) > 0)
        return &kAboutOther;
    return action.ends_with("_get") && !isClaim(action) ? &kAnyOther : nullptr;
}

void Questions::note(const std::string& url, const Json::Value& body)
{
    const std::string action = json::text(body, "name");
    m_lastSerial = json::integer(body, "serial");
    if (std::ranges::count(kJourneys, action) > 0) {
        m_lastJourney = m_lastSerial;
        std::erase_if(m_known, [](const std::string& known) { return kindOf(known)->scope == Kind::Farm; });
    } else if (kindOf(action)) {
        m_asked.insert_or_assign(m_lastSerial, Request{url, body});
        m_latest.insert_or_assign(action, Request{url, body});
    } else if (!isLock(action)) {
        m_lastDeeds[action] = m_lastSerial;
    }
}

void Questions::noteNews(const std::string& action)
{
    m_lastDeeds[action] = m_lastSerial + 1;
}

Questions::Verdict Questions::judge(std::int64_t serial, bool isWithheld)
{
    m_judged.reset();
    const auto found = m_asked.find(serial);
    if (found == m_asked.end())
        return {};
    const Request request = std::move(found->second);
    m_asked.erase(found);

    const std::string action = json::text(request.body, "name");
    const Kind& kind = *kindOf(action);
    if (isOfLastFarm(kind, serial))
        return {.isApplied = !isWithheld};
    m_judged = request;
    const bool isLate = isOutdated(kind, serial);
    const bool isFirst = kind.scope != Kind::Wallet && !m_known.contains(action);
    Verdict verdict{.isApplied = !isWithheld && (!isLate || isFirst)};
    if (verdict.isApplied)
        m_known.insert(action);
    m_withheld[action] = isWithheld ? m_withheld[action] + 1 : 0;
    if (isWithheld ? m_withheld[action] < kMostWithheld : isLate)
        verdict.again = request;
    return verdict;
}

bool Questions::isOutdated(const Kind& kind, std::int64_t serial) const
{
    return std::ranges::any_of(m_lastDeeds, [&](const auto& deed) {
        const auto isCovered = [&](std::string_view start) { return covers(start, deed.first); };
        return deed.second > serial && std::ranges::any_of(kind.deeds, isCovered);
    });
}

bool Questions::isOfLastFarm(const Kind& kind, std::int64_t serial) const
{
    return kind.scope == Kind::Farm && serial < m_lastJourney;
}

std::vector<Questions::Request> Questions::about(const std::string& deed) const
{
    std::vector<Request> questions;
    for (const auto& [action, request] : m_latest) {
        const Kind& kind = *kindOf(action);
        const auto isCovered = [&](std::string_view start) {
            return !start.empty() && deed.starts_with(start);
        };
        if (!std::ranges::any_of(kind.deeds, isCovered) ||
            isOfLastFarm(kind, json::integer(request.body, "serial")))
            continue;
        questions.push_back(request);
        if (kind.scope == Kind::Player) // no screen waits for it this time
            questions.back().body.removeMember("attachment");
    }
    return questions;
}

void Questions::clear()
{
    *this = {};
}
