#include "Tsuri/Core/TsuriCatchReward.h"

#include "Data/Currency.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Tsuri/Core/TsuriMgr.h"

namespace {

constexpr int kExperience = 3; // among the products of events

/// Begun ones count.
int raised(int base, float rate)
{
    return rate > 1 ? static_cast<int>((rate - 1) * base + 0.9f) : 0;
}

} // namespace

TsuriCatchReward TsuriCatchReward::of(const FishInfo& fish)
{
    const EventMgr* events = EventMgr::instance();
    const float coinRate = events->getRewardUpEventRate(REWARD_UP_TSURI_FISH_FINISH, CURRENCY_FISH_COIN);
    const float expRate = events->getRewardUpEventRate(REWARD_UP_TSURI_FISH_FINISH, kExperience);
    const float boostRate = TsuriMgr::instance()->getRewardUpExpBoostRate();
    return {.baseCoin = fish.tsuri_coin,
            .bonusCoin = raised(fish.tsuri_coin, coinRate),
            .baseExp = fish.tsuri_exp,
            .bonusExp = raised(fish.tsuri_exp, expRate) + raised(fish.tsuri_exp, boostRate),
            .rodExp = fish.rod_exp};
}
