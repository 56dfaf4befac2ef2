#include "host/Community.h"

#include "Base/STR.h"
#include "Toolkit/readUI.h"
#include "engine/Files.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "quarl/QuarlSdk.h"

#include <filesystem>
#include <utility>

namespace host {

using namespace engine;

namespace {

/// What the player has posted last.
std::string postedPicture()
{
    return Files::writablePath() + "community.png";
}

} // namespace

void Community::open()
{
    if (!quarl::QuarlSdk::start(&openPost))
        openHome();
}

void Community::openHome()
{
    if (Community* home = show("COMMUNITY", postedPicture()))
        home->m_toPost.clear();
}

void Community::openPost(const std::string& path)
{
    if (Community* post = show("COMMUNITY_POST", path))
        post->m_toPost = path;
}

Community* Community::show(const char* words, const std::string& picture)
{
    Scene* scene = Scene::running();
    const auto screen = readUI<Community>("community");
    if (!scene || !screen)
        return nullptr;
    const std::string text = words;
    screen->m_title->setString(STR::get(text + "_TITLE"));
    screen->m_text->setString(STR::get(text + "_TEXT"));
    screen->m_yes->setString(STR::get(text + "_YES"));
    screen->m_no->setString(STR::get(text + "_NO"));
    screen->m_picture->setVisible(Files::exists(picture));
    if (screen->m_picture->isVisible())
        screen->m_picture->swapPicture(make<Texture>(Image::decode(Files::read(picture))));
    Player::of(screen)->run("ok_cancel");
    scene->addChild(screen, kHighestZ);
    return screen;
}

void Community::onUILoaded()
{
    on("onOk", [this] { onYes(); });
    on("onCancel", [this] { goBack(); });
}

void Community::goBack()
{
    removeFromParent();
}

void Community::onYes()
{
    const Ref<Community> self = this;
    removeFromParent(); // the picture is of the game alone
    if (!m_toPost.empty()) {
        std::error_code fault;
        std::filesystem::copy_file(m_toPost, postedPicture(),
                                   std::filesystem::copy_options::overwrite_existing, fault);
        return openHome();
    }
    if (quarl::QuarlListener* game = quarl::QuarlSdk::listener())
        game->onQuarlSdkWidgetScreenshotClick();
}

} // namespace host
