/*
 * Shows up to four items that an action would use up and runs the callback for the answer.
 * setSpendingInfo() stores both callbacks and the ids of the shown items, which the touch methods
 * use for the item balloon. Each answer goes through answer(), which runs its callback and then
 * closes; close() drops both callbacks.
 */
#include "GemShop/ConfirmSpendUI.h"

#include "Base/ScreenLog.h"
#include "Data/Item.h"
#include "Inventory/ItemInfo.h"
#include "engine/Touch.h"

#include <ranges>

Ref<ConfirmSpendUI> ConfirmSpendUI::createFromUIFile()
{
    return readUI<ConfirmSpendUI>("alert_use_up");
}

void ConfirmSpendUI::onUILoaded()
{
    on("onUse", [this] { answer(m_onUse); });
    on("onClose", [this] { answer(m_onStop); });
}

void ConfirmSpendUI::setSpendingInfo(const std::vector<Item*>& items, Callback onUse, Callback onStop)
{
    // The stop callback may be left out, but without a use callback or items there is nothing to
    // ask.
    if (!onUse || items.empty())
        return logAssert("Invalid spending info.");
    m_onUse = std::move(onUse);
    m_onStop = std::move(onStop);
    m_shownItemIds.clear();
    for (const Item* item : items | std::views::take(m_icons.size())) {
        // The number of ids so far is the next free slot, so icons and ids stay in step.
        m_icons[m_shownItemIds.size()]->swapPicture(item->iconFile());
        m_shownItemIds.push_back(item->id);
    }
    // Seven items fill four slots and play "item_count_4".
    player()->run("item_count_" + std::to_string(m_shownItemIds.size()));
}

/// The callback is a copy, for it may close this dialog.
void ConfirmSpendUI::answer(Callback callback)
{
    if (callback)
        callback();
    close();
}

bool ConfirmSpendUI::close()
{
    m_onUse = nullptr;
    m_onStop = nullptr;
    return UILayerModal::close();
}

bool ConfirmSpendUI::isBoardTouched(Touch* touch)
{
    // A second hasty tap on what opened it must not dismiss it unread.
    return !player()->running().empty() || UILayerModal::isBoardTouched(touch);
}

bool ConfirmSpendUI::pbTouchBegan(Touch* touch)
{
    for (std::size_t slot = 0; slot < m_shownItemIds.size(); ++slot)
        if (ItemInfo::showIfTouched(this, m_icons[slot], m_shownItemIds[slot], touch->location()))
            break;
    return true;
}

bool ConfirmSpendUI::pbTouchEnded(Touch*)
{
    ItemInfo::hide(this);
    return true;
}
