// What lies about on the farm for a while and holds a surprise: the mystery box, and the free and the paid
// objects of two events. The server knows their rewards, but not their places.
#pragma once

#include "MapObjects/MapObject.h"

// PENDING mystery: onTouched of the objects of both events
class Surprise : public MapObject
{
public:
    /// As if it had always been there: nothing is paid or sent.
    void settleAt(Point tile);
    void lock() { doRandAni("lock"); }
    /// It leaves the map when it has vanished.
    void hide();

    bool isMovable() override { return false; }
    void onTouched(Touch*) override { bounce(); }
};

class MysteryBox : public Surprise
{
public:
    Kind kind() const override { return Kind::MysteryBox; }
    /// A free one opens. A locked one first asks for gems.
    void onTouched(Touch* touch) override;
    void open();

    bool isTouched = false; ///< it is being opened, and hears no further touch
};

class MysteryObject : public Surprise
{
public:
    Kind kind() const override { return Kind::MysteryObject; }

    int key = 0; ///< of its reward in the event
};

class MysteryPayObject : public Surprise
{
public:
    Kind kind() const override { return Kind::MysteryPayObject; }
    /// Whether it looks as if it cost gems.
    void setPayable(bool payable);

    int key = 0; ///< of its reward in the event

private:
    Named<Node> m_freeLook{this, "node_normal", kOptional};
    Named<Node> m_paidLook{this, "node_pay", kOptional};
};
