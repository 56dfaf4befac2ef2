#include "Toolkit/UIButton.h"

#include <utility>

bool UIButton::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node,
                        {{"image_normal", m_normal}, {"image_down", m_down}, {"image_disable", m_disabled}});
}

void UIButton::showDown(bool down)
{
    if (m_normal)
        m_normal->setVisible(!down);
    if (m_down)
        m_down->setVisible(down);
    if (m_disabled)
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
    if (!std::exchange(m_pressed, false))
        return false;
    showDown(false);
    if (isSelected(touch->location()))
        run(m_tapAction);
    return true;
}
