#include "gallery/Page.h"

#include "Toolkit/toolkitClasses.h"
#include "engine/Player.h"

namespace gallery {

using namespace engine;

namespace {

const ClassTable& pageClasses()
{
    static const ClassTable table = [] {
        ClassTable classes = toolkitClasses();
        classes.allowUnknown(); // people and buildings bring further classes of the game
        for (const auto add : {addStall, addWorkshop, addNoticeBoard, addPictureBook, addTheatre,
                               addFireworks, addLittleFarm, addRadio, addCinema, addToolkit})
            add(classes);
        return classes;
    }();
    return table;
}

} // namespace

Ref<Page> Page::read(const std::string& name)
{
    return UIFile::exists(name) ? UIFile::readAs<Page>(name, pageClasses()) : nullptr;
}

bool Page::init()
{
    enableTouch();
    setKeysEnabled(true);
    return true;
}

void Page::close()
{
    if (!isTouchEnabled())
        return; // it is closing
    disableTouch();
    setKeysEnabled(false);
    Player* player = Player::of(this);
    player->run("close");
    player->removeAtEnd(this);
    if (m_onClose)
        m_onClose();
}

bool Page::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node, {{"board", m_board}});
}

PressHandler Page::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this, {{"close", &Page::close}});
}

void Page::onEnter()
{
    Layer::onEnter();
    Player::of(this)->run("open");
}

bool Page::onTouchBegan(Touch*, TouchEvent*)
{
    return true;
}

void Page::onTouchEnded(Touch* touch, TouchEvent*)
{
    if (m_board && !m_board->hit(touch->startLocation()) && !m_board->hit(touch->location()))
        close();
}

void Page::onKeyReleased(Key)
{
    close();
}

} // namespace gallery
