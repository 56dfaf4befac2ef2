// Repairs a rod or an accessory: for money, so much for each use since the last repair, or with one tool,
// however worn it is. Who has no tool can buy one here. The screen that the popup stands on shows the result.
#pragma once

#include "Data/Currency.h"
#include "Data/ObjectPrice.h"
#include "Platform/PlumvexCaller.h"
#include "Tsuri/Core/TsuriInfo.h"
#include "Tsuri/Gear/TsuriGearPopup.h"
#include "engine/Label.h"

#include <cstdint>
#include <string>

class TsuriRepairPopup : public TsuriGearPopup
{
public:
    void refresh() override;
    /// The tool that was missing.
    void itemPurchased() override { repairWithTool(); }

protected:
    struct Worn
    {
        std::string icon = {};
        int uses = 0;
        TsuriPrice perUse = {};
    };

    TsuriRepairPopup(CURRENCY_TYPE tool, PlumvexCaller::MoneyReason reason) : m_tool(tool), m_reason(reason)
    {
    }
    virtual Worn worn() const = 0;
    /// Tells the server, too. Tools and gems are dear: they have an action of their own.
    virtual void mend(bool isDear) = 0;

private:
    void onUILoaded() override;
    /// For all of the wear. Empty for what no money can repair.
    PriceList price() const;
    void onCurrencyUse();
    void onRepairToolUse();
    void repairWithTool();
    void repair(const PriceList& paid, bool isDear);
    void tellWhatIsMissing(const Price& price);

    Named<Picture> m_image{this, "itemImage"};
    Named<Label> m_price{this, "price"};
    Named<Picture> m_priceIcon{this, "price_icon"};
    Named<Label> m_ownPrice{this, "own_price"};
    Named<Label> m_ownGem{this, "own_gem"};
    Named<Label> m_ownTools{this, "own_repair_price"};
    const CURRENCY_TYPE m_tool;
    const PlumvexCaller::MoneyReason m_reason;
};

class TsuriRodRepairPopup : public TsuriRepairPopup
{
public:
    TsuriRodRepairPopup();
    static Ref<TsuriRodRepairPopup> createFromUIFile(int rodInstanceId);

private:
    Worn worn() const override;
    void mend(bool isDear) override;

    int m_rodInstanceId = 0;
};

class TsuriAccRepairPopup : public TsuriRepairPopup
{
public:
    TsuriAccRepairPopup();
    static Ref<TsuriAccRepairPopup> createFromUIFile(std::int64_t clientActionId);

private:
    Worn worn() const override;
    void mend(bool isDear) override;

    std::int64_t m_clientActionId = 0;
};
