/*
 * Holds the shop's popups: one sells a rod, one exchanges goods for fish balls, and a message box
 * asks or tells. The rod popup keeps the shop id from setItem() and looks the offer up again in
 * onBuy(), where it checks price, room and balance before it sends the order. The fish ball popup
 * only supplies the offer and the order to ExchangePopup. The message box gets its type when it is
 * created, and open() picks animation and sound by it.
 */
#include "Tsuri/Shops/TsuriShopPopups.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Base/fillText.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "Shops/productLook.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Gear/RodLook.h"

namespace {

/// One goes without saying.
void showCount(Label& label, int count)
{
    // The label is hidden at 1 or less, and its text is set all the same.
    label.setVisible(count > 1);
    label.setString("x" + std::to_string(count));
}

void tellShortfall(const Price& price)
{
    // Lacking gems have a screen of their own on the stage. For other currencies a box names the
    // shortage and sets the price beside what the player holds.
    if (price.id == CURRENCY_GEM)
        return StageTsuri::g_stageTsuri->openInsufficientDiaUI();
    const std::string text =
        STR::get(price.id == CURRENCY_FISH_COIN ? "NOT_ENOUGH_FISHCOIN" : "NOT_ENOUGH_INGREDIENTS");
    if (const auto box = MsgBox::createWithFormat(text, MsgBox::OK_CURRENCY_NOTITLE)) {
        box->setCurrency(price.id, price.value, payment::held(price), false);
        box->showOnStage();
    }
}

} // namespace

// --- A rod -------------------------------------------------------------------------------------------------

Ref<TsuriShopRodPopup> TsuriShopRodPopup::createFromUIFile()
{
    return readUI<TsuriShopRodPopup>("tsuri_shop_popup");
}

void TsuriShopRodPopup::onUILoaded()
{
    on("onBuy", [this] { onBuy(); });
    on("onCancel", [this] { close(); });
}

bool TsuriShopRodPopup::open()
{
    player()->run("open");
    return UILayerModal::open();
}

void TsuriShopRodPopup::setItem(int shopId)
{
    // Kept before the lookup, so onBuy() has the id even if the rod's data is not found and the
    // labels stay unfilled.
    m_shopId = shopId;
    const TsuriMgr* data = TsuriMgr::instance();
    const TsuriShopItem* item = data->getShopItem(shopId);
    const RodInfo* rod = item ? data->getRodInfo(static_cast<int>(item->goods.id)) : nullptr;
    if (!rod)
        return logAssert("rodInfo is nullptr.");
    RodLook::of(*rod).show({.image = m_image,
                            .backdrop = m_rarityBg,
                            .grade = m_grade,
                            .color = m_color,
                            .name = m_name,
                            .water = m_type,
                            .attack = m_attack,
                            .critical = m_critical});
    m_description->setString(STR::getTsuriDescription(rod->rod_id));
    m_maxLevel->setString(
        fillText(STR::get("TSURI_ROD_MOST_LEVEL_LONG"), {data->getRodMaxLevel(rod->rank_id)}));
    m_durability->setString(std::to_string(rod->durability));
    showPriceTag({item->priceOf()}, m_priceIcon, m_price);
}

void TsuriShopRodPopup::onBuy()
{
    // Looked up anew, since the list may have been replaced while the popup was open. A tap that
    // comes after closing, or for an offer that has gone, does nothing.
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(m_shopId);
    if (!isOpen() || !item)
        return;
    const ObjectPrice price = item->priceOf();
    // Checked before close(), so an offer that cannot be ordered this way leaves the popup open.
    if (price.kind != Price::Currency || price.value < 1)
        return logAssert("Not implemented.");
    close();
    // Room comes before money: a player with a full store is told so even if he could not pay
    // either, and nothing is sent.
    if (!TsuriInventoryMgr::instance()->hasRoomForRod())
        return static_cast<void>(MsgBox::show(STR::get("TSURI_ROD_FULL")));
    if (!payment::isAffordable({price}))
        return tellShortfall(price);

    StageTsuri* stage = StageTsuri::g_stageTsuri;
    stage->showPacketLoading();
    // Both points go along with the request: where the offer was tapped in the shop, and where the
    // tool box button is.
    const Point from = stage->getShopSelectedItemWorldPos();
    const Point to = stage->getToolBoxBtnPos();
    Comm* comm = Comm::instance();
    // Gems have a request of their own, as in TsuriShop::purchase().
    price.id == CURRENCY_GEM ? comm->tsuriShopBuyCost(*item, from, to) : comm->tsuriShopBuy(*item, from, to);
}

