// What an event has left on the beach flies up and opens. Its prize is booked already, so the show may end
// with its event.
#pragma once

#include "Mystery/RewardShow.h"

class WashedUp;

class WashedUpShow : public RewardShow
{
public:
    int m_key = 0;

protected:
    void showRewardOf(WashedUp* object, const std::string& sequence);
    void removeContainer(float seconds) override;

private:
    Weak<WashedUp> m_object;
};

class MysteryObjectShowUI : public WashedUpShow
{
public:
    static Ref<MysteryObjectShowUI> createFromUIFile();
    void showReward();
};

class MysteryPayObjectShowUI : public WashedUpShow
{
public:
    static Ref<MysteryPayObjectShowUI> createFromUIFile();
    /// A locked one opens with more splendour.
    void showReward();
};
