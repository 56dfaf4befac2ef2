// A fenced meadow for the animals of one kind.
#pragma once

#include "MapObjects/MapObject.h"

class Livestock;

class Pasture : public MapObject
{
public:
    Kind kind() const override { return Kind::Pasture; }
    void onTouched(Touch* touch) override;

    /// Takes a bought animal of its kind onto a free spot. False when it does not.
    virtual bool addLivestock(Livestock* animal);
    bool isFull() const;
    bool hasAnimals() const;
    /// The nearest other one that is still producing, or null.
    Livestock* getWorkingLivestock(const Livestock* beside) const;
    /// The first of that kind that is in this ObjectItem::ITEM_STATUS, or null. Its place counts from the
    /// pasture's.
    Node* findAnimal(int objectId, int status) const;
};

// PENDING producing: each takes its own animals
// clang-format off
class ChickenCoop : public Pasture {};
class CowPasture : public Pasture {};
class PigPen : public Pasture {};
class SheepCoop : public Pasture {};
// clang-format on
