// A plot of land that is not yet part of the farm. It lies flat under whatever grows on it.
#pragma once

#include "MapObjects/Obstacle.h"

class MapExpand : public Obstacle
{
public:
    Kind kind() const override { return Kind::MapExpand; }
    int calcZOrder() override { return static_cast<int>(tilePos().y); }
    bool yieldsToPictures() const override { return true; }
    void onTouched(Touch* touch) override;
    /// The farm cannot be touched from now until the effect has ended.
    bool deleteObject(bool withGems) override;
    void onDeleteEffectEnd();

private:
    int hitAt(Point world) override;
    void onUILoaded() override;
};
