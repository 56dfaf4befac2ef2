// Trees are obstacles that an axe removes: those that grew wild, and those that were planted for their fruit.
#pragma once

#include "MapObjects/Obstacle.h"

class Tree : public Obstacle
{
public:
    Kind kind() const override { return Kind::Tree; }
    void onTouched(Touch*) override { doRandAni("click"); }
    bool deleteObject(bool withGems) override;
};

class PreExistingTree : public Tree
{
public:
    Kind kind() const override { return Kind::PreExistingTree; }
    void onTouched(Touch* touch) override { Obstacle::onTouched(touch); }
};
