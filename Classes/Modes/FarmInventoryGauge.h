// Counts up what arrives for the farm while the player fishes or is in the house. It opens with the first
// arrival and closes by itself a few seconds after the last.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Named.h"

#include <cstdint>

class FarmInventoryGauge : public UILayerModaless
{
public:
    static Ref<FarmInventoryGauge> createFromUIFile();

    /// Counts when the icon arrives, after the delay.
    void addGaugeAnimation(int from, int to, float delay, float duration);
    /// What has not arrived yet is not counted any more.
    bool close() override;
    void forceClose() { close(); }
    /// Where items fly to.
    Point getIconWorldPos() const;
    bool closesByItself() const override { return true; }

private:
    void addAnimation(int from, int to, float duration);
    void updateFrame(float seconds);
    void showCount();

    Named<Label> m_count{this, "count"};
    Named<JellButton> m_icon{this, "icon"};

    int m_arrivals = 0; ///< since it was made
    int m_onTheWay = 0;
    int m_current = 0;
    int m_target = 0;
    int m_step = 1;
    std::int64_t m_closeTime = 0; ///< seconds
    float m_hold = 0;
    float m_untilTick = 0;
    float m_untilPopEnds = 0;
};
