// Takes the code of a friend, typed or from a link, and has the server look him up.
#pragma once

#include "Toolkit/JellButton.h"
#include "Toolkit/TextLine.h"
#include "Toolkit/UILayerModal.h"

#include <string>

/// The field for the code.
class InviteFriendEdit : public TextLine
{
public:
    std::string getFriendCode() const { return textWithoutSpaces(); }
    void setFriendCode(const std::string& code) { setText(code); }
};

class InviteFriendUI : public UILayerModal, TextLineDelegate
{
public:
    static Ref<InviteFriendUI> createFromUIFile();
    void setFriendCode(const std::string& code);
    bool open() override;
    void onBg() override {}

private:
    void onUILoaded() override;
    void onEditEnd() override { m_btnOk->setEnabled(!m_editFriendCode->getFriendCode().empty()); }
    void onOk();

    Named<InviteFriendEdit> m_editFriendCode{this, "edit_friend_code"};
    Named<JellButton> m_btnOk{this, "btn_ok"};
};
