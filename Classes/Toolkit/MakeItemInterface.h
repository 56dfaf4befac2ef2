// What the dialogs that pay a shortfall in gems ask of the screen behind them.
#pragma once

#include <cstdint>

class Item;

class MakeItemInterface
{
public:
    virtual ~MakeItemInterface() = default;
    virtual Item* getMakingItem() { return nullptr; }
    virtual bool makeItem(Item*, bool, bool) { return false; }
    virtual std::int64_t getRemainTime() { return 0; }
    /// The price of finishing it now.
    virtual int getFlashGem() { return 0; }
    virtual bool deleteObject(bool) { return false; }
    virtual void itemPurchased() {}
};
