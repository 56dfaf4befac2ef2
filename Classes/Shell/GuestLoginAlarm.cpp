#include "Shell/GuestLoginAlarm.h"

#include "Base/STR.h"
#include "Platform/KoravelManager.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/toolkitClasses.h"

Ref<GuestLoginAlarm> GuestLoginAlarm::createFromUIFile()
{
    return UIFile::readAs<GuestLoginAlarm>("guest_login_alarm",
                                           toolkitClasses().add<GuestLoginAlarm>("GuestLoginAlarm"));
}

bool GuestLoginAlarm::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node,
                        {{"bg", m_bg}, {"str_yes", m_yesCaption}, {"str_no", m_noCaption}, {"text", m_text}});
}

PressHandler GuestLoginAlarm::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this,
                        {{"onOk", &GuestLoginAlarm::onOk}, {"onCancel", &GuestLoginAlarm::onCancel}});
}

void GuestLoginAlarm::onUIFileLoaded(Node*)
{
    enableTouch();
    if (m_bg)
        NodeUtil::coverScreen(m_bg);
    const std::pair<Label*, const char*> texts[] = {
        {m_yesCaption, "YES"}, {m_noCaption, "NO"}, {m_text, "GUEST_LOGIN_TEXT"}};
    for (const auto& [label, key] : texts)
        if (label)
            label->setString(STR::get(key));
}

void GuestLoginAlarm::onOk()
{
    run(removeSelf());
    KoravelManager::instance()->showTermview(KoravelManager::LOGIN_GUEST);
}

void GuestLoginAlarm::onCancel()
{
    run(removeSelf());
}
