/*
 * Keeps one connection open for as long as a shared Hold lives, and once a second cuts what has
 * arrived into records. Each record is parsed as JSON, and each push in it goes by its name to a
 * handler. Users get the Hold from connect(); the link itself keeps only a weak pointer to it,
 * beside the uses it holds for tree and train help. Each pump ends with mend(), which opens a
 * broken line again while somebody still uses it.
 */
#include "Comm/SslComm.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Comm/CommActions.h"
#include "engine/Json.h"
#include "engine/Log.h"

#include <utility>

namespace {

constexpr float kPumpSeconds = 1;
constexpr int kPumpsBetweenTries = 5;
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

// All uses share one Hold, so its destructor runs when the last of them goes, and that ends the
// connection. dropUses() sets the link to null first, so that a use which outlives its connection
// cannot end a newer one.
struct SslComm::Hold
{
    explicit Hold(SslComm* held) : link(held) {}
    ~Hold()
    {
        if (!link)
            return;
        trace("SSL disconnecting...");
        link->m_client.setEnd();
    }

    SslComm* link; ///< null once the link was closed over its head
};

SslComm::SslComm()
{
    setService(true);
    schedulePump();
}

SslComm::~SslComm()
{
    // Holders elsewhere may outlive this object; their Hold must not reach for m_client then.
    dropUses();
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

SslComm::Use SslComm::connect()
{
    Use use = m_hold.lock();
    if (!use) {
        trace("SSL connecting... " + serverName());
        if (!open()) {
            trace("sync server info corrupt.");
            return nullptr;
        }
        use = std::make_shared<Hold>(this);
        // Only weakly, or the link would count as its own user and never close.
        m_hold = use;
        // uninit() may have taken the pump away.
        schedulePump();
        homeEnter();
    }
    trace("ssl connect refcount = " + std::to_string(use.use_count()));
    return use;
}

void SslComm::connectForTreeHelp()
{
    // A failed connect() leaves no entry, so the list holds real uses only.
    if (Use use = connect())
        m_treeHelpUses.push_back(std::move(use));
}

void SslComm::disconnectForTreeHelp()
{
    // It does not matter which one goes, since they all share the same Hold. The list can be empty
    // when connect() failed or dropUses() has run.
    if (!m_treeHelpUses.empty())
        m_treeHelpUses.pop_back();
}

void SslComm::dropUses()
{
    // Emptying m_hold makes the next connect() create a new Hold, even if somebody still keeps the
    // old one. The link has to be null before the lists below are cleared, or the last use would
    // end the connection from its destructor.
    if (const Use use = std::exchange(m_hold, {}).lock())
        use->link = nullptr;
    m_treeHelpUses.clear();
    m_trainHelpUse = nullptr;
}

void SslComm::forcedDisconnect()
{
    trace("SSL forcedDisconnect");
    dropUses();
    // The Hold no longer does this, as dropUses() has cut it off.
    m_client.setEnd();
    m_client.clear(); // it was about the farm that is left
    // Half a record left here would be glued to the first one of the next connection.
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
    // The uses stay, so needReconnect() becomes true once the client stops; without this flag
    // mend() would open the line again.
    m_isPaused = true;
    m_client.setEnd();
}

bool SslComm::reconnect()
{
    trace("SSL reconnecting... " + serverName());
    m_isPaused = false;
    if (m_hold.expired())
        return false;
    if (open())
        return true;
    trace("reconnect - sync server info corrupt.");
    return false;
}

// --- What is sent ------------------------------------------------------------------------------------------

void SslComm::send(const std::string& name, const std::string& list, Json::Value entry)
{
    // For homeEnter() the record is an object whose "actions" list holds one action: its name is
    // "home_enter", and its data has a list "home_info_list" with the one entry.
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
    if (!m_ticket.empty())
        home["ticket"] = m_ticket;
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

void SslComm::mend()
{
    if (m_isPaused || !needReconnect()) {
        // Refilled by each pump that finds nothing to mend. From 5, four broken pumps only count
        // down, and the fifth tries.
        m_pumpsToMending = kPumpsBetweenTries;
        return;
    }
    if (--m_pumpsToMending > 0)
        return;
    m_client.clear(); // the last try may have left its greeting
    // reconnect() only opens the line; the server must still be told which farm is shown.
    if (reconnect())
        homeEnter();
}

void SslComm::process()
{
    m_pending += m_client.popResponse();
    for (auto end = m_pending.find(kRecordEnd); end != std::string::npos; end = m_pending.find(kRecordEnd)) {
        const std::string record = m_pending.substr(0, end);
        // Cut off before it is handled, with the record copied: a handler that empties m_pending
        // through forcedDisconnect() does not upset the loop. The 2 is the length of kRecordEnd.
        m_pending.erase(0, end + 2);
        if (record.empty())
            continue;
        trace("SSL Response : " + record);
        processRecord(record);
    }
    mend();
}

void SslComm::processRecord(const std::string& record)
{
    Json::Value document;
    if (!json::parse(record, document) || !document.isObject() || !document.isMember("result")) {
        trace("SslComm::process json parsing error.");
        return;
    }
    const Json::Value& result = document["result"];
    // The result may be a single push or a list of them.
    if (!result.isArray())
        return processResult(result);
    for (const Json::Value& push : result)
        processResult(push);
}

void SslComm::processResult(const Json::Value& push)
{
    const std::string name = json::text(push, "name");
    if (name == "home_enter")
        return processHomeEnter(json::member(push, "data"));
    if (name == "heart_beat")
        return processHeartBeat();

    using enum CommTopic;
    static constexpr struct
    {
        std::string_view name;
        CommTopic about;
        void (SslComm::*handler)(const Json::Value& data) = nullptr;
    } kNews[] = {
        {"roadshop_buy_sync", Market, &SslComm::processRoadshopBuy},
        {"roadshop_register_sync", Market, &SslComm::processRoadshopRegister},
        {"roadshop_delete_sync", Market, &SslComm::processRoadshopDelete},
        {"order_mass_item_deliver_sync", Train, &SslComm::processDeliverOrderMassItem},
        {"order_mass_item_help_request_sync", Train, &SslComm::processRequestOrderMassItemHelp},
        {"order_mass_deliver_sync", Train, &SslComm::processDeliverOrderMass},
        {"order_mass_delete_sync", Train, &SslComm::processDeleteOrderMass},
        {"order_mass_regenerate_sync", Train},
        {"object_tree_help_sync", Objects, &SslComm::processObjectTreeHelp},
    };
    for (const auto& news : kNews) {
        if (news.name != name)
            continue;
        // Comm hears of the topic before the handler runs, and also for news without a handler,
        // such as order_mass_regenerate_sync. A name that is not in the table is passed over.
        Comm::instance()->noteNews(news.about);
        if (news.handler)
            (this->*news.handler)(json::member(push, "data"));
    }
}

void SslComm::processHomeEnter(const Json::Value& data)
{
    for (const Json::Value& entry : json::list(data, "result_list"))
        if (!json::flag(entry, "result"))
            return trace("processHomeEnter result = false");
}
