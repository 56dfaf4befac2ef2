// The board with the rewards for so many orders or trains: how far the player has come, and how long he has
// left. Its first opening in an event is a cutscene instead.
#pragma once

#include "Toolkit/UILayerModal.h"

class EventBoardPage;

class EventBoardUI : public UILayerModal
{
public:
    static Ref<EventBoardUI> createFromUIFile();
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
