/*
 * Fills a bar from one ribbon count to another and shows the kind's portrait with it.
 * addGaugeAnimation() hands the gain to expect() with a callback that sets the target;
 * showStartOf() sets the need and the starting count, and showCount() draws bar and label.
 */
#include "Progress/RibbonGauge.h"

#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Data/DataMgr.h"
#include "Data/Object.h"
#include "Progress/mastery.h"
#include "engine/Files.h"

#include <algorithm>
#include <cmath>

namespace {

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
    const Gain gain{from, to, wait, std::floor(wait + kArrivalSeconds)};
    const auto arrived = [=, this] {
        showStartOf(kindId, gain);
        m_target = to;
    };
    if (expect(gain, arrived))
        showStartOf(kindId, gain);
}

void RibbonGauge::showStartOf(int kindId, const Gain& gain)
{
    const Object* kind = DataMgr::instance()->getObject(kindId);
    const MasteryGrade* next = kind ? mastery::nextGradeOf(*kind) : nullptr;
    m_need = next ? next->needRibonCount : gain.to; // at the top it just fills
    standAt(gain.from);
    const std::string portrait = kind ? kind->code + "_portrait_icon.png" : "";
    m_portrait->swapPicture(kind && Files::exists(portrait) ? portrait : "machine_portrait_icon.png");
}

void RibbonGauge::showCount(int count)
{
    // 4 of 10 gives 4 * 146 / 10 = 58, so a width of 70. The bar stops at the need while the label
    // goes on, as in 12 / 10. The product is taken in 64 bits, so a large count cannot overflow
    // it.
    const std::int64_t growth =
        m_need > 0 ? std::int64_t{std::clamp(count, 0, m_need)} * kBarGrowth / m_need : kBarGrowth;
    m_gauge->setSize({static_cast<float>(kEmptyBar + growth), kBarHeight});
    m_count->setString(make_string::format("%d / %d", count, m_need));
}
