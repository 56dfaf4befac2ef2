/*
 * Shows the friend code and puts it on the clipboard, alone or within the invitation text. Both
 * buttons end in copy, which reports the outcome and closes the screen only if it succeeded.
 */
#include "Social/InviteCodeUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/fillText.h"
#include "Modes/StageInterface.h"
#include "Shell/ApiCaller.h"

Ref<InviteCodeUI> InviteCodeUI::createFromUIFile()
{
    return readUI<InviteCodeUI>("friends_invite_code");
}

void InviteCodeUI::onUILoaded()
{
    m_code->setString(EnvMgr::instance()->friendCode);
    // The code is read from EnvMgr at the press, not kept from the time of loading.
    on("sel_copy_code", [this] { copy(EnvMgr::instance()->friendCode); });
    on("sel_copy_card",
       [this] { copy(fillText(STR::get("INVITATION_TEXT"), {EnvMgr::instance()->friendCode})); });
    on("onCancel", [this] { close(); });
}

bool InviteCodeUI::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

void InviteCodeUI::copy(const std::string& text)
{
    const bool isCopied = ApiCaller::instance()->sendToPasteBoard(text);
    // The stage shows the message, so one must exist when a button is pressed.
    StageInterface::m_instance->showMessage(
        STR::get(isCopied ? "INVITE_FRIEND_COPY_SUCCESS" : "INVITE_FRIEND_COPY_FAILED"), 0, 0);
    if (isCopied) // else the code stays, to be written down
        close();
}
