#include "Hud/levelGauge.h"

#include "engine/Picture.h"

#include <algorithm>

namespace {

constexpr float kNarrowestGauge = 12; // its rounded ends need as much: less is squeezed

} // namespace

void showLevelGauge(Panel& bar, std::int64_t exp, int need, float fullWidth)
{
    const float share = need > 0 ? static_cast<float>(exp) / static_cast<float>(need) : 1;
    const float width = std::min(share, 1.0f) * fullWidth;
    bar.setSize({std::max(width, kNarrowestGauge), bar.size().height});
    bar.setScale(std::min(width / kNarrowestGauge, 1.0f), 1);
}
