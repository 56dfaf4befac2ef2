// The house: its screens.
#include "House/Rooms/StageHouse.h"

#include "Base/ScreenLog.h"
#include "Comm/Comm.h"
#include "Events/EventBoardNotice.h"
#include "House/Progress/HouseDailyMissionUI.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResidentBookUI.h"
#include "House/Residents/HouseResidentCollectionUI.h"
#include "House/Residents/HouseResidentEditPopupUI.h"
#include "House/Residents/HouseResidentEditUI.h"
#include "House/Rooms/HouseHUD.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/HouseMoneyHUD.h"
#include "House/Shops/HouseBuyObjectUI.h"
#include "House/Shops/HouseExpandShop.h"
#include "House/Shops/HouseExpandShopPopupUI.h"
#include "House/Shops/HouseGachaOpenUI.h"
#include "House/Shops/HouseGachaShop.h"
#include "House/Shops/HouseGachaThemePreview.h"
#include "House/Shops/HouseShop.h"
#include "House/Visits/HouseVisitorList.h"
#include "Inventory/InventoryExpandUI.h"
#include "Progress/AchieveMgr.h"
#include "engine/Log.h"

// Opens, refreshes and closes the screens of the house on request. To open one, a method creates
// it from its UI file and hands it to present or presentOnTop with a layer from houseZ. To refresh
// or close one, it looks for the screen with shown and does nothing when it is not there, so
// callers need not know what is open. Values that a screen needs are set before it is presented,
// and the requests for the visitor list go out after that. Residents and gachas open only in the
// player's own house.
void StageHouse::showEventBoardNotice(const std::string& type)
{
    EventBoardNotice::show(*this, type);
}

void StageHouse::openBuyObjectUI(MakeObjectInterface* maker, const ObjectPriceInterface* prices)
{
    const auto dialog = HouseBuyObjectUI::createFromUIFile();
    // The maker waits for an answer, so it is told that nothing was bought when the dialog cannot
    // be loaded.
    if (!dialog)
        return maker->objectPurchased(false);
    dialog->setBuyingInfo(maker, prices);
    // The dialog asks for a price, so hidden money counters are brought back first.
    if (m_houseMoneyHUD && !m_houseMoneyHUD->isVisible())
        m_houseMoneyHUD->restore();
    present(dialog, houseZ::kScreen);
}

void StageHouse::openSiloExpandUI()
{
    present(InventoryExpandUI::createFromUIFile(Item::SILO), houseZ::kScreen);
}

void StageHouse::openBarnExpandUI()
{
    present(InventoryExpandUI::createFromUIFile(Item::BARN), houseZ::kScreen);
}

// --- Residents and visitors --------------------------------------------------------------------------------

void StageHouse::openVisitor()
{
    const auto screen = HouseVisitorList::createFromUIFile();
    if (!screen)
        return;
    present(screen, houseZ::kList);
    // The screen is up and waiting before any request goes out, so that a reply finds it.
    screen->waitForData();
    // Recommended players are asked for only when their refresh time has run out. The list of
    // visitors is asked for each time.
    if (HouseSocialMgr::instance()->getRecommendRefreshTime() <= 0)
        HouseVisitorList::requestRecommended();
    Comm::instance()->houseVisitorListGet(0);
}

void StageHouse::openHouseResidentUI()
{
    // On a visit to somebody else's house this does nothing.
    if (isOwnHouse())
        present(HouseResidentEditUI::createFromUIFile(), houseZ::kShop);
}

void StageHouse::refreshHouseResidentEditUI()
{
    if (auto* screen = shown<HouseResidentEditUI>())
        screen->refresh();
}

void StageHouse::openHouseResidentCollectionUI(int slot)
{
    if (const auto screen = HouseResidentCollectionUI::createFromUIFile()) {
        // The slot is set before the screen goes up, so it is known from the first moment it is
        // shown.
        screen->m_slot = slot;
        presentOnTop(screen, houseZ::kList);
    }
}

void StageHouse::closeHouseResidentCollectionUI()
{
    if (auto* screen = shown<HouseResidentCollectionUI>())
        screen->close();
}

