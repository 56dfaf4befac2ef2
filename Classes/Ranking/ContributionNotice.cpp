/*
 * Shows a passing banner whose two texts are both looked up under one key once the layout has
 * loaded.
 */
#include "Ranking/ContributionNotice.h"

#include "Toolkit/readUI.h"

namespace {

constexpr const char* kText = "EVERY_REWARD_GET";

} // namespace

Ref<ContributionNotice> ContributionNotice::createFromUIFile()
{
    return readUI<ContributionNotice>("event_board_global_show");
}

void ContributionNotice::onUILoaded()
{
    tell(STR::getDescription(kText), STR::get(kText));
}
