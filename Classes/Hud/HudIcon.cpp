/*
 * Plays an icon's sequences, shows the level on it and answers a touch with the experience
 * balloon. The picture and the level are optional parts of the layout, so the methods test them
 * first.
 */
#include "Hud/HudIcon.h"

#include "Hud/ExpInfoUI.h"
#include "Shell/GameApp.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/ScreenHost.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Player.h"

namespace {

constexpr int kSwings = 4;
constexpr Point kBalloonPlace{87, -60};

} // namespace

Point worldPlaceOf(const Node* node)
{
    return node->parent() ? node->parent()->toWorld(node->position()) : Point();
}

void HudIcon::setLevel(int level)
{
    if (m_level)
        m_level->setString(std::to_string(level));
}

void HudIcon::runAction()
{
    play("reaction");
}

void HudIcon::runEffect()
{
    play("effect");
}

void HudIcon::play(const char* sequence)
{
    if (Player* player = Player::of(this))
        player->run(sequence);
}

void HudIcon::showLevel(bool visible)
{
    if (m_level)
        m_level->setVisible(visible);
    if (m_image)
        m_image->setVisible(visible);
}

bool HudIcon::onTouchBegan(Touch* touch, TouchEvent*)
{
    ScreenHost* stage = ScreenHost::current();
    // Without a stage or a picture the touch is left to others, so an icon that lacks "image"
    // opens no balloon.
    if (!stage || !m_image || !m_image->hit(touch->location()))
        return false;
    // A small screen that lies over the icon comes first.
    auto* screen = dynamic_cast<UILayerModaless*>(stage->getCurUI());
    if (screen && screen->isTouched(touch))
        return false;

    stage->closeModaless();
    if (const auto balloon = ExpInfoUI::createFromUIFile()) {
        const GameApp* game = GameApp::instance();
        balloon->setTsuri(game && game->isTsuriMode());
        balloon->setPosition(kBalloonPlace);
        // The balloon drew the farm's values when it was loaded; this second refresh follows
        // setTsuri() so that fishing mode shows its own.
        balloon->refresh();
        addChild(balloon);
    }
    NodeUtil::highlight(m_image, 1, kSwings);
    return true;
}
