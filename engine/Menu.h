// Buttons, and the menus that hand them their touches.
#pragma once

#include "engine/Layer.h"
#include "engine/Picture.h"
#include "engine/UIFile.h"

namespace engine {

/// A button with a node for each of its looks. It stands in a Menu.
class ImageButton : public Node
{
public:
    ImageButton();
    /// One picture for all three looks.
    explicit ImageButton(const std::string& file, PressHandler handler = {});

    void setHandler(PressHandler handler) { m_handler = std::move(handler); }
    bool hasHandler() const { return m_handler != nullptr; }
    bool isEnabled() const { return m_enabled; }
    virtual void setEnabled(bool enabled);
    bool isSelected() const { return m_selected; }

    /// A finger came onto the button.
    virtual void selected();
    /// It left, or was lifted.
    virtual void unselected();
    /// It was lifted on the button. Calls the handler.
    virtual void activate();

    Node* normalImage() const { return m_normal; }
    Node* selectedImage() const { return m_selectedImage; }
    Node* disabledImage() const { return m_disabled; }
    void setNormalImage(Node* image);
    void setSelectedImage(Node* image);
    void setDisabledImage(Node* image);
    /// At once and without effects.
    void showNormalLook();
    void showSelectedLook();

protected:
    PressHandler m_handler;

private:
    void setImage(Ref<Node>& slot, Node* image);
    void showLook();

    Ref<Node> m_normal;
    Ref<Node> m_selectedImage;
    Ref<Node> m_disabled;
    bool m_enabled = true;
    bool m_selected = false;
};

/// Follows one finger over its buttons. Only the button that it first touched can be pressed again in that touch.
class Menu : public Layer
{
public:
    Menu();

    /// Beside each button's own switch.
    void setEnabled(bool enabled);
    bool isEnabled() const { return m_enabled; }

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchMoved(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;
    void setVisible(bool visible) override;
    void onExit() override;

protected:
    enum class State
    {
        Waiting,
        Tracking
    };

    /// The topmost button there that is visible and enabled.
    ImageButton* buttonAt(Point world) const;
    /// Releases the pressed button without firing, ready for the next touch.
    void letGo();

    State m_state = State::Waiting;
    Ref<ImageButton> m_selectedButton;
    Ref<ImageButton> m_firstTouched;

private:
    bool m_enabled = true;
};

} // namespace engine
