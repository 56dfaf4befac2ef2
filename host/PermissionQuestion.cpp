#include "host/PermissionQuestion.h"

#include "Base/STR.h"
#include "Toolkit/toolkitClasses.h"
#include "engine/Scene.h"

#include <utility>

namespace host {

bool PermissionQuestion::ask(Answered answered)
{
    Scene* scene = Scene::running();
    const auto question = UIFile::readAs<PermissionQuestion>(
        "permission_question", toolkitClasses().add<PermissionQuestion>("PermissionQuestion"));
    if (!scene || !question)
        return false;
    question->m_answered = std::move(answered);
    scene->addChild(question, kHighestZ);
    return true;
}

bool PermissionQuestion::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(
        name, node,
        {{"question", m_question}, {"allow", m_allow}, {"not_now", m_notNow}, {"never", m_never}});
}

PressHandler PermissionQuestion::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this,
                        {{"onAllow", &PermissionQuestion::onAllow},
                         {"onNotNow", &PermissionQuestion::onNotNow},
                         {"onNever", &PermissionQuestion::onNever}});
}

void PermissionQuestion::onUIFileLoaded(Node*)
{
    for (const auto& [label, key] : {std::pair{m_question, "PERMISSION_QUESTION"},
                                     {m_allow, "PERMISSION_YES"},
                                     {m_notNow, "PERMISSION_NOT_NOW"},
                                     {m_never, "PERMISSION_NEVER"}})
        if (label)
            label->setString(STR::get(key));
}

void PermissionQuestion::close(const std::string& answer)
{
    run(removeSelf());
    if (const auto answered = std::exchange(m_answered, {})) // a second finger may have been quick
        answered(answer);
}

} // namespace host
