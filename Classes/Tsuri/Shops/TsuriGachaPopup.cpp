/*
 * Asks the player to confirm a pull of a fishing gacha, and sends it. The base class runs the
 * purchase and asks this one for the price, for whether the gacha is still offered, and to send
 * the request once it is paid. Before that, onBuy() checks for room, and for enough fish balls
 * where they are the price. The list of prizes opens on top of the popup.
 */
#include "Tsuri/Shops/TsuriGachaPopup.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Gacha/PullPayment.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "Toolkit/MsgBox.h"
#include "Toolkit/openOver.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"
#include "Tsuri/Shops/TsuriFishballGachaDetailUI.h"
#include "Tsuri/Shops/TsuriGachaDetailUI.h"
#include "Tsuri/Shops/TsuriGachaShop.h"
#include "Tsuri/Shops/tsuriGachas.h"

namespace {

bool isForFishBalls(const GachaInfo& gacha)
{
    return gacha.gachaType == "TSURI_FISHBALL";
}

} // namespace

Ref<TsuriGachaPopup> TsuriGachaPopup::createFromUIFile(const GachaInfo& gacha)
{
    // Both layouts are read into the same class, so both need the names that it binds.
    const auto popup =
        readUI<TsuriGachaPopup>(isForFishBalls(gacha) ? "gacha_popup_currency" : "tsuri_gacha_popup");
    if (popup)
        popup->setGachaInfo(&gacha);
    return popup;
}

void TsuriGachaPopup::onUILoaded()
{
    GachaPull::onUILoaded();
    on("on_list", [this] { onListBtn(); });
}

bool TsuriGachaPopup::open()
{
    if (!GachaPull::open())
        return false;
    // The lesson starts on each opening until its file exists.
    if (isForFishBalls(*m_gacha) && !FileMgr::instance()->isExist("", "tutorial_fishball_gacha_done"))
        TsuriTutorialMgr::instance()->startLessons("TSURI_FISHBALL_GACHA", "fishball_gacha", true);
    return true;
}

void TsuriGachaPopup::showPrice(const Price& price)
{
    GachaPull::showPrice(price);
    IconUtil::showPrice(m_heldIcon, price, true);
    // What the player holds of the kind that this price asks for, so it changes along with the
    // price.
    m_held->setString(make_string::formatNumber(payment::held(price)));
}

void TsuriGachaPopup::onBuy()
{
    // Room is checked before payment, so that nobody pays for a prize that he cannot take.
    if (!tsuriGachas::expectRoomForPrize(*m_gacha))
        return;
    // Nothing else pays for these.
    if (fixedPrice().id == CURRENCY_FISH_BALL && !payment::isAffordable({fixedPrice()}))
        MsgBox::show(STR::get("NOT_ENOUGH_JEWEL"));
    else
        GachaPull::onBuy();
}

void TsuriGachaPopup::onListBtn()
{
    // Without odds there is nothing to list, so no page is opened.
    if (m_gacha->probList.empty())
        return logAssert("gacha output list is empty");
    if (isForFishBalls(*m_gacha))
        openOver(this, TsuriFishballGachaDetailUI::createFromUIFile(*m_gacha));
    else
        openOver(this, TsuriGachaDetailUI::createFromUIFile(*m_gacha));
}

Price TsuriGachaPopup::price() const
{
    return tsuriGachas::priceOf(*m_gacha);
}

bool TsuriGachaPopup::isOffered() const
{
    return tsuriGachas::isOpen(*m_gacha);
}

void TsuriGachaPopup::send(const PullPayment& paid)
{
    Comm* comm = Comm::instance();
    const std::vector<int> gachaIds = {m_gacha->gachaId};
    // The way of paying picks the request: gems go with the "Cost" one, all else with the other.
    // Both carry the attachment of the payment.
    paid.isInGems() ? comm->tsuriGachaPickCost(gachaIds, paid.attachment())
                    : comm->tsuriGachaPick(gachaIds, paid.attachment());
    if (auto* shop = StageTsuri::g_stageTsuri->shown<TsuriGachaShop>())
        shop->refreshHUD(); // the price has gone already
}
