/*
 * Loads the house's own purchase dialog and changes how the base reckons gems and what closing
 * does.
 */
#include "House/Shops/HouseBuyObjectUI.h"

#include "House/Rooms/StageHouse.h"
#include "Inventory/Payment.h"

Ref<HouseBuyObjectUI> HouseBuyObjectUI::createFromUIFile()
{
    return readUI<HouseBuyObjectUI>("buy_object_ui");
}

bool HouseBuyObjectUI::close()
{
    const bool hasClosed = BuyObjectUI::close();
    // The HUD returns whatever the base answered, provided the stage still exists.
    if (StageHouse* stage = StageHouse::g_stageHouse)
        stage->setHUDVisible(true);
    return hasClosed;
}

std::int64_t HouseBuyObjectUI::gemsFor(const PriceList& missing) const
{
    return payment::gemsFor(missing, payment::ItemCharge::Each);
}
