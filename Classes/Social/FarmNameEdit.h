// The line in which the player types the name of his farm, or its message.
#pragma once

#include "Engine.h"
#include "engine/EditBox.h"

#include <string>

class FarmNameEditDelegate
{
public:
    virtual void onEditBegin() = 0;

protected:
    ~FarmNameEditDelegate() = default;
};

class FarmNameEdit : public Node, private EditBoxDelegate
{
public:
    void setDelegate(FarmNameEditDelegate* delegate) { m_delegate = delegate; }
    std::string getFarmName() const { return m_box ? m_box->text() : ""; }
    void setFarmName(const std::string& text) { m_box->setText(text); }
    void openKeyboard() { m_box->beginEditing(); }
    /// What is typed takes the place of the name that is there.
    void selectAll() { m_box->selectAll(); }
    void closeKeyboard() { m_box->endEditing(); }

private:
    void onUILoaded() override;
    void onEditBegan(EditBox*) override;

    Ref<EditBox> m_box;
    FarmNameEditDelegate* m_delegate = nullptr;
};
