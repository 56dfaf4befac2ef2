// The player turns to something else, and comes back. The game server hears of both, and then the game takes
// over its clock, for that of the phone may have been changed. The screen never stands still for it.
#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/readTime.h"
#include "Comm/Comm.h"
#include "Comm/SslComm.h"
#include "Inventory/InventoryMgr.h"
#include "Modes/StageInterface.h"
#include "Net/BackgroundTask.h"
#include "Net/zunoDefaults.h"
#include "Options/MessageWishes.h"
#include "Orders/OrderMgr.h"
#include "Platform/AdjustCaller.h"
#include "Platform/PlumvexCaller.h"
#include "Platform/StatisticsMgr.h"
#include "Shell/ApiCaller.h"
#include "Shell/GameApp.h"
#include "Shell/IntroLayer.h"
#include "Social/PortraitMgr.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "engine/Clock.h"
#include "engine/Json.h"
#include "engine/Scene.h"
#include "engine/Sound.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kIntroTag = 0;
constexpr int kTries = 4;
constexpr float kPauseSeconds = 1;
constexpr double kLongestCall = 20; // seconds
constexpr int kLoginExpired = 400002;

IntroLayer* runningIntro()
{
    const Scene* scene = Scene::running();
    return scene ? dynamic_cast<IntroLayer*>(scene->childByTag(kIntroTag)) : nullptr;
}

bool isPlaying()
{
    return Scene::running() && StageInterface::m_instance && EnvMgr::instance()->userId > 0;
}

/// A call beside the queue, as the player whom the server knows.
struct ServerCall
{
    explicit ServerCall(const std::string& path)
        : url(zunoDefaults::ZUNOCURL_BASE_URL() + "/farm_vlumo/api/" + path),
          cookies(Comm::instance()->getCookies())
    {
    }

    bool operator()(zunoCurl& client, const std::stop_token&) const
    {
        client.setCookies(cookies);
        return client.performFetch(url, kLongestCall);
    }

    std::string url;
    Cookies cookies;
};

/// Asks for the server's time until it is there. It stands on the stage and goes with it.
class TimeRequest : public Node
{
public:
    enum class Outcome
    {
        Taken,
        LoginExpired,
        Failed
    };
    using Done = std::function<void(Outcome)>;

    TimeRequest(int tries, Done done, std::shared_ptr<void> hold = {})
        : m_tries(tries), m_done(std::move(done)), m_hold(std::move(hold))
    {
    }
    bool init() override
    {
        ask();
        scheduleUpdate();
        return true;
    }

    void onExit() override
    {
        Node::onExit();
        m_hold = nullptr;
    }

    void update(float) override
    {
        const std::optional<Answer> answer = m_call.take();
        if (!answer)
            return;
        const Outcome outcome = take(*answer);
        if (outcome == Outcome::Failed && --m_tries > 0)
            return void(run(sequence({delay(kPauseSeconds), call(this, &TimeRequest::ask)})));
        removeFromParent();
        m_done(outcome);
    }

private:
    struct Answer
    {
        std::string text;
        std::string fault;
        std::int64_t cameAt = Clock::seconds(); ///< it may be read much later, after the background
    };

    void ask()
    {
        ScreenLog::instance()->log(kLogTrace, "ServerTime sync...");
        const ServerCall call("enteredForeground_new/" + std::to_string(EnvMgr::instance()->serverNow()));
        m_call.start([call](zunoCurl& client, const std::stop_token& stop) {
            return call(client, stop) ? Answer{client.getLastWebResponse(), ""}
                                      : Answer{"", client.getLastCurlError()};
        });
    }

    static Outcome take(const Answer& answer)
    {
        Json::Value reply;
        std::string fault;
        if (!json::parse(answer.text, reply, &fault)) {
            logError("syncServerTime failure : " + (answer.fault.empty() ? fault : answer.fault));
            return Outcome::Failed;
        }
        const std::int64_t time = readTime(reply, "server_time");
        if (time <= 0) {
            logError("syncServerTime : server_time is empty.");
            if (json::integer(reply, "error_code") != kLoginExpired)
                return Outcome::Failed;
            GameApp::instance()->asyncNotifyDisconnected();
            return Outcome::LoginExpired;
        }
        EnvMgr::instance()->serverTimeOffset = time - answer.cameAt;
        askForTrainBoxes(reply);
        return Outcome::Taken;
    }

