// Tells the attribution service what players reach, so that the publisher learns which advertisement brought
// them.
#pragma once

#include "Engine.h"
#include "Platform/KoravelManager.h"

#include <string>

class AdjustCaller
{
public:
    enum EVENT_TYPE
    {
        TRUCK_REWARD,
        TRAIN_ORDER,
        NPC_ORDER,
        GACHA,
        VISIT_REWARD,
        ROULETTE
    };

    static AdjustCaller* Instance();
    void start();

    void sendRegistration(KoravelManager::KORAVEL_LOGIN_TYPE type);
    /// The price as the store tells it, without a sign of its currency.
    void sendPurchase(const std::string& price, const std::string& currency,
                      const std::string& transactionId = {});
    void sendGameEvent(EVENT_TYPE type);
    void sendInvite();

    // Only some of the counts are milestones.
    void sendLevelAchieved(int level);
    void sendTruckClear(int count);
    void sendTrainClear(int count);
};
