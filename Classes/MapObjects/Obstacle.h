// What was on the land before the farm, and is cleared away with a tool.
#pragma once

#include "MapObjects/MapObject.h"

class Obstacle : public MapObject
{
public:
    Kind kind() const override { return Kind::Obstacle; }
    bool isMovable() override { return false; }
    void onTargeted() override;
    void onTouched(Touch* touch) override;
    // PENDING placing: Obstacle::onDragRemove, isDeletable, deleteObject, onRemoveEnd

    /// The land for sale on which a wild tree, a rock or a puddle stood when it was last touched.
    MapObject* plot() const { return m_plot; }

private:
    Weak<MapObject> m_plot;
};

class Rock : public Obstacle
{
public:
    Kind kind() const override { return Kind::Rock; }
};

class Puddle : public Obstacle
{
public:
    Kind kind() const override { return Kind::Puddle; }
};
