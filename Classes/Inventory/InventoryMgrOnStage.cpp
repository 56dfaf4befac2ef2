// What the player meets on the way to his belongings: a full store, and a locked box.
#include "Inventory/InventoryMgr.h"

#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Platform/StatisticsMgr.h"
#include "Progress/AchieveMgr.h"

// Adds up what would come into the item's store: its own yield and, if its experience would
// complete the present level, the ITEM rewards of the next level that go to the same store. A
// yield of 2 with a gift of 3 asks for room for 5.
bool InventoryMgr::checkInventory(const Item* item, bool showNotice) const
{
    int adding = item ? item->makeCount : 0;
    if (item && checkLevelUp(item->makeExp)) {
        for (const Reward* reward : DataMgr::instance()->getLevelRewards(getLevel() + 1)) {
            const Item* gift =
                reward->type == "ITEM" ? DataMgr::instance()->getItem(static_cast<int>(reward->id)) : nullptr;
            if (gift && gift->inventoryType == item->inventoryType)
                adding += reward->value;
        }
    }
    if (!isInventoryFull(item, adding))
        return true;
    if (item && showNotice)
        InventoryFullNoticeUI::showOnStage(item->inventoryType);
    return false;
}

bool InventoryMgr::openMysteryBox()
{
    if (!hasMysteryBox())
        return false;
    // May be null. Only the screen steps are skipped then; paying and telling the server go on.
    Stage* farm = Stage::g_stage;
    if (m_mysteryBox.isLocked) {
        const int price = DataMgr::factors().mysteryBoxOpenGem;
        // Asked before spending, since addCurrency refuses an amount that would fall below zero
        // and only gives 0.
        if (getCurrency(CURRENCY_GEM) < price) {
            if (farm)
                farm->openInsufficientDiaUI();
            return false;
        }
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_OPEN_UNLOCK_MYSTERYBOX_OpenUnlockMysteryBox,
                                 CURRENCY_GEM, price);
        addCurrency(CURRENCY_GEM, -price);
        if (farm)
            farm->refreshHUD(false);
    }
    Comm::instance()->mysteryBoxOpen({m_mysteryBox.serverActionId});
    AchieveMgr::instance()->onOpenMysteryBox();
    if (farm)
        farm->readyMysteryBoxOpen();
    return true;
}

void InventoryMgr::closeMysteryBox()
{
    // The id must be sent before the reset, which sets it to 0 and so makes hasMysteryBox() false.
    Comm::instance()->mysteryBoxClose({m_mysteryBox.serverActionId});
    m_mysteryBox = {};
}
