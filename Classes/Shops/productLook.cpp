/*
 * Puts products and prices into the nodes of a popup. showProduct() draws the picture first and
 * hides it again if a figure could be placed in the holder. showPriceTag() centres icon and amount
 * as a pair, and refusesGrown() stops a sale and tells the player why. The product's type decides
 * which manager its id is looked up in.
 */
#include "Shops/productLook.h"

#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "Hud/IconUtil.h"
#include "Inventory/RewardLook.h"
#include "Modes/StageInterface.h"
#include "Residents/Resident.h"
#include "Residents/ResidentMgr.h"
#include "engine/Label.h"
#include "engine/Picture.h"

namespace {

/// Of the icon's middle and of the amount's left edge, before both make room for the amount.
constexpr float kIconX = 22;
constexpr float kAmountX = 37;

bool isFarmResident(const Reward& product)
{
    return product.type == "RESIDENT" || product.type == "RESIDENT_MAIL";
}

bool isLodger(const Reward& product)
{
    return product.type == "HOUSE_RESIDENT" || product.type == "HOUSE_RESIDENT_MAIL";
}

/// False for what is nobody.
bool showFigure(const Reward& product, Node* holder, Point feet)
{
    const int id = static_cast<int>(product.id);
    if (isFarmResident(product)) {
        const ResidentInfo* resident = DataMgr::instance()->getResidentInfo(id);
        // Also false when no data is found for the id; showProduct() then leaves the picture as it
        // is.
        return resident && Resident::showIn(holder, *resident, feet);
    }
    if (isLodger(product)) {
        const HouseResidentInfo* lodger = HouseMgr::instance()->getHouseResidentInfo(id);
        return lodger && HouseResident::showIn(holder, *lodger, feet);
    }
    return false;
}

} // namespace

void showProduct(const Reward& product, Picture* picture, Node* holder, Point feet, Label* name)
{
    RewardLook::withFace(product).show(picture, name);
    // Clears the figure of the product shown before, even if the new one is a mere picture. So the
    // holder must contain nothing that has to stay.
    holder->removeAllChildren();
    if (showFigure(product, holder, feet))
        picture->setVisible(false);
}

void showPriceTag(const PriceList& prices, Picture* icon, Label* amount)
{
    icon->setVisible(false);
    amount->setString(prices.empty() ? "" : std::to_string(prices.back().value));
    if (prices.empty())
        return;
    IconUtil::showPrice(icon, prices.back(), true);
    // Both move left by half the amount's width, which keeps the pair centred. An amount 20 wide
    // puts the icon's middle at 22 - 10 = 12 and the amount's left edge at 37 - 10 = 27. The text
    // has to be set before it is measured.
    const float half = amount->size().width / 2;
    icon->setPosition(kIconX - half, icon->position().y);
    amount->setPosition(kAmountX - half, amount->position().y);
}

bool refusesGrown(const Reward& product)
{
    const int id = static_cast<int>(product.id);
    const bool isGrown = (isFarmResident(product) && ResidentMgr::instance()->isMaxLevel(id)) ||
                         (isLodger(product) && HouseResidentMgr::instance()->isMaxLevel(id));
    if (isGrown)
        StageInterface::m_instance->showMessage(STR::get("MAIL_RESIDENT_LEVEL_MAX"), 0, 0);
    return isGrown;
}
