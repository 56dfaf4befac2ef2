// The farm's stage as the wallet sees it: it shows what changes and opens what the player needs.
#pragma once

#include "Data/Item.h"

class FarmHost
{
public:
    /// Null while no farm is there.
    static FarmHost* current() { return s_current; }

    /// The order board and the notice at the station tell what the player can deliver.
    virtual void refreshOrders() = 0;
    /// The silo or the barn looks as full as it is.
    virtual void showStoreStatus(Item::INVENTORY_TYPE store) = 0;
    virtual void openInventoryFullNotice(Item::INVENTORY_TYPE store) = 0;
    /// Whether a field grows the crop, or holds it ripe.
    virtual bool isPlantedCrop(int itemId) const = 0;

    virtual void refreshHUD(bool skipCounting) = 0;
    virtual void openInsufficientDiaUI() = 0;
    virtual void readyMysteryBoxOpen() = 0;

protected:
    FarmHost() { s_current = this; }
    ~FarmHost()
    {
        if (s_current == this)
            s_current = nullptr;
    }
    FarmHost(const FarmHost&) = delete;

private:
    static inline FarmHost* s_current = nullptr;
};
