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
    const float worth = factorOf(bonus) * static_cast<float>(exp) * static_cast<float>(boxCount);
    return static_cast<int>(share(worth, DataMgr::factors().eventRankingOrderMassScoreDivide));
}

} // namespace

int bonusOfPlacedResidents(const RankingEvent& event)
{
    const ResidentMgr* residents = ResidentMgr::instance();
    int bonus = 0;
    for (int index = 0; index < residents->getResidentCount(); ++index)
        if (const Resident* resident = residents->getResidentFromIndex(index)) {
            const int id = resident->residentId();
            bonus += event.getResidentScore(id, residents->getResidentLevel(id));
        }
    return bonus;
}

int residentBonus(const RankingEvent& event)
{
    return EnvMgr::instance()->isOwnHome() ? bonusOfPlacedResidents(event)
                                           : ResidentMgr::instance()->rankingBonusAtHome;
}

Points ofBox(int worth, int bonus)
{
    const int plain = scoreOfBox(worth, 0);
    return {atLeastMinimum(plain), scoreOfBox(worth, bonus) - plain};
}

int promisedForBox(int worth, int bonus)
{
    return atLeastMinimum(scoreOfBox(worth, bonus));
}

Points ofTrain(int exp, int boxCount, int bonus)
{
    const int plain = scoreOfTrain(exp, boxCount, 0);
    return {plain, scoreOfTrain(exp, boxCount, bonus) - plain};
}

} // namespace rankPoints