void StageHouse::openHouseResidentBookUI()
{
    presentOnTop(HouseResidentBookUI::createFromUIFile(), houseZ::kScreen);
}

void StageHouse::openHouseResidentInfoUI(int residentId)
{
    if (const auto popup = HouseResidentEditPopupUI::createFromUIFile(true)) {
        // As with the slot above, the id must be there before the popup is presented.
        popup->m_residentId = residentId;
        present(popup, houseZ::kList);
    }
}

void StageHouse::openDailyMissionUI()
{
    present(HouseDailyMissionUI::createFromUIFile(), houseZ::kScreen);
}

void StageHouse::refreshDailyMissionUI()
{
    if (auto* screen = shown<HouseDailyMissionUI>())
        screen->refresh();
}

// --- The shop, gachas and the size of the room -------------------------------------------------------------

void StageHouse::openShop()
{
    const auto shop = HouseShop::createFromUIFile();
    if (!shop)
        return logAssert("Failed to load HouseShop");
    // The shop is put up before the tutorial is told.
    present(shop, houseZ::kShop);
    HouseTutorialMgr::instance()->activateHouseTutorial("STAGE_HOUSE", false); // it goes on when that closes
}

// The argument has no name and no effect: true and false both reload all tables of an open shop.
void StageHouse::refreshShop(bool)
{
    if (auto* shop = shown<HouseShop>())
        shop->reloadAllTableData();
}

void StageHouse::onHouseShopRoomCoinGet()
{
    // The list of new marks is brought up to date even when the shop is closed, and before an open
    // shop handles the news.
    HouseMgr::instance()->refreshNewMarkList();
    if (auto* shop = shown<HouseShop>())
        shop->onHouseShopRoomCoinGet();
}

void StageHouse::openGacha()
{
    if (isOwnHouse())
        present(HouseGachaShop::createFromUIFile(), houseZ::kShop);
}

void StageHouse::refreshGacha()
{
    // Each of the three places is refreshed by itself: the shop and the preview may be closed
    // while the HUD still shows the number of tickets.
    if (auto* shop = shown<HouseGachaShop>())
        shop->refresh();
    if (auto* preview = shown<HouseGachaThemePreview>())
        preview->refresh();
    if (m_houseHUD)
        m_houseHUD->refreshGachaTicket();
}

void StageHouse::scrollGacha(int gachaId)
{
    // When the gacha shop is not open the wish is dropped, not kept for later, so the shop must be
    // opened first.
    if (auto* shop = shown<HouseGachaShop>())
        shop->scrollToGachaId(gachaId);
}

void StageHouse::openHouseGachaOpenUI(int mode, int residentId, int previousLevel, int previousExp)
{
    // Only a level gained counts for the achievements and may change the score. No object was
    // placed, so the score flies from the middle of the screen, which is what true asks for.
    if (mode == HouseGachaOpenUI::MODE_LEVEL_UP) {
        AchieveMgr::instance()->onHouseResidentLevelUp(residentId);
        showHouseScoreAction(true);
    }
    presentOnTop(HouseGachaOpenUI::createFromUIFile(static_cast<HouseGachaOpenUI::MODE>(mode), residentId,
                                                    previousLevel, previousExp),
                 houseZ::kScreen);
}

void StageHouse::openHouseGachaOpenUI(const Reward* reward)
{
    // The reward must not be null, for it is dereferenced without a check.
    presentOnTop(HouseGachaOpenUI::createFromUIFile(*reward), houseZ::kScreen);
}

void StageHouse::openExpandShop()
{
    present(HouseExpandShop::createFromUIFile(), houseZ::kShop);
}

void StageHouse::refreshExpandShop()
{
    if (auto* shop = shown<HouseExpandShop>())
        shop->refresh();
}

void StageHouse::showHouseExpandShopChangeUI(const HouseRoomInfo* room)
{
    // A null room is allowed here and opens nothing.
    if (room)
        presentOnTop(HouseExpandShopChangeUI::createFromUIFile(*room), houseZ::kScreen);
}
