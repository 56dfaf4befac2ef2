/*
 * Moves an icon out of its popup and back without a leap on the screen. A parent in m_home marks
 * it as picked up.
 */
#include "Growing/DragIcon.h"

#include "engine/Player.h"
#include "engine/Touch.h"

#include <utility>

void DragIcon::runAnimation(const std::string& name)
{
    if (Player* player = Player::of(this))
        player->run(name);
}

bool DragIcon::leavePopup(Touch* touch, Node* popup)
{
    Node* over = popup->parent();
    if (isPickedUp() || !over)
        return false;
    m_home = {parent(), position(), z()};
    // Both points are taken in the new parent's space, before the move changes parent(). An icon
    // at (100, 50) under a finger at (90, 45) keeps (10, 5) as its distance.
    const Point start = over->toLocal(parent()->toWorld(position()));
    m_fromFinger = start - over->toLocal(touch->location());
    moveInto(over, popup->z());
    setPosition(start);
    return true;
}

Point DragIcon::placeFor(Touch* touch) const
{
    return parent() ? parent()->toLocal(touch->location()) + m_fromFinger : position();
}

bool DragIcon::goHome()
{
    if (!isPickedUp())
        return false;
    // Emptied first, so the icon no longer counts as picked up while it moves.
    const Home home = std::exchange(m_home, {});
    moveInto(home.parent, home.z);
    setPosition(home.position);
    setVisible(true);
    return true;
}
