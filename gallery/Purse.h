// The player's coins in the corner of the screen. What he earns flies there and is counted as it arrives.
#pragma once

#include "engine/Label.h"
#include "engine/UIFile.h"

namespace gallery {

class Purse : public engine::Node, public engine::MemberAssigner, public engine::LoadedListener
{
public:
    Purse();
    ~Purse() override;
    static Purse* current();

    /// The coins fly from this place of the screen.
    void earn(int coins, engine::Point from);

    bool onAssignUIFileMember(engine::Node* target, const std::string& name, engine::Node* node) override;
    void onUIFileLoaded(engine::Node* node) override;

private:
    void arrive(int coins);

    int m_coins = 1250;
    engine::Ref<engine::Label> m_count;
    engine::Ref<engine::Node> m_icon;
};

} // namespace gallery
