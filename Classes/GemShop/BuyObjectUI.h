// Offers for gems what a price list asks beyond the player's means. It takes the gems and adds nothing: the
// requester completes his purchase with what the player holds, and tells the server.
//
// Create it, fill it, add it to the scene, then open it. On the farm, Stage::openBuyObjectUI() does that.
#pragma once

#include "GemShop/ShortfallUI.h"
#include "Toolkit/MakeObjectInterface.h"

class BuyObjectUI : public ShortfallUI
{
public:
    static Ref<BuyObjectUI> createFromUIFile();

    /// The target hears exactly one outcome. The prices are asked for now.
    void setBuyingInfo(MakeObjectInterface* target, const ObjectPriceInterface* priceSource);

    bool close() override;
    void onExit() override;

    /// Whether a purchase also closes the stage's current screen.
    bool m_closeCurUI = true;

protected:
    virtual std::int64_t gemsFor(const PriceList& missing) const;

private:
    void onBuy() override;
    void reportGemUse() const;
    void tellTarget(bool paid);

    MakeObjectInterface* m_target = nullptr;
    Ref<RefCounted> m_heldTarget;
};
