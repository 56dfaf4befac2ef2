#include "gallery/Meadow.h"

#include "engine/Player.h"
#include "engine/Sound.h"
#include "gallery/Page.h"
#include "gallery/Purse.h"

namespace gallery {

using namespace engine;

namespace {
constexpr float kShelfSeconds = 0.2f;
}

Ref<Meadow> Meadow::create()
{
    ClassTable classes;
    classes.add<Meadow>("Meadow").add<Purse>("Purse").allowUnknown();
    const auto meadow = UIFile::readAs<Meadow>("meadow", classes);
    if (meadow)
        for (Node* villager : meadow->m_villagers)
            Player::of(villager)->run("idle");
    return meadow;
}

bool Meadow::open(const std::string& name)
{
    const Ref<Page> page = Page::read(name);
    if (!page)
        return false;
    page->setCloseHandler([this] { showShelf(true); });
    m_pages->addChild(page);
    m_finger->setVisible(false);
    showShelf(false);
    return true;
}

bool Meadow::onAssignUIFileMember(Node*, const std::string& name, Node* node)
{
    return assignMember(
        name, node,
        {{"pages", m_pages}, {"shelf", m_shelf}, {"finger", m_finger}, {"villager", m_villagers}});
}

PressHandler Meadow::onResolveUIFileSelector(Node*, const std::string& name)
{
    return findSelector(name, this, {{"page", &Meadow::onPageButton}, {"greet", &Meadow::onGreet}});
}

void Meadow::onPageButton(Node* button)
{
    Effects::play("ui_common_touch.mp3");
    open(button->name());
}

void Meadow::onGreet(int number)
{
    Effects::play("object_touch.mp3");
    Player::of(m_villagers[number - 1])->run("click");
}

void Meadow::showShelf(bool shown)
{
    const float way = m_shelf->size().height;
    m_shelf->run(ease(Ease::InOut, moveBy(kShelfSeconds, {0, shown ? way : -way})));
}

} // namespace gallery
