/*
 * Shows a picture bubble over an owner and answers whether a tap falls on it. putOver() reads the
 * layout and lets join() place and attach the result. play() and playByImageName() swap the icon
 * and run the opening animation, and isCallAt() searches a node tree for a visible balloon that
 * takes taps.
 */
#include "MapObjects/ObjectBalloon.h"

#include "Base/ScreenLog.h"
#include "Toolkit/LayerTouch.h"
#include "engine/Player.h"

#include <algorithm>

void ObjectBalloon::checkLoaded(const ObjectBalloon* balloon)
{
    if (!balloon)
        logAssert("Failed to create ObjectBalloon.");
}

void ObjectBalloon::play(const std::string& baseName)
{
    const Player* player = Player::of(this);
    if (!player) {
        ScreenLog::instance()->trace("Animation manager is not loaded.");
        return;
    }
    m_icon->swapPicture(baseName + "_icon.png");
    // While "normal" runs, only the picture changes.
    if (player->running() != "normal")
        open();
    m_isPlayed = true;
}

void ObjectBalloon::playByImageName(const std::string& imageFile)
{
    m_icon->swapPicture(imageFile);
    open();
    m_isPlayed = true;
}

void ObjectBalloon::open()
{
    Player::of(this)->run("open");
}

void ObjectBalloon::showComplete(bool show)
{
    if (m_iconComplete)
        m_iconComplete->setVisible(show);
}

bool ObjectBalloon::isSelected(Point world) const
{
    return isVisible() && m_icon->hit(world);
}

bool ObjectBalloon::isCallAt(const Node& owner, Point world)
{
    // Hidden children and LayerTouch nodes are skipped with all that is below them. A balloon is
    // judged by its own icon alone, and a silent one never counts.
    return std::ranges::any_of(owner.children(), [world](const Ref<Node>& child) {
        if (!child->isVisible() || dynamic_cast<const LayerTouch*>(child.get()))
            return false;
        const auto* balloon = dynamic_cast<const ObjectBalloon*>(child.get());
        return balloon ? balloon->m_isCall && balloon->isSelected(world) : isCallAt(*child, world);
    });
}

bool ObjectBalloon::join(ObjectBalloon* balloon, Node* owner, Point place, const char* complaint)
{
    if (!balloon) {
        ScreenLog::instance()->trace("%s", complaint);
        return false;
    }
    balloon->setPosition(place);
    owner->addChild(balloon);
    return true;
}
