// The silo and the barn. They hold nothing themselves: each shows in three steps how full its store is, and
// leads to that store's screen.
#pragma once

#include "Data/Item.h"
#include "MapObjects/MapObject.h"

class StorageBuilding : public MapObject
{
public:
    /// On the farm that is shown; null when there is none.
    static StorageBuilding* onMap(Item::INVENTORY_TYPE store);

    void onTouched(Touch* touch) override;
    /// The player may move it, whatever its record says.
    bool isDecoration() override { return false; }
    void showCurrentStatus();
    void showExpandEffect();

private:
    bool isSilo() const { return kind() == Kind::Silo; }

    Numbered<Node, 3> m_steps{this, "step_0{n}", 1, kOptional};
};

class Silo : public StorageBuilding
{
public:
    Kind kind() const override { return Kind::Silo; }
};

class Barn : public StorageBuilding
{
public:
    Kind kind() const override { return Kind::Barn; }
};
