/*
 * Fills the page of the event board from the running order event. The kind of the event decides
 * the texts and the picture, then come the gauge, the reward cells and the time left. The gauge is
 * scaled from the width that it has at that moment, so filling the same page twice would shrink it
 * twice.
 */
#include "Events/EventBoardPage.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Events/eventEnd.h"
#include "Inventory/RewardLook.h"

#include <algorithm>

namespace {

struct Vehicle
{
    const char* titleKey;
    const char* detailKey;
    const char* countKey;
    const char* image;
};

constexpr Vehicle kTruck{"EVENT_BOARD_TRUCK_TITLE", "EVENT_BOARD_TRUCK_TEXT",
                         "EVENT_BOARD_TRUCK_SUCCESS_COUNT", "event_icon_truck.png"};
constexpr Vehicle kTrain{"EVENT_BOARD_TRAIN_TITLE", "EVENT_BOARD_TRAIN_TEXT",
                         "EVENT_BOARD_TRAIN_SUCCESS_COUNT", "event_icon_train.png"};

constexpr std::string_view kLargeRewards[] = {"OBJECT", "RESIDENT", "HOUSE_OBJECT", "HOUSE_RESIDENT"};

} // namespace

void EventBoardReward::setInfo(const OrderCountReward& step)
{
    const Reward& reward = step.reward;
    m_goal->setString(withNumberInFront(STR::get("EVENT_BOARD_TRAIN_COUNT"), step.goal));
    m_amount->setString("x" + std::to_string(reward.value));
    m_check->setVisible(step.claimed);

    const bool isLarge = std::ranges::count(kLargeRewards, reward.type) > 0;
    // Only "RESIDENT" is drawn with a face. "HOUSE_RESIDENT" takes the large icon too, but with
    // the ordinary look.
    const RewardLook look = reward.type == "RESIDENT" ? RewardLook::withFace(reward) : RewardLook::of(reward);
    look.show(isLarge ? m_largeIcon : m_smallIcon);
    Player::of(this)->run(isLarge ? "deco" : "normal");
}

void EventBoardPage::setRewardInfo()
{
    const EventMgr* events = EventMgr::instance();
    const OrderCountEvent* event = events->getValidAnyOrderCountEvent();
    if (!event)
        return logAssert("No Order Count Event");

    // The two lookups are compared by address: if the running event is the one that the truck
    // lookup gives, it is the truck, and otherwise the train.
    const Vehicle& vehicle = event == events->getValidOrderCountEvent() ? kTruck : kTrain;
    m_title->setString(STR::get(vehicle.titleKey));
    m_detail->setString(STR::get(vehicle.detailKey));
    m_image->swapPicture(vehicle.image);
    showProgress(*event, vehicle.countKey);
    // The result is left aside. With too many steps the cells stay unfilled, but the rest of the
    // page is still shown.
    setInfo(event);
    showTimeLeft(*m_timeLeft, event->getRemainTime());
}

bool EventBoardPage::setInfo(const OrderCountEvent* event)
{
    // The size is tested before the first cell is touched, since a sixth step would reach past the
    // last cell. Fewer steps are allowed: three fill the first three cells and leave the others as
    // they are.
    if (!event || event->steps.size() > kCells)
        return false;
    for (std::size_t i = 0; i < event->steps.size(); ++i)
        m_cells[i]->setInfo(event->steps[i]);
    return true;
}

void EventBoardPage::showProgress(const OrderCountEvent& event, const char* countKey)
{
    const int goal = event.getMaxGoal();
    // The count can pass the goal, and the gauge must not: 37 of 30 is drawn as 30, the full
    // width.
    const int shown = std::min(event.count, goal);
    // With 12 of 30, a gauge 200 wide becomes 80. A goal of 0 makes shown 0 or less, so this test
    // also prevents a division by zero.
    if (shown > 0)
        m_gauge->setWidth(m_gauge->size().width * static_cast<float>(shown) / static_cast<float>(goal));
    else
        m_gauge->setVisible(false);
    m_state->setString(event.count < goal ? STR::get(countKey) + " " + std::to_string(event.count) + "/" +
                                                std::to_string(goal)
                                          : STR::get("EVENT_BOARD_COMPLETED"));
}
