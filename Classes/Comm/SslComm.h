// The live line to the sync server: what other players change on the farm on screen arrives here. It is open
// while anybody uses it; a feature says under a name of its own that it does, and takes the pushes that it
// knows.
#pragma once

#include "Engine.h"
#include "Net/SslClient.h"
#include "engine/Node.h"

#include <json/value.h>

#include <functional>
#include <map>
#include <set>
#include <string>

class SslComm : public Node
{
public:
    static SslComm* instance();
    SslComm();

    /// Counted once, however often it says so. True when this opened the link: then homeEnter() follows.
    bool connect(const std::string& user);
    void disconnect(const std::string& user);
    /// Tells the server whose farm is on screen.
    bool homeEnter();

    /// Nobody uses it any more.
    void forcedDisconnect();
    /// As above, and nothing is handled until the next user comes.
    void uninit();

    /// For the time in the background; the users stay.
    void temporaryDisconnect();
    bool needReconnect() const { return !m_users.empty() && !m_client.isRunning(); }
    bool isConnected() const { return !m_users.empty() && m_client.isRunning(); }
    bool reconnect();

    /// Gets the "data" of the pushes of that name.
    using PushHandler = std::function<void(const Json::Value& data)>;
    void setPushHandler(const std::string& name, PushHandler handler);

private:
    void schedulePump();
    void process();
    void processRecord(const std::string& record);
    void processResult(const Json::Value& push);
    void processHomeEnter(const Json::Value& data);
    void processHeartBeat();
    void send(const std::string& name, const std::string& list, Json::Value entry);
    bool open();

    SslClient m_client;
    std::string m_pending; ///< the beginning of a record whose end is still to come
    std::set<std::string> m_users;
    std::map<std::string, PushHandler> m_handlers;
};
