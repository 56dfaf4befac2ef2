// The board with the rewards for so many orders or trains: how far the player has come, and how long he has
// left. Its first opening in an event is a cutscene instead.
#pragma once

#include "Toolkit/UILayerModal.h"

class EventBoardPage;
class EventInfo;

class EventBoardUI : public UILayerModal
{
public:
    static Ref<EventBoardUI> createFromUIFile();
    /// Plays the cutscene of an event, once for each. False when it has been played, or cannot be.
    static bool introduce(const EventInfo& event, const char* script);

    EventBoardUI();
    ~EventBoardUI() override;

    /// False while no such event runs.
    bool open() override;
    /// Only its button closes it.
    void onBg() override {}

private:
    void onUILoaded() override;
    void shining();

    Named<EventBoardPage> m_rewardPage;
    Named<Node> m_lights{this, "light_node"};
};
