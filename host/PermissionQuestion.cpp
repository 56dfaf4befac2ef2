/*
 * Shows a window over the running scene and passes the player's choice, made by button or by Back,
 * to the callback it was given.
 */
#include "host/PermissionQuestion.h"

#include "Toolkit/readUI.h"
#include "engine/Scene.h"

#include <utility>

namespace host {

bool PermissionQuestion::ask(Answered answered)
{
    Scene* scene = Scene::running();
    const auto question = readUI<PermissionQuestion>("permission_question");
    if (!scene || !question)
        return false;
    question->m_answered = std::move(answered);
    scene->addChild(question, kHighestZ);
    return true;
}

void PermissionQuestion::onUILoaded()
{
    on("onAllow", [this] { onAllow(); });
    on("onNotNow", [this] { onNotNow(); });
    on("onNever", [this] { onNever(); });
}

void PermissionQuestion::close(const std::string& answer)
{
    run(removeSelf());
    // Emptied before the call, so the callback runs at most once, even if it leads back into
    // close.
    if (const auto answered = std::exchange(m_answered, {})) // a second finger may have been quick
        answered(answer);
}

} // namespace host
