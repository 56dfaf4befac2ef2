/*
 * Plays the fishing part of the game from outside, by calling its stage directly and by tapping
 * what is visible. sailTo() brings up the fishing stage, marks the lessons as given and enters a
 * spot. fightFish() then waits for a bite and taps in rhythm until the attack button is gone or
 * disabled. All waiting goes through playing::until, whose time limits turn into a result of
 * false.
 */
#include "host/Angler.h"

#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Shell/GameApp.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriShadow.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "Tutorial/TutorialScript.h"
#include "engine/Menu.h"
#include "host/Playing.h"
#include "host/VisibleNodes.h"

namespace host {
namespace {

constexpr int kFramesBetweenTaps = 12;
constexpr double kJourneySeconds = 60;
constexpr double kWavesSeconds = 2;

// Null both when nothing of that name is visible and when it is of another type.
template <class T>
T* visible(std::string_view name)
{
    const auto found = findVisible(name);
    return found ? dynamic_cast<T*>(found->node) : nullptr;
}

/// The marks that the lessons of a screen leave when they were given.
constexpr const char* kLessons[] = {"rod",      "rod_repair", "rod_compose",   "accessory_get",
                                    "bait",     "tsuri_shop", "fishball_shop", "accessory_equip",
                                    "fishball", "gacha",      "fishball_gacha"};

/// Screens give some lessons at every level.
void spareLessons()
{
    // Writes marks such as "tutorial_rod_done", one for each lesson.
    for (const std::string lesson : kLessons)
        FileMgr::instance()->saveFile("tutorial_" + lesson + "_done", "1");
    TsuriTutorialMgr* sailor = TsuriTutorialMgr::instance();
    // These scripts have to be loaded before they can be marked as finished. The "%s" stays in the
    // file name, as in "tsuri_boss_mode_start_%s.json", for load() to deal with.
    for (const auto& [category, script] :
         {std::pair{"TSURI_START_BOSS_MODE", "start"}, std::pair{"TSURI_END_BOSS_MODE", "end"}})
        if (sailor->load(category, std::string("tsuri_tutorial/tsuri_boss_mode_") + script + "_%s.json",
                         true))
            sailor->find(category)->finished = true;
}

} // namespace

bool isFighting()
{
    const auto* line = visible<engine::ImageButton>("atk_btn");
    return line && line->isEnabled();
}

bool sailTo(int spot)
{
    // Skipped when he is at the fishing grounds already, so a further call can go on to another
    // spot.
    if (!StageTsuri::g_stageTsuri) {
        GameApp::instance()->gotoTsuri();
        Comm::instance()->getUserTsuri();
    }
    const auto isThere = [] {
        TsuriTutorialMgr::g_tutorialOn = false; // each answer about the player's level sets it anew
        return StageTsuri::g_stageTsuri && !StageTsuri::g_stageTsuri->isLoading() &&
               findVisible("tool_box_btn");
    };
    if (!playing::until(isThere, kJourneySeconds))
        return false;
    spareLessons();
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
    // The wait for the bite and the fight each have the full limit: fightFish(30) may take up to
    // 60 seconds.
    if (!playing::until(isFighting, seconds))
        return false;
    // Starts at the limit, so the first look may tap at once. After a tap the count restarts at 0,
    // and the next can follow on the 13th look.
    int frames = kFramesBetweenTaps;
    return playing::until(
        [&frames] {
            if (!isFighting())
                return true;
            const auto* fish = visible<TsuriShadow>("fish");
            // The count comes first in the condition, so it goes on while the fish is outside the
            // ring.
            if (++frames > kFramesBetweenTaps && fish && fightRules::kHitArea.isContain(fish->shown().at)) {
                playing::tap(findVisible("atk_btn")->area.center());
                frames = 0;
            }
            return false;
        },
        seconds);
}

} // namespace host
