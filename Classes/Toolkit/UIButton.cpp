/*
 * Shows the pressed picture while the finger is over the button and runs the action only if it
 * also lifts there. Moves and lifts count only after a press that began on the button.
 */
#include "Toolkit/UIButton.h"

#include <utility>

void UIButton::showDown(bool down)
{
    m_normal->setVisible(!down);
    m_down->setVisible(down);
    m_disabled->setVisible(false);
}

bool UIButton::pbTouchBegan(Touch* touch)
{
    if (!isSelected(touch->location()))
        return false;
    m_pressed = true;
    showDown(true);
    return true;
}

bool UIButton::pbTouchMoved(Touch* touch)
{
    if (m_pressed)
        showDown(isSelected(touch->location()));
    return m_pressed;
}

bool UIButton::pbTouchEnded(Touch* touch)
{
    // Ends the press before the action runs, so the action finds the button at rest.
    if (!std::exchange(m_pressed, false))
        return false;
    showDown(false);
    if (isSelected(touch->location()))
        run(m_tapAction);
    return true;
}
