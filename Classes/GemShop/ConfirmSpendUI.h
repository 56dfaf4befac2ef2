// Asks before an action takes the last of something that the player cannot simply grow again. It changes
// nothing itself; at most one of the requester's two callbacks runs, once.
#pragma once

#include "Toolkit/UILayerModal.h"

#include <functional>
#include <vector>

class ConfirmSpendUI : public UILayerModal
{
public:
    using Callback = std::function<void()>;

    static Ref<ConfirmSpendUI> createFromUIFile();

    /// The first four items are shown. A touch off the board is a stop as well.
    void setSpendingInfo(const std::vector<Item*>& items, Callback onUse, Callback onStop = {});

    bool close() override;
    bool isBoardTouched(Touch* touch) override;
    void onBg() override { answer(m_onStop); }
    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }

private:
    void onUILoaded() override;
    void answer(Callback callback);

    Numbered<Picture, 4> m_icons{this, "icon_item_{n}"};
    std::vector<int> m_shownItemIds;
    Callback m_onUse;
    Callback m_onStop;
};
