#include "host/PhonePage.h"

#include "Toolkit/toolkitClasses.h"
#include "engine/MainThread.h"
#include "engine/Player.h"
#include "engine/Scene.h"

namespace host {

using namespace engine;

void PhonePage::show(const PhoneText& text, Answered answered)
{
    Scene* scene = Scene::running();
    const auto page = UIFile::readAs<PhonePage>("phone_page", toolkitClasses().add<PhonePage>("PhonePage"));
    if (!scene || !page)
        return MainThread::post([answered = std::move(answered)] { answered(false); });

    for (const auto& [label, words] : {std::pair{page->m_title, text.title},
                                       {page->m_text, text.text},
                                       {page->m_ok, text.yes},
                                       {page->m_yes, text.yes},
                                       {page->m_no, text.no}})
        if (label)
            label->setString(words);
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

bool PhonePage::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(
        name, node,
        {{"title", m_title}, {"text", m_text}, {"str_ok", m_ok}, {"str_yes", m_yes}, {"str_no", m_no}});
}

PressHandler PhonePage::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this, {{"onOk", &PhonePage::onOk}, {"onCancel", &PhonePage::onCancel}});
}

void PhonePage::close(bool yes)
{
    const auto answered = std::exchange(m_answered, {});
    run(removeSelf());
    if (answered) // a second finger may have been quick
        answered(yes);
}

} // namespace host
