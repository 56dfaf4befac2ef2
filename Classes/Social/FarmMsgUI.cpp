/*
 * Puts the guestbook message into the screen inherited from FarmNameUI, and sends an edited one
 * through a Comm request of its own.
 */
#include "Social/FarmMsgUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Comm/Comm.h"

void FarmMsgUI::fill()
{
    m_title->setString(STR::get("GUESTBOOK_COMMENT"));
    setUp(currentText(), "PROHIBIT_GUESTBOOK_COMMENT");
}

const std::string& FarmMsgUI::currentText() const
{
    return EnvMgr::instance()->homeComment;
}

void FarmMsgUI::send(const std::string& text) const
{
    Comm::instance()->userProfileMsgSave(text);
}
