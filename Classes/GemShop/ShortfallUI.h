// What the dialogs have in common that offer for gems what the player lacks: a row of the missing things, and
// one price for them, which is shown, checked and taken.
#pragma once

#include "Data/ObjectPrice.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

#include <cstdint>

class ShortfallUI : public UILayerModal
{
public:
    /// Gems are not bought with gems: where they are what is missing, the player is told so in its place.
    bool open() override;

protected:
    static constexpr int kMostSlots = 6;

    void onUILoaded() override;
    virtual void onBuy() = 0;

    /// As many as the UI file has slots for.
    void showShortfall(const PriceList& missing, std::int64_t gems);
    bool hasEnoughGems() const;
    /// Only once hasEnoughGems().
    int necessaryGem() const { return static_cast<int>(m_necessaryGem); }
    void spendGems() const;
    void closeForLackOfGems();

    Named<Label> m_message{this, "message"};
    Numbered<Picture, kMostSlots> m_icons{this, "icon_item_{n}", 1, kOptional};

private:
    Numbered<Label, kMostSlots> m_counts{this, "count_item_{n}", 1, kOptional};
    Named<Label> m_gemCount{this, "count_gem"};
    std::int64_t m_necessaryGem = 0;
    bool m_hasGemPrice = false;
};
