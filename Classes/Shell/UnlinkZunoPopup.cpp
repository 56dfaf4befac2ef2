/*
 * Asks one of three questions and carries out what the answer means. setContent() has to be called
 * before the popup is used: it picks the text and the type by which onOk() and onCancel() decide.
 * Both answers start the removal first and then act.
 */
#include "Shell/UnlinkZunoPopup.h"

#include "Base/STR.h"
#include "Comm/Comm.h"
#include "Modes/StageInterface.h"
#include "Options/MessageWishes.h"
#include "Platform/KoravelManager.h"
#include "Shell/GameApp.h"
#include "Toolkit/readUI.h"

namespace {

// The popup can be open before there is a stage; then the request goes out without a loading
// display.
void wait()
{
    if (StageInterface* stage = StageInterface::m_instance)
        stage->showPacketLoading();
}

} // namespace

Ref<UnlinkZunoPopup> UnlinkZunoPopup::createFromUIFile()
{
    return readUI<UnlinkZunoPopup>("setting_unlink_zuno_popup");
}

void UnlinkZunoPopup::setContent(UnlinkType type)
{
    m_type = type;
    m_text->setString(STR::get(type == LOGOUT     ? "LOGOUT_TEXT"
                               : type == WITHDRAW ? "WITHDRAW_TEXT"
                                                  : "WITHDRAW_CHECK_TEXT"));
    if (type == WITHDRAW)
        Player::of(this)->run("loss");
}

void UnlinkZunoPopup::onOk()
{
    leave();
    switch (m_type) {
    case LOGOUT:
        return GameApp::instance()->leaveAccount();
    case WITHDRAW:
        MessageWishes::sendChanges(); // from then on the server takes nothing more from him
        wait();
        Comm::instance()->withdrawal();
        return;
    // Here a yes keeps the account, by calling off the earlier withdrawal, while a no lets that
    // stand and leaves.
    case WITHDRAW_CHECK:
        wait();
        Comm::instance()->withdrawalCancel();
    }
}

void UnlinkZunoPopup::onCancel()
{
    leave();
    if (m_type == WITHDRAW_CHECK)
        GameApp::instance()->leaveAccount(); // he goes on being deleted, and somebody else may play
}
