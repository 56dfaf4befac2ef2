// The screens of the players' community: its home with what others have posted, and the page on which the
// player posts a picture of his game. All that this phone knows of the others is packaged with it.
#pragma once

#include "Toolkit/ItemList.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"
#include "host/PhoneWindow.h"

#include <string>

namespace host {

class CommunityPost : public engine::Layer
{
public:
    void showNeighbour(const std::string& picture, const std::string& words);
    void showOwn(const std::string& file);

private:
    void show(const std::string& words, bool isOwn);

    engine::Named<engine::Picture> m_portrait{this, "portrait"};
    engine::Named<engine::Picture> m_picture{this, "picture"};
    engine::Named<engine::Label> m_words{this, "words"};
};

/// At the edge of the screen for a moment, beside a game that can be played. A tap opens the home.
class CommunityCard : public engine::Layer
{
public:
    static void show();

private:
    void onUILoaded() override;
};

class Community : public PhoneWindow
{
public:
    /// The game also asks for it by itself, once after each login. Then a card greets, if one is to.
    static void open(bool greets);
    static void openHome();

protected:
    void goBack() override;

private:
    static void openPost(const std::string& path);
    static Community* show(const char* words, const char* sequence);

    void onUILoaded() override;
    void listPosts();
    void onYes();

    engine::Named<engine::Label> m_title{this, "title"};
    engine::Named<engine::Label> m_text{this, "text"};
    engine::Named<engine::Label> m_yes{this, "str_yes"};
    engine::Named<engine::Label> m_no{this, "str_no"};
    engine::Named<engine::Node> m_place{this, "posts"};
    engine::Named<engine::Picture> m_picture{this, "picture"};
    engine::Ref<ItemList<CommunityPost>> m_posts;
    std::string m_toPost; ///< empty: this is the home
};

} // namespace host
