// The laboratory's bench: four slots for what it takes, and the button that mixes. What comes of it is shown,
// and then flies to its counter in the window; until it is there, the window stays open.
#pragma once

#include "Mystery/RewardShow.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class ComposeUI : public UILayerModal
{
public:
    static Ref<ComposeUI> createFromUIFile();

    bool open() override;
    bool close() override;
    /// The slots. The counter of the result waits for refreshResultItem().
    void refresh() override;
    /// Only its buttons close it.
    void onBg() override {}

    /// Something has arrived at the counter.
    void refreshResultItem();
    void resetLock() { m_isLocked = false; }
    Point getSummonIconPos() const;

private:
    static constexpr int kSlots = 4;

    void onUILoaded() override;
    void setItems(int slot);
    void onCompos();
    void onRank();

    Numbered<Picture, kSlots> m_items{this, "item_{n}"};
    Numbered<Label, kSlots> m_counts{this, "item_number_{n}"};
    Numbered<Label, kSlots> m_needs{this, "item_need_{n}"};
    Named<JellButton> m_composeBtn{this, "btn_compos"};
    Named<Label> m_resultCount{this, "summon_counter"};
    Named<Picture> m_resultIcon{this, "summon_icon"};
    int m_eventId = 0;
    bool m_isBusy = false;   ///< a result is on its way
    bool m_isLocked = false; ///< and has not left its show long enough ago
};

/// How the laboratory works.
class ComposeTip : public UILayerModal
{
public:
    static Ref<ComposeTip> createFromUIFile();

private:
    void onUILoaded() override;
};

/// What a mixing has brought. It is booked already.
class ComposeRewardShowUI : public RewardShow
{
public:
    static Ref<ComposeRewardShowUI> createFromUIFile();
    void showReward();

private:
    void letGo(const Reward& reward, float wait) override;
    void removeContainer(float) override { removeFromParent(); }
};
