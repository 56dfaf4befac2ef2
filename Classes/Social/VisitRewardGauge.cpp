#include "Social/VisitRewardGauge.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "engine/Clock.h"

#include <algorithm>

namespace {

constexpr float kArrivalSeconds = 0.4f;
constexpr std::int64_t kLingerSeconds = 4;
constexpr const char* kCounting = "updateFrame";

int maxCount()
{
    return DataMgr::factors().socialVisitResidentRewardMaxFriendPoint;
}

} // namespace

Ref<VisitRewardGauge> VisitRewardGauge::createFromUIFile()
{
    auto gauge = readUI<VisitRewardGauge>("visit_reward_gauge");
    if (!gauge)
        logAssert("VisitRewardGauge loading failed.");
    return gauge;
}

void VisitRewardGauge::addGaugeAnimation(int from, int to, float wait)
{
    if (from >= to) {
        if (!isScheduled(kCounting))
            close(); // nothing else would
        return logAssert("to count is lower than from.");
    }
    const bool isFirst = m_onTheWay++ == 0;
    m_closeTime = std::max(m_closeTime, Clock::seconds() + static_cast<int>(wait) + kLingerSeconds);
    ScreenLog::instance()->log(kLogTrace, "VisitRewardGauge addGaugeAnimation : %d, %d, %f, %s", from, to,
                               static_cast<double>(wait), isFirst ? "First" : "Not First");
    run(sequence({delay(wait + kArrivalSeconds), call([this, from, to] { addAnimation(from, to); })}));
    if (!isFirst)
        return;

    showCount(from);
    m_targetCount = std::min(from, maxCount());
    m_startDelay = wait;
    m_topNode->setVisible(wait <= 0);
    schedule(kCounting, everyFrame(), [this](float seconds) { updateFrame(seconds); });
}

void VisitRewardGauge::addAnimation(int from, int to)
{
    --m_onTheWay;
    showCount(from);
    m_targetCount = to;
    m_icon->highlight();
}

void VisitRewardGauge::updateFrame(float seconds)
{
    if (m_startDelay > 0) {
        m_startDelay -= seconds;
        if (m_startDelay <= 0) {
            m_topNode->setVisible(true);
            player()->run("Default Timeline");
        }
        return;
    }
    if (m_shownCount < m_targetCount)
        showCount(m_shownCount + 1);
    if (m_onTheWay == 0 && Clock::seconds() >= m_closeTime)
        close();
}

void VisitRewardGauge::showCount(int count)
{
    m_shownCount = count;
    m_countLabel->setString(make_string::format("%d/%d", count, maxCount()));
}

bool VisitRewardGauge::close()
{
    if (!UILayerModaless::close())
        return false;
    m_onTheWay = 0;
    unschedule(kCounting);
    stopActions();
    m_icon->stopActions();
    m_icon->revertScale();
    return true;
}
