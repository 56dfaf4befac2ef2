// Furniture on the floor of a room: chairs, tables, lamps, and the rugs under them.
#pragma once

#include "House/Rooms/HouseMapObject.h"

class HouseDecoration : public HouseMapObject
{
public:
    bool pbTouchBegan(Touch* touch) override;
    void onTouched(Touch* touch) override;
    void playTouchSound() override;
    int calcZOrder() override;

protected:
    /// What belongs to the house itself takes no touches.
    virtual bool belongsToHouse() const;

private:
    bool isBackdrop() const;
};

class HouseRugDeco : public HouseDecoration
{
    bool belongsToHouse() const override;
};
