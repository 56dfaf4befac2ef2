/*
 * Turns touches into button presses. Menu finds the button under the finger, remembers it as the
 * first touched one and calls its press() and letGo() as the finger comes and goes; lifting it
 * over the pressed button ends in activate(). ImageButton keeps up to three pictures as children
 * and shows one of them, chosen anew in showLook() after each change.
 */
#include "engine/Menu.h"

#include "engine/Picture.h"

#include <utility>

namespace engine {
namespace {

constexpr int kImageZ = -1; // behind the button's other children
const std::string kWatch = "watch the pressed button";

} // namespace

// --- The button --------------------------------------------------------------------------------------------

ImageButton::ImageButton()
{
    setAnchor({0.5f, 0.5f});
}

ImageButton::ImageButton(const std::string& file, PressHandler handler) : ImageButton()
{
    m_handler = std::move(handler);
    setNormalImage(make<Picture>(file));
}

void ImageButton::setEnabled(bool enabled)
{
    m_enabled = enabled;
    if (!enabled)
        letGo();
    showLook();
}

void ImageButton::selected()
{
    showSelectedLook();
}

void ImageButton::unselected()
{
    showNormalLook();
}

void ImageButton::activate()
{
    const PressHandler handler = m_handler; // it may replace itself
    if (handler)
        handler(this);
}

void ImageButton::press()
{
    m_pressed = true;
    selected();
}

// Does nothing unless pressed, so unselected() follows each press once, however many paths lead
// here.
void ImageButton::letGo()
{
    if (std::exchange(m_pressed, false))
        unselected();
}

void ImageButton::setNormalImage(Node* image)
{
    // The size has to be known before setImage(), which centres the picture in it.
    if (image && size().isEmpty())
        setSize(image->size());
    setImage(m_normalImage, image);
}

void ImageButton::setSelectedImage(Node* image)
{
    setImage(m_selectedImage, image);
}

void ImageButton::setDisabledImage(Node* image)
{
    setImage(m_disabledImage, image);
}

void ImageButton::setImage(Ref<Node>& slot, Node* image)
{
    // The reference keeps the old picture alive while its place is copied and it is removed.
    const Ref<Node> old = std::exchange(slot, image);
    if (old == image)
        return;
    if (image && old) {
        image->setAnchor(old->anchor());
        image->setPosition(old->position());
    } else if (image && image->position() == Point{}) {
        // Works for any anchor: in a button of 100 × 40, a picture whose box is centred at (30,
        // 10) while it stands at zero moves to (20, 10).
        const Rect box = image->boundingBox();
        image->setPosition(Point{size().width / 2, size().height / 2} - box.center());
    }
    if (old)
        old->removeFromParent();
    if (image)
        addChild(image, kImageZ);
    showLook();
}

void ImageButton::showNormalLook()
{
    m_looksSelected = false;
    showLook();
}

void ImageButton::showSelectedLook()
{
    m_looksSelected = true;
    showLook();
}

void ImageButton::showLook()
{
    // The normal picture stands in for a missing one, and the disabled look goes before the
    // selected one.
    const Node* shown = m_normalImage;
    if (!m_enabled && m_disabledImage)
        shown = m_disabledImage;
    else if (m_looksSelected && m_selectedImage)
        shown = m_selectedImage;
    for (Node* image : {m_normalImage.get(), m_selectedImage.get(), m_disabledImage.get()})
        if (image)
            image->setVisible(image == shown);
}

// --- The menu ----------------------------------------------------------------------------------------------

Menu::Menu()
{
    enableTouch();
}

void Menu::setEnabled(bool enabled)
{
    m_enabled = enabled;
    if (!enabled)
        letGo();
}

ImageButton* Menu::buttonAt(Point world) const
{
    const auto& buttons = children();
    // Backwards, since later children are drawn over earlier ones.
    for (auto child = buttons.rbegin(); child != buttons.rend(); ++child)
        if (auto* button = dynamic_cast<ImageButton*>(child->get()))
            if (button->isVisible() && button->isEnabled() && button->hit(world))
                return button;
    return nullptr;
}

bool Menu::onTouchBegan(Touch* touch, TouchEvent*)
{
    // A second finger is refused while the first is followed.
    if (!m_enabled || m_firstTouched)
        return false;
    const Ref<ImageButton> button = buttonAt(touch->location());
    if (!button)
        return false;
    m_firstTouched = m_selectedButton = button;
    // Before the schedules of the buttons, so that a repeating one does not fire from a screen that has
    // closed.
    schedule(kWatch, everyFrame().withPriority(-1), [this](float) { letGoOfHidden(); });
    button->press();
    return true;
}

void Menu::onTouchMoved(Touch* touch, TouchEvent*)
{
    const Ref<ImageButton> button = buttonAt(touch->location());
    if (button == m_selectedButton)
        return;
    // Sliding from A to B lets A go and presses nothing; back on A it is pressed again. Lifted
    // over B, nothing fires.
    if (const Ref<ImageButton> left = std::exchange(m_selectedButton, nullptr))
        left->letGo();
    if (button && button == m_firstTouched) {
        m_selectedButton = button;
        button->press();
    }
}

void Menu::onTouchEnded(Touch*, TouchEvent*)
{
    // The button may have been hidden since the watch last ran.
    letGoOfHidden();
    const Ref<ImageButton> button = m_selectedButton;
    // Read before letGo() clears it. A button disabled under the finger is still selected here but
    // no longer pressed, so it does not fire.
    const bool fires = button && button->isPressed();
    letGo();
    // Last, because the handler may close the screen or touch the menu, which is by then free for
    // another touch.
    if (fires)
        button->activate();
}

void Menu::onTouchCancelled(Touch*, TouchEvent*)
{
    letGo();
}

void Menu::onExit()
{
    // While the menu still stands in the scene, so no button stays pressed when it comes back.
    letGo();
    Layer::onExit();
}

void Menu::letGo()
{
    unschedule(kWatch);
    TouchDispatcher::forget(this); // a finger that is still down must not lift the button of the next one
    m_firstTouched = nullptr;
    if (const Ref<ImageButton> button = std::exchange(m_selectedButton, nullptr))
        button->letGo();
}

void Menu::letGoOfHidden()
{
    if (m_selectedButton && !m_selectedButton->isShown())
        letGo();
}

} // namespace engine
