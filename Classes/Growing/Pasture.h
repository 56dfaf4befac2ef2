// A fenced meadow for the animals of one kind.
#pragma once

#include "MapObjects/MapObject.h"

class Pasture : public MapObject
{
public:
    Kind kind() const override { return Kind::Pasture; }
    void onTouched(Touch* touch) override;
};

// PENDING producing: each takes its own animals
// clang-format off
class ChickenCoop : public Pasture {};
class CowPasture : public Pasture {};
class PigPen : public Pasture {};
class SheepCoop : public Pasture {};
// clang-format on
