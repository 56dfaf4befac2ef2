// Reveals one reward of those for coming back. Once it is out, a tap leads on.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

struct Reward;

class RewardReveal : public UILayerModal
{
public:
    bool open() override;
    void onBg() override;

protected:
    void onUILoaded() override;
    /// Null when its event is over.
    virtual const Reward* reward() const = 0;
    Point rewardPosition() const { return m_icon->parent()->toWorld(m_icon->position()); }

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_count{this, "count"};
};
