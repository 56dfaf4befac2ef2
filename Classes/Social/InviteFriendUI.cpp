#include "Social/InviteFriendUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"

namespace {

constexpr int kLongestCode = 18;

} // namespace

void InviteFriendEdit::onUILoaded()
{
    m_editBox = make<EditBox>(size());
    m_editBox->setPosition(size().width / 2, size().height / 2);
    m_editBox->setTextColor({0, 0, 0, 255});
    m_editBox->setMaxLength(kLongestCode);
    m_editBox->setDelegate(this);
    addChild(m_editBox);
}

void InviteFriendEdit::onEditBegan(EditBox*)
{
    if (delegate)
        delegate->onEditBegin();
}

void InviteFriendEdit::onEditEnded(EditBox*)
{
    if (delegate)
        delegate->onEditEnd();
}

Ref<InviteFriendUI> InviteFriendUI::createFromUIFile()
{
    auto popup = readUI<InviteFriendUI>("friends_invite_input",
                                        ClassTable().add<InviteFriendEdit>("InviteFriendEdit"));
    if (!popup)
        logAssert("Failed to load friends_invite_input.");
    return popup;
}

void InviteFriendUI::onUILoaded()
{
    on("sel_ok", [this] { onOk(); });
    on("sel_cancel", [this] { close(); });
    m_editFriendCode->delegate = this;
    m_btnOk->setEnabled(false);
}

void InviteFriendUI::setFriendCode(const std::string& friendCode)
{
    m_editFriendCode->setFriendCode(friendCode);
    onEditEnd();
}

bool InviteFriendUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

std::string InviteFriendUI::code() const
{
    std::string typed = m_editFriendCode->getFriendCode();
    std::erase(typed, ' ');
    return typed;
}

void InviteFriendUI::onOk()
{
    StageInterface* stage = StageInterface::m_instance;
    if (code().empty() || stage->isPacketLoadingVisible())
        return;
    if (code() == EnvMgr::instance()->friendCode)
        return stage->showMessage(STR::get("FIND_FRIEND_RESULT_MY_CODE"), 0, 0);
    Comm::instance()->req_following_friend_code_check(code());
    stage->showPacketLoading();
}
