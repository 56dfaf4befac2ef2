// A page that the phone shows over the game: terms, a notice, the window of a sign-in. It stays on top until
// the player answers, whatever the game does beneath.
#pragma once

#include "engine/Label.h"
#include "engine/UIFile.h"
#include "host/PhoneWindow.h"

#include <functional>
#include <string>

namespace host {

struct PhoneText
{
    std::string title;
    std::string text;
    std::string yes;
    std::string no; ///< empty: there is only one way out
};

class PhonePage : public PhoneWindow, public engine::MemberAssigner, public engine::SelectorResolver
{
public:
    using Answered = std::function<void(bool yes)>;

    /// What cannot be shown is answered with no.
    static void show(const PhoneText& text, Answered answered);

    void onExit() override;
    bool onAssignUIFileMember(engine::Node* target, const std::string& name, engine::Node* node) override;
    engine::PressHandler onResolveUIFileSelector(engine::Node* target, const std::string& name) override;

protected:
    void goBack() override { onCancel(); }

private:
    void onOk() { close(true); }
    void onCancel() { close(false); }
    void close(bool yes);

    engine::Ref<engine::Label> m_title;
    engine::Ref<engine::Label> m_text;
    engine::Ref<engine::Label> m_ok;
    engine::Ref<engine::Label> m_yes;
    engine::Ref<engine::Label> m_no;
    PhoneText m_content;
    Answered m_answered;
};

} // namespace host
