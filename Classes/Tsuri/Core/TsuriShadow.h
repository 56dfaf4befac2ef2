// The shadow of a fish in the water. It swims by the rules of the fight, and takes the node along that
// carries it. Ripples and splashes show where it goes.
#pragma once

#include "Engine.h"
#include "Tsuri/Core/FightRules.h"
#include "engine/Layer.h"
#include "engine/Named.h"

#include <string>

class TsuriShadow : public Layer, public FishSwim
{
public:
    /// Also starts from where its node stands. False when no such pattern is known.
    bool setPatternId(int patternId);
    /// Shows where it is by now.
    void update(float seconds) override;
    /// The fish's head in the world: the line ends there.
    Point getFrontPos() const;
    /// Each fish has a sequence of its own.
    void setAni(const std::string& name);

    void showMoveEffect();
    void showFastMoveEffect();

private:
    Ref<Layer> stirWater(const std::string& file);

    Named<Node> m_frontNode{this, "front_node"};
};
