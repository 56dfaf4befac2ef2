// The small popup beside whatever is busy: its name, the time that is left, and a gauge. A stage has one for
// each family of subjects, which waits hidden, is given its subject and then opened. It closes when the time
// is up, and at a touch elsewhere.
#pragma once

#include "Toolkit/UILayerModaless.h"
#include "engine/Label.h"
#include "engine/Picture.h"

#include <cstdint>

class ProgressPopup : public UILayerModaless
{
public:
    bool open() override;

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override { return isOnSubject(touch->location()); }
    bool isCompanion() const override { return true; }

protected:
    /// Total is in seconds, and 0 is a full gauge.
    void startShowing(const std::string& name, std::int64_t total);
    virtual std::int64_t remainingSeconds() const = 0;
    virtual bool isOnSubject(Point world) const = 0;
    virtual void onTimeUp() { close(); }
    /// Answers the seconds that are left.
    virtual std::int64_t showTimeLeft();
    void setGauge(float fraction);

    Named<Label> m_time{this, "time"};
    Named<Label> m_name{this, "name"};
    Named<Panel> m_gauge{this, "gauge"};

private:
    void updateFrame();

    std::int64_t m_total = 0;
};
