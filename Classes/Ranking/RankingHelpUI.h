// Explains the ranking in three sentences. It opens over the window of a ranking, which keeps its own
// dimming.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class RankingHelpUI : public UILayerModal
{
public:
    static Ref<RankingHelpUI> createFromUIFile();
    bool open() override;
    /// While it is still opening, a touch beside it does not close it.
    bool isBoardTouched(Touch* touch) override
    {
        return m_isTouchLocked || UILayerModal::isBoardTouched(touch);
    }
    void unlockTouch() { m_isTouchLocked = false; }

private:
    void onUILoaded() override;

    Numbered<Label, 3> m_tips{this, "lbl{n}"};
    bool m_isTouchLocked = false;
};
