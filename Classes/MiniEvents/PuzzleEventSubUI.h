// Lists all steps of the puzzle with their rewards.
#pragma once

#include "Events/RewardStepList.h"
#include "Toolkit/UILayerModal.h"

class PuzzleEventSubUIPage : public Layer
{
public:
    void reload(bool scrollToTarget);

private:
    void onUILoaded() override;

    Named<Layer> m_frame{this, "table_score_reward"};
    // Made in onUILoaded; reload needs it, so the layout must have loaded before the first reload.
    Ref<RewardStepList> m_steps;
};

class PuzzleEventSubUI : public UILayerModal
{
public:
    static Ref<PuzzleEventSubUI> createFromUIFile();
    bool open() override;
    // Scrolls to the target again, so the player's own place in the list is given up.
    void refresh() override { m_page->reload(true); }

private:
    void onUILoaded() override;

    Named<PuzzleEventSubUIPage> m_page{this, "page"};
};
