#include "Tsuri/Core/TsuriCatchReward.h"

#include "Data/Currency.h"
#include "Data/Experience.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Tsuri/Core/TsuriMgr.h"

namespace {

constexpr float kBegunCounts = 0.9f;

int moreExp(int base, float rate)
{
    return rate > 1 ? static_cast<int>((rate - 1) * base + kBegunCounts) : 0;
}

/// Not as experience: the server rounds the sum, and both must come to the same.
int moreCoins(int base, float rate)
{
    return rate > 1 ? static_cast<int>(rate * base + kBegunCounts) - base : 0;
}

} // namespace

TsuriCatchReward TsuriCatchReward::of(const FishInfo& fish)
{
    const EventMgr* events = EventMgr::instance();
    const float coinRate = events->getRewardUpEventRate(REWARD_UP_TSURI_FISH_FINISH, CURRENCY_FISH_COIN);
    const float expRate = events->getRewardUpEventRate(REWARD_UP_TSURI_FISH_FINISH, EXPERIENCE_FISHING);
    const float boostRate = TsuriMgr::instance()->getRewardUpExpBoostRate();
    return {.baseCoin = fish.tsuri_coin,
            .bonusCoin = moreCoins(fish.tsuri_coin, coinRate),
            .baseExp = fish.tsuri_exp,
            .bonusExp = moreExp(fish.tsuri_exp, expRate) + moreExp(fish.tsuri_exp, boostRate),
            .rodExp = fish.rod_exp};
}
