// Tells a player who wants to be a guest what that means, and signs him in if he still wants it.
#pragma once

#include "Engine.h"
#include "engine/Menu.h"
#include "engine/Named.h"

#include <string>

class GuestLoginAlarm : public Layer
{
public:
    static Ref<GuestLoginAlarm> createFromUIFile();

    bool onTouchBegan(Touch*, TouchEvent*) override { return true; }

private:
    void onUILoaded() override;
    void onOk();
    void onCancel();

    Named<ImageButton> m_bg{this, "bg"};
};
