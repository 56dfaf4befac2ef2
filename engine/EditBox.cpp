#include "engine/EditBox.h"

#include "engine/Label.h"
#include "engine/Picture.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace engine {
namespace {

constexpr float kMargin = 4;
constexpr float kFontShare = 0.6f; // of the height of the box
constexpr float kCaretWidth = 1.5f;
constexpr float kBlinkSeconds = 0.5f;

EditBox* g_edited = nullptr;
std::function<void(bool)> g_keyboard;

/// Hears of every touch before anybody else, and takes none.
struct TouchElsewhere : Layer
{
    TouchElsewhere() { enableTouchWithPriority(std::numeric_limits<int>::min()); }
    bool onTouchBegan(Touch* touch, TouchEvent*) override
    {
        if (g_edited && g_edited == parent() && !g_edited->hit(touch->location()))
            g_edited->endEditing();
        return false;
    }
};

bool isInsideCharacter(char byte)
{
    return (byte & 0xc0) == 0x80;
}

int unitsOf(char firstByte)
{
    return static_cast<unsigned char>(firstByte) >= 0xf0 ? 2 : 1;
}

/// One line of whole characters within the limit.
std::string fitting(const std::string& text, int limit)
{
    std::string fit;
    int units = 0;
    for (std::size_t i = 0; i < text.size();) {
        std::size_t end = i + 1;
        while (end < text.size() && isInsideCharacter(text[end]))
            ++end;
        const bool isControl = static_cast<unsigned char>(text[i]) < ' ';
        if (!isControl) {
            units += unitsOf(text[i]);
            if (limit > 0 && units > limit)
                break;
            fit.append(text, i, end - i);
        }
        i = end;
    }
    return fit;
}

} // namespace

EditBox::EditBox(Size size, Panel* background) : m_label(make<Label>()), m_caret(make<ColorLayer>())
{
    m_clips = true;
    setAnchor({0.5f, 0.5f});
    setSize(size);
    enableTouch();
    if (background) {
        background->setSize(size);
        background->setPosition(size.width / 2, size.height / 2);
        addChild(background);
    }
    m_label->setFontSize(size.height * kFontShare);
    m_label->setAnchor({0, 0.5f});
    addChild(m_label);
    m_caret->setSize({kCaretWidth, size.height * kFontShare});
    m_caret->setAnchor({0, 0.5f});
    addChild(m_caret);
    addChild(make<TouchElsewhere>());
    setTextColor({0, 0, 0, 255});
    showText();
}

void EditBox::setText(const std::string& text)
{
    m_text = fitting(text, m_maxLength);
    showText();
}

void EditBox::setTextColor(Color color)
{
    m_label->setTextColor(color);
    m_caret->setColor(color);
}

void EditBox::setMaxLength(int units)
{
    m_maxLength = units;
    setText(m_text);
}

void EditBox::showText()
{
    m_label->setString(m_text);
    const float middle = size().height / 2;
    const float textWidth = m_label->size().width;
    // While typing the end is in view, else the beginning.
    const float room = size().width - 2 * kMargin - kCaretWidth;
    const float left = kMargin + (isEditing() ? std::min(0.0f, room - textWidth) : 0);
    m_label->setPosition(left, middle);
    m_caret->setPosition(left + textWidth, middle);
    m_caret->setVisible(isEditing());
}

// --- Editing -----------------------------------------------------------------------------------------------

bool EditBox::isEditing() const
{
    return g_edited == this;
}

void EditBox::beginEditing()
{
    if (isEditing() || !isRunning())
        return;
    if (g_edited)
        g_edited->endEditing();
    g_edited = this;
    showText();
    m_caret->run(forever(sequence({delay(kBlinkSeconds), hide(), delay(kBlinkSeconds), show()})));
    if (g_keyboard)
        g_keyboard(true);
    if (m_delegate)
        m_delegate->onEditBegan(this);
}

void EditBox::endEditing()
{
    if (!isEditing())
        return;
    g_edited = nullptr;
    m_caret->stopActions();
    showText();
    if (g_keyboard)
        g_keyboard(false);
    if (m_delegate)
        m_delegate->onEditEnded(this);
}

bool EditBox::onTouchBegan(Touch* touch, TouchEvent*)
{
    return hit(touch->location());
}

void EditBox::onTouchEnded(Touch* touch, TouchEvent*)
{
    if (hit(touch->location()))
        beginEditing();
}

void EditBox::onExit()
{
    endEditing();
    Layer::onExit();
}

// --- The keyboard ------------------------------------------------------------------------------------------

void TextInput::type(const std::string& text)
{
    if (g_edited)
        g_edited->setText(g_edited->text() + text);
}

void TextInput::press(Key key)
{
    if (!g_edited)
        return;
    if (key == Key::Return)
        return g_edited->endEditing();
    std::string text = g_edited->text();
    while (!text.empty() && isInsideCharacter(text.back()))
        text.pop_back();
    if (!text.empty())
        text.pop_back();
    g_edited->setText(text);
}

EditBox* TextInput::editedBox()
{
    return g_edited;
}

void TextInput::setKeyboard(std::function<void(bool)> keyboard)
{
    g_keyboard = std::move(keyboard);
}

} // namespace engine
