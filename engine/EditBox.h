// A line of text that the player types.
#pragma once

#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Picture.h"

#include <string>

namespace engine {

class EditBoxDelegate
{
public:
    virtual ~EditBoxDelegate() = default;
    virtual void onEditBegan(EditBox*) {}
    virtual void onEditChanged(EditBox*, const std::string&) {}
    virtual void onEditEnded(EditBox*) {}
    virtual void onEditReturn(EditBox*) {}
};

class EditBox : public Layer
{
public:
    /// The panel fills the box behind the text.
    EditBox(Size size = {}, Panel* background = nullptr);
    ~EditBox() override;

    const std::string& text() const { return m_text; }
    void setText(const std::string& text);
    void setPlaceholder(const std::string& text);
    void setTextColor(Color color);
    void setFontSize(float points);
    /// Counted as a phone counts: a character beyond the basic plane is two. 0: no limit.
    void setMaxLength(int units);
    void setDelegate(EditBoxDelegate* delegate) { m_delegate = delegate; }

    void beginEditing();
    void endEditing();
    bool isEditing() const;

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onExit() override;

private:
    friend class TextInput;
    void showText();

    std::string m_text;
    std::string m_placeholder;
    Color m_textColor{0, 0, 0, 255};
    int m_maxLength = 18;
    Ref<Panel> m_background;
    Ref<Label> m_label;
    EditBoxDelegate* m_delegate = nullptr;
};

/// What the keyboard says goes to the box that is being edited.
class TextInput
{
public:
    enum class Key
    {
        Backspace,
        Return
    };
    static void type(const std::string& text);
    static void press(Key key);
    static EditBox* editedBox();
    /// Told whenever a keyboard is needed or no longer needed.
    static void setKeyboard(std::function<void(bool shown)> keyboard);
};

} // namespace engine
