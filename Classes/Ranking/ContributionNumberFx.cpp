/*
 * Spreads the shared count over ten digit labels and plays the animation named after the number of
 * digits in use.
 */
#include "Ranking/ContributionNumberFx.h"

#include "Base/make_string.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr std::int64_t kLargest = 9'999'999'999;

} // namespace

// 1,204 sets 4, 0, 2, 1 and then zeros, and runs "04"; 0 runs nothing.
void ContributionNumberFx::setCount(std::int64_t count)
{
    std::int64_t rest = std::clamp<std::int64_t>(count, 0, kLargest);
    int digitsInUse = 0;
    for (int digit = 0; digit < kDigits; ++digit) {
        if (rest > 0)
            digitsInUse = digit + 1;
        m_digits[digit]->setString(std::to_string(rest % 10));
        rest /= 10;
    }
    if (digitsInUse > 0 && Player::of(this)->running().empty())
        Player::of(this)->run(make_string::format("%02d", digitsInUse));
}
