// The publisher's platform on the phone. It knows who the player is, and brings him notices, terms and
// messages. It is called on the main thread, and answers on a thread of its own. Before it is initialized,
// only initialize() counts.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace velmorax::koravel {

struct Error
{
    std::int32_t code = 0;
    std::string message;
};

namespace errors {
inline constexpr std::int32_t kNoNetwork = -62080;
inline constexpr std::int32_t kAlreadySignedIn = -61953;
inline constexpr std::int32_t kCancelled = -62019; ///< by the player
inline constexpr std::int32_t kPurchaseCancelled = -62273;
inline constexpr std::int32_t kNoNetworkForNotices = -63746;
} // namespace errors

using Completion = std::function<void(bool success, const Error& error)>;

// --- Session -----------------------------------------------------------------------------------------------

enum class Phase
{
    Sandbox,
    Staging,
    Release
};

struct KoravelConfiguration
{
    std::string appId;
    std::string uiLanguage;
    Phase phase = Phase::Release;
    std::string logProject;
    std::string logHost;
    int logPort = 0;
    std::vector<std::string> validUserHosts; ///< whose pages a notice may open
    std::string pushSenderId;
};

class KoravelSDK
{
public:
    static KoravelSDK* getInstance();

    virtual void initialize(const KoravelConfiguration& configuration, Completion completion) = 0;
    virtual bool isInitializing() const = 0;
    virtual bool isInitialized() const = 0;

    virtual void setUILanguage(const std::string& code) = 0;
    virtual std::string getUILanguageByCode() const = 0;
    virtual std::string getUUID() const = 0;
    /// One of the publisher's own people, whom maintenance does not keep out.
    virtual bool isWhiteListUser() const = 0;

    // Known after signing in.
    virtual std::string getGameServerUrl() const = 0;
    virtual std::string getCdnServerUrl() const = 0;

protected:
    ~KoravelSDK() = default;
};

// --- Signing in --------------------------------------------------------------------------------------------

enum class AuthProvider
{
    None,
    Guest,
    Generic ///< somebody else than the platform vouches for the player
};

struct GenericAuthInfo
{
    std::string providerId;
    std::string providerToken;
};

/// What becomes of the data of an account that the player is about to join.
enum class AuthUserDataMigrationOption
{
    LoadExisting,
    KeepCurrent,
    Cancel
};

using CredentialsChanged = std::function<void(bool signedIn, AuthProvider provider)>;
using MigrationReply = std::function<void(AuthUserDataMigrationOption)>;
/// Without information the error says why.
using GenericAuthReply = std::function<void(const std::optional<GenericAuthInfo>&, const Error&)>;

class AuthManager
{
public:
    static AuthManager* getInstance();

    // Each call replaces the handler before.
    virtual void setCredentialsChangedCallback(CredentialsChanged callback) = 0;
    virtual void setAuthUserDataMigrationOptionHandler(std::function<void(MigrationReply)> handler) = 0;
    /// Asked for the word of the other provider.
    virtual void setGenericAuthInfoHandler(std::function<void(GenericAuthReply)> handler) = 0;

    // What these change is also told to the callback.
    virtual void signIn(AuthProvider provider, Completion completion) = 0;
    virtual void refresh(Completion completion) = 0;
    virtual void signOut() = 0;

    virtual std::string getUserKey() const = 0;
    /// "GUEST", "FACEBOOK", "GOOGLE", "PELZO" or "APPLE"; empty when nobody is signed in.
    virtual std::string getProviderName() const = 0;
    virtual std::string getAccessToken() const = 0;
    virtual std::int64_t getAccessTokenExpireTime() const = 0; ///< seconds since 1970

protected:
    ~AuthManager() = default;
};

// --- Services ----------------------------------------------------------------------------------------------

enum class QBNoticeServiceType
{
    Maintenance,
    Billing,
    News
};

struct NotificationInfo
{
    QBNoticeServiceType type = QBNoticeServiceType::News;
    std::string title;
    std::string content;
    std::string link; ///< empty when it leads to a page that may not be opened
    std::int64_t id = 0;
};

class QBNoticeService
{
public:
    using Received = std::function<void(bool success, const std::vector<NotificationInfo>&, const Error&)>;

    /// Those of the kinds that the player has not marked as read; all kinds when none is named.
    virtual void getNotice(const std::vector<QBNoticeServiceType>& kinds, Received received) = 0;
    virtual void markNotificationRead(std::int64_t id, bool isRead) = 0;
    /// Notices may open their pages too.
    virtual void addValidUserHosts(const std::vector<std::string>& hosts) = 0;
    virtual void showBoard(int category, const std::string& id, const std::string& title) = 0;

protected:
    ~QBNoticeService() = default;
};

class TermViewService
{
public:
    /// Shows the terms to a player who has not agreed to them yet.
    virtual void checkUserAgreement(std::function<void(bool agreed)> completion) = 0;
    virtual void viewTerms(std::function<void()> finished) = 0;
    /// Asks a player anew who may have agreed already.
    virtual void setupTerms(std::function<void()> finished) = 0;

protected:
    ~TermViewService() = default;
};

class TeskService
{
public:
    virtual void sendTeskLog(int type, const std::string& first, const std::string& second,
                             const std::string& text, const std::string& last) = 0;

protected:
    ~TeskService() = default;
};

enum class PushStatus
{
    On = 1,
    Off
};

class PushService
{
public:
    using Status = std::function<void(bool success, PushStatus, const Error&)>;
    using ExtendedStatus = std::function<void(bool success, PushStatus, PushStatus atNight, const Error&)>;

    virtual void registerDeviceToken(Completion completion) = 0;
    virtual void setPushStatus(PushStatus status, Completion completion) = 0;
    virtual void setPushNightStatus(PushStatus status, Completion completion) = 0;
    virtual void getPushStatus(Status received) = 0;
    virtual void getPushExtendedStatus(ExtendedStatus received) = 0;
    virtual std::string getDeviceToken() const = 0;

protected:
    ~PushService() = default;
};

struct BillingProductInfo
{
    std::string productId;
    std::string currency;
    std::string price;
    std::string displayPrice;
    std::string storeLocation;
};

class BillingService
{
public:
    using Products = std::function<void(bool success, const std::vector<BillingProductInfo>&, const Error&)>;
    /// Success: the player has paid, and the game server has the receipt.
    using Purchased = std::function<void(bool success, const std::string& result,
                                         const std::string& returnParam, const Error&)>;

    /// Those that the store does not know are left out.
    virtual void getProductInfo(const std::vector<std::string>& productIds, Products received) = 0;
    /// The receipt goes to the address, and names the order by the return parameter.
    virtual void doPurchase(const std::string& productId, const std::string& zone,
                            const std::string& callbackUrl, Purchased ended, const std::string& returnParam,
                            const std::string& extra) = 0;
    /// Tells of each order that this player has paid and the game has not finished.
    virtual void initialize(Purchased pending) = 0;
    virtual void finishPurchase(const std::string& returnParam) = 0;

protected:
    ~BillingService() = default;
};

/// Null when the platform does not offer it.
template <class Service>
Service* getService();
template <>
QBNoticeService* getService();
template <>
TermViewService* getService();
template <>
TeskService* getService();
template <>
PushService* getService();
template <>
BillingService* getService();

} // namespace velmorax::koravel
