// What a new fishing level brings. It only tells: the rewards come by mail. Of several levels that one catch
// has brought, it tells one after the other.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <functional>
#include <vector>

struct Reward;

class TsuriLevelUpRewardIcon : public Layer
{
public:
    void refreshUI(const Reward& reward);

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_count{this, "count"};
};

class TsuriLevelUpRewardCell : public Layer
{
public:
    /// The first ten of them.
    void refresh(const std::vector<const Reward*>& rewards);

private:
    Numbered<TsuriLevelUpRewardIcon, 10> m_items{this, "item{n}"};
};

class TsuriLevelUpRewardUI : public UILayerModal
{
public:
    /// Tells the levels after that one, up to the player's present one.
    static Ref<TsuriLevelUpRewardUI> createFromUIFile(int levelBefore);
    /// After the last of them.
    void setSelector(std::function<void()> closed) { m_closed = std::move(closed); }

    bool open() override;
    /// Only its button closes it.
    bool isBoardTouched(Touch*) override { return true; }
    bool mustBeAnswered() const override { return true; }

private:
    void onUILoaded() override;
    void showLevel(int level);
    void onOk();

    Named<Label> m_levelLabel{this, "level"};
    Named<TsuriLevelUpRewardCell> m_rewards{this, "rewards"};
    std::function<void()> m_closed;
    int m_level = 0;
    int m_lastLevel = 0;
};
