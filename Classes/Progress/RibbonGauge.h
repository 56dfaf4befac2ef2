// Counts the ribbons that fly in, towards the next grade of their building. It waits hidden on the stage,
// which opens it for a gain; a few seconds after the last it closes by itself.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Picture.h"

#include <cstdint>

class RibbonGauge : public UILayerModaless
{
public:
    static Ref<RibbonGauge> createFromUIFile();

    /// The gauge shows itself after the delay. The pace is one ribbon a frame, whatever the duration.
    void addGaugeAnimation(int kindId, int from, int to, float delay, float duration);
    /// What has not been counted yet is dropped.
    bool close() override;
    void forceClose() { close(); }
    Point getIconWorldPos() const;

private:
    struct RibbonAniInfo
    {
        int kindId;
        int from;
        int to;
    };

    void addAnimation(const RibbonAniInfo& gain);
    void updateFrame(float seconds);
    void showStartOf(const RibbonAniInfo& gain);
    void setGauge(int count, int need);
    void showGauge();

    Named<Node> m_top{this, "node_top"};
    Named<Label> m_count{this, "count"};
    Named<JellButton> m_icon{this, "icon"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Panel> m_gauge{this, "gauge"};

    int m_current = 0;
    int m_target = 0;
    int m_need = 0;
    int m_queued = 0;
    std::int64_t m_lastEndTime = 0; ///< seconds of the local clock
    float m_hideDelay = 0;
};
