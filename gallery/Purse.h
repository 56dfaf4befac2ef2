// The player's coins in the corner of the screen. What he earns flies there and is counted as it arrives.
#pragma once

#include "engine/Label.h"
#include "engine/Named.h"

namespace gallery {

class Purse : public engine::Node
{
public:
    Purse();
    ~Purse() override;
    static Purse* current();

    /// The coins fly from this place of the screen.
    void earn(int coins, engine::Point from);

private:
    void onUILoaded() override;
    void arrive(int coins);

    int m_coins = 1250;
    engine::Named<engine::Label> m_count{this, "count"};
    engine::Named<engine::Node> m_icon{this, "icon"};
};

} // namespace gallery
