// A gacha that leaves nothing to chance: the player chooses one of its residents, and pays for him.
#pragma once

#include "Data/GachaInfo.h"
#include "Gacha/GachaPurchase.h"
#include "Residents/ResidentEditPopupUI.h"
#include "Residents/ResidentPicker.h"

class GachaChoiceEvent;

/// All residents of the gacha, in its own order, whether the player has them or not.
class ChoiceGachaUI : public ResidentPicker
{
public:
    /// Null when no event offers the gacha, or it allows no further choice, of which the player is told.
    static Ref<ChoiceGachaUI> createFromUIFile(const GachaInfo& gacha);

private:
    Cards cards() const override;
    std::vector<int> listResidents() override;
    void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) override;
    void choose(const ResidentFacts& resident) override;
    bool isJustWon(int) const override { return false; }
    void onOpened() override;
    void onClosed() override {}

    Named<Label> m_gems{this, "gem"};
    const GachaInfo* m_gacha = nullptr;
};

/// The resident in full, with what he costs.
class ChoiceGachaPopup : public ResidentEditPopupUI, public GachaPurchase
{
public:
    static Ref<ChoiceGachaPopup> createFromUIFile(const GachaInfo& gacha);
    bool close() override { return ResidentSheet::close(); }

private:
    void onUILoaded() override;
    /// One whom the player does not have yet begins at the first level.
    std::optional<ResidentFacts> facts() const override;
    void show(const ResidentFacts& resident) override;
    const char* openingSequence(const ResidentFacts&) const override { return "open_1"; }

    Price price() const override { return m_gacha->price; }
    bool isOffered() const override;
    void send(const PullPayment& paid) override;
    void onPick();

    Named<Picture> m_priceIcon{this, "price_img"};
    Named<Label> m_price{this, "price"};
    Named<Label> m_timeLeft{this, "time_left"};
    const GachaInfo* m_gacha = nullptr;
};
