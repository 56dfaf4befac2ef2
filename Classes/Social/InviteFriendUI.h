// Takes the code of a friend, typed or from a link, and has the server look him up.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/UILayerModal.h"
#include "engine/EditBox.h"

#include <string>

class InviteFriendEditDelegate
{
public:
    virtual ~InviteFriendEditDelegate() = default;
    virtual void onEditBegin() {}
    virtual void onEditEnd() = 0;
};

/// The field for the code.
class InviteFriendEdit : public Node, EditBoxDelegate
{
public:
    const std::string& getFriendCode() const { return m_editBox->text(); }
    void setFriendCode(const std::string& code) { m_editBox->setText(code); }
    void openKeyboard() { m_editBox->beginEditing(); }

    InviteFriendEditDelegate* delegate = nullptr;

private:
    void onUILoaded() override;
    void onEditBegan(EditBox*) override;
    void onEditEnded(EditBox*) override;

    Ref<EditBox> m_editBox;
};

class InviteFriendUI : public UILayerModal, InviteFriendEditDelegate
{
public:
    static Ref<InviteFriendUI> createFromUIFile();
    void setFriendCode(const std::string& code);
    bool open() override;
    void onBg() override {}

private:
    void onUILoaded() override;
    void onEditEnd() override { m_btnOk->setEnabled(!code().empty()); }
    void onOk();
    /// Without spaces.
    std::string code() const;

    Named<InviteFriendEdit> m_editFriendCode{this, "edit_friend_code"};
    Named<JellButton> m_btnOk{this, "btn_ok"};
};
