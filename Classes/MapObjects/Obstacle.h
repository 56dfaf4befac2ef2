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

    /// Taken as soon as the tool is over it: it goes at once, or what is missing is offered for gems.
    bool onDragRemove(Touch* touch, Item* tool) override;
    bool isDeletable() override { return !m_deleting; }
    /// Takes the price, tells the server and lets it fall. False, and nothing changes, when it is going
    /// already or cannot be paid.
    bool deleteObject(bool withGems) override;
    /// It has been cut, and now drops away.
    virtual void onRemoveEnd();

    /// The land for sale on which a wild tree, a rock or a puddle stood when it was last touched.
    MapObject* plot() const { return m_plot; }

protected:
    /// False when the player is too young a farmer: he is then told the level, under his finger.
    bool checkLevel(int level, Touch* touch);

    /// It is cut, and goes on to onRemoveEnd().
    void fall();

    bool m_deleting = false;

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
