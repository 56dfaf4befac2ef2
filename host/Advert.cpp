/*
 * Lays an advert over the running scene, counts its seconds down and reports each stage to the
 * game by a call through Java. The pointer m_java is both the way to the game and the sign that
 * the end is still to be reported. Whoever takes it out reports the end, so closing, failing and
 * leaving the scene give one such report between them. The reward is separate and leaves the
 * pointer in place.
 */
#include "host/Advert.h"

#include "Base/STR.h"
#include "Platform/AdMobPlatformBridge.h"
#include "Toolkit/readUI.h"
#include "engine/MainThread.h"
#include "engine/Player.h"
#include "engine/Scene.h"

#include <cmath>

namespace host {

using namespace engine;

namespace {

constexpr auto kLoaded = Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardADLoaded;
constexpr auto kRewarded = Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardRewarded;
constexpr auto kNotReady = Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardADNotReady;
constexpr auto kClosed = Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardClosed;
constexpr auto kError = Java_com_velmorax_PTOVIANE_AppCallback_onAdMobRewardError;

} // namespace

void Advert::show(JavaMachine& java)
{
    Scene* scene = Scene::running();
    const auto advert = readUI<Advert>("advert");
    // Posted, so that the game hears of it only after its own request has returned.
    if (!scene || !advert)
        return MainThread::post([&java] { java.call(kNotReady); });
    advert->m_java = &java;
    Player::of(advert)->run("playing");
    scene->addChild(advert, kHighestZ);
    MainThread::post([&java] { java.call(kLoaded, std::string("local")); });
}

void Advert::onUILoaded()
{
    on("onClose", [this] { end(kClosed); });
    on("onFail", [this] { end(kError); });
    showTimeLeft();
    scheduleUpdate();
}

void Advert::update(float seconds)
{
    m_secondsLeft -= seconds;
    if (m_secondsLeft > 0)
        return showTimeLeft();
    // Without this the reward would be reported again on every further frame. The advert stays
    // open until the player closes it.
    unscheduleUpdate();
    m_status->setString(STR::get("ADVERT_WATCHED"));
    Player::of(this)->run("watched");
    if (m_java)
        m_java->call(kRewarded);
}

void Advert::showTimeLeft()
{
    // Rounded up: 4.2 seconds left show as 5 and 0.1 as 1. At 0 or below update() takes the other
    // branch, so no 0 appears.
    m_status->setString(STR::get("ADVERT_WAIT") + " " +
                        std::to_string(std::lround(std::ceil(m_secondsLeft))));
}

void Advert::goBack()
{
    end(kClosed);
}

void Advert::end(Report report)
{
    // With m_java emptied here, the onExit() that follows the removal posts no error.
    run(removeSelf());
    if (JavaMachine* java = std::exchange(m_java, nullptr)) // a second finger may have been quick
        java->call(report);
}

void Advert::onExit()
{
    Layer::onExit();
    // The scene went, not the player: the session that asked is over, and must not wait for ever.
    if (JavaMachine* java = std::exchange(m_java, nullptr))
        MainThread::post([java] { java->call(kError); });
}

} // namespace host
