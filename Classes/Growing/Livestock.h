// An animal in a pasture.
#pragma once

#include "Map/Actor.h"
#include "Toolkit/MakeObjectInterface.h"
#include "engine/Log.h"

#include <functional>

class Object;

class Livestock : public Actor, public MakeObjectInterface
{
public:
    /// Its kind record.
    Object* object() const { return PENDING("producing: Livestock::object"), nullptr; }
    /// Runs once, when a bought animal is placed or given up.
    void setActionOnPlaced(std::function<void()> action) { m_actionOnPlaced = std::move(action); }
    /// A pasture has taken the bought animal: pays for it and tells the server.
    void onPlaced() { PENDING("producing: Livestock::onPlaced"); }
    void objectPurchased(bool) override { PENDING("producing: Livestock::objectPurchased"); }

private:
    std::function<void()> m_actionOnPlaced;
};

// PENDING producing: each makes its own product
// clang-format off
class Chicken : public Livestock {};
class Cow : public Livestock {};
class Pig : public Livestock {};
class Sheep : public Livestock {};
// clang-format on
