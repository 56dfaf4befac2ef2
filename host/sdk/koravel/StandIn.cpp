/*
 * Plays the publisher's platform locally. Players, session, agreement, push settings and read
 * notices live in one JSON book, which is saved when they change. Calls work on the book at once
 * and post their answers to the courier, whose thread runs the game's functions in order. Where
 * the game is asked something first, the work goes on in the reply, on whichever thread gives it.
 * A refusal entered beforehand makes a call fail. restart() empties the state in memory, and
 * initialize() reads the book from its file.
 */
#include "koravel/StandIn.h"

#include "Journal.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/SafeJson.h"

#include <uuid/uuid.h>

#include <algorithm>
#include <iterator>
#include <limits>
#include <utility>

namespace velmorax::koravel {

using namespace engine;

namespace {

constexpr const char* kFile = "platform.json";
constexpr const char* kGuest = "GUEST";

std::string randomId()
{
    uuid_t id;
    uuid_generate_random(id);
    char text[UUID_STR_LEN];
    uuid_unparse_lower(id, text);
    return text;
}

/// The game server reads from it who the player is. Others may know his key, but not his secret.
std::string newToken(Json::Value& book, const std::string& userKey)
{
    // A token is the key, the secret and a new random id, joined by dots. The secret is made once
    // for a player and then kept, so two tokens of one player differ only in the last part. Saving
    // is left to the caller.
    Json::Value& secret = book["secrets"][userKey];
    if (json::text(secret).empty())
        secret = randomId();
    return userKey + "." + secret.asString() + "." + randomId();
}

/// A key of the players.
std::string accountOf(const GenericAuthInfo& info)
{
    // The space keeps these keys apart from the plain "GUEST" that guests share.
    return info.providerId + " " + info.providerToken;
}

std::string filePath()
{
    return Files::writablePath() + kFile;
}

} // namespace

StandIn& StandIn::instance()
{
    static StandIn platform;
    return platform;
}

void StandIn::restart()
{
    m_courier.reset(); // first, for it may still be changing the state
    m_courier.emplace();
    m_state = State::Off;
    m_credentialsChanged = {};
    m_migrationHandler = {};
    m_genericHandler = {};
    m_viewer = {};
    m_store = nullptr;
    m_notices = {};
    m_refusals.clear();
    // Only the copy in memory: the file stays, and initialize() reads it again.
    m_book.clear();
}

void StandIn::setServers(const std::string& game, const std::string& cdn)
{
    m_gameServer = game;
    m_cdnServer = cdn;
}

// --- Session -----------------------------------------------------------------------------------------------

void StandIn::initialize(const KoravelConfiguration& configuration, Completion completion)
{
    m_configuration = configuration;
    m_book = SafeJson::read(filePath());
    // Made at the first start and kept in the file, so later starts find the same ids.
    for (const char* id : {"device", "push"})
        if (json::text(m_book, id).empty())
            m_book[id] = randomId();
    save();

    m_state = State::Starting;
    // The refusal is taken now, but the state changes on the courier's thread, just before the
    // completion hears of it.
    m_courier->post([this, completion = std::move(completion), error = refusal(Call::Start)] {
        m_state = error ? State::Off : State::Started;
        completion(!error, error.value_or(Error()));
    });
}

std::string StandIn::getUUID() const
{
    return json::text(m_book, "device");
}

bool StandIn::isWhiteListUser() const
{
    return json::flag(m_book, "white_list"); // for developers to write there
}

std::optional<Error> StandIn::refusal(Call call)
{
    // Taken out of the map, so that an entry counts for one call only.
    const auto refused = m_refusals.extract(call);
    return refused ? std::optional(Error{refused.mapped(), "refused"}) : std::nullopt;
}

void StandIn::answer(const Completion& completion, const std::optional<Error>& error)
{
    // No error means success, and the completion then gets a default Error with code 0.
    m_courier->post([completion, error] { completion(!error, error.value_or(Error())); });
}

void StandIn::save() const
{
    SafeJson::write(filePath(), m_book);
}

// --- Signing in --------------------------------------------------------------------------------------------

void StandIn::setCredentialsChangedCallback(CredentialsChanged callback)
{
    m_credentialsChanged = std::move(callback);
}

void StandIn::setAuthUserDataMigrationOptionHandler(std::function<void(MigrationReply)> handler)
{
    m_migrationHandler = std::move(handler);
}

void StandIn::setGenericAuthInfoHandler(std::function<void(GenericAuthReply)> handler)
{
    m_genericHandler = std::move(handler);
}

void StandIn::tellCredentials()
{
    const std::string provider = getProviderName();
    const AuthProvider kind = provider.empty()     ? AuthProvider::None
                              : provider == kGuest ? AuthProvider::Guest
                                                   : AuthProvider::Generic;
    // Both the callback and the kind are fixed here. A session that changes before delivery does
    // not alter this message, but brings one of its own.
    m_courier->post([changed = m_credentialsChanged, kind] { changed(kind != AuthProvider::None, kind); });
}

void StandIn::signIn(AuthProvider provider, Completion completion)
{
    if (const auto error = refusal(Call::SignIn))
        return answer(completion, error);
    if (provider == AuthProvider::Guest) {
        // An expired session has no token, so a guest may sign in again and gets the same key from
        // the book.
        if (hasToken())
            return answer(completion, Error{errors::kAlreadySignedIn, "already signed in"});
        return enter(kGuest, kGuest, completion);
    }
    // Both ways end in the completion: join() goes on with the information, and without it the
    // error is passed on.
    GenericAuthReply reply = [this, completion](const auto& info, const Error& error) {
        if (info)
            join(*info, completion);
        else
            answer(completion, error);
    };
    m_courier->post([ask = m_genericHandler, reply = std::move(reply)] { ask(reply); });
}

void StandIn::join(const GenericAuthInfo& info, const Completion& completion)
{
    const std::string account = accountOf(info);
    const std::string current = getUserKey();
    const std::string existing = json::text(json::member(m_book, "players"), account);
    // Say the player has key A. If the account is unknown, A is written to it. If it belongs to B,
    // the game is asked which to keep. If it is already A, or nobody is signed in, the account is
    // simply entered.
    const bool isLinking = hasToken() && current != existing;

    const auto keepCurrent = [this, provider = info.providerId, account, current, completion] {
        Json::Value& players = m_book["players"];
        if (json::text(players, kGuest) == current)
            players.removeMember(kGuest); // the next guest gets a farm of his own
        // Has to come before enter(), which would otherwise open the account with its former key
        // or a new one.
        players[account] = current;
        enter(provider, account, completion);
    };
    if (!isLinking)
        return enter(info.providerId, account, completion);
    if (existing.empty())
        return keepCurrent();

    // Loading the existing account leaves a guest's entry in the book, so a later guest session
    // returns to that farm. Keeping the current one overwrites the key that the account had.
    // Cancelling leaves the session as it was.
    MigrationReply reply = [this, provider = info.providerId, account, keepCurrent,
                            completion](AuthUserDataMigrationOption option) {
        switch (option) {
        case AuthUserDataMigrationOption::LoadExisting:
            return enter(provider, account, completion);
        case AuthUserDataMigrationOption::KeepCurrent:
            return keepCurrent();
        case AuthUserDataMigrationOption::Cancel:
            return answer(completion, Error{errors::kCancelled, "cancelled"});
        }
    };
    m_courier->post([ask = m_migrationHandler, reply = std::move(reply)] { ask(reply); });
}

// Signs in without telling the completion or the callback, and takes the terms as agreed. With a
// token present, nothing changes, not even the agreement.
void StandIn::signInUnasked(const std::optional<GenericAuthInfo>& info)
{
    if (hasToken())
        return;
    m_book["agreed"] = true;
    info ? openSession(info->providerId, accountOf(*info)) : openSession(kGuest, kGuest);
}

void StandIn::enter(const std::string& provider, const std::string& account, const Completion& completion)
{
    openSession(provider, account);
    // The courier keeps the order, so the completion runs before the callback hears of the new
    // session.
    answer(completion);
    tellCredentials();
}

void StandIn::openSession(const std::string& provider, const std::string& account)
{
    Json::Value& key = m_book["players"][account];
    // An account entered for the first time gets a new key. Later sessions find it again, and with
    // it the same player.
    if (json::text(key).empty())
        key = randomId();
    Json::Value session;
    session["provider"] = provider;
    session["key"] = key;
    session["token"] = newToken(m_book, key.asString());
    m_book["session"] = std::move(session);
    // Without this, hasToken() would go on denying the new token.
    m_isExpired = false;
    // Also writes what the callers changed in the book before, such as the agreement or a linked
    // account.
    save();
}

void StandIn::refresh(Completion completion)
{
    const auto error = refusal(Call::Refresh);
    // Without a network the session stays, so the game can try again. Any other refusal ends it,
    // as does a missing or expired token.
    if (error && error->code == errors::kNoNetwork)
        return answer(completion, error);
    if (error || !hasToken()) {
        // If there was a session, the callback hears of its end before the completion gets the
        // error.
        endSession();
        return answer(completion, error.value_or(Error{-1, "not signed in"}));
    }
    m_book["session"]["token"] = newToken(m_book, getUserKey());
    save();
    answer(completion);
    tellCredentials();
}

/// A guest is known by nothing but this phone: the next one is somebody else.
void StandIn::signOut()
{
    if (getProviderName() == kGuest)
        m_book["players"].removeMember(kGuest);
    endSession();
}

void StandIn::endSession()
{
    // Reports whether there was a session, so signing out twice tells the callback only once.
    if (!m_book.removeMember("session", nullptr))
        return;
    save();
    tellCredentials();
}

bool StandIn::hasToken() const
{
    return !getAccessToken().empty();
}

std::string StandIn::getUserKey() const
{
    return json::text(json::member(m_book, "session"), "key");
}

std::string StandIn::getProviderName() const
{
    return json::text(json::member(m_book, "session"), "provider");
}

std::string StandIn::getAccessToken() const
{
    // Expiry hides the token alone. The key and the provider can still be read from the session.
    return m_isExpired ? std::string() : json::text(json::member(m_book, "session"), "token");
}

/// No time ends it: it would be taken from one clock and held against another, and either may be wrong.
std::int64_t StandIn::getAccessTokenExpireTime() const
{
    return hasToken() ? std::numeric_limits<std::int64_t>::max() : 0;
}

// --- Services ----------------------------------------------------------------------------------------------

void StandIn::getNotice(const std::vector<QBNoticeServiceType>& kinds, Received received)
{
    std::vector<NotificationInfo> notices;
    if (m_notices)
        notices = m_notices();
    const Json::Value& read = json::member(m_book, "read_notices");
    std::erase_if(notices, [&](const NotificationInfo& notice) {
        // No kinds means all of them. Asked for News, a Billing notice is dropped whether it was
        // read or not.
        const bool isAsked = kinds.empty() || std::ranges::find(kinds, notice.type) != kinds.end();
        return !isAsked || json::flag(read, std::to_string(notice.id));
    });
    // Only the link is taken away; the notice itself is still delivered.
    for (NotificationInfo& notice : notices)
        if (!mayOpen(notice.link))
            notice.link.clear();
    m_courier->post(
        [received = std::move(received), notices = std::move(notices), error = refusal(Call::Notices)] {
            if (error)
                received(false, {}, *error);
            else
                received(true, notices, {});
        });
}

bool StandIn::mayOpen(const std::string& link) const
{
    return std::ranges::any_of(m_configuration.validUserHosts, [&](const std::string& host) {
        // The slash ends the host: with "abc" allowed, "abc" and "abc/news" may open, but
        // "abcd/news" may not.
        return link == host || link.starts_with(host + "/");
    });
}

void StandIn::addValidUserHosts(const std::vector<std::string>& hosts)
{
    // Added to the current configuration, so a later initialize() replaces these hosts too.
    std::ranges::copy(hosts, std::back_inserter(m_configuration.validUserHosts));
}

void StandIn::markNotificationRead(std::int64_t id, bool isRead)
{
    // The id serves as a member name and is therefore written as text. Marking a notice as unread
    // stores false, and it is delivered again.
    m_book["read_notices"][std::to_string(id)] = isRead;
    save();
}

void StandIn::showBoard(int, const std::string&, const std::string&)
{
    if (m_viewer)
        m_viewer(Page::Help, [](bool) {});
}

void StandIn::checkUserAgreement(std::function<void(bool agreed)> completion)
{
    if (json::flag(m_book, "agreed"))
        m_courier->post([completion = std::move(completion)] { completion(true); });
    else
        askForAgreement(std::move(completion));
}

void StandIn::setupTerms(std::function<void()> finished)
{
    // The answer is not passed on, but it is stored: a player who declines here loses an earlier
    // agreement.
    askForAgreement([finished = std::move(finished)](bool) { finished(); });
}

void StandIn::viewTerms(std::function<void()> finished)
{
    // Ignores how the page was closed, so just reading the terms leaves the agreement alone.
    const auto close = [this, finished = std::move(finished)](bool) { m_courier->post(finished); };
    if (m_viewer)
        m_viewer(Page::Terms, close);
    else
        close(true);
}

void StandIn::askForAgreement(std::function<void(bool agreed)> completion)
{
    const auto take = [this, completion = std::move(completion)](bool agreed) {
        // Stored before the answer is posted, so the game finds the new state when it hears of it.
        m_book["agreed"] = agreed;
        save();
        m_courier->post([completion, agreed] { completion(agreed); });
    };
    if (m_viewer)
        m_viewer(Page::Terms, take);
    else
        take(true);
}

void StandIn::sendTeskLog(int type, const std::string& first, const std::string& second,
                          const std::string& text, const std::string& last)
{
    Json::Value line;
    line["type"] = type;
    for (const std::string& part : {first, second, text, last})
        if (!part.empty())
            line["texts"].append(part);
    noteEvent("log", std::move(line));
}

void StandIn::registerDeviceToken(Completion completion)
{
    // Nothing is left to register, as initialize() has already made the token.
    answer(completion);
}

void StandIn::setPushStatus(PushStatus status, Completion completion)
{
    m_book["push_on"] = status == PushStatus::On;
    save();
    answer(completion);
}

void StandIn::setPushNightStatus(PushStatus status, Completion completion)
{
    m_book["push_at_night"] = status == PushStatus::On;
    save();
    answer(completion);
}

PushStatus StandIn::pushStatus(const char* key) const
{
    return json::flag(m_book, key) ? PushStatus::On : PushStatus::Off;
}

void StandIn::getPushStatus(Status received)
{
    // Shares the work and the refusal of the extended request, and drops the status at night.
    getPushExtendedStatus(
        [received = std::move(received)](bool success, auto status, auto, const Error& error) {
            received(success, status, error);
        });
}

void StandIn::getPushExtendedStatus(ExtendedStatus received)
{
    // Both statuses are read now, so a change made before delivery does not show. They are passed
    // on even with an error.
    m_courier->post([received = std::move(received), status = pushStatus("push_on"),
                     atNight = pushStatus("push_at_night"), error = refusal(Call::Push)] {
        received(!error, status, atNight, error.value_or(Error()));
    });
}

std::string StandIn::getDeviceToken() const
{
    return json::text(m_book, "push");
}

// --- What the game asks for --------------------------------------------------------------------------------

KoravelSDK* KoravelSDK::getInstance()
{
    return &StandIn::instance();
}

AuthManager* AuthManager::getInstance()
{
    return &StandIn::instance();
}

// The return type tells which service this specialization is for.
template <>
QBNoticeService* getService()
{
    return &StandIn::instance();
}

template <>
TermViewService* getService()
{
    return &StandIn::instance();
}

template <>
TeskService* getService()
{
    return &StandIn::instance();
}

template <>
PushService* getService()
{
    return &StandIn::instance();
}

template <>
BillingService* getService()
{
    // Billing comes from the store, not from the instance itself as the other services do.
    return StandIn::instance().store();
}

} // namespace velmorax::koravel
