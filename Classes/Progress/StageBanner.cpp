#include "Progress/StageBanner.h"

#include "Modes/StageInterface.h"
#include "Progress/BannersWait.h"
#include "Shell/LoadingLayer.h"
#include "Toolkit/isAnyOf.h"

namespace {

constexpr int kBannerZ = 98;

bool hidesBanners(const Ref<Node>& node)
{
    return node->isVisible() && (isAnyOf<BannersWait, LoadingLayer>(node) ||
                                 std::ranges::any_of(node->children(), hidesBanners));
}

} // namespace

bool StageBanner::isSomethingInTheWay() const
{
    return parent() && std::ranges::any_of(parent()->children(), hidesBanners);
}

void StageBanner::announce(AchieveBannerQueue& banners, const Ref<AchieveBanner>& banner)
{
    banners.show(banner, *StageInterface::m_instance, kBannerZ);
}
