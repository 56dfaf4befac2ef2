/*
 * Shows the friendship points of the day beside their maximum, and starts counting each gain when
 * its heart arrives.
 */
#include "Social/VisitRewardGauge.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"

Ref<VisitRewardGauge> VisitRewardGauge::createFromUIFile()
{
    auto gauge = readUI<VisitRewardGauge>("visit_reward_gauge");
    if (!gauge)
        logAssert("VisitRewardGauge loading failed.");
    return gauge;
}

void VisitRewardGauge::addGaugeAnimation(int from, int to, float wait)
{
    const auto arrived = [=, this] {
        standAt(from);
        m_target = to;
    };
    // True only for the first gain on the way. A later one must not reset a count that is still
    // running.
    if (expect({from, to, wait}, arrived))
        standAt(from);
}

int VisitRewardGauge::mostToday() const
{
    return DataMgr::factors().socialVisitResidentRewardMaxFriendPoint;
}

void VisitRewardGauge::showCount(int count)
{
    m_count->setString(make_string::format("%d/%d", count, mostToday()));
}
