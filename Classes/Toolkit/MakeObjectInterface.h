// Who wanted to buy something, as the dialog that pays a shortfall in gems sees him.
#pragma once

class MakeObjectInterface
{
public:
    virtual ~MakeObjectInterface() = default;
    /// Asked before gems are taken. With false the buyer has told the player why, and the dialog closes.
    virtual bool checkStillOnSale() { return true; }
    /// Heard exactly once. True: gems have paid what was missing, and the purchase is now to be completed.
    virtual void objectPurchased(bool paid) = 0;
};
