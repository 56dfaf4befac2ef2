/*
 * Decides for each request that the server asks about whether and how it goes wrong, and notes
 * what the game is to be excused for afterwards. start() and refuse() set what shall happen and
 * hook choose() into the server. choose() looks at an ordered refusal first, then at truces, then
 * at an outage under way, and only then at chance. One mutex guards all this state, because the
 * server asks from its own threads while others read the setbacks and counts.
 */
#include "host/Troubles.h"

#include "engine/Log.h"
#include "server/GameServer.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace host {
namespace {

constexpr int kUnavailable = 503;
constexpr int kTriesOfGame = 6;
constexpr int kErrorCodes[] = {401, 500, 1410, 1602, 99999};
/// When this is refused, the game plays on as it is: notes that were read are new once more at the next
/// login.
constexpr std::string_view kLetPass = "guest_book_read";
constexpr double kDelays[] = {0.5, 2, 5, 12};
constexpr const char* kBrokenTexts[] = {"<html>Bad Gateway</html>", "[]", "{}", "null",
                                        "\xff\xfe{\"result\""};

enum Kind
{
    kLate,
    kRefused,
    kErrorCode,
    kDropped,
    kHalved,
    kBroken,
    kTwice,
    kRepeated,
    kOutage
};

struct Chance
{
    Kind kind;
    const char* name;
    unsigned percent;
};

// The percents must add up to 100, or chanceOf() could run past the end of the table.
constexpr Chance kChances[] = {{kLate, "late", 36},      {kRefused, "refused", 32},  {kErrorCode, "error", 8},
                               {kDropped, "dropped", 7}, {kHalved, "halved", 4},     {kBroken, "broken", 4},
                               {kTwice, "twice", 4},     {kRepeated, "repeated", 4}, {kOutage, "outage", 1}};

// Takes one share after another off the roll until the rest falls within a share. A roll of 170
// becomes 70; less 36 and 32 that leaves 2, which is below 8: an error.
const Chance& chanceOf(unsigned roll)
{
    const Chance* chance = kChances;
    for (roll %= 100; roll >= chance->percent; ++chance)
        roll -= chance->percent;
    return *chance;
}

const Chance* chanceNamed(const std::string& name)
{
    const Chance* chance = std::ranges::find(kChances, name, &Chance::name);
    return chance != std::end(kChances) ? chance : nullptr;
}

} // namespace

Troubles::Truce::Truce(Troubles& troubles) : m_troubles(troubles)
{
    std::lock_guard lock(m_troubles.m_mutex);
    // Counted rather than flagged, so that truces may overlap; chance returns when the last one
    // ends.
    ++m_troubles.m_truces;
}

Troubles::Truce::~Truce()
{
    std::lock_guard lock(m_troubles.m_mutex);
    --m_troubles.m_truces;
}

void Troubles::start(server::GameServer& server, std::uint32_t seed, int percent, const std::string& kind)
{
    // Checked before anything changes: a wrong name leaves the old settings in force, and choose()
    // can follow the pointer from chanceNamed() without a test.
    if (!kind.empty() && !chanceNamed(kind))
        throw std::runtime_error("There is no such trouble.");
    {
        std::lock_guard lock(m_mutex);
        m_chance.seed(seed);
        m_percent = percent;
        m_onlyKind = kind;
        m_outage = 0;
    }
    attend(server);
}

void Troubles::refuse(server::GameServer& server, const std::string& action, int count)
{
    {
        std::lock_guard lock(m_mutex);
        m_deed = action;
        m_deedsLeft = count;
    }
    attend(server);
}

bool Troubles::hasRefused() const
{
    std::lock_guard lock(m_mutex);
    // Before the first refuse() nothing is left to refuse either; the empty name tells that case
    // apart.
    return !m_deed.empty() && m_deedsLeft <= 0;
}

void Troubles::attend(server::GameServer& server)
{
    server.spoilBy([this](const std::vector<std::string>& actions) { return choose(actions); });
}

void Troubles::noteSetback()
{
    std::lock_guard lock(m_mutex);
    m_hasSetback = true;
}

bool Troubles::takeSetback()
{
    std::lock_guard lock(m_mutex);
    return std::exchange(m_hasSetback, false);
}

bool Troubles::isGameMisled() const
{
    std::lock_guard lock(m_mutex);
    return m_isGameMisled;
}

std::map<std::string, int> Troubles::counts() const
{
    std::lock_guard lock(m_mutex);
    return m_counts;
}

server::Trouble Troubles::choose(const std::vector<std::string>& actions)
{
    std::lock_guard lock(m_mutex);
    // What was refused before this login is still to be excused.
    if (actions.front().starts_with("login") && std::exchange(m_isGameMisled, false))
        m_hasSetback = true;
    // A request can carry several actions of that name. With 2 left, a request with three of them
    // brings the count to -1 and is refused. The count is then no longer positive, so each
    // refuse() leads to one refusal. As this comes before the truces, it happens during them too.
    if (m_deedsLeft > 0 && (m_deedsLeft -= std::ranges::count(actions, m_deed)) <= 0)
        return refusalOf(m_deed);
    if (m_truces > 0) {
        // A truce ends an outage for good; it does not go on afterwards.
        m_outage = 0;
        return {};
    }
    if (m_outage > 0) {
        --m_outage;
        return {.errorCode = kUnavailable, .text = "Service Unavailable", .status = kUnavailable};
    }
    // The remainder runs from 0 to 99, so 0 percent lets every request through and 100 percent
    // none.
    if (static_cast<int>(m_chance() % 100) >= m_percent)
        return {};

    const auto oneOf = [this](const auto& all) { return all[m_chance() % std::size(all)]; };
    const Chance& chance = m_onlyKind.empty() ? chanceOf(m_chance()) : *chanceNamed(m_onlyKind);
    const std::string action = oneOf(actions);
    ++m_counts[chance.name];
    engine::Log::write(std::string("Trouble: ") + chance.name + ", at " + action);
    switch (chance.kind) {
    case kLate:
        return {.heldSeconds = oneOf(kDelays)};
    case kRefused:
        return refusalOf(action);
    case kErrorCode:
        m_hasSetback = true;
        return {.errorCode = oneOf(kErrorCodes)};
    case kDropped:
        return {.dropped = true};
    case kHalved:
        return {.halved = true};
    case kBroken:
        return {.text = oneOf(kBrokenTexts)};
    case kTwice:
        return {.twice = true};
    case kRepeated:
        m_isGameMisled = true;
        return {.repeated = true};
    case kOutage:
        // This request is dropped and the next 5 are answered with 503, which makes six failures
        // unless a truce comes between.
        m_outage = kTriesOfGame - 1;
        return {.dropped = true};
    }
    return {};
}

// Runs while choose() holds the mutex and must not lock it again: one thread cannot take a
// std::mutex twice.
server::Trouble Troubles::refusalOf(const std::string& action)
{
    m_hasSetback = true;
    m_isGameMisled |= action == kLetPass;
    return {.refused = action};
}

} // namespace host
