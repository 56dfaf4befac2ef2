#include "Progress/RibbonGauge.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Progress/mastery.h"
#include "engine/Clock.h"
#include "engine/Files.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr char kCounting[] = "updateFrame";
constexpr float kArrivalSeconds = 0.4f;
constexpr int kLingerSeconds = 4;
constexpr int kEmptyBar = 12, kBarGrowth = 146;
constexpr float kBarHeight = 15;

} // namespace

Ref<RibbonGauge> RibbonGauge::createFromUIFile()
{
    auto gauge = readUI<RibbonGauge>("mastery_medal_gauge");
    if (!gauge)
        logAssert("RibbonGauge loading failed.");
    return gauge;
}

void RibbonGauge::addGaugeAnimation(int kindId, int from, int to, float wait, float)
{
    if (from >= to)
        return logAssert("to count is lower than from.");
    const bool isFirst = m_queued++ == 0;
    m_lastEndTime = std::max(m_lastEndTime, Clock::seconds() + static_cast<int>(wait) + kLingerSeconds);
    ScreenLog::instance()->trace("RibbonGauge addGaugeAnimation : %d, %d, %f, %s", from, to,
                                 static_cast<double>(wait), isFirst ? "First" : "Not First");
    const RibbonAniInfo gain{kindId, from, to};
    run(sequence({delay(std::floor(wait + kArrivalSeconds)), call([this, gain] { addAnimation(gain); })}));
    if (!isFirst)
        return;

    showStartOf(gain);
    m_hideDelay = wait;
    if (wait > 0 || !isScheduled(kCounting))
        m_top->setVisible(false);
    if (wait <= 0)
        showGauge();
    schedule(kCounting, everyFrame(), [this](float seconds) { updateFrame(seconds); });
}

void RibbonGauge::addAnimation(const RibbonAniInfo& gain)
{
    ScreenLog::instance()->trace("RibbonGauge::addAnimation START : %d, %d", gain.from, gain.to);
    --m_queued;
    showStartOf(gain);
    m_target = gain.to;
    m_icon->highlight();
}

void RibbonGauge::showStartOf(const RibbonAniInfo& gain)
{
    const Object* kind = DataMgr::instance()->getObject(gain.kindId);
    const MasteryGrade* next = kind ? mastery::nextGradeOf(*kind) : nullptr;
    m_need = next ? next->needRibonCount : gain.to; // at the top it just fills
    m_current = m_target = gain.from;
    setGauge(m_current, m_need);
    const std::string portrait = kind ? kind->code + "_portrait_icon.png" : "";
    m_portrait->swapPicture(kind && Files::exists(portrait) ? portrait : "machine_portrait_icon.png");
}

void RibbonGauge::updateFrame(float seconds)
{
    if (m_hideDelay > 0) {
        if ((m_hideDelay -= seconds) <= 0)
            showGauge();
        return;
    }
    if (m_current < m_target)
        setGauge(++m_current, m_need);
    if (m_queued == 0 && Clock::seconds() >= m_lastEndTime)
        close();
}

void RibbonGauge::setGauge(int count, int need)
{
    const std::int64_t growth =
        need > 0 ? std::int64_t{std::clamp(count, 0, need)} * kBarGrowth / need : kBarGrowth;
    m_gauge->setSize({static_cast<float>(kEmptyBar + growth), kBarHeight});
    m_count->setString(make_string::format("%d / %d", count, need));
}

void RibbonGauge::showGauge()
{
    if (m_top->isVisible())
        return;
    m_top->setVisible(true);
    player()->run("Default Timeline");
}

bool RibbonGauge::close()
{
    if (!UILayerModaless::close())
        return false;
    m_queued = 0;
    unschedule(kCounting);
    stopActions();
    m_icon->stopActions();
    m_icon->revertScale();
    return true;
}

Point RibbonGauge::getIconWorldPos() const
{
    return m_icon->parent()->toWorld(m_icon->position());
}
