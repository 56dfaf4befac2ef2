// Tells the attribution service what players reach, so that the publisher learns which advertisement brought
// them. Which events and milestones it hears of is up to the settings.
#pragma once

#include "Base/Singleton.h"
#include "Engine.h"
#include "Platform/KoravelManager.h"
#include "Platform/PlatformSettings.h"

#include <string>

class AdjustCaller : public Singleton<AdjustCaller>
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

    static AdjustCaller* Instance() { return instance(); }
    void start();
    void setDeviceToken(const std::string& token);
    void onPause();
    void onResume();

    void sendRegistration(KoravelManager::KORAVEL_LOGIN_TYPE type);
    /// The price without a sign of its currency.
    void sendPurchase(const std::string& price, const std::string& currency);
    void sendGameEvent(EVENT_TYPE type);
    void sendInvite() { track("invitation"); }

    // Only some of them are milestones.
    void sendLevelAchieved(int level) { track("level " + std::to_string(level)); }
    void sendTruckClear(int count) { track("trucks " + std::to_string(count)); }
    void sendTrainClear(int count) { track("trains " + std::to_string(count)); }

private:
    void track(const std::string& name, double revenue = 0, const std::string& currency = {});

    PlatformSettings m_settings = PlatformSettings::read();
};
