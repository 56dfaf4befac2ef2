// Prizes come out of what held them: a box on the farm, a gift on the beach, the wheel. A tap closes the show
// once all have been seen, and they fly to where they are counted. It only shows: they were booked when they
// were won.
#pragma once

#include "Data/Reward.h"
#include "Toolkit/UILayer.h"
#include "engine/Label.h"

#include <vector>

class RewardShow : public UILayer
{
public:
    /// Closed still: the prizes may be on their way.
    bool open() override;
    bool close() override;
    bool pbTouchBegan(Touch*) override { return true; }

    Point m_startPos; ///< where the prizes fly from, in the world

protected:
    void onUILoaded() override;
    /// Its file has a sequence of this name for each number of pictures.
    void showRewards(std::vector<Reward> rewards, const std::string& sequence = "item_count_");
    /// For a file whose prizes each have a place of their own.
    virtual void showPrize(int place, const Reward& reward);
    /// A tap once all has been seen.
    virtual void goOn() { close(); }
    /// Where it stands, in the world.
    Point firstPicture() const;
    /// Those that are shown, and tells after how many seconds the last has gone.
    float letRewardsFly();
    /// To where it is counted, after so many seconds.
    virtual void letGo(const Reward& reward, float wait);
    /// What held them leaves the farm after so many seconds.
    virtual void removeContainer(float seconds) = 0;

private:
    static constexpr int kPictures = 2;

    Numbered<Picture, kPictures> m_icons{this, "mystery_item_{n}", 1, kOptional};
    Named<Label> m_name{this, "name", kOptional};
    Named<Label> m_count{this, "count", kOptional};
    std::vector<Reward> m_rewards;
    bool m_isTouchEnabled = false;
};
