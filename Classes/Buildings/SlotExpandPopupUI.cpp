/*
 * Shows one price with its icon and runs a stored callback when the player agrees. setInfo() has
 * to come before open(), which lays out the price it stored. A price without an icon drops the
 * callback before closing, so a popup that did not open has nothing left to confirm.
 */
#include "Buildings/SlotExpandPopupUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Data/DataMgr.h"
#include "Toolkit/currencyIcons.h"

#include <utility>

namespace {

constexpr float kMiddle = 10;
constexpr float kGap = 4;
constexpr float kIconToNumber = 14;

/// Empty, and logged, for what is unknown.
std::string iconOf(const Price& price)
{
    if (price.kind == Price::Item) {
        const Item* item = DataMgr::instance()->getItem(price.id);
        if (!item)
            logAssert("Unknown price item.");
        return item ? item->iconFile() : "";
    }
    const std::string file = price.kind == Price::Currency ? currencyIcons::ofCurrency(price.id, true) : "";
    if (file.empty())
        logAssert("Unknown price type.");
    return file;
}

} // namespace

Ref<SlotExpandPopupUI> SlotExpandPopupUI::createFromUIFile()
{
    return readUI<SlotExpandPopupUI>("resident_edit_upgrade_popup");
}

void SlotExpandPopupUI::onUILoaded()
{
    on("onClose", [this] { close(); });
    on("onUpgrade", [this] { onUpgrade(); });
}

void SlotExpandPopupUI::setInfo(const Price& price, std::function<void()> onConfirmed, int slotCount)
{
    // For a single slot the title stays as it is.
    if (slotCount > 1)
        m_title->setString(fillText(STR::get("RESIDENT_SLOTS_UPGRADE"), {slotCount}));
    m_price = price;
    m_onConfirmed = std::move(onConfirmed);
}

bool SlotExpandPopupUI::open()
{
    if (!UILayerModal::open())
        return false;
    const std::string icon = iconOf(m_price);
    if (icon.empty()) {
        m_onConfirmed = nullptr;
        close();
        return false;
    }
    m_priceIcon->swapPicture(icon);
    m_priceValue->setString(std::to_string(m_price.value));

    const float numberWidth = m_priceValue->size().width;
    // With an icon 20 wide and a number 30 wide, x is 10 - (20 + 4 + 30) / 2 = -17, and the number
    // is placed at -17 + 14 + 15 = 12.
    const float x = kMiddle - (m_priceIcon->boundingBox().size.width + kGap + numberWidth) / 2;
    m_priceIcon->setPosition(x, m_priceIcon->position().y);
    m_priceValue->setPosition(x + kIconToNumber + numberWidth / 2, m_priceValue->position().y);
    player()->run("open_2");
    return true;
}

void SlotExpandPopupUI::onUpgrade()
{
    // Emptied before the call, so a second tap, even one that arrives during the call, finds
    // nothing to run.
    if (const auto onConfirmed = std::exchange(m_onConfirmed, nullptr))
        onConfirmed();
    close();
}
