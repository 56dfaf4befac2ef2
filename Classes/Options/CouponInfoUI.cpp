#include "Options/CouponInfoUI.h"

#include "Base/ScreenLog.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/readUI.h"

#include <string>

Ref<CouponInfoUI> CouponInfoUI::createFromUIFile()
{
    auto popup = readUI<CouponInfoUI>("clover_info_ui");
    if (!popup)
        logAssert("Failed to load level ui.");
    return popup;
}

void CouponInfoUI::onUILoaded()
{
    enableTouchWithPriority(kLowestZ); // before everybody else
    refresh();
}

void CouponInfoUI::refresh()
{
    const auto show = [](Label* label, CURRENCY_TYPE currency) {
        label->setString(std::to_string(InventoryMgr::instance()->getCurrency(currency)));
    };
    show(m_green, CURRENCY_BLUE_MARBLE);
    show(m_copper, CURRENCY_YELLOW_MARBLE);
    show(m_silver, CURRENCY_RED_MARBLE);
    show(m_gold, CURRENCY_RAINBOW_MARBLE);
}

bool CouponInfoUI::onTouchBegan(Touch*, TouchEvent*)
{
    removeFromParent();
    return false;
}
