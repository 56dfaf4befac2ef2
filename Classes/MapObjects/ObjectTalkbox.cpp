/*
 * Draws a speech bubble that belongs to a speaker on the map but is fitted to the screen. The
 * layer stays where its owner put it; keepInSight() moves and scales only the words node inside
 * it, on show() and on each update while the layer is visible.
 */
#include "MapObjects/ObjectTalkbox.h"

#include "Base/ScreenLog.h"
#include "Hud/clearOfHud.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"
#include "engine/View.h"

#include <algorithm>

namespace {
constexpr float kTailFromCorner = 28;
} // namespace

Ref<ObjectTalkbox> ObjectTalkbox::createFromUIFile(const std::string& file)
{
    auto box = readUI<ObjectTalkbox>(file);
    if (!box)
        logAssert("Failed to create ObjectTalkbox.");
    return box;
}

void ObjectTalkbox::onUILoaded()
{
    // Must be read before keepInSight() first moves m_words, which overwrites the position from
    // the layout.
    m_mouth = m_words->position();
    enableTouch();
    scheduleUpdate();
}

void ObjectTalkbox::show(const std::string& text)
{
    setComment(text);
    keepInSight();
    Player::of(this)->run("open");
}

void ObjectTalkbox::update(float)
{
    if (isVisible())
        keepInSight();
}

void ObjectTalkbox::keepInSight()
{
    const Point mouth = toWorld(m_mouth);
    // Judged by the whole screen: a mouth under the HUD still shows its words, pushed into the
    // clear area.
    m_words->setVisible(Rect({}, View::designSize()).contains(mouth));

    const Rect clear = clearOfHud();
    const float half = kSizeOnScreen.width / 2;
    // Half the box must fit on each side of the place: with a clear area from 0 to 800 and a width
    // of 140, x stays between 70 and 730.
    const Point place{std::clamp(mouth.x, clear.minX() + half, clear.maxX() - half),
                      std::min(mouth.y, clear.maxY() - kSizeOnScreen.height)};
    m_words->setPosition(toLocal(place));
    // Undoes the zoom: at a world scale of 0.5 the words are scaled by 2.
    m_words->setScale(1 / toWorldTransform().a);

    const float middle = m_image->size().width / 2;
    // The tail shifts by as much as the box was pushed off the mouth, but stops short of the
    // corners. For an image 140 wide the middle is 70 and the reach 42, so the tail stays between
    // 28 and 112.
    const float reach = middle - kTailFromCorner;
    m_tail->setPosition(middle + std::clamp(mouth.x - place.x, -reach, reach), m_tail->position().y);
}

bool ObjectTalkbox::isSelected(Point world) const
{
    return m_image->isShown() && m_image->hit(world);
}

bool ObjectTalkbox::onTouchBegan(Touch* touch, TouchEvent*)
{
    if (hideOnTouch && isVisible() && NodeUtil::getSelected(this, touch->location(), nullptr))
        setVisible(false);
    return false;
}

Ref<ObjectTalkboxDualLabel> ObjectTalkboxDualLabel::createFromUIFile(const std::string& file)
{
    auto box = readUI<ObjectTalkboxDualLabel>(file);
    if (!box)
        logAssert("Failed to create ObjectTalkboxDualLabel.");
    return box;
}

void ObjectTalkboxDualLabel::show2(const std::string& first, const std::string& second)
{
    // Set before show(), so that both texts are in place when the box opens.
    setComment2(second);
    show(first);
}

void ObjectTalkboxDualLabel::setColor(std::uint8_t red, std::uint8_t green, std::uint8_t blue)
{
    m_comment->setTextColor({red, green, blue});
}

void ObjectTalkboxDualLabel::setColor2(std::uint8_t red, std::uint8_t green, std::uint8_t blue)
{
    m_comment2->setTextColor({red, green, blue});
}
