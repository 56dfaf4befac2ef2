// The balloon at the level icon: the level, and how much of the experience for the next one is there. The
// next touch removes it, and goes on to what lies below.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"

class ExpInfoUI : public Layer
{
public:
    static Ref<ExpInfoUI> createFromUIFile();

    /// Fishing has levels of its own.
    void setTsuri(bool isTsuri) { m_isTsuri = isTsuri; }
    void refresh();
    bool onTouchBegan(Touch* touch, TouchEvent* event) override;

private:
    void onUILoaded() override;

    Named<Label> m_level{this, "level"};
    Named<Label> m_exp{this, "exp"};
    bool m_isTsuri = false;
};
