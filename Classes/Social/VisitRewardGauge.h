// Counts the friendship points that the residents of other farms have given today, of the most that they
// give. It waits hidden on the stage, which opens it for each reward; it closes by itself.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Named.h"

#include <cstdint>

class VisitRewardGauge : public UILayerModaless
{
public:
    static Ref<VisitRewardGauge> createFromUIFile();
    VisitRewardGauge() { m_keepTextures = true; }

    /// Counts when the heart arrives, after the delay, by one a frame.
    void addGaugeAnimation(int from, int to, float delay);
    /// What has not arrived yet is not counted any more.
    bool close() override;
    Point getIconWorldPos() const { return m_icon->parent()->toWorld(m_icon->position()); }

private:
    void addAnimation(int from, int to);
    void updateFrame(float seconds);
    void showCount(int count);

    Named<Node> m_topNode{this, "node_top"};
    Named<Label> m_countLabel{this, "count"};
    Named<JellButton> m_icon{this, "icon"};

    int m_onTheWay = 0;
    int m_shownCount = 0;
    int m_targetCount = 0;
    std::int64_t m_closeTime = 0; ///< seconds
    float m_startDelay = 0;
};
