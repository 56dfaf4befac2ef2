#include "Shops/productLook.h"

#include "Data/DataMgr.h"
#include "Hud/IconUtil.h"
#include "Inventory/RewardLook.h"
#include "Residents/Resident.h"
#include "engine/Label.h"
#include "engine/Picture.h"

namespace {

/// Of the icon's middle and of the amount's left edge, before both make room for the amount.
constexpr float kIconX = 22;
constexpr float kAmountX = 37;

} // namespace

void showProduct(const Reward& product, Picture* picture, Node* holder, Point feet, Label* name)
{
    RewardLook::withFace(product).show(picture, name);
    holder->removeAllChildren();
    // PENDING house: its residents stand here too, in place of their pictures
    const bool isResident = product.type == "RESIDENT" || product.type == "RESIDENT_MAIL";
    const ResidentInfo* resident =
        isResident ? DataMgr::instance()->getResidentInfo(static_cast<int>(product.id)) : nullptr;
    if (resident && Resident::showIn(holder, *resident, feet))
        picture->setVisible(false);
}

void showPriceTag(const PriceList& prices, Picture* icon, Label* amount)
{
    icon->setVisible(false);
    amount->setString(prices.empty() ? "" : std::to_string(prices.back().value));
    if (prices.empty())
        return;
    IconUtil::showPrice(icon, prices.back(), true);
    const float half = amount->size().width / 2;
    icon->setPosition(kIconX - half, icon->position().y);
    amount->setPosition(kAmountX - half, amount->position().y);
}
