// The gallery's first screen: a sunny meadow with a shelf of buttons, one for each page.
#pragma once

#include "engine/Layer.h"
#include "engine/Named.h"

#include <string>

namespace gallery {

class Meadow : public engine::Layer
{
public:
    static engine::Ref<Meadow> create();

    /// False for an unknown page.
    bool open(const std::string& page);

private:
    void onUILoaded() override;
    void onPageButton(engine::Node* button);
    void onGreet(int number);
    void showShelf(bool shown);

    engine::Named<engine::Node> m_pages{this, "pages"};
    engine::Named<engine::Node> m_shelf{this, "shelf"};
    engine::Named<engine::Node> m_finger{this, "finger"};
    engine::Numbered<engine::Node, 3> m_villagers{this, "villager{n}"};
};

} // namespace gallery
