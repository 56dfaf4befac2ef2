/*
 * The screen keeps only the slot and looks its listing up anew for each use, because the map in
 * RoadsideShopMgr can change while it is open. Advertising and deleting both go through
 * withLock(), which has the listing reserved, runs the deed on the locked box and then closes the
 * screen. For a listing without a running advert, refresh() hands over to the switch and countdown
 * of ListingUI.
 */
#include "Market/RoadsideShopModUI.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/ItemInfo.h"
#include "Market/RoadsideShopMgr.h"
#include "Market/dealing.h"

Ref<RoadsideShopModUI> RoadsideShopModUI::createFromUIFile()
{
    auto screen = readUI<RoadsideShopModUI>("freemarket_sale_info_hj");
    if (!screen)
        logAssert("RoadsideShopModUI loading failed.");
    return screen;
}

void RoadsideShopModUI::onUILoaded()
{
    ListingUI::onUILoaded();
    on("onAdvertise", [this] { onAdvertise(); });
    on("onDelete", [this] { onDelete(); });
    m_deletePrice->setString(std::to_string(DataMgr::factors().roadShopGemToDeleteItem));
}

RBox* RoadsideShopModUI::listing() const
{
    RBox* found = RoadsideShopMgr::instance()->find(m_slot);
    if (!found)
        ScreenLog::instance()->log(kLogTrace, "%s",
                                   m_slot == 0 ? "m_slot is 0." : "slot should be existing.");
    return found;
}

void RoadsideShopModUI::refresh()
{
    const RBox* shown = listing();
    if (!shown)
        return;
    if (shown->isAd)
        player()->run("ad_already");
    else
        offerAdvert();
    // For an unknown item, the icon and numbers stay as they were.
    if (const Item* item = DataMgr::instance()->getItem(shown->itemId)) {
        m_icon->swapPicture(item->iconFile());
        m_count->setString(make_string::format("x%d", shown->itemCount));
        m_price->setString(std::to_string(shown->itemPrice));
    }
}

void RoadsideShopModUI::closeIfSold()
{
    if (const RBox* shown = listing(); shown && shown->isSold)
        close();
}

void RoadsideShopModUI::switchAdvert(bool isOn)
{
    // offerAdvert() gets here through the virtual call, so the button also goes off during a wait
    // and comes back when it ends.
    ListingUI::switchAdvert(isOn);
    m_advertiseBtn->setEnabled(isOn);
}

void RoadsideShopModUI::onAdvertise()
{
    if (const RBox* shown = listing(); shown && shown->isAd)
        return void(ScreenLog::instance()->log(kLogTrace, "advertisement setting logic error."));
    // withLock() takes a plain function pointer, so a deed can't capture anything and works from
    // the locked box.
    withLock([](RBox& locked) {
        // One reading of the clock serves both the request and the wait, so they start at the same
        // second.
        const std::int64_t now = EnvMgr::instance()->serverNow();
        locked.isAd = true;
        Comm::instance()->roadshopAdCreate(locked.clientActionId, locked.slot, now);
        beginAdvertWait(now);
        return true;
    });
}

void RoadsideShopModUI::onDelete()
{
    // Too few gems are noticed before anything is locked.
    if (!listing() || !expectGems(DataMgr::factors().roadShopGemToDeleteItem))
        return;
    withLock([](RBox& locked) {
        // A failed payment leaves the listing in its slot and the screen open.
        if (!dealing::spend(PlumvexCaller::MONEY_U_ROADSHOP_ITEM_DELETE_RoadshopItemDelete, CURRENCY_GEM,
                            DataMgr::factors().roadShopGemToDeleteItem, dealing::codeOf(locked)))
            return false;
        Comm::instance()->roadshopDeleteCost(locked.clientActionId, locked.slot);
        // Comes after the other uses of locked, which may lie in the map.
        RoadsideShopMgr::instance()->erase(locked.slot);
        return true;
    });
}

void RoadsideShopModUI::withLock(bool (*deed)(RBox&))
{
    const RBox* shown = listing();
    if (!shown || Stage::g_stage->isPacketLoadingVisible())
        return;
    // The lock may be granted after the screen has gone, hence the weak pointer. The chain stops
    // at the first false: no deed on a closed screen, and no closing after a failed deed.
    dealing::reserve(*shown, [screen = Weak<RoadsideShopModUI>(this), deed](RBox& locked) {
        return screen && screen->isOpen() && deed(locked) && screen->close();
    });
}

bool RoadsideShopModUI::pbTouchBegan(Touch* touch)
{
    if (const RBox* shown = listing())
        ItemInfo::showIfTouched(this, m_icon, shown->itemId, touch->location());
    return true;
}

bool RoadsideShopModUI::pbTouchEnded(Touch*)
{
    ItemInfo::hide(this);
    return false;
}
