// The platform without a publisher behind it. It keeps its players in the file "platform.json" of the
// writable folder, and plays whatever a tester wants to meet.
#pragma once

#include "Courier.h"
#include "koravel/KoravelSDK.h"

#include <json/value.h>

#include <atomic>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace velmorax::koravel {

class StandIn final : public KoravelSDK,
                      public AuthManager,
                      public QBNoticeService,
                      public TermViewService,
                      public TeskService,
                      public PushService
{
public:
    enum class Call
    {
        Start,
        SignIn,
        Refresh,
        Notices,
        Push,
        Prices
    };
    enum class Page
    {
        Terms,
        Help
    };
    /// Shows a page of the platform over the game, and tells whether the player agreed.
    using PageViewer = std::function<void(Page, std::function<void(bool agreed)>)>;

    static StandIn& instance();
    /// As after a restart of the phone: only what the file keeps is left.
    void restart();
    /// Waits until all answers have been given.
    void finish() { m_courier->finish(); }

    void setServers(const std::string& game, const std::string& cdn);
    /// Without a viewer the player agrees to everything.
    void setPageViewer(PageViewer viewer) { m_viewer = std::move(viewer); }
    void setNotices(std::function<std::vector<NotificationInfo>()> notices)
    {
        m_notices = std::move(notices);
    }
    /// The next call of this kind fails.
    void refuse(Call call, std::int32_t code) { m_refusals[call] = code; }
    /// What refuse() has asked for, once.
    std::optional<Error> refusal(Call call);
    /// Null: nothing can be bought on this phone.
    void setStore(BillingService* store) { m_store = store; }
    BillingService* store() const { return m_store; }
    /// The platform no longer takes the player for signed in, until he signs in again.
    void expireToken() { m_isExpired = true; }

    /// Who is not signed in becomes a player with that account, or a guest, who has agreed to the terms. The
    /// game is told nothing.
    void signInUnasked(const std::optional<GenericAuthInfo>& info = {});

    void initialize(const KoravelConfiguration& configuration, Completion completion) override;
    bool isInitializing() const override { return m_state == State::Starting; }
    bool isInitialized() const override { return m_state == State::Started; }
    void setUILanguage(const std::string& code) override { m_configuration.uiLanguage = code; }
    std::string getUILanguageByCode() const override { return m_configuration.uiLanguage; }
    std::string getUUID() const override;
    bool isWhiteListUser() const override;
    std::string getGameServerUrl() const override { return m_gameServer; }
    std::string getCdnServerUrl() const override { return m_cdnServer; }

    void setCredentialsChangedCallback(CredentialsChanged callback) override;
    void setAuthUserDataMigrationOptionHandler(std::function<void(MigrationReply)> handler) override;
    void setGenericAuthInfoHandler(std::function<void(GenericAuthReply)> handler) override;
    void signIn(AuthProvider provider, Completion completion) override;
    void refresh(Completion completion) override;
    void signOut() override;
    std::string getUserKey() const override;
    std::string getProviderName() const override;
    std::string getAccessToken() const override;
    std::int64_t getAccessTokenExpireTime() const override;

    void getNotice(const std::vector<QBNoticeServiceType>& kinds, Received received) override;
    void markNotificationRead(std::int64_t id, bool isRead) override;
    void addValidUserHosts(const std::vector<std::string>& hosts) override;
    void showBoard(int category, const std::string& id, const std::string& title) override;
    void checkUserAgreement(std::function<void(bool agreed)> completion) override;
    void viewTerms(std::function<void()> finished) override;
    void setupTerms(std::function<void()> finished) override;
    void sendTeskLog(int type, const std::string& first, const std::string& second, const std::string& text,
                     const std::string& last) override;
    void registerDeviceToken(Completion completion) override;
    void setPushStatus(PushStatus status, Completion completion) override;
    void setPushNightStatus(PushStatus status, Completion completion) override;
    void getPushStatus(Status received) override;
    void getPushExtendedStatus(ExtendedStatus received) override;
    std::string getDeviceToken() const override;

private:
    enum class State
    {
        Off,
        Starting,
        Started
    };

    void answer(const Completion& completion, const std::optional<Error>& error = {});
    void tellCredentials();

    bool hasToken() const;
    void join(const GenericAuthInfo& info, const Completion& completion);
    void enter(const std::string& provider, const std::string& account, const Completion& completion);
    void endSession();
    void openSession(const std::string& provider, const std::string& account);
    void save() const;
    bool mayOpen(const std::string& link) const;
    void askForAgreement(std::function<void(bool agreed)> completion);
    PushStatus pushStatus(const char* key) const;

    std::atomic<State> m_state = State::Off;
    KoravelConfiguration m_configuration;
    CredentialsChanged m_credentialsChanged;
    std::function<void(MigrationReply)> m_migrationHandler;
    std::function<void(GenericAuthReply)> m_genericHandler;

    std::string m_gameServer;
    std::string m_cdnServer;
    PageViewer m_viewer;
    BillingService* m_store = nullptr;
    std::function<std::vector<NotificationInfo>()> m_notices;
    std::map<Call, std::int32_t> m_refusals;
    bool m_isExpired = false;

    Json::Value m_book; ///< what the file keeps
    std::optional<Courier> m_courier{std::in_place};
};

} // namespace velmorax::koravel
