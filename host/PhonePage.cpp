/*
 * Lays a question over the running scene and hands the player's answer to a callback. The callback
 * in m_answered also marks a page as still open, so a page that leaves with its scene is shown
 * again with the same text.
 */
#include "host/PhonePage.h"

#include "Toolkit/readUI.h"
#include "engine/MainThread.h"
#include "engine/Player.h"
#include "engine/Scene.h"

namespace host {

using namespace engine;

void PhonePage::show(const PhoneText& text, Answered answered)
{
    Scene* scene = Scene::running();
    const auto page = readUI<PhonePage>("phone_page");
    // Posted rather than called here, so both ways of failing reach the caller from the main
    // thread's queue.
    if (!scene || !page)
        return MainThread::post([answered = std::move(answered)] { answered(false); });

    page->m_title->setString(text.title);
    page->m_text->setString(text.text);
    page->m_ok->setString(text.yes);
    page->m_yes->setString(text.yes);
    page->m_no->setString(text.no);
    Player::of(page)->run(text.no.empty() ? "ok" : "ok_cancel");
    page->m_content = text;
    page->m_answered = std::move(answered);
    scene->addChild(page, kHighestZ);
}

void PhonePage::onExit()
{
    Layer::onExit();
    if (m_answered) // the scene went, not the player
        MainThread::post(
            [text = m_content, answered = std::exchange(m_answered, {})] { show(text, answered); });
}

void PhonePage::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onCancel", [this] { onCancel(); });
}

void PhonePage::close(bool yes)
{
    // Emptied before removeSelf() runs: onExit() would take a page that still holds its callback
    // for one whose scene went, and show it again.
    const auto answered = std::exchange(m_answered, {});
    run(removeSelf());
    if (answered) // a second finger may have been quick
        answered(yes);
}

} // namespace host
