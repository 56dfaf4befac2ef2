// The doors of the player's rooms, behind which his lodgers live.
#pragma once

#include "Residents/ResidentEditUI.h"

// One door. The base class handles the taps and the look, and asks these overrides who lives
// there, which screens to open and how the server is told of a new door.
class HouseResidentEditTableItem : public ResidentEditTableItem
{
    Household& household() const override;
    std::optional<ResidentFacts> occupant() const override;
    void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) const override;
    ObjectBalloon* balloonOver(Node* owner) const override;

    void openCollection() const override;
    void openPopup(int residentId) const override;
    Ref<BuyObjectUI> makeShortfallUI() const override;
    void reportPayment(CURRENCY_TYPE currency, int amount) const override;
    void enlarge(bool cost) const override;
};

// Names the classes the base table needs: the item built for a door and the badge inside it.
class HouseResidentEditTable : public ResidentEditTable
{
    Household& household() const override;
    const NodeLoader* doorClass() const override;
    ClassTable badgeClass() const override;
};

// The whole screen. Its lesson starts in beginLesson() and is saved in onClosed(), while
// onLeaving() clears the new marks. It is public, unlike the other hooks.
class HouseResidentEditUI : public ResidentEditUI
{
public:
    static Ref<HouseResidentEditUI> createFromUIFile();
    void onLeaving() override;

private:
    void showIndicatorGuide() override;
    bool isIntroduced() const override;
    void beginLesson() override;
    void onClosed() override;
    void openBook() override;
    void openGacha() override;
    std::optional<std::string> totalBonus() const override;
};
