/*
 * Loads the popup, plays the animation for one button or two, and runs the callback for the
 * player's answer.
 */
#include "Shell/AosPermissionPopup.h"

#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

Ref<AosPermissionPopup> AosPermissionPopup::createWithFormat(TYPE type)
{
    const auto popup = readUI<AosPermissionPopup>("aos_permission_popup");
    // A wrong type is logged, and the popup is returned without an animation started.
    if (type != OK && type != OK_CANCEL)
        logAssert("Invalid AosPermissionPopup type");
    else if (popup)
        Player::of(popup)->run(type == OK ? "ok" : "ok_cancel");
    return popup;
}

void AosPermissionPopup::setSelector(std::function<void()> ok, std::function<void()> cancel)
{
    m_ok = std::move(ok);
    m_cancel = std::move(cancel);
}

void AosPermissionPopup::closeWith(const std::function<void()>& answer)
{
    // Leaves before the callback runs.
    leave();
    if (answer)
        answer();
}
