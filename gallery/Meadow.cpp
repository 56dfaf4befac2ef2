#include "gallery/Meadow.h"

#include "engine/Player.h"
#include "engine/Sound.h"
#include "gallery/Page.h"
#include "gallery/Purse.h"

namespace gallery {

using namespace engine;

Ref<Meadow> Meadow::create()
{
    ClassTable classes;
    classes.add<Meadow>("Meadow").add<Purse>("Purse");
    return UIFile::readAs<Meadow>("meadow", classes);
}

bool Meadow::open(const std::string& name)
{
    const Ref<Page> page = Page::read(name);
    if (!page)
        return false;
    m_finger->setVisible(false);
    m_pages->addChild(page);
    return true;
}

bool Meadow::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(name, node, {{"pages", m_pages}, {"finger", m_finger}, {"farmer", m_farmer}});
}

PressHandler Meadow::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this, {{"page", &Meadow::onPageButton}, {"farmer", &Meadow::onFarmer}});
}

void Meadow::onPageButton(Node* button)
{
    Effects::play("ui_common_touch.mp3");
    open(button->name());
}

void Meadow::onFarmer()
{
    Player::of(m_farmer)->run("jump");
}

} // namespace gallery
