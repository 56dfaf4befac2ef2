// What lies about on the farm for a while and holds a surprise: the mystery box, and the free and the paid
// objects of two events. The server knows their rewards, but not their places.
#pragma once

#include "Data/Reward.h"
#include "MapObjects/MapObject.h"

class MysteryEvent;

class Surprise : public MapObject
{
public:
    /// As if it had always been there: nothing is paid or sent.
    void settleAt(Point tile);
    void lock() { doRandAni("lock"); }
    /// Whether it looks as if it cost gems.
    void setPayable(bool payable);
    /// It leaves the map when it has vanished.
    void hide();

    bool isTouchable() override { return true; } ///< on visits, too
    bool isMovable() override { return false; }
    void onTouched(Touch*) override { bounce(); }

private:
    Named<Node> m_freeLook{this, "node_normal", kOptional};
    Named<Node> m_paidLook{this, "node_pay", kOptional};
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

/// What an event leaves on the beach. The game knows what is inside, and books it when the request leaves.
class WashedUp : public Surprise
{
public:
    void onTouched(Touch* touch) override;
    /// Null once it is gone, or its event is over.
    const Reward* reward() const;
    /// From the farm, and from the event.
    virtual void takeAway() = 0;

    int key = 0;            ///< of its reward in the event
    bool isTouched = false; ///< it is being opened, and hears no further touch

protected:
    virtual MysteryEvent* event() const = 0;
    virtual void open() = 0;
};

class MysteryObject : public WashedUp
{
public:
    Kind kind() const override { return Kind::MysteryObject; }
    void takeAway() override;

private:
    MysteryEvent* event() const override;
    void open() override;
};

class MysteryPayObject : public WashedUp
{
public:
    Kind kind() const override { return Kind::MysteryPayObject; }
    void takeAway() override;
    bool isLocked() const;
    /// Opens a locked one for gems, if the player has enough.
    void pay();

private:
    MysteryEvent* event() const override;
    void open() override;
    void give(bool forGems);
};
