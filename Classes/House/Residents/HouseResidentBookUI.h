// The album of the house's lodgers. A finger on one of their decorations shows what it is.
#pragma once

#include "Residents/ResidentBook.h"

#include <array>

// The base class drives the album through the private overrides; what is added here is the row of
// decorations and the tips over them.
class HouseResidentBookUI : public ResidentBook
{
public:
    static Ref<HouseResidentBookUI> createFromUIFile();

    void showBonus(ResidentBonusUI& badge, int residentId, int level) const override;

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;
    void onTouchEnded(Touch* touch, TouchEvent* event) override;
    void onTouchCancelled(Touch* touch, TouchEvent* event) override;

private:
    // Shared by the frames, icons and ids below, so that one index means the same decoration in
    // all three.
    static constexpr int kDecorations = 8;

    ClassTable innerClasses() const override;
    std::vector<int> ids() const override;
    std::optional<ResidentFacts> factsOf(int residentId) const override;
    std::string iconOf(const AutoGenReward& reward) const override;
    void showGifts(const ResidentFacts& facts) override;

    Named<Node> m_decorations{this, "decorations"};
    Numbered<Node, kDecorations> m_frames{this, "bonus_icon_bg{n}"};
    Numbered<Picture, kDecorations> m_icons{this, "bonus_icon{n}"};
    // Written by showGifts() and read on a touch. It is 0 where no object was found, and the frame
    // there is hidden.
    std::array<int, kDecorations> m_objectIds{};
};
