/*
 * Takes a friend's code and asks the server to check it. OK is enabled only while the code,
 * without its spaces, is not empty; onEditEnd sees to that.
 */
#include "Social/InviteFriendUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"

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
    m_editFriendCode->setDelegate(this);
    m_btnOk->setEnabled(false);
}

void InviteFriendUI::setFriendCode(const std::string& friendCode)
{
    m_editFriendCode->setFriendCode(friendCode);
    // Called by hand, so that OK is enabled for a code that was set and not typed.
    onEditEnd();
}

bool InviteFriendUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

void InviteFriendUI::onOk()
{
    StageInterface* stage = StageInterface::m_instance;
    const std::string code = m_editFriendCode->getFriendCode();
    // While the loading sign is up, a further press is ignored, so the same check is not sent
    // twice.
    if (code.empty() || stage->isPacketLoadingVisible())
        return;
    // The player's own code is answered here, without asking the server.
    if (code == EnvMgr::instance()->friendCode)
        return stage->showMessage(STR::get("FIND_FRIEND_RESULT_MY_CODE"), 0, 0);
    Comm::instance()->req_following_friend_code_check(code);
    stage->showPacketLoading();
}
