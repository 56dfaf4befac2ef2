/*
 * Turns what players reach into event names and looks these up in the settings, which hold the
 * service's own identifier for each. A name that the settings lack is dropped without a word, so
 * the callers need not know which events are wanted.
 */
#include "Platform/AdjustCaller.h"

#include "Base/ScreenLog.h"
#include "attribution/Attribution.h"

#include <cstdlib>
#include <map>

namespace {

const std::map<KoravelManager::KORAVEL_LOGIN_TYPE, const char*> kRegistrations = {
    {KoravelManager::LOGIN_GUEST, "registration guest"},
    {KoravelManager::LOGIN_GOOGLE, "registration google"},
    {KoravelManager::LOGIN_FACEBOOK, "registration facebook"},
    {KoravelManager::LOGIN_PELZO, "registration pelzo"},
    {KoravelManager::LOGIN_APPLE, "registration apple"},
};

// An EVENT_TYPE without an entry here is logged by sendGameEvent and not sent.
const std::map<AdjustCaller::EVENT_TYPE, const char*> kGameEvents = {
    {AdjustCaller::TRUCK_REWARD, "truck reward"}, {AdjustCaller::TRAIN_ORDER, "train order"},
    {AdjustCaller::NPC_ORDER, "resident order"},  {AdjustCaller::GACHA, "gacha"},
    {AdjustCaller::VISIT_REWARD, "visit reward"}, {AdjustCaller::ROULETTE, "roulette"},
};

} // namespace

void AdjustCaller::start()
{
    attribution::start(m_settings.attributionApp);
}

void AdjustCaller::setDeviceToken(const std::string& token)
{
    attribution::setPushToken(token);
}

void AdjustCaller::onPause()
{
    attribution::pause();
}

void AdjustCaller::onResume()
{
    attribution::resume();
}

void AdjustCaller::sendRegistration(KoravelManager::KORAVEL_LOGIN_TYPE type)
{
    if (const auto known = kRegistrations.find(type); known != kRegistrations.end())
        track(known->second);
    // Sent for every type, after the specific one: a Google player gives "registration google" and
    // then "registration".
    track("registration");
}

void AdjustCaller::sendPurchase(const std::string& price, const std::string& currency)
{
    if (price.empty())
        logAssert("productPrice is empty in sendPurchase.");
    // strtod reads only a leading number: "4.99" gives 4.99, but "$4.99" gives 0, hence the price
    // without its sign.
    track("purchase", std::strtod(price.c_str(), nullptr), currency);
}

void AdjustCaller::sendGameEvent(EVENT_TYPE type)
{
    if (const auto known = kGameEvents.find(type); known != kGameEvents.end())
        track(known->second);
    else
        logAssert("Unknown adjust game event.");
}

void AdjustCaller::track(const std::string& name, double revenue, const std::string& currency)
{
    // With only "level 10" in the settings, sendLevelAchieved(9) ends here and
    // sendLevelAchieved(10) is sent.
    if (const auto event = m_settings.attributionEvents.find(name);
        event != m_settings.attributionEvents.end())
        attribution::track({event->second, revenue, currency});
}
