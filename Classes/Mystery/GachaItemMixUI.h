// The pot in which five collected things are mixed into a prize. They must be of at least three kinds, and at
// most three of one; the buttons of what no longer fits rest. Something from a train makes it a special
// draw. What lies in the pot still belongs to the player: only the draw takes it.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <array>
#include <map>

class GachaItemMixEvent;

/// A place in the pot. A tap takes out what lies there.
class MixItem : public Layer
{
public:
    static constexpr int kEmpty = 0;

    void setItem(int kind);
    int item() const { return m_item; }
    std::function<void()> onTaken;

private:
    void onUILoaded() override;

    Named<Picture> m_icon{this, "icon"};
    int m_item = kEmpty;
};

class GachaItemMixUI : public UILayerModal
{
public:
    static Ref<GachaItemMixUI> createFromUIFile();

    /// With an empty pot. False when the event is over.
    bool open() override;
    /// What the player has may have changed.
    void refresh() override;
    /// Only its buttons close it.
    void onBg() override {}
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;

    void addSlot(int kind);

private:
    static constexpr int kKinds = 4;
    static constexpr int kSlots = 5;
    using Counts = std::map<int, int>; // by kind

    enum class Draw
    {
        None,
        Normal,
        Special
    };

    void onUILoaded() override;
    Counts chosen() const;
    int available(int kind) const;
    Draw checkPickStatus() const;
    bool fits(int kind) const;
    void reset();
    void pick();

    Named<Label> m_timeLeft{this, "time_left"};
    Named<ProgressIndicator> m_kindsIndicator{this, "check_indicator"};
    Named<JellButton> m_normalButton{this, "btn_pick"};
    Named<JellButton> m_specialButton{this, "btn_super_pick"};
    Numbered<Picture, kKinds> m_icons{this, "item{n}"};
    Numbered<Label, kKinds> m_counts{this, "item{n}_number"};
    Numbered<JellButton, kKinds> m_buttons{this, "btn_item{n}"};
    Numbered<MixItem, kSlots> m_slots{this, "slot{n}"};
    Named<Node> m_info{this, "info"};
};
