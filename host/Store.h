// What stands for the phone's store. It has a window of its own, in which no money moves and the player
// chooses how his payment ends. It signs its receipts with the secret beside the server's certificate, and
// keeps a paid order in "store.json" until the game has finished it.
#pragma once

#include "Courier.h"
#include "engine/Ref.h"
#include "host/Options.h"
#include "koravel/KoravelSDK.h"

#include <json/value.h>

#include <atomic>
#include <set>

namespace host {

class Store final : public engine::RefCounted, public velmorax::koravel::BillingService
{
public:
    /// How long a late answer takes.
    static constexpr float kLateSeconds = 8;

    /// Something is paid for, and the game has not finished it.
    static bool hasOrders();

    explicit Store(const Options& options);
    ~Store() override;

    void getProductInfo(const std::vector<std::string>& productIds, Products received) override;
    void doPurchase(const std::string& productId, const std::string& zone, const std::string& callbackUrl,
                    Purchased ended, const std::string& returnParam, const std::string& extra) override;
    void initialize(Purchased pending) override;
    void finishPurchase(const std::string& returnParam) override;

private:
    void charge(const Json::Value& order, float answerAfter, const Purchased& ended);
    /// Gives the game server the receipt, and tells the game how that went.
    void deliver(const Json::Value& order, const Purchased& ended);
    void refuse(const Purchased& ended, velmorax::koravel::Error error);

    const std::string m_authorities;
    std::set<std::string> m_lateOrders;
    std::atomic<bool> m_isEnding = false;
    Courier m_courier; // last: its calls use the others
};

} // namespace host
