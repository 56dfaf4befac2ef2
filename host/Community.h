// The screens of the players' community: its home, and the page on which a picture of the game is posted. All
// that this phone knows of the others is what was posted on it last.
#pragma once

#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"
#include "host/PhoneWindow.h"

#include <string>

namespace host {

class Community : public PhoneWindow
{
public:
    /// The game opens it by itself a moment after the login; nothing is new there then, so it only starts.
    static void open();

protected:
    void goBack() override;

private:
    static void openHome();
    static void openPost(const std::string& path);
    static Community* show(const char* words, const std::string& picture);

    void onUILoaded() override;
    void onYes();

    engine::Named<engine::Label> m_title{this, "title"};
    engine::Named<engine::Label> m_text{this, "text"};
    engine::Named<engine::Label> m_yes{this, "str_yes"};
    engine::Named<engine::Label> m_no{this, "str_no"};
    engine::Named<engine::Picture> m_picture{this, "picture"};
    std::string m_toPost; ///< empty: this is the home
};

} // namespace host
