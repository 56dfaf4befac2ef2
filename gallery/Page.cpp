/*
 * Reads pages from their UI files and sees that each closes only once. The button, a key and a
 * touch beside the board all lead to close(), which turns touch off and takes that as the sign
 * that closing has begun. The close handler runs while the closing sequence plays, not after it.
 */
#include "gallery/Page.h"

#include "Toolkit/readUI.h"
#include "engine/Player.h"

namespace gallery {

using namespace engine;

namespace {

const ClassTable& pageClasses()
{
    // Built on the first call and then shared by all pages.
    static const ClassTable table = [] {
        ClassTable classes;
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
    // The cast gives null when the root of the file is no Page.
    return UIFile::exists(name) ? dynamic_cast<Page*>(readUI(name, nullptr, pageClasses()).get()) : nullptr;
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

void Page::onUILoaded()
{
    on("close", [this] { close(); });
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
    // Both ends of the touch must lie beside the board, so a drag that starts on it and slips off
    // does not close the page.
    if (!m_board->hit(touch->startLocation()) && !m_board->hit(touch->location()))
        close();
}

void Page::onKeyReleased(Key)
{
    close();
}

} // namespace gallery
