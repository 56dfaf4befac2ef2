#include "Toolkit/InfoMsg.h"

#include "Base/STR.h"
#include "Toolkit/toolkitClasses.h"

Ref<InfoMsg> InfoMsg::createFromUIFile(const std::string& message)
{
    auto popup =
        UIFile::readAs<InfoMsg>("information_popup", toolkitClasses().add<InfoMsg>("TutorialCutscene"));
    if (popup && popup->m_message)
        popup->m_message->setString(message);
    return popup;
}

bool InfoMsg::open()
{
    if (!UILayerModal::open())
        return false;
    player()->run("open");
    return true;
}

bool InfoMsg::onAssignUIFileMember(Node* target, const std::string& name, Node* node)
{
    return UILayerModal::onAssignUIFileMember(target, name, node) ||
           assignMember(name, node, {{"comment2", m_message}, {"lbl_btn", m_buttonCaption}});
}

PressHandler InfoMsg::onResolveUIFileSelector(Node*, const std::string& name)
{
    return name == "onOk" ? PressHandler([this](Node*) { close(); }) : PressHandler();
}

void InfoMsg::onUIFileLoaded(Node*)
{
    if (m_buttonCaption)
        m_buttonCaption->setString(STR::get("OK"));
}
