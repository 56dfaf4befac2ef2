/*
 * Picks a player's portrait, with a fixed picture for the uncle, and cuts farm names to a width.
 */
#include "Social/showPeople.h"

#include "Base/make_string.h"
#include "Social/PortraitMgr.h"
#include "engine/Label.h"

namespace {

constexpr int kWidestName = 150;

} // namespace

void showPortrait(Picture* picture, std::int64_t userId, const std::string& imgUrl)
{
    PortraitMgr* portraits = PortraitMgr::instance();
    if (userId == EnvMgr::kUncleId)
        portraits->show(picture, "uncle.png");
    else
        portraits->show(picture, imgUrl, userId);
}

std::string shortFarmName(const std::string& name)
{
    // A label that joins no screen: trunc leaves the cut name in it.
    const auto measure = make<Label>();
    make_string::trunc(measure, name, kWidestName);
    return measure->text();
}
