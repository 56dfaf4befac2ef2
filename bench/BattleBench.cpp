// A battle against a robot with ten taps a second, a skill and all that both show. The aim: no frame over 33
// ms.
#include "Battle/BattleCombatEvent.h"
#include "Battle/BattleCombatMgr.h"
#include "Battle/BattleCombatResidentMgr.h"
#include "Events/EventMgr.h"
#include "bench/Frames.h"
#include "bench/Game.h"

namespace {

constexpr int kTapsToSkill = 50;
constexpr int kTapsAfterIt = 50;

/// It stands until the end, and the skill is charged when it is wanted.
void meetRobot()
{
    BattleCombatEvent& raid = *EventMgr::instance()->getValidBattleCombatEvent();
    raid.appearance.appearRobotHp = 1'000'000'000;
    raid.skillCharge = raid.skillActivateCount;
    BattleCombatResidentMgr::instance()->setBattleResident();
    BattleCombatResidentMgr::instance()->setAutoSlotSetting();
    BattleCombatMgr::instance()->openBattleCombatUI();
}

void tapTimes(Game& game, int times)
{
    std::string taps;
    for (int i = 0; i < times; ++i)
        taps += "press 100 150\n wait 0.03\n release\n wait 0.03\n";
    game.play(taps);
}

void tappedBattle(benchmark::State& state)
{
    Game game(state, Game::kAllPixels);
    game.play("events BATTLE_COMBAT@-5..600000\n farm\n wait 1");
    meetRobot();
    for (auto _ : state) {
        const LongestFrame longest(state);
        game.play("wait 3");
        tapTimes(game, kTapsToSkill);
        game.play("tap skill_use");
        tapTimes(game, kTapsAfterIt);
    }
    game.play("expect skill_use\n expect-not won");
}
BENCHMARK(tappedBattle)->Apply(once);

} // namespace
