// The fish got away, and stays unknown.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <functional>

class TsuriSpotResultFailure : public UILayerModal
{
public:
    static Ref<TsuriSpotResultFailure> createFromUIFile();
    void setSelector(std::function<void()> ok, std::function<void()> cancel);
    void refreshUI(int fishId, int length);

    bool open() override { return UILayer::open(); }
    /// It can only be left by its buttons.
    bool isBoardTouched(Touch*) override { return true; }

private:
    void onUILoaded() override;
    void answer(const std::function<void()>& chosen);

    Named<Label> m_rarity{this, "rarity"};
    Named<Label> m_length{this, "length"};
    Named<Picture> m_color{this, "color"};

    std::function<void()> m_ok;
    std::function<void()> m_cancel;
};
