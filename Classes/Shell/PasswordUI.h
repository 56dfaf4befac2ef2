// Nine dots in front of a test account: whoever draws its pattern over them is logged in.
#pragma once

#include "Engine.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <cstdint>
#include <vector>

class PasswordUI : public Layer
{
public:
    static Ref<PasswordUI> createFromUIFile();
    PasswordUI() { enableTouch(); }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

    /// Nothing changes for the player until its pattern is drawn.
    std::int64_t m_account = 0;

private:
    void onUILoaded() override;
    /// The dot under the finger joins the pattern, once.
    void checkNumber(const Touch& touch);
    void reset();
    void logIn();

    Numbered<Layer, 9> m_dots{this, "password_{n}"};
    std::vector<int> m_drawn;
};
