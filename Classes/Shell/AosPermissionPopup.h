// Tells the player that the game cannot go on without a permission, and asks what to do.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Menu.h"
#include "engine/Named.h"

#include <functional>

class AosPermissionPopup : public Layer
{
public:
    enum TYPE : int
    {
        OK_CANCEL,
        OK
    };

    /// Null when its UI file is missing.
    static Ref<AosPermissionPopup> createWithFormat(TYPE type);

    AosPermissionPopup() { enableTouch(); }
    /// Either may be empty.
    void setSelector(std::function<void()> ok, std::function<void()> cancel);

    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }

private:
    void onUILoaded() override;
    void onOk() { closeWith(m_ok); }
    void onCancel() { closeWith(m_cancel); }
    void onBg() {}
    void closeWith(const std::function<void()>& answer);

    Named<ImageButton> m_bg{this, "bg"};
    std::function<void()> m_ok;
    std::function<void()> m_cancel;
};