    /// Friends may have filled some while the live line was down. They are not read from this answer: one
    /// that the player has filled may still be on its way.
    static void askForTrainBoxes(const Json::Value& reply)
    {
        const std::int64_t home = EnvMgr::instance()->homeUserId; // none until a farm has come
        if (home != 0 && !json::list(reply, "order_items").empty() &&
            OrderMgr::instance()->m_orderMass.m_serverActionId != 0)
            Comm::instance()->getOrderMass({home});
    }

    int m_tries;
    Done m_done;
    std::shared_ptr<void> m_hold;
    BackgroundTask<Answer> m_call;
};

} // namespace

// --- Away --------------------------------------------------------------------------------------------------

void GameApp::onBackground()
{
    if (std::exchange(m_inBackground, true))
        return;
    m_backgroundTime = Clock::microseconds();
    if (StageInterface* stage = StageInterface::m_instance)
        stage->onEnterBackground();
    if (IntroLayer* intro = runningIntro())
        intro->pause();
    Music::pause();
    Effects::pauseAll();
    if (m_loggingIn)
        return;

    MessageWishes::sendChanges();
    Comm::instance()->flush();
    PlumvexCaller::getInstance()->flushAllEvent();
    PortraitMgr::instance()->uninit();
    if (SslComm* link = SslComm::instance(); link->isConnected())
        link->temporaryDisconnect();
    if (EnvMgr::instance()->userId > 0)
        StatisticsMgr::instance()->plumvex_sendUserInfo();
    enableZunoPush();
    AdjustCaller::Instance()->onPause();
}

void GameApp::enableZunoPush()
{
    if (!isPlaying())
        return;
    trace("ZunoPush on...");
    m_awayNotice = std::make_unique<BackgroundTask<bool>>();
    m_awayNotice->start(
        ServerCall(std::string("enteredBackground?isTsuri=") + (isTsuriMode() ? "true" : "false")));
}

// --- Back --------------------------------------------------------------------------------------------------

void GameApp::onForeground()
{
    trace("GameApp::onForeground");
    if (!std::exchange(m_inBackground, false))
        return;
    Music::resume();
    Effects::resumeAll();
    if (IntroLayer* intro = runningIntro())
        intro->resume();
    if (m_loggingIn)
        return;

    PortraitMgr::instance()->init();
    if (!isPlaying())
        return; // the server would refuse all that comes before the login
    Comm::instance()->koravelVerifyAuth(false);
    catchUp(static_cast<double>(Clock::microseconds() - m_backgroundTime) / 1e6);
}

void GameApp::catchUp(double secondsAway)
{
    if (m_awayNotice)
        m_awayNotice->stop(); // it must not arrive after the player is back

    reportConnection();

    StageInterface* stage = StageInterface::m_instance;
    auto* former = stage->firstChild<TimeRequest>();
    // A purchase may be waiting under the same overlay.
    const bool hidesOverlay = former || !stage->isPacketLoadingVisible();
    if (former)
        former->removeFromParent(); // its answer may be a time long past
    stage->holdPacketLoading();
    const auto goOn = [stage, secondsAway, hidesOverlay](TimeRequest::Outcome outcome) {
        if (hidesOverlay)
            stage->hidePacketLoading();
        if (outcome == TimeRequest::Outcome::Failed)
            return stage->logAndRestart("syncServerTime failure.", "");
        // Whatever the stage asked for now would be refused, and that would take the message away.
        if (outcome == TimeRequest::Outcome::LoginExpired)
            return;
        if (SslComm* link = SslComm::instance(); link->needReconnect() && link->reconnect())
            link->homeEnter();
        stage->onEnterForeground(secondsAway);
        AdjustCaller::Instance()->onResume();
        ApiCaller::getInstance()->checkAppLinks();
    };
    // Only this answer tells why a login has ended; a refused action must not get ahead of it.
    stage->addChild(make<TimeRequest>(kTries, goOn, Comm::instance()->holdReplies()));
}

void GameApp::reportConnection()
{
    const InventoryMgr* wallet = InventoryMgr::instance();
    const TsuriInventoryMgr* tackle = TsuriInventoryMgr::instance();
    PlumvexCaller::getInstance()->CONNECT(wallet->getLevel(), tackle->getLevel(), wallet->getPaidGem(),
                                          wallet->getFreeGem(), wallet->getCurrency(CURRENCY_COIN),
                                          wallet->getCurrency(CURRENCY_FRIENDSHIP_POINT),
                                          tackle->getCurrency(CURRENCY_FISH_COIN));
}

void GameApp::syncServerTime()
{
    if (isPlaying())
        StageInterface::m_instance->addChild(make<TimeRequest>(1, [](TimeRequest::Outcome) {}));
}
