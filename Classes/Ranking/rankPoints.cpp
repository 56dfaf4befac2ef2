/*
 * Works out the points for boxes and trains from their worth, the divisors in the game's factors
 * and a bonus in percent. The bonus is summed up from residents first and then passed in; ofBox
 * and ofTrain score once without and once with it, and give the difference as the extra.
 */
#include "Ranking/rankPoints.h"

#include "Base/EnvMgr.h"
#include "Data/DataMgr.h"
#include "Ranking/RankingEvent.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"

#include <algorithm>

namespace rankPoints {

// The server reckons in single precision, and in this order; another way could be a point off.
namespace {

float factorOf(int bonus)
{
    return static_cast<float>(bonus) / 100 + 1;
}

float share(float amount, int divisor)
{
    // A divisor of 0 gives no points, where a division would give a value that cannot be turned
    // into an int.
    return divisor > 0 ? amount / static_cast<float>(divisor) : 0;
}

int scoreOfBox(int worth, int bonus)
{
    const int divisor = DataMgr::factors().eventRankingOrderMassItemScoreDivide;
    return static_cast<int>(factorOf(bonus) * share(static_cast<float>(worth), divisor));
}

int atLeastMinimum(int score)
{
    return std::max(score, DataMgr::factors().eventRankingOrderMassItemScoreMin);
}

int scoreOfTrain(int exp, int boxCount, int bonus)
{
    // Multiplies before it divides, while a box divides first; bringing both into one form could
    // change the rounding.
    const float worth = factorOf(bonus) * static_cast<float>(exp) * static_cast<float>(boxCount);
    return static_cast<int>(share(worth, DataMgr::factors().eventRankingOrderMassScoreDivide));
}

} // namespace

int bonusOfPlacedResidents(const RankingEvent& event)
{
    int bonus = 0;
    for (const Resident* resident : ResidentMgr::instance()->placed())
        bonus += event.getResidentScore(resident->residentId(), resident->grade);
    return bonus;
}

int residentBonus(const RankingEvent& event)
{
    if (EnvMgr::instance()->isOwnHome())
        return bonusOfPlacedResidents(event);
    int bonus = 0;
    // Away from home the placed residents are not the player's, so the grades kept from his home
    // are used.
    for (const auto& [id, grade] : ResidentMgr::instance()->gradesAtHome)
        bonus += event.getResidentScore(id, grade);
    return bonus;
}

Points ofBox(int worth, int bonus)
{
    const int plain = scoreOfBox(worth, 0);
    // With a worth of 50, a divisor of 10 and a bonus of 50, the plain score is 5 and the other
    // 7.5, cut to 7, so the extra is 2. The minimum lifts only the base.
    return {atLeastMinimum(plain), scoreOfBox(worth, bonus) - plain};
}

int promisedForBox(int worth, int bonus)
{
    return atLeastMinimum(scoreOfBox(worth, bonus));
}

Points ofTrain(int exp, int boxCount, int bonus)
{
    const int plain = scoreOfTrain(exp, boxCount, 0);
    // Both scores are cut to whole points before the subtraction, so a small bonus may add
    // nothing: 1.2 and 1.8 both become 1.
    return {plain, scoreOfTrain(exp, boxCount, bonus) - plain};
}

} // namespace rankPoints
