#include "Shell/AosPermissionPopup.h"

#include "Base/ScreenLog.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/View.h"

Ref<AosPermissionPopup> AosPermissionPopup::createWithFormat(TYPE type)
{
    const auto popup = readUI<AosPermissionPopup>("aos_permission_popup");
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

void AosPermissionPopup::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onCancel", [this] { onCancel(); });
    on("onBg", [this] { onBg(); });
    const Size design = View::designSize();
    if (!m_bg->size().isEmpty())
        m_bg->setScale(design.width / m_bg->size().width, design.height / m_bg->size().height);
}

void AosPermissionPopup::closeWith(const std::function<void()>& answer)
{
    run(removeSelf());
    if (answer)
        answer();
}
