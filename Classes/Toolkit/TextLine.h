// A line in which the player types. A UI file places it; a touch opens the keyboard.
#pragma once

#include "Engine.h"
#include "engine/EditBox.h"

#include <string>

class TextLineDelegate
{
public:
    virtual void onEditBegin() {}
    virtual void onEditEnd() {}

protected:
    ~TextLineDelegate() = default;
};

class TextLine : public Node, private EditBoxDelegate
{
public:
    void setDelegate(TextLineDelegate* delegate) { m_delegate = delegate; }
    void openKeyboard() { m_box->beginEditing(); }
    void closeKeyboard() { m_box->endEditing(); }
    /// What is typed takes the place of the text that is there.
    void selectAll() { m_box->selectAll(); }

protected:
    void onUILoaded() override;
    const std::string& text() const { return m_box->text(); }
    void setText(const std::string& text) { m_box->setText(text); }
    /// For codes.
    std::string textWithoutSpaces() const;

    Ref<EditBox> m_box;

private:
    void onEditBegan(EditBox*) override;
    void onEditEnded(EditBox*) override;

    TextLineDelegate* m_delegate = nullptr;
};
