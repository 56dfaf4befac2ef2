// A page that the phone shows over the game: terms, a notice, the window of a sign-in. It stays on top until
// the player answers, whatever the game does beneath.
#pragma once

#include "engine/Label.h"
#include "engine/Named.h"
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

class PhonePage : public PhoneWindow
{
public:
    using Answered = std::function<void(bool yes)>;

    /// What cannot be shown is answered with no.
    static void show(const PhoneText& text, Answered answered);

    void onExit() override;

protected:
    void goBack() override { onCancel(); }

private:
    void onUILoaded() override;
    void onOk() { close(true); }
    void onCancel() { close(false); }
    void close(bool yes);

    engine::Named<engine::Label> m_title{this, "title"};
    engine::Named<engine::Label> m_text{this, "text"};
    engine::Named<engine::Label> m_ok{this, "str_ok"};
    engine::Named<engine::Label> m_yes{this, "str_yes"};
    engine::Named<engine::Label> m_no{this, "str_no"};
    PhoneText m_content;
    Answered m_answered;
};

} // namespace host
