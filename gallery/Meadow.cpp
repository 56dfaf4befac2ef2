/*
 * Opens pages over the meadow and moves the shelf aside while one is up. open() shifts the shelf
 * by its own height, and the page's close handler shifts it back by the same way, so
 * showShelf(false) and showShelf(true) have to alternate.
 */
#include "gallery/Meadow.h"

#include "Toolkit/readUI.h"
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
    const auto meadow = readUI<Meadow>("meadow", ClassTable().add<Purse>("Purse").add<Layer>("resident"));
    if (meadow)
        for (Node* villager : meadow->m_villagers)
            Player::of(villager)->run("idle");
    return meadow;
}

bool Meadow::open(const std::string& name)
{
    const Ref<Page> page = Page::read(name);
    // An unknown name returns before anything is touched, so the shelf and the finger stay as they
    // were.
    if (!page)
        return false;
    page->setCloseHandler([this] { showShelf(true); });
    m_pages->addChild(page);
    m_finger->setVisible(false);
    showShelf(false);
    return true;
}

void Meadow::onUILoaded()
{
    on("page", [this](Node* button) { onPageButton(button); });
    on("greet{n}", [this](int number) { onGreet(number); });
}

void Meadow::onPageButton(Node* button)
{
    Effects::play("ui_common_touch.mp3");
    open(button->name());
}

void Meadow::onGreet(int number)
{
    Effects::play("object_touch.mp3");
    // Names count from 1 and the array from 0: greet3 reaches index 2.
    Player::of(m_villagers[number - 1])->run("click");
}

void Meadow::showShelf(bool shown)
{
    const float way = m_shelf->size().height;
    m_shelf->run(ease(Ease::InOut, moveBy(kShelfSeconds, {0, shown ? way : -way})));
}

} // namespace gallery