// --- Goods for fish balls ----------------------------------------------------------------------------------

Ref<TsuriShopFishBallPopup> TsuriShopFishBallPopup::createFromUIFile()
{
    return readUI<TsuriShopFishBallPopup>("tsuri_shop_popup_fishball");
}

std::optional<EventShopOffer> TsuriShopFishBallPopup::offerOf(int shopId) const
{
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(shopId);
    // The comma logs first and then gives an empty result, which tells the base class that there
    // is no offer.
    if (!item)
        return logAssert("FishBall item is nullptr"), std::nullopt;
    // Bought is the limit less what is left: with a limit of 10 and 4 left it is 6. The fish ball
    // card reckons it in the same way, so the two agree.
    return EventShopOffer{.id = shopId,
                          .product = item->goods,
                          .prices = {item->priceOf()},
                          .limitCount = item->goods_limit,
                          .boughtCount =
                              item->goods_limit - TsuriMgr::instance()->getFishBallLeftCount(*item)};
}

void TsuriShopFishBallPopup::order(int shopId, int count)
{
    const TsuriShopItem* item = TsuriMgr::instance()->getShopItem(shopId);
    Comm::instance()->tsuriShopFishballBuy(*item, count, item->item_type);
    StageTsuri::g_stageTsuri->showPacketLoading();
}

// --- The question before and the notice after --------------------------------------------------------------

Ref<TsuriShopMsgBox> TsuriShopMsgBox::createWithFormat(TYPE type, const std::string& icon, int count,
                                                       const std::string& name, const std::string& text)
{
    const auto box = readUI<TsuriShopMsgBox>("tsuri_shop_message_box");
    if (!box)
        return nullptr;
    // Set here because open() and isQuestion() read it; until then a box counts as a notice.
    box->m_type = type;
    box->m_text->setString(!text.empty() ? text
                                         : STR::get(type == QUESTION ? "SHOP_BUY_POPUP_TITLE" : "TSURI_BUY"));
    // An empty name never reaches swapPicture(), and the picture is shown only if the swap
    // succeeds, so no old or blank icon is left in view.
    box->m_icon->setVisible(!icon.empty() && box->m_icon->swapPicture(icon));
    showCount(*box->m_count, count);
    box->m_title->setString(name);
    return box;
}

void TsuriShopMsgBox::showPrice(const ObjectPrice& price)
{
    // The cost part is made visible only here, so this has to be called for each question that has
    // a price.
    m_cost->setVisible(true);
    showPriceTag({price}, m_priceIcon, m_price);
}

void TsuriShopMsgBox::onUILoaded()
{
    on("onOk", [this] {
        // Taken out of the box before close(), so that it can still run if closing lets go of the
        // box, and a second tap finds nothing to run. Cancel closes without calling it.
        const auto onOk = std::exchange(m_onOk, {});
        if (close() && onOk)
            onOk();
    });
    on("onCancel", [this] { close(); });
}

bool TsuriShopMsgBox::open()
{
    // The animation decides between the look with two buttons and that with one, so the type has
    // to be settled before opening.
    player()->run(m_type == QUESTION ? "ok_cancel" : "ok");
    if (m_type == NOTICE)
        SoundMgr::instance()->playEff("ui_fx_tsuriBuyed.mp3");
    return UILayerModal::open();
}
