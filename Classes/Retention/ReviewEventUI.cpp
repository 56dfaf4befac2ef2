/*
 * Offers the review reward and sends the player to the store page. open() chooses between two
 * versions of the text and animation, and refresh() draws the icon. The button grants the reward
 * on the strength of the tap alone: nothing here checks whether a review was written.
 */
#include "Retention/ReviewEventUI.h"

#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Events/eventEnd.h"
#include "Inventory/RewardLook.h"
#include "Inventory/award.h"
#include "Retention/ReviewEvent.h"
#include "engine/Device.h"

namespace {

constexpr const char* kStorePage = "market://details?id=com.velmorax.PTOVIANE";

} // namespace

Ref<ReviewEventUI> ReviewEventUI::createFromUIFile()
{
    return readUI<ReviewEventUI>("review_event_ui");
}

void ReviewEventUI::onUILoaded()
{
    on("onBtn", [this] { onReview(); });
    on("onClose", [this] { close(); });
}

void ReviewEventUI::refresh()
{
    if (const ReviewEvent* event = EventMgr::instance()->getValidReviewEvent())
        RewardLook::of(event->reward).show(m_icon);
}

bool ReviewEventUI::open()
{
    const ReviewEvent* event = EventMgr::instance()->getValidReviewEvent();
    if (!event || !UILayerModal::open())
        return false;
    // A reward of type "ETC" with id 0 stands for no real item, so the version without an offer is
    // shown.
    const bool isForThanksOnly = event->reward.type == "ETC" && event->reward.id == 0;
    player()->run(isForThanksOnly ? "open_ios" : "open");
    m_message->setString(STR::get(isForThanksOnly ? "REVIEW_UI_TEXT_IOS" : "REVIEW_UI_TEXT"));
    m_count->setString(std::to_string(event->reward.value));
    closeWhenOver(*this, *event);
    return true;
}

void ReviewEventUI::onReview()
{
    // Setting the flag at once limits the claim to the first tap. The store page still opens on
    // later ones.
    if (ReviewEvent* event = EventMgr::instance()->getValidReviewEvent(); event && !event->getAlready) {
        event->getAlready = true;
        // A mail reward is not added here, as that would give it twice; "ETC" has nothing to add.
        // The server is told in either case.
        if (!event->isMailReward && event->reward.type != "ETC")
            award(event->reward,
                  {.isCountedAtOnce = true, .reason = PlumvexCaller::MONEY_G_REVIER_REWARD_ReviewReward});
        Comm::instance()->userEventRewardCheckByType({"REVIEW"});
    }
    Device::openWebAddress(kStorePage);
    close();
}
