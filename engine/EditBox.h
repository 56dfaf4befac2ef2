// A line of text that the player types.
#pragma once

#include "engine/Layer.h"

#include <functional>
#include <string>

namespace engine {

class EditBoxDelegate
{
public:
    virtual ~EditBoxDelegate() = default;
    virtual void onEditBegan(EditBox*) {}
    virtual void onEditEnded(EditBox*) {}
};

/// Placed by its middle, like a button. A tap begins the edit; the return key or a touch elsewhere ends it.
class EditBox : public Layer
{
public:
    /// The panel fills the box behind the text.
    explicit EditBox(Size size = {}, Panel* background = nullptr);

    const std::string& text() const { return m_text; }
    /// Line breaks are left out, and what is beyond the limit.
    void setText(const std::string& text);
    void setTextColor(Color color);
    /// 18 at first; 0: no limit. Counted as a phone counts: a character beyond the basic plane is two.
    void setMaxLength(int units);
    void setDelegate(EditBoxDelegate* delegate) { m_delegate = delegate; }

    /// Needs a box that stands in the scene.
    void beginEditing();
    void endEditing();
    bool isEditing() const;
    /// What is typed next takes the place of the whole text.
    void selectAll();

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onExit() override;

private:
    friend class TextInput;
    void insert(const std::string& text);
    void erase(std::size_t from, std::size_t to);
    void moveCaret(std::size_t place);
    void showText();

    std::string m_text;
    std::size_t m_caretPlace = 0; ///< bytes before it
    int m_maxLength = 18;
    Ref<Label> m_label;
    Ref<ColorLayer> m_caret;
    Ref<ColorLayer> m_selection; ///< visible while all is selected
    EditBoxDelegate* m_delegate = nullptr;
};

/// What the keyboard says goes to the box that is being edited.
class TextInput
{
public:
    enum class Key
    {
        Backspace,
        Delete,
        Left,
        Right,
        Home,
        End,
        Return
    };
    static void type(const std::string& text);
    static void press(Key key);
    static EditBox* editedBox();
    /// Told whenever a keyboard is needed or no longer needed.
    static void setKeyboard(std::function<void(bool shown)> keyboard);
};

} // namespace engine
