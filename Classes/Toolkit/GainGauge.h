// A gauge that counts what flies into it, by one a frame or at a pace of its own. It waits hidden on the
// stage, which opens it for the first gain; a few seconds after the last it closes by itself.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Named.h"

#include <cstdint>
#include <functional>

class GainGauge : public UILayerModaless
{
public:
    bool isCounting() const;
    /// What has not arrived yet is not counted any more.
    bool close() override;
    Point getIconWorldPos() const;
    bool closesByItself() const override { return true; }
    /// Windows have opened, or are gone. One that counts what is won in them stays on top, and finds a place
    /// there: it answers true.
    virtual bool staysOverWindows(bool /*areOpen*/) { return false; }

protected:
    /// Seconds from the start of a flight until its icon is here.
    static constexpr float kArrivalSeconds = 0.4f;

    struct Gain
    {
        int from;
        int to;
        float delay; ///< until it sets out
        float arrival = delay + kArrivalSeconds;
        bool isAwaited = false; ///< the gauge shows itself before it sets out
    };

    GainGauge() { m_keepTextures = true; } // it opens in the middle of play

    /// True for the first of those that are on the way: the gauge is then to show where that one starts.
    bool expect(const Gain& gain, std::function<void()> arrived);
    /// Shows the count, and stays there until the target is raised.
    void standAt(int count);
    /// Raises the target, and reaches it in about these seconds, however far it is.
    void countTo(int target, float seconds);
    virtual void showCount(int count) = 0;

    bool m_countsDown = false; ///< also: for what can become less

    Named<Label> m_count{this, "count"};
    Named<JellButton> m_icon{this, "icon"};
    Named<Node> m_top{this, "node_top"};
    int m_target = 0;

private:
    void updateFrame(float seconds);
    void showGauge();

    int m_shown = 0;
    int m_step = 1;
    float m_stepSeconds = 0;
    float m_untilStep = 0;
    int m_onTheWay = 0;
    std::int64_t m_closeTime = 0; ///< seconds
    float m_hold = 0;
};
