/*
 * Shows the community's home, a greeting card that leads to it, and the page for posting a
 * picture. Community::open registers openPost with the SDK and decides between home, card and
 * nothing. Home and posting page are the same screen with other words and another sequence, told
 * apart by whether m_toPost is empty. The player's posts are numbered files in the writable
 * folder; a confirmed post is stored there before the home opens and lists it.
 */
#include "host/Community.h"

#include "Base/STR.h"
#include "Base/make_string.h"
#include "Shell/ApiCaller.h"
#include "engine/Files.h"
#include "engine/Player.h"
#include "engine/Scene.h"
#include "quarl/QuarlSdk.h"

#include <filesystem>
#include <utility>

namespace host {

using namespace engine;

namespace {

constexpr int kMostOwnPosts = 5;
/// Who has posted something, by the number of his text.
constexpr const char* kNeighbours[] = {"mina", "kofi", "olga", "finn"};

/// The newest is the first.
std::string ownPost(int number)
{
    return Files::writablePath() + make_string::format("community_%d.png", number);
}

// Counts from 1 to the first missing number, so the files must be numbered without a gap.
int ownPosts()
{
    int count = 0;
    while (count < kMostOwnPosts && Files::exists(ownPost(count + 1)))
        ++count;
    return count;
}

void keepPost(const std::string& file)
{
    std::error_code fault; // what cannot be kept is not shown
    // Runs from the highest number down, so no picture is overwritten before it has moved. With
    // five posts, 5 is skipped, 4 replaces it as the oldest, then 3, 2 and 1 move up and leave
    // number 1 to the new one.
    for (int number = ownPosts(); number > 0; --number)
        if (number < kMostOwnPosts)
            std::filesystem::rename(ownPost(number), ownPost(number + 1), fault);
    std::filesystem::copy_file(file, ownPost(1), std::filesystem::copy_options::overwrite_existing, fault);
}

Ref<Texture> pictureIn(const std::string& file)
{
    return make<Texture>(Image::decode(Files::read(file)));
}

} // namespace

void CommunityPost::show(const std::string& words, bool isOwn)
{
    m_words->setString(words);
    m_picture->setVisible(isOwn);
    m_portrait->setVisible(!isOwn);
}

void CommunityPost::showNeighbour(const std::string& picture, const std::string& words)
{
    m_portrait->swapPicture(picture);
    show(words, false);
}

void CommunityPost::showOwn(const std::string& file)
{
    m_picture->swapPicture(pictureIn(file));
    show(STR::get("COMMUNITY_OWN"), true);
}

void CommunityCard::show()
{
    Scene* scene = Scene::running();
    const auto card = readUI<CommunityCard>("community_card");
    if (!scene || !card)
        return;
    scene->addChild(card, kHighestZ);
    Player::of(card)->run("greet");
    // The card goes by itself when its sequence ends, if nobody taps it.
    Player::of(card)->removeAtEnd(card);
}

void CommunityCard::onUILoaded()
{
    on("onOpen", [this] {
        run(removeSelf());
        Community::openHome();
    });
}

void Community::open(bool greets)
{
    quarl::QuarlSdk::start(&openPost);
    // When the game asks by itself and no greeting is wanted, nothing is shown.
    if (!ApiCaller::getInstance()->isQuarlToGreet())
        openHome();
    else if (greets)
        CommunityCard::show();
}

void Community::openHome()
{
    if (Community* home = show("COMMUNITY", "home"))
        home->listPosts();
}

void Community::openPost(const std::string& path)
{
    if (Community* page = show("COMMUNITY_POST", "post")) {
        page->m_toPost = path;
        page->m_picture->swapPicture(pictureIn(path));
    }
}

// The first argument is the start of four text keys: "COMMUNITY_POST" gives "COMMUNITY_POST_TITLE"
// and so on. Returns null when there is no running scene or the screen cannot be read.
Community* Community::show(const char* words, const char* sequence)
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
    Player::of(screen)->run(sequence);
    scene->addChild(screen, kHighestZ);
    return screen;
}

void Community::onUILoaded()
{
    on("onOk", [this] { onYes(); });
    on("onCancel", [this] { goBack(); });
}

void Community::listPosts()
{
    const int own = ownPosts();
    m_posts = make<ItemList<CommunityPost>>(
        m_place, ListLayout{.item = "community_post", .direction = ScrollView::Direction::Horizontal});
    // Own posts come first, then the neighbours. With two own posts there are six items: index 1
    // shows file 2, and index 2 shows neighbour 0, who is "mina" with the text COMMUNITY_NEWS_1.
    m_posts->show(own + std::size(kNeighbours), [own](CommunityPost& post, int index) {
        if (index < own)
            return post.showOwn(ownPost(index + 1));
        const int neighbour = index - own;
        post.showNeighbour(std::string(kNeighbours[neighbour]) + "_icon.png",
                           STR::get(make_string::format("COMMUNITY_NEWS_%d", neighbour + 1)));
    });
}

void Community::goBack()
{
    removeFromParent();
}

void Community::onYes()
{
    // Leaving the parent may drop the last other reference, and m_toPost is still read after that.
    const Ref<Community> self = this;
    removeFromParent(); // the picture is of the game alone
    if (!m_toPost.empty()) {
        keepPost(m_toPost);
        // Comes after keepPost(), so that the new home already lists the picture.
        openHome();
    } else if (quarl::QuarlListener* game = quarl::QuarlSdk::listener()) {
        game->onQuarlSdkWidgetScreenshotClick();
    }
}

} // namespace host
