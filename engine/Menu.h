// Buttons, and the menus that hand them their touches.
#pragma once

#include "engine/Layer.h"

namespace engine {

/// A button with a picture for each of its looks. It stands in a Menu. Children of its own lie over the
/// pictures.
class ImageButton : public Node
{
public:
    ImageButton();
    /// One picture for all looks.
    explicit ImageButton(const std::string& file, PressHandler handler = {});

    void setHandler(PressHandler handler) { m_handler = std::move(handler); }
    bool hasHandler() const { return m_handler != nullptr; }

    bool isEnabled() const { return m_enabled; }
    /// Disabling a button that is held down lets it go; it then does not fire.
    virtual void setEnabled(bool enabled);

    /// A finger came onto the button.
    virtual void selected();
    /// It left, or was lifted.
    virtual void unselected();
    /// It was lifted on the button. Calls the handler.
    virtual void activate();
    /// Whether a finger holds it down.
    bool isPressed() const { return m_pressed; }

    /// The selected and the disabled look may lack a picture; the button then keeps the one that it shows.
    Node* normalImage() const { return m_normalImage; }
    Node* selectedImage() const { return m_selectedImage; }
    Node* disabledImage() const { return m_disabledImage; }
    /// Stands where the picture before it stood; the first one is centred unless it has a place. A button
    /// without a size takes that of its normal picture.
    void setNormalImage(Node* image);
    void setSelectedImage(Node* image);
    void setDisabledImage(Node* image);
    /// At once and without effects. A disabled button keeps its disabled look.
    void showNormalLook();
    void showSelectedLook();

protected:
    PressHandler m_handler;

private:
    friend class Menu;
    void press();
    void letGo();
    void setImage(Ref<Node>& slot, Node* image);
    void showLook();

    Ref<Node> m_normalImage;
    Ref<Node> m_selectedImage;
    Ref<Node> m_disabledImage;
    bool m_enabled = true;
    bool m_pressed = false;
    bool m_looksSelected = false;
};

/// Follows one finger over its buttons. Only the button that it touched first can be pressed again in that
/// touch.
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
    void onExit() override;

protected:
    /// The topmost button there that is visible and enabled.
    ImageButton* buttonAt(Point world) const;
    /// Lets the pressed button go without firing it. The menu is then ready for the next touch.
    void letGo();

    Ref<ImageButton> m_selectedButton;
    /// Null while no finger is down on the menu.
    Ref<ImageButton> m_firstTouched;

private:
    void letGoOfHidden();

    bool m_enabled = true;
};

} // namespace engine
