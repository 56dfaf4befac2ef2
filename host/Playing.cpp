/*
 * Lets a script or test play the game through input events and frames. Waits, gestures and time
 * jumps all go through frame(), which lets pending transfers end, runs one engine frame, calls the
 * watcher and lets transfers end again. The state is global: the server, the watcher, the stop
 * condition, and the place of the one finger that press(), move() and release() share.
 */
#include "host/Playing.h"

#include "Base/EnvMgr.h"
#include "Comm/SslComm.h"
#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Errand.h"
#include "engine/Faults.h"
#include "engine/Surface.h"
#include "engine/Touch.h"
#include "engine/View.h"
#include "host/FramePace.h"
#include "server/GameServer.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <optional>
#include <thread>

namespace host::playing {

using namespace engine;

namespace {

constexpr int kFinger = -4;
constexpr int kSecondFinger = -5;
constexpr int kFramesOfRequests = 2; // one goes after the other
constexpr int kFramesOfTap = 2;      // long enough to see the button give way
constexpr float kNarrowestGap = 60;  // between the fingers of a pinch
constexpr std::chrono::seconds kLongestTransfer{60};
constexpr std::chrono::duration<double> kGlance{0.001};

bool g_waitsForTransfers = true;
server::GameServer* g_server = nullptr;
std::function<void()> g_watcher;
bool g_personWatches = false;
std::function<bool()> g_isTimeToStop;
std::optional<Point> g_finger;

int framesOf(double seconds)
{
    // Rounds part of a frame up. The small subtraction keeps rounding errors from costing a frame
    // more: a quotient of 3.0000001 gives 3, not 4.
    return static_cast<int>(std::ceil(seconds / kFrameSeconds - 1e-6));
}

void keepStepWithWallClock()
{
    static FramePace pace(FramePace::Clock::now());
    std::this_thread::sleep_until(pace.due());
    pace.begin(FramePace::Clock::now());
}

/// False when it never is. Each look that finds it not so waits a moment itself.
bool waitFor(bool (*isSo)())
{
    const auto end = std::chrono::steady_clock::now() + kLongestTransfer;
    while (!isSo())
        if (std::chrono::steady_clock::now() > end)
            return false;
    return true;
}

bool haveRepliesCome()
{
    return Errand::waitForAll(kGlance.count(), g_server ? g_server->heldReplies() : 0);
}

/// Each side of the live line has all that the other has said.
bool isLineQuiet()
{
    std::vector<server::SyncServer::Traffic> expected;
    // What one side has queued, the other must have taken: if the game has queued 3 and 2 have
    // arrived, the server must show 3 taken and 2 queued. If the game has no traffic, the list
    // stays empty and must match as such.
    if (const auto game = SslComm::instance()->traffic())
        expected.push_back({.taken = game->queued, .queued = game->arrived});
    if (g_server->sync().traffic() == expected)
        return true;
    std::this_thread::sleep_for(kGlance);
    return false;
}

bool waitForTransfers()
{
    if (!waitFor(haveRepliesCome))
        return false;
    if (!g_server)
        return true;
    g_server->runDueErrands();
    return EnvMgr::instance()->syncPort != g_server->sync().port() || waitFor(isLineQuiet);
}

void finishTransfers()
{
    if (g_waitsForTransfers && !waitForTransfers()) {
        Faults::report("A transfer does not end");
        // Stays off until setWaitsForTransfers(true), or each later frame could block for another
        // 60 seconds. Until then frame() keeps step with the wall clock.
        g_waitsForTransfers = false;
    }
}

/// A frame for each step, which is told its share of the way.
void inSteps(double seconds, const std::function<void(float share)>& step)
{
    // At least one step, so that a move of zero seconds still arrives. The last share is exactly
    // 1: four steps give 0.25, 0.5, 0.75 and 1.
    const int steps = std::max(1, framesOf(seconds));
    for (int i = 1; i <= steps; ++i) {
        step(static_cast<float>(i) / static_cast<float>(steps));
        frame();
    }
}

} // namespace

std::uint32_t seed()
{
    const char* chosen = std::getenv("TOBBINMOOR_SEED");
    return chosen ? static_cast<std::uint32_t>(std::strtoul(chosen, nullptr, 10)) : 1;
}

void frame()
{
    finishTransfers(); // those that a test has begun
    if (g_personWatches || !g_waitsForTransfers)
        keepStepWithWallClock();
    Errand::step([] { Engine::frame(); });
    if (g_watcher)
        g_watcher();
    finishTransfers(); // or they would race with what a test does next
    if (g_isTimeToStop && g_isTimeToStop()) {
        // Cleared before the throw, so that frames run afterwards do not throw again.
        g_isTimeToStop = {};
        throw Stopped();
    }
}

void wait(double seconds)
{
    for (int i = framesOf(seconds); i > 0; --i)
        frame();
}

bool until(const std::function<bool()>& isSo, double seconds)
{
    // Asks before the first frame and again after the last: two frames allow three questions, zero
    // seconds one question and no frame.
    for (int left = framesOf(seconds); !isSo(); --left) {
        if (left <= 0)
            return false;
        frame();
    }
    return true;
}

void letTimeJump(double seconds)
{
    for (int i = 0; i < kFramesOfRequests; ++i)
        frame(); // a phone that sleeps for a while has sent them before
    Clock::advance(seconds);
    frame();
}

void setWaitsForTransfers(bool waits)
{
    g_waitsForTransfers = waits;
}

void setServer(server::GameServer* server)
{
    g_server = server;
}

void setWatcher(std::function<void()> afterFrame, bool isPerson)
{
    g_personWatches = isPerson;
    g_watcher = std::move(afterFrame);
}

void stopWhen(std::function<bool()> isTime)
{
    g_isTimeToStop = std::move(isTime);
}

void tap(Point at)
{
    press(at);
    wait((kFramesOfTap - 1) * kFrameSeconds);
    release();
}

void press(Point at)
{
    // A finger still down is lifted first, so that the engine never gets two downs in a row for it
    // from here.
    release();
    g_finger = at;
    Input::fingerDown(kFinger, at);
    frame();
}

void move(Point to, double seconds)
{
    if (!g_finger)
        return;
    const Point from = *std::exchange(g_finger, to);
    inSteps(seconds, [&](float share) { Input::fingerMove(kFinger, from + (to - from) * share); });
}

void release()
{
    if (!g_finger)
        return;
    Input::fingerUp(kFinger, *std::exchange(g_finger, std::nullopt));
    frame();
}

void drag(Point from, Point to, double seconds)
{
    press(from);
    move(to, seconds);
    release();
}

void pinch(Point middle, float factor, double seconds)
{
    // Makes the narrower end 60 points wide: factor 2 goes from 60 to 120, factor 0.5 from 120 to
    // 60, with 90 halfway. The factor must be above zero, as it may be the divisor.
    const float first = kNarrowestGap / std::min(factor, 1.f);
    const auto report = [&](void (*input)(int, Point), float share) {
        const Point half{first * std::lerp(1.f, factor, share) / 2, 0};
        input(kFinger, middle - half);
        input(kSecondFinger, middle + half);
    };
    release();
    report(Input::fingerDown, 0);
    frame();
    inSteps(seconds, [&](float share) { report(Input::fingerMove, share); });
    report(Input::fingerUp, 1);
    frame();
}

Image picture()
{
    if (Surface* attached = Surface::attached())
        return attached->picture();
    // With no surface attached, one is made for this picture alone. If that fails the image is
    // empty, and savePicture() returns false without writing.
    const auto surface = Surface::offScreen(View::frameSize());
    return surface ? surface->picture() : Image();
}

bool savePicture(const std::string& path)
{
    const Image seen = picture();
    return !seen.isEmpty() && seen.savePng(path);
}

} // namespace host::playing
