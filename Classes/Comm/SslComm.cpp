#include "Comm/SslComm.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <utility>

namespace {

constexpr float kPumpSeconds = 1;
constexpr const char* kRecordEnd = "\r\n";
constexpr const char* kHeartBeat = "8gw";

void trace(const std::string& line)
{
    ScreenLog::instance()->log(kLogTrace, "%s", line.c_str());
}

std::string serverName()
{
    return EnvMgr::instance()->syncHost + ":" + std::to_string(EnvMgr::instance()->syncPort);
}

} // namespace

SslComm* SslComm::instance()
{
    static auto* link = new Ref<SslComm>(make<SslComm>()); // carried from stage to stage
    return *link;
}

SslComm::SslComm()
{
    setService(true);
    m_handlers["home_enter"] = [this](const Json::Value& data) { processHomeEnter(data); };
    m_handlers["heart_beat"] = [this](const Json::Value&) { processHeartBeat(); };
    for (const char* name : {"roadshop_buy_sync", "roadshop_register_sync", "roadshop_delete_sync"})
        m_handlers[name] = [](const Json::Value&) { PENDING("market: live changes"); };
    for (const char* name : {"order_mass_item_deliver_sync", "order_mass_item_help_request_sync",
                             "order_mass_deliver_sync", "order_mass_delete_sync"})
        m_handlers[name] = [](const Json::Value&) { PENDING("train orders: live changes"); };
    m_handlers["object_tree_help_sync"] = [](const Json::Value&) { PENDING("fruit trees: live help"); };
    schedulePump();
}

void SslComm::schedulePump()
{
    schedule("process", every(kPumpSeconds), [this](float) { process(); });
}

// --- Users -------------------------------------------------------------------------------------------------

bool SslComm::open()
{
    const EnvMgr* session = EnvMgr::instance();
    if (session->syncHost.empty() || session->syncPort == 0)
        return false;
    m_client.run({session->syncHost, session->syncPort, session->authorities});
    return true;
}

bool SslComm::connect(const std::string& user)
{
    if (EnvMgr::instance()->syncHost.empty() || EnvMgr::instance()->syncPort == 0) {
        trace("sync server info corrupt.");
        return false;
    }
    const bool isFirst = m_users.empty();
    m_users.insert(user);
    trace("ssl connect refcount = " + std::to_string(m_users.size()));
    schedulePump();
    if (!isFirst)
        return false;
    trace("SSL connecting... " + serverName());
    return open();
}

void SslComm::disconnect(const std::string& user)
{
    if (m_users.erase(user) == 0)
        return;
    trace("ssl disconnect refcount = " + std::to_string(m_users.size()));
    if (!m_users.empty())
        return;
    trace("SSL disconnecting...");
    m_client.setEnd();
}

void SslComm::forcedDisconnect()
{
    trace("SSL forcedDisconnect");
    m_users.clear();
    m_client.setEnd();
    m_client.clear(); // it was about the farm that is left
    m_pending.clear();
}

void SslComm::uninit()
{
    forcedDisconnect();
    unschedule("process");
}

void SslComm::temporaryDisconnect()
{
    trace("SSL temporaryDisconnect");
    m_client.setEnd();
}

bool SslComm::reconnect()
{
    trace("SSL reconnecting... " + serverName());
    if (m_users.empty())
        return false;
    if (open())
        return true;
    trace("reconnect - sync server info corrupt.");
    return false;
}

// --- What is sent ------------------------------------------------------------------------------------------

void SslComm::send(const std::string& name, const std::string& list, Json::Value entry)
{
    Json::Value action;
    action["name"] = name;
    action["data"][list].append(std::move(entry));
    Json::Value record;
    record["actions"].append(std::move(action));
    m_client.pushRequest(json::indented(record));
}

bool SslComm::homeEnter()
{
    Json::Value home;
    home["login_id"] = EnvMgr::instance()->userId;
    home["user_id"] = EnvMgr::instance()->homeUserId;
    send("home_enter", "home_info_list", home);
    return true;
}

void SslComm::processHeartBeat()
{
    Json::Value answer;
    answer["heartbeat"] = kHeartBeat;
    send("heart_beat", "heartbeat", answer);
}

// --- What arrives ------------------------------------------------------------------------------------------

void SslComm::setPushHandler(const std::string& name, PushHandler handler)
{
    m_handlers[name] = std::move(handler);
}

void SslComm::process()
{
    m_pending += m_client.popResponse();
    for (auto end = m_pending.find(kRecordEnd); end != std::string::npos; end = m_pending.find(kRecordEnd)) {
        const std::string record = m_pending.substr(0, end);
        m_pending.erase(0, end + 2);
        if (record.empty())
            continue;
        trace("SSL Response : " + record);
        processRecord(record);
    }
}

void SslComm::processRecord(const std::string& record)
{
    Json::Value document;
    if (!json::parse(record, document) || !document.isObject() || !document.isMember("result")) {
        trace("SslComm::process json parsing error.");
        return;
    }
    const Json::Value& result = document["result"];
    if (!result.isArray())
        return processResult(result);
    for (const Json::Value& push : result)
        processResult(push);
}

void SslComm::processResult(const Json::Value& push)
{
    const auto handler = m_handlers.find(json::text(push, "name"));
    if (handler == m_handlers.end())
        return;
    const PushHandler handle = handler->second; // it may put another in its place
    handle(json::member(push, "data"));
}

void SslComm::processHomeEnter(const Json::Value& data)
{
    for (const Json::Value& entry : json::list(data, "result_list"))
        if (!json::flag(entry, "result"))
            return trace("processHomeEnter result = false");
}
