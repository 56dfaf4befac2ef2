// The live line to the sync server: what other players change on the farm on screen arrives here. It is open
// while anybody holds a use of it.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "Net/SslClient.h"
#include "engine/Node.h"

#include <json/value.h>

#include <memory>
#include <string>
#include <vector>

class SslComm : public Node, public Singleton<SslComm>
{
public:
    /// Gives itself back when its holder lets go of it. After forcedDisconnect() it stands for nothing.
    struct Hold;
    using Use = std::shared_ptr<Hold>;

    SslComm();
    ~SslComm() override;

    /// The first use opens the link and says homeEnter(). Null while no sync server is known.
    [[nodiscard]] Use connect();
    /// Each open request for help with a tree has a use, which is kept here.
    void connectForTreeHelp();
    void disconnectForTreeHelp();
    /// Holds one use for as long as a box of the shown train waits for help. Call it when boxes have changed.
    void followTrainHelp();
    /// Tells the server whose farm is on screen.
    bool homeEnter();
    /// By which it knows that the player is who he says. The game server gives it.
    void setTicket(const std::string& ticket) { m_ticket = ticket; }

    /// Nobody uses it any more.
    void forcedDisconnect();
    /// As above, and nothing is handled until the next user comes.
    void uninit();

    /// For the time in the background; the users stay.
    void temporaryDisconnect();
    bool needReconnect() const { return !m_hold.expired() && !m_client.isRunning(); }
    bool isConnected() const { return !m_hold.expired() && m_client.isRunning(); }
    bool reconnect();
    std::optional<SslClient::Traffic> traffic() const { return m_client.traffic(); }

protected:
    /// One push, by its "name".
    virtual void processResult(const Json::Value& push);

private:
    void schedulePump();
    void process();
    void processRecord(const std::string& record);
    void processHomeEnter(const Json::Value& data);
    void processHeartBeat();
    // Market/SslCommMarket.cpp
    void processRoadshopBuy(const Json::Value& data);
    void processRoadshopRegister(const Json::Value& data);
    void processRoadshopDelete(const Json::Value& data);
    // Orders/SslCommTrain.cpp
    void processDeliverOrderMassItem(const Json::Value& data);
    void processRequestOrderMassItemHelp(const Json::Value& data);
    void processDeliverOrderMass(const Json::Value& data);
    void processDeleteOrderMass(const Json::Value& data);
    // Growing/SslCommTrees.cpp
    void processObjectTreeHelp(const Json::Value& data);

    void send(const std::string& name, const std::string& list, Json::Value entry);
    bool open();
    void dropUses();
    /// A line that has broken while it was in use, because the server has started anew or for another reason.
    void mend();

    SslClient m_client;
    std::string m_ticket;
    std::string m_pending;      ///< the beginning of a record whose end is still to come
    std::weak_ptr<Hold> m_hold; ///< shared by all uses
    std::vector<Use> m_treeHelpUses;
    Use m_trainHelpUse;
    bool m_isPaused = false;
    int m_pumpsToMending = 0;
};
