// The gallery's first screen: a sunny meadow with a shelf of buttons, one for each page.
#pragma once

#include "engine/Layer.h"
#include "engine/UIFile.h"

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
    void onFarmer();

    engine::Ref<engine::Node> m_pages;
    engine::Ref<engine::Node> m_finger;
    engine::Ref<engine::Node> m_farmer;
};

} // namespace gallery
