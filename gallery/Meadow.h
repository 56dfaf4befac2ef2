// The gallery's first screen: a sunny meadow with a shelf of buttons, one for each page.
#pragma once

#include "engine/Layer.h"
#include "engine/UIFile.h"

#include <array>
#include <string>

namespace gallery {

class Meadow : public engine::Layer, public engine::MemberAssigner, public engine::SelectorResolver
{
public:
    static engine::Ref<Meadow> create();

    /// False for an unknown page.
    bool open(const std::string& page);

    bool onAssignUIFileMember(engine::Node* target, const std::string& name, engine::Node* node) override;
    engine::PressHandler onResolveUIFileSelector(engine::Node* target, const std::string& name) override;

private:
    void onPageButton(engine::Node* button);
    void onGreet(int number);
    void showShelf(bool shown);

    engine::Ref<engine::Node> m_pages;
    engine::Ref<engine::Node> m_shelf;
    engine::Ref<engine::Node> m_finger;
    std::array<engine::Ref<engine::Node>, 3> m_villagers;
};

} // namespace gallery
