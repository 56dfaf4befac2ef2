#include "MapObjects/ObjectTalkbox.h"

#include "Base/ScreenLog.h"
#include "Toolkit/NodeUtil.h"
#include "Toolkit/readUI.h"
#include "engine/Player.h"

Ref<ObjectTalkbox> ObjectTalkbox::createFromUIFile(const std::string& file)
{
    auto box = readUI<ObjectTalkbox>(file);
    if (!box)
        logAssert("Failed to create ObjectTalkbox.");
    return box;
}

void ObjectTalkbox::show(const std::string& text)
{
    setComment(text);
    Player::of(this)->run("open");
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
