#include "Shell/AosPermissionPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Toolkit/toolkitClasses.h"
#include "engine/Player.h"
#include "engine/View.h"

Ref<AosPermissionPopup> AosPermissionPopup::createWithFormat(TYPE type)
{
    const auto popup = UIFile::readAs<AosPermissionPopup>(
        "aos_permission_popup", toolkitClasses().add<AosPermissionPopup>("AosPermissionPopup"));
    if (popup)
        Player::of(popup)->run(type == OK ? "ok" : "ok_cancel");
    return popup;
}

void AosPermissionPopup::setSelector(std::function<void()> ok, std::function<void()> cancel)
{
    m_ok = std::move(ok);
    m_cancel = std::move(cancel);
}

bool AosPermissionPopup::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node,
                        {{"bg", m_bg},
                         {"text", m_text},
                         {"desc", m_desc},
                         {"str_ok", m_strOk},
                         {"str_yes", m_strYes},
                         {"str_no", m_strNo}});
}

PressHandler AosPermissionPopup::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this,
                        {{"onOk", &AosPermissionPopup::onOk},
                         {"onCancel", &AosPermissionPopup::onCancel},
                         {"onBg", &AosPermissionPopup::onBg}});
}

void AosPermissionPopup::onUIFileLoaded(Node*)
{
    const Size design = View::designSize();
    if (m_bg && !m_bg->size().isEmpty())
        m_bg->setScale(design.width / m_bg->size().width, design.height / m_bg->size().height);

    const std::string& ok = STR::get("OK");
    for (const auto& [label, text] : {std::pair{m_strOk, ok.empty() ? "OK" : ok},
                                      {m_strYes, STR::get("YES")},
                                      {m_strNo, STR::get("NO")},
                                      {m_text, STR::get("PERMISSION_ALLOW")},
                                      {m_desc, STR::get("PERMISSION_PROHIBITED")}})
        if (label)
            label->setString(text);
}

void AosPermissionPopup::closeWith(const std::function<void()>& answer)
{
    run(removeSelf());
    if (answer)
        answer();
}
