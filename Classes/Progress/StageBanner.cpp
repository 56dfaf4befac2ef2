/*
 * Passes a banner to its queue for the current stage, which must exist.
 */
#include "Progress/StageBanner.h"

#include "Modes/StageInterface.h"

namespace {

constexpr int kBannerZ = 98;

} // namespace

void StageBanner::announce(AchieveBannerQueue& banners, const Ref<AchieveBanner>& banner)
{
    banners.show(banner, *StageInterface::m_instance, kBannerZ);
}
