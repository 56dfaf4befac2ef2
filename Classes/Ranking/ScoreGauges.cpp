/*
 * Counts a gain up on a gauge once its icon has arrived. addGaugeAnimation registers the gain and
 * shows the old count; on arrival the count runs to the new one, and each step passes through
 * showCount, which enlarges the figure until settle brings it back. The gauge for the common goal
 * also changes its icon then.
 */
#include "Ranking/ScoreGauges.h"

#include "Base/ScreenLog.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Events/EventMgr.h"
#include "Ranking/ContributionEvent.h"
#include "engine/Picture.h"

namespace {

constexpr float kCountedScale = 1.2f;
constexpr float kSettleSeconds = 0.5f;
constexpr float kUpToTitles = 45;

} // namespace

void ScoreGauge::addGaugeAnimation(int from, int to, float wait, float seconds)
{
    const auto standAtStart = [this, from] {
        standAt(from);
        settle();
    };
    // Captures by value, because it may run after addGaugeAnimation has returned and its arguments
    // are gone.
    const auto arrived = [=, this] {
        // The start is set once more, since the figure may have changed during the wait: a gain
        // from 10 to 25 counts from 10.
        standAtStart();
        countTo(to, seconds);
        onArrived();
    };
    if (expect({.from = from, .to = to, .delay = wait, .arrival = wait, .isAwaited = true}, arrived))
        standAtStart();
}

bool ScoreGauge::close()
{
    if (!GainGauge::close())
        return false;
    // A count cut short would otherwise leave the figure enlarged.
    settle();
    return true;
}

bool ScoreGauge::staysOverWindows(bool areOpen)
{
    m_top->setPosition(0, areOpen ? kUpToTitles : 0);
    return true;
}

void ScoreGauge::showCount(int count)
{
    m_count->setString(std::to_string(count));
    m_count->setScale(kCountedScale);
    // Drops the settling still pending from the step before. In a quick count the figure thus
    // stays large until half a second after the last step.
    m_count->stopActions();
    m_count->run(sequence({delay(kSettleSeconds), call([this] { settle(); })}));
}

void ScoreGauge::settle()
{
    m_count->stopActions();
    m_count->setScale(1);
}

Ref<RankScoreGauge> RankScoreGauge::createFromUIFile()
{
    auto gauge = readUI<RankScoreGauge>("ranking_point_gauge");
    if (!gauge)
        logAssert("RankScoreGauge loading failed.");
    return gauge;
}

Ref<ContributionGauge> ContributionGauge::createFromUIFile()
{
    auto gauge = readUI<ContributionGauge>("event_global_gauge");
    if (!gauge)
        logAssert("ContributionGauge loading failed.");
    return gauge;
}

void ContributionGauge::onArrived()
{
    const ContributionEvent* event = EventMgr::instance()->getValidContributionEvent();
    if (!event)
        return; // it has ended while his goods were on their way
    const Item* item = DataMgr::instance()->getItem(event->itemId);
    if (!item)
        return logAssert("no event item?");
    if (auto* picture = dynamic_cast<Picture*>(m_icon->disabledImage()))
        picture->swapPicture(item->code + "_icon.png");
}
