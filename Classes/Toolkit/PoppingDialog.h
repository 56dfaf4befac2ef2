// A dialog that pops up. Until it stands, neither its buttons nor a touch beside it do anything.
#pragma once

#include "Toolkit/UILayerModal.h"

#include <functional>

class PoppingDialog : public UILayerModal
{
public:
    bool isBoardTouched(Touch* touch) override
    {
        return m_isTouchLocked || UILayerModal::isBoardTouched(touch);
    }

protected:
    void popUp(const std::string& sequence)
    {
        m_isTouchLocked = player()->run(sequence);
        player()->onEnd([this] { unlockTouch(); });
    }

    void onceOpen(const char* selector, std::function<void()> answer)
    {
        on(selector, [this, answer = std::move(answer)] {
            if (!m_isTouchLocked)
                answer();
        });
    }

private:
    void unlockTouch() { m_isTouchLocked = false; }

    bool m_isTouchLocked = false;
};
