/*
 * Loads the visit button in place of the one before it, and on a tap asks the server for the home
 * of the player in userId.
 */
#include "Social/VisitButton.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Comm/Comm.h"

Ref<VisitButton> VisitButton::createFromUIFile()
{
    if (s_current)
        s_current->removeFromParent();
    auto button = readUI<VisitButton>("visit_button_dialog");
    if (!button)
        logAssert("Failed to load VisitButton.");
    s_current = button.get();
    return button;
}

void VisitButton::onUILoaded()
{
    m_visitLabel->setString(STR::get("VISIT_BTN"));
    on("onBtn", [this] { onBtn(); });
}

void VisitButton::onBtn()
{
    // Zero means that no player has been set, and the home on screen needs no second loading.
    if (userId != 0 && userId != EnvMgr::instance()->homeUserId)
        Comm::instance()->getUserHome(userId, false);
}
