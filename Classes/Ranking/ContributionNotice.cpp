#include "Ranking/ContributionNotice.h"

#include "Events/EventBoardNotice.h"
#include "Toolkit/readUI.h"

#include <algorithm>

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

bool ContributionNotice::isSomethingInTheWay() const
{
    return parent() && std::ranges::any_of(parent()->children(), [](const Ref<Node>& other) {
               return other->isVisible() && dynamic_cast<EventBoardNotice*>(other.get());
           });
}
