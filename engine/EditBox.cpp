/*
 * A text field of one line, and the keyboard's way into it. At most one box is edited at a time,
 * and keys and typed text go to that one. Changes to the text or caret end in showText, which
 * places label and caret anew. Places in the text are byte offsets that stand at the beginning of
 * a UTF-8 character or at the end of the text.
 */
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
constexpr Color kSelectionColor = {120, 180, 240, 140};

EditBox* g_edited = nullptr;
std::function<void(bool)> g_keyboard;

/// Hears of every touch before anybody else, and takes none.
struct TouchElsewhere : Layer
{
    TouchElsewhere() { enableTouchWithPriority(std::numeric_limits<int>::min()); }
    bool onTouchBegan(Touch* touch, TouchEvent*) override
    {
        // Each box has such a layer, so only the one that belongs to the edited box may act.
        if (g_edited && g_edited == parent() && !g_edited->hit(touch->location()))
            g_edited->endEditing();
        return false;
    }
};

bool isInsideCharacter(char byte)
{
    // In UTF-8 every byte of a character after the first has the form 10xxxxxx.
    return (byte & 0xc0) == 0x80;
}

int unitsOf(char firstByte)
{
    // Lengths count as in UTF-16, where characters of four UTF-8 bytes take two units.
    return static_cast<unsigned char>(firstByte) >= 0xf0 ? 2 : 1;
}

std::size_t placeBefore(const std::string& text, std::size_t place)
{
    // Steps back at least one byte, then on to a first byte: in "aé", 3 becomes 1. At 0 it stays
    // there.
    while (place > 0 && isInsideCharacter(text[--place])) {
    }
    return place;
}

std::size_t placeAfter(const std::string& text, std::size_t place)
{
    // The last step may read the terminating zero, which is no inside byte and so ends the loop.
    while (place < text.size() && isInsideCharacter(text[++place])) {
    }
    return place;
}

/// One line of whole characters within the limit.
std::string fitting(const std::string& text, int limit)
{
    std::string fit;
    int units = 0;
    for (std::size_t i = 0; i < text.size();) {
        const std::size_t end = placeAfter(text, i);
        const bool isControl = static_cast<unsigned char>(text[i]) < ' ';
        if (!isControl) {
            units += unitsOf(text[i]);
            // A limit of 0 or less means none. A character of two units that would pass the limit
            // is left out whole.
            if (limit > 0 && units > limit)
                break;
            fit.append(text, i, end - i);
        }
        i = end;
    }
    return fit;
}

} // namespace

EditBox::EditBox(Size size, Panel* background)
    : m_label(make<Label>()), m_caret(make<ColorLayer>()), m_selection(make<ColorLayer>())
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
    m_selection->setColor(kSelectionColor);
    m_selection->setAnchor({0, 0.5f});
    m_selection->setVisible(false);
    addChild(m_selection);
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
    moveCaret(m_text.size());
}

void EditBox::selectAll()
{
    // Comes first, as it hides the selection and moves the label whose position is copied next. A
    // selection is always the whole text, so insert and erase simply empty the box when one is
    // visible.
    moveCaret(m_text.size());
    m_selection->setPosition(m_label->position());
    m_selection->setSize({m_label->size().width, size().height * kFontShare});
    m_selection->setVisible(!m_text.empty());
}

void EditBox::insert(const std::string& text)
{
    if (m_selection->isVisible())
        setText("");
    // What stands behind the caret is put first, so that the limit cuts the new text and not the old.
    const std::string before = m_text.substr(0, m_caretPlace), behind = m_text.substr(m_caretPlace);
    // With a limit of 5 and the caret in the middle of "abcd", typing "xyz" fits "cdabxyz" to
    // "cdabx"; without "cd" that is "abx", and the text becomes "abxcd". Cutting off the front
    // works because m_text itself is kept within the limit.
    const std::string fit = fitting(behind + before + text, m_maxLength).substr(behind.size());
    m_text = fit + behind;
    moveCaret(fit.size());
}

void EditBox::erase(std::size_t from, std::size_t to)
{
    if (m_selection->isVisible())
        return setText("");
    m_text.erase(from, to - from);
    moveCaret(from);
}

void EditBox::moveCaret(std::size_t place)
{
    m_caretPlace = place;
    m_selection->setVisible(false);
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
    // Cuts the present text to the new limit, which insert relies on.
    setText(m_text);
}

void EditBox::showText()
{
    // The label holds the part before the caret just long enough to measure its width.
    m_label->setString(m_text.substr(0, m_caretPlace));
    const float toCaret = m_label->size().width;
    m_label->setString(m_text);
    const float middle = size().height / 2;
    // While typing the caret is in view, else the beginning.
    const float room = size().width - 2 * kMargin - kCaretWidth;
    // In a box 100 wide the room is 90.5. With the caret 120 into the text, left becomes -25.5 and
    // the caret stands at 94.5, just inside the right margin.
    const float left = kMargin + (isEditing() ? std::min(0.0f, room - toCaret) : 0);
    m_label->setPosition(left, middle);
    m_caret->setPosition(left + toCaret, middle);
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
    // The other box finishes first, so its keyboard(false) comes before the keyboard(true) of this
    // one.
    if (g_edited)
        g_edited->endEditing();
    // Must be set before moveCaret, because showText shows the caret only while isEditing() holds.
    g_edited = this;
    moveCaret(m_text.size());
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
    // Cleared before the callbacks, so that a call back into endEditing returns at once.
    g_edited = nullptr;
    // Stopped before showText hides the caret; the blinking would show it again.
    m_caret->stopActions();
    m_selection->setVisible(false);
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
    // A finger that slides off the box before it lifts does not begin editing.
    if (hit(touch->location()))
        beginEditing();
}

void EditBox::onExit()
{
    // A box that leaves the scene must not stay in g_edited, where keys would still reach it.
    endEditing();
    Layer::onExit();
}

// --- The keyboard ------------------------------------------------------------------------------------------

void TextInput::type(const std::string& text)
{
    if (g_edited)
        g_edited->insert(text);
}

void TextInput::press(Key key)
{
    if (!g_edited)
        return;
    EditBox& box = *g_edited;
    const std::size_t caret = box.m_caretPlace;
    switch (key) {
    case Key::Backspace:
        // At the beginning both places are 0 and nothing is erased, though a visible selection
        // still empties the box.
        return box.erase(placeBefore(box.text(), caret), caret);
    case Key::Delete:
        return box.erase(caret, placeAfter(box.text(), caret));
    case Key::Left:
        return box.moveCaret(placeBefore(box.text(), caret));
    case Key::Right:
        return box.moveCaret(placeAfter(box.text(), caret));
    case Key::Home:
        return box.moveCaret(0);
    case Key::End:
        return box.moveCaret(box.text().size());
    case Key::Return:
        return box.endEditing();
    }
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
