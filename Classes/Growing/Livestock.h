// An animal in a pasture.
#pragma once

#include "Map/Actor.h"
#include "Toolkit/MakeObjectInterface.h"
#include "engine/Log.h"

#include <functional>

class Item;
class Object;
class Pasture;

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

    enum STATE : int
    {
        NO_STATE,
        HUNGRY,
        WORKING,
        GIVING, ///< its product is ready
        LOSING  ///< and has just been taken
    };
    STATE state() const { return PENDING("producing: Livestock::state"), NO_STATE; }
    std::int64_t clientActionId() const { return PENDING("producing: Livestock::clientActionId"), 0; }
    Pasture* pasture() const { return PENDING("producing: Livestock::pasture"), nullptr; }
    /// Its product.
    Item* getItem() const { return PENDING("producing: Livestock::getItem"), nullptr; }
    std::int64_t getRemainTime() { return PENDING("producing: Livestock::getRemainTime"), 0; }
    int getFlashGem() { return PENDING("producing: Livestock::getFlashGem"), 0; }
    /// The product is ready at once. Answers the client action id of its entry.
    std::int64_t finishByCost() { return PENDING("producing: Livestock::finishByCost"), -1; }
    void doWorker() { PENDING("producing: Livestock::doWorker"); }
    void onSelected() { PENDING("producing: Livestock::onSelected"); }
    void onSelectedEnd() { PENDING("producing: Livestock::onSelectedEnd"); }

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
