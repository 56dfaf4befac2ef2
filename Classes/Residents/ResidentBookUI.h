// The album of the farm's residents.
#pragma once

#include "Residents/ResidentBook.h"

// Feeds farm data to ResidentBook, which drives the opening and refreshing and reaches the private
// overrides through its virtual methods.
class ResidentBookUI : public ResidentBook
{
public:
    static Ref<ResidentBookUI> createFromUIFile();

    void showBonus(ResidentBonusUI& badge, int residentId, int level) const override;

private:
    // Sizes both lists below and bounds the loop in showGifts(), so gifts past the third are not
    // shown.
    static constexpr int kBonuses = 3;

    ClassTable innerClasses() const override;
    std::vector<int> ids() const override;
    std::optional<ResidentFacts> factsOf(int residentId) const override;
    std::string iconOf(const AutoGenReward& reward) const override;
    void showGifts(const ResidentFacts& facts) override;

    Numbered<Node, kBonuses> m_bonusFrames{this, "bonus_icon_bg{n}"};
    Numbered<Picture, kBonuses> m_bonusIcons{this, "bonus_icon{n}"};
};
