/*
 * Drives the game through static calls that share the flags and the counter below. frame() steps
 * the game's systems unless the pause flag is set, then draws and frees in either case. end() sets
 * a flag, and the loop outside has to ask isEnding(). reset() clears the scene and its input
 * first, drains the release pool next, and drops the caches of textures and fonts after that.
 */
#include "engine/Engine.h"

#include "engine/ActionRunner.h"
#include "engine/Background.h"
#include "engine/Clock.h"
#include "engine/Font.h"
#include "engine/Layer.h"
#include "engine/MainThread.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "engine/Schedule.h"
#include "engine/Sound.h"
#include "engine/Surface.h"
#include "engine/Texture.h"
#include "engine/UIFile.h"

#include <cmath>

namespace engine {
namespace {

std::uint64_t g_frames = 0;
bool g_paused = false;
bool g_ending = false;
Application* g_application = nullptr;

} // namespace

void Engine::frame(double seconds)
{
    ++g_frames;
    Clock::advance(seconds);
    // Looked at once per frame: a pause() called from one of these steps still lets the rest of
    // them run.
    if (!g_paused) {
        MainThread::runPosted();
        Input::deliver();
        ActionRunner::step(seconds);
        Player::stepAll(seconds);
        Scheduler::step(seconds);
        Scene::replacePending();
    }
    if (Surface* surface = Surface::attached())
        surface->drawFrame();
    ReleasePool::drain();
    Textures::endFrame();
}

void Engine::run(double seconds)
{
    // The small subtraction absorbs rounding: a quotient a hair above 3 gives 3 frames, while 0.11
    // seconds is 3.3 and gives 4.
    const auto frames = static_cast<int>(std::ceil(seconds / kFrameSeconds - 1e-6));
    for (int i = 0; i < frames; ++i)
        frame();
}

std::uint64_t Engine::frameCount()
{
    return g_frames;
}

void Engine::pause()
{
    Input::cancelFingers();
    g_paused = true;
}

void Engine::resume()
{
    g_paused = false;
}

void Engine::end()
{
    g_ending = true;
}

bool Engine::isEnding()
{
    return g_ending;
}

void Engine::reset()
{
    Scene::clear();
    Input::clear();
    TouchDispatcher::clear();
    ActionRunner::clear();
    Scheduler::clear();
    Background::forgetAll();
    MainThread::dropPosted();
    AliveScreens::clear();
    ReleasePool::drain();
    UIFile::forgetAll();
    Textures::dropAll();
    Frames::clear();
    Font::forgetAll();
    resetSound();
    g_paused = false;
    g_ending = false;
}

Application::Application()
{
    g_application = this;
}

Application::~Application()
{
    // A newer object may have taken the place, which must then stay.
    if (g_application == this)
        g_application = nullptr;
}

Application* Application::current()
{
    return g_application;
}

} // namespace engine
