// A field, on which one crop at a time is sown, grows and is harvested.
#pragma once

#include "MapObjects/MapObject.h"

class Field : public MapObject
{
public:
    Kind kind() const override { return Kind::Field; }
    void onTouched(Touch* touch) override;
    /// It glows while a popup is about it.
    void setSelectedMark(bool selected);
    /// Offers the dragged seed to the field under the finger.
    static void sowAt(Touch* touch, Item* seed);
    /// Sends what the drag has sown.
    static void onDragEndMake();
};
