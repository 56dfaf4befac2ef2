/*
 * Runs a show of prizes: open() plays "ready", showRewards() fills the pictures and plays the
 * sequence for their number, and a tap afterwards closes it. Closing sends the prizes off and
 * tells removeContainer() how long that takes.
 */
#include "Mystery/RewardShow.h"

#include "Inventory/RewardLook.h"
#include "Inventory/award.h"

#include <algorithm>
#include <utility>

namespace {
constexpr float kBetweenFlights = 0.5f;
}

void RewardShow::onUILoaded()
{
    on("onBg", [this] {
        if (m_isTouchEnabled)
            goOn();
    });
}

bool RewardShow::open()
{
    if (!UILayer::open())
        return false;
    m_isTouchEnabled = false;
    player()->run("ready");
    return true;
}

void RewardShow::showRewards(std::vector<Reward> rewards, const std::string& sequence)
{
    m_rewards = std::move(rewards);
    // With three rewards two are shown, under "item_count_2"; all three still fly on closing.
    const int shown = std::min(static_cast<int>(m_rewards.size()), kPictures);
    for (int place = 0; place < shown; ++place)
        showPrize(place, m_rewards[place]);
    // If no sequence runs, taps count at once, or the show could not be tapped away.
    m_isTouchEnabled = !player()->run(sequence + std::to_string(shown));
    player()->onEnd([this] { m_isTouchEnabled = true; });
}

void RewardShow::showPrize(int place, const Reward& reward)
{
    RewardLook::of(reward).show(m_icons[place], m_name, m_count);
}

Point RewardShow::firstPicture() const
{
    return m_icons[0]->parent()->toWorld(m_icons[0]->position());
}

float RewardShow::letRewardsFly()
{
    float wait = 0;
    // The list is emptied as it is taken, so no prize flies twice. Three prizes leave after 0, 0.5
    // and 1 second, and 1.5 is returned.
    for (const Reward& reward : std::exchange(m_rewards, {})) {
        letGo(reward, wait);
        wait += kBetweenFlights;
    }
    return wait;
}

void RewardShow::letGo(const Reward& reward, float wait)
{
    letFly(m_startPos, reward, wait);
}

bool RewardShow::close()
{
    if (!UILayer::close())
        return false;
    removeContainer(letRewardsFly());
    return true;
}
