// What the bonus box by the station held. Several prizes come one after another.
#pragma once

#include "Mystery/RewardShow.h"

#include <deque>

class MassOrderBonusShowUI : public RewardShow
{
public:
    static Ref<MassOrderBonusShowUI> createFromUIFile();
    /// After those that it was given before.
    void showReward(const Price& price);

    /// A bonus as the stage takes it. Its kind is Price::Other when there is no such bonus.
    static Price asPrice(const Reward& reward);
    /// Whatever has not been shown was booked all the same.
    bool close() override;

private:
    void goOn() override;
    /// The box stays for the next train.
    void removeContainer(float) override {}

    std::deque<Reward> m_queue; ///< the first is shown
};
