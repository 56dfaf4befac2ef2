/*
 * Keeps a passing banner waiting while winnings are on view, and puts banners on the stage at a
 * fixed depth. Winnings are recognised by type, anywhere below the banner's parent.
 */
#include "Tsuri/Progress/TsuriBanner.h"

#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Progress/BannersWait.h"

namespace {

constexpr int kBannerZ = 98;

bool showsWinnings(const Ref<Node>& node)
{
    // A hidden node ends the search for its whole branch, so winnings inside a closed screen do
    // not block a banner.
    return node->isVisible() && (dynamic_cast<const BannersWait*>(node.get()) ||
                                 std::ranges::any_of(node->children(), showsWinnings));
}

} // namespace

bool TsuriBanner::isSomethingInTheWay() const
{
    return parent() && std::ranges::any_of(parent()->children(), showsWinnings);
}

void TsuriBanner::announce(AchieveBannerQueue& banners, const Ref<AchieveBanner>& banner)
{
    banners.show(banner, *StageTsuri::g_stageTsuri, kBannerZ);
}
