#include "host/Angler.h"

#include "Comm/Comm.h"
#include "Shell/GameApp.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriShadow.h"
#include "engine/Menu.h"
#include "host/Playing.h"
#include "host/VisibleNodes.h"

namespace host {
namespace {

constexpr int kFramesBetweenTaps = 12;
constexpr double kJourneySeconds = 60;
constexpr double kWavesSeconds = 2;

template <class T>
T* visible(std::string_view name)
{
    const auto found = findVisible(name);
    return found ? dynamic_cast<T*>(found->node) : nullptr;
}

bool isFighting()
{
    const auto* line = visible<engine::ImageButton>("atk_btn");
    return line && line->isEnabled();
}

} // namespace

bool sailTo(int spot)
{
    if (!StageTsuri::g_stageTsuri) {
        GameApp::instance()->gotoTsuri();
        Comm::instance()->getUserTsuri();
    }
    const auto isThere = [] {
        return StageTsuri::g_stageTsuri && !StageTsuri::g_stageTsuri->isLoading() &&
               findVisible("tool_box_btn");
    };
    if (!playing::until(isThere, kJourneySeconds))
        return false;
    if (spot == 0)
        return true;
    StageTsuri::g_stageTsuri->enterSpot(spot);
    const bool isAtSpot =
        playing::until([] { return findVisible("btn_tsuri_start").has_value(); }, kJourneySeconds);
    playing::wait(kWavesSeconds);
    return isAtSpot;
}

bool fightFish(double seconds)
{
    if (!playing::until(isFighting, seconds))
        return false;
    int frames = kFramesBetweenTaps;
    return playing::until(
        [&frames] {
            if (!isFighting())
                return true;
            const auto* fish = visible<TsuriShadow>("fish");
            if (++frames > kFramesBetweenTaps && fish && fightRules::kHitArea.isContain(fish->shown().at)) {
                playing::tap(findVisible("atk_btn")->area.center());
                frames = 0;
            }
            return false;
        },
        seconds);
}

} // namespace host
