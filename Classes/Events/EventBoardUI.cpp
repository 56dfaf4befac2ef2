/*
 * Opens the board for the running order event, or plays the cutscene of that event the first time
 * and closes again. A saved tag holds the id of the last event that was introduced, and it decides
 * between the two. The page is filled only when the board really stays open.
 */
#include "Events/EventBoardUI.h"

#include "Data/FileMgr.h"
#include "Events/EventBoardPage.h"
#include "Events/EventMgr.h"
#include "Events/OrderEvents.h"
#include "Events/eventEnd.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr int kLights = 6;

} // namespace

Ref<EventBoardUI> EventBoardUI::createFromUIFile()
{
    return readUI<EventBoardUI>(
        "event_board",
        ClassTable().add<EventBoardPage>("EventBoardPage").add<EventBoardReward>("EventBoardReward"));
}

bool EventBoardUI::introduce(const EventInfo& event, const char* script)
{
    const std::string tag = std::to_string(event.eventId);
    if (FileMgr::instance()->loadEventBoardTag() == tag)
        return false;
    // The tag is saved before the cutscene is tried. If the cutscene can't be played, open goes on
    // to the board, and later openings don't try it again.
    FileMgr::instance()->saveEventBoardTag(tag);
    return TutorialMgr::playCutscene("UNLOCK_EVENTBOARD", script);
}

// Defined here, where EventBoardPage is a complete type; the header only declares it.
EventBoardUI::EventBoardUI() : m_rewardPage(this, "rewardPage") {}
EventBoardUI::~EventBoardUI() = default;

void EventBoardUI::onUILoaded()
{
    on("close", [this] { close(); });
}

bool EventBoardUI::open()
{
    const OrderCountEvent* event = EventMgr::instance()->getValidAnyOrderCountEvent();
    if (!event || !UILayerModal::open())
        return false;
    if (introduce(*event, "event_cutscene/start_eventboard_%s.json")) {
        close();
        // The cutscene has taken the place of the board, so the caller is told of success although
        // the board is closed.
        return true;
    }
    m_rewardPage->setRewardInfo();
    player()->run("open");
    player()->onEnd([this] { shining(); });
    closeWhenOver(*this, *event);
    return true;
}

void EventBoardUI::shining()
{
    // The tags run from 1 to 6. A light that is missing or has no player is skipped.
    for (int tag = 1; tag <= kLights; ++tag)
        if (const Node* light = m_lights->childByTag(tag); light && Player::of(light))
            Player::of(light)->run("light ani");
}
