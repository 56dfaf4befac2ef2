#include "Comm/Comm.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/CommActions.h"
#include "Comm/CommWorker.h"
#include "Comm/Questions.h"
#include "Data/DataMgr.h"
#include "Data/FileMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Growing/Field.h"
#include "House/Rooms/HouseMgr.h"
#include "Market/RoadsideShopUI.h"
#include "Net/zunoDefaults.h"
#include "Toolkit/ScreenHost.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "engine/Json.h"

namespace {

constexpr float kPumpSeconds = 0.1f;
constexpr int kRunsPerWake = 50;
constexpr double kLongestFarewell = 3; // seconds

bool concernsAccount(const std::string& url)
{
    return url == zunoDefaults::ZUNOCURL_ACCOUNT_CHECK_URL() ||
           url == zunoDefaults::ZUNOCURL_ACCOUNT_RESTORE_URL();
}

Endpoint endpointOf(const std::string& url)
{
    if (concernsAccount(url) || url == zunoDefaults::ZUNOCURL_LOGIN_URL() ||
        url == zunoDefaults::ZUNOCURL_LOGIN_GUEST_URL() || url == zunoDefaults::ZUNOCURL_LOGIN_ZUNO_URL())
        return Endpoint::Login;
    if (url == zunoDefaults::ZUNOCURL_TSURI_ACTION_URL())
        return Endpoint::Tsuri;
    return url == zunoDefaults::ZUNOCURL_HOUSE_ACTION_URL() ? Endpoint::House : Endpoint::Actions;
}

bool isOnTheWayIn()
{
    StageInterface* stage = StageInterface::m_instance;
    return stage && (stage->isLoading() || (stage == Stage::g_stage && !Stage::g_stage->mapLayer()));
}

} // namespace

Comm::Comm() : m_questions(std::make_unique<Questions>()) {}
Comm::~Comm() = default;

bool Comm::init()
{
    if (m_initialized)
        return true;
    // Carried from scene to scene: the pump goes on under the next one.
    setService(true);
    m_worker = std::make_unique<CommWorker>();
    m_initialized = true;
    return true;
}

void Comm::uninit()
{
    ScreenLog::instance()->log(kLogTrace, "Comm::uninit called.");
    m_initialized = false;
    if (m_worker)
        m_worker->finish(kLongestFarewell);
    m_worker = nullptr;
    unschedule("process");
}

void Comm::onEnter()
{
    Node::onEnter();
    schedule("process", every(kPumpSeconds), [this](float) { process(); });
}

void Comm::onExit()
{
    Node::onExit();
    ScreenLog::instance()->log(kLogTrace, "Comm::onExit called.");
}

// --- The queue ---------------------------------------------------------------------------------------------

void Comm::request(const std::string& url, Json::Value& body, bool flush)
{
    const EnvMgr* session = EnvMgr::instance();
    const Endpoint endpoint = endpointOf(url);
    const CommAction* action = nullptr; // a login has none
    if (endpoint != Endpoint::Login) {
        const std::string name = json::text(body, "name");
        action = CommAction::find(name);
        if (!action || action->kind == CommAction::Told)
            return logAssert("CommActions.cpp has no row for sending '" + name + "'.");
    }
    // What comes before the server knows the player would be refused, and that would end his login.
    if (!m_worker || (session->userId == 0 && endpoint != Endpoint::Login))
        return;
    if (!concernsAccount(url)) {
        body["login_id"] = session->userId;
        body["serial"] = ++m_serial;
    }
    if (action)
        m_questions->note({action, url, body});
    m_worker->add({url, endpoint, body, session->authorities}, flush);
}

void Comm::noteNews(CommTopic about)
{
    m_questions->noteNews(about);
}

void Comm::flush()
{
    if (m_worker)
        m_worker->flush();
}

std::shared_ptr<void> Comm::holdReplies()
{
    return m_hold;
}

void Comm::cleanQ()
{
    if (m_worker)
        m_worker->clear();
}

void Comm::endSession()
{
    EnvMgr* session = EnvMgr::instance();
    session->userId = session->homeUserId = 0;
    session->pendingHomeUserId = 0; // nobody is on his way to it any more
    RoadsideShopUI::g_openAfterGetUserHome = false;
    session->residentsLoaded = false;
    m_ribbonCostRequested = false; // its reply will not come
    if (m_worker)
        m_worker->endSession(kLongestFarewell);
}

void Comm::startSession(Cookies cookies)
{
    endSession();
    m_serial = 0;
    m_questions->clear();
    if (m_worker)
        m_worker->startSession(std::move(cookies));
}

Cookies Comm::getCookies() const
{
    return m_worker ? m_worker->cookies() : Cookies();
}

bool Comm::isIdle() const
{
    return !m_worker || m_worker->isIdle();
}

// --- The pump ----------------------------------------------------------------------------------------------

void Comm::process()
{
    if (!m_worker || m_hold.use_count() > 1)
        return;
    if (const auto stop = m_worker->takeStop())
        return restart(*stop);
    if (++m_pumpRuns == kRunsPerWake) {
        m_pumpRuns = 0;
        flush();
    }
    if (auto result = m_worker->takeResult())
        handle(*result);
}

/// Of a result that is withheld, the handler gets only the attachment, and what the deed has changed is
/// asked for. A login or a journey would wait for ever.
void Comm::handle(CommResult& result)
{
    m_handled = result.action;
    Field::harvestAll(); // or an older answer would undo what a finger has cut, and not let go of yet
    Questions::Verdict verdict = m_questions->judge(result.serial, result.isWithheld);
    if (verdict.again) {
        request(verdict.again->url, verdict.again->body, true);
    } else if (result.isWithheld) {
        if (isOnTheWayIn())
            return restart(
                {.messageKey = "SERVER_UNAVAILABLE_RESTART", .log = "Response Error : " + result.action});
        if (result.serial == 0) // the server's own addition, for which nobody waits
            return;
        fetchAgain();
    }
    if (verdict.isApplied)
        (this->*result.handler)(result.value);
}

bool Comm::askAgain()
{
    std::optional<Questions::Request> question = m_questions->judged();
    if (question)
        request(question->url, question->body, true);
    return question.has_value();
}

void Comm::fetchAgain()
{
    const CommAction* deed = CommAction::find(m_handled);
    if (deed && deed->isDeed()) // a question would ask for itself
        for (Questions::Request& question : m_questions->about(deed->about))
            request(question.url, question.body, true);
}

void Comm::restart(const SessionStop& stop)
{
    unschedule("process");
    std::string message = stop.errorCode > 0 ? STR::getError(stop.errorCode).description : std::string();
    // A server on this device fails without a word when the disk does.
    if (message.empty())
        message = stop.errorCode > 0 ? FileMgr::instance()->explainFailedDownload(stop.messageKey)
                                     : STR::get(stop.messageKey);
    if (ScreenHost* stage = ScreenHost::current())
        stage->msgAndRestart(message, stop.log);
    if (!stop.dropsData)
        return;
    // Only now: until it is cleared, the stage asks its things what kind they are.
    DataMgr::instance()->reset();
    EventMgr::instance()->clear();
    TsuriMgr::instance()->clear();
    HouseMgr::instance()->clear();
}
