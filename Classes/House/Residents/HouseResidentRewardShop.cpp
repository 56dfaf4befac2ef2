/*
 * Lists the decorations of one resident and exchanges leaves for each of them once. The shop fills
 * its list from the resident's decoList in HouseMgr; a cell keeps just two ids and looks its
 * record up again whenever it needs it. A press on the button pays, tells the server and ends in
 * complete(). When leaves are short, a message box opens instead, and objectPurchased() leads to
 * the same complete(). Both paths check the record's exchanged flag first, and the shop's count is
 * made from that flag.
 */
#include "House/Residents/HouseResidentRewardShop.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Residents/HouseResidentEditPopupUI.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Inventory/ItemInfo.h"
#include "Inventory/award.h"
#include "Platform/PlumvexCaller.h"
#include "Progress/AchieveMgr.h"
#include "Residents/ResidentFacts.h"
#include "Toolkit/MsgBox.h"

#include <algorithm>

namespace {

constexpr Point kFeet{0, 0};

const HouseObject* objectOf(const HouseResidentDeco& deco)
{
    // Just the first reward stands for the decoration. Null means either no reward at all or an
    // object that HouseMgr does not know.
    return deco.rewards.empty() ? nullptr
                                : HouseMgr::instance()->getObject(static_cast<int>(deco.rewards.front().id));
}

void report(const HouseObject& object, int price, int leavesLeft)
{
    // The price goes in negated, as a change: with 100 leaves held and a price of 30, it reports
    // -30 and 70 left.
    PlumvexCaller::MONEY_U_BUY_ROOM_ITEM_WITH_LEAF_BuyRoomItemwithLeaf(
        HouseInventoryMgr::instance()->getLevel(), PlumvexCaller::TAG_LEAF, object.code, "", 0, 0, -price,
        leavesLeft);
}

void tellShortage(int missing, int held)
{
    const Ref<MsgBox> box =
        MsgBox::createWithFormat(STR::get("NOT_ENOUGH_LEAF"), MsgBox::OK_CURRENCY_NOTITLE);
    if (!box)
        return;
    box->setCurrency(CURRENCY_LEAF, missing, held, true);
    box->showOnStage();
}

} // namespace

// --- A decoration ------------------------------------------------------------------------------------------

void HouseResidentRewardCell::onUILoaded()
{
    on("onExchange", [this] { onExchange(); });
}

HouseResidentDeco* HouseResidentRewardCell::deco() const
{
    // The pointer leads into HouseMgr's own list, so a write through it changes the shared record,
    // and it must not be kept while that list may change. A result that is not null also promises
    // a first reward and a known object, which is why callers use rewards.front() and objectOf()
    // without a check.
    HouseResidentInfo* resident = HouseMgr::instance()->getHouseResidentInfo(m_residentId);
    if (!resident)
        return nullptr;
    const auto deco = std::ranges::find(resident->decoList, m_exchangeId, &HouseResidentDeco::exchangeId);
    return deco != resident->decoList.end() && objectOf(*deco) ? &*deco : nullptr;
}

void HouseResidentRewardCell::setInfo(const HouseResidentDeco& info)
{
    // The ids are taken even for a record that cannot be shown. Otherwise a cell used again would
    // still act for its former decoration.
    m_residentId = info.houseResidentId;
    m_exchangeId = info.exchangeId;
    const HouseObject* object = objectOf(info);
    if (!object)
        logAssert(info.rewards.empty() ? "houseResidentDeco is empty." : "houseObject not found.");
    // Also shows a cell again that an earlier bad record had hidden.
    setVisible(object);
    if (!object)
        return;
    setName("deco_" + object->code);
    m_icon->swapPicture(object->code + "_icon.png");
    m_name->setString(object->getName());
    m_price->setString(std::to_string(info.price));
    Player::of(this)->run(info.exchanged ? "exchanged" : "normal");
}

void HouseResidentRewardCell::showItemInfo(Point finger) const
{
    const HouseResidentDeco* shown = deco();
    if (shown && m_icon->hit(finger))
        ItemInfoDeco::showAbove(StageHouse::g_stageHouse, finger, "HOUSE_OBJECT",
                                static_cast<int>(shown->rewards.front().id));
}

PriceList HouseResidentRewardCell::price() const
{
    const HouseResidentDeco* wanted = deco();
    // Without a record the price is zero leaves, so whoever means to pay must check deco() first,
    // as onExchange() and objectPurchased() do.
    return {payment::currency(CURRENCY_LEAF, wanted ? wanted->price : 0)};
}

void HouseResidentRewardCell::onExchange()
{
    HouseResidentDeco* wanted = deco();
    if (!wanted)
        return logAssert("m_info is empty.");
    if (wanted->exchanged)
        return;
    // Read before the payment, since both results are reckoned from it: a price of 50 with 20 held
    // lacks 30, and a price of 30 with 100 held leaves 70.
    const int held = HouseInventoryMgr::instance()->getCurrency(CURRENCY_LEAF);
    if (!payment::pay(price()))
        return tellShortage(wanted->price - held, held);
    Comm::instance()->houseResidentDecoExchange(m_residentId, m_exchangeId);
    report(*objectOf(*wanted), wanted->price, held - wanted->price);
    complete(*wanted);
}

PriceList HouseResidentRewardCell::getInsufficientPrices(bool) const
{
    return payment::missing(price());
}

void HouseResidentRewardCell::objectPurchased(bool paid)
{
    HouseResidentDeco* wanted = deco();
    // This runs apart from the press that found too few leaves, so the record is looked up and its
    // flag checked once more before anything is taken.
    if (!paid || !wanted || wanted->exchanged)
        return;
    // Takes the leaves that are there, the rest being covered by gems. The server hears of it
    // through a request of its own, unlike a purchase with leaves alone.
    payment::payWhatIsHeld(price());
    Comm::instance()->houseResidentDecoExchangeCost(m_residentId, m_exchangeId);
    complete(*wanted);
}

/// It is paid.
void HouseResidentRewardCell::complete(HouseResidentDeco& given)
{
    const Reward& reward = given.rewards.front();
    // Must come before the counts are refreshed below, as they are made from this flag.
    given.exchanged = true;
    AchieveMgr::instance()->onHouseGetDecoLeaf(reward.value);
    HouseAchieveMgr::instance()->onGetDecoLeaf(reward.value);
    // The credited reward is built anew with a value of 1, while the achievements above get the
    // reward's own value.
    payment::credit({.type = reward.type, .id = reward.id, .value = 1}, payment::Limit::Rises);
    showExchangeEffect(given);
    Player::of(this)->run("exchanged");
    SoundMgr::instance()->playEff("ui_fx_housing_buyItem.mp3");

    StageHouse* stage = StageHouse::g_stageHouse;
    stage->refreshHUD(false);
    if (auto* shop = stage->shown<HouseResidentRewardShop>())
        shop->refreshDecoCount();
    if (auto* popup = stage->shown<HouseResidentEditPopupUI>())
        popup->refreshDecoCount();
}

void HouseResidentRewardCell::showExchangeEffect(const HouseResidentDeco& given) const
{
    // The button's position is relative to its parent, so the parent has to turn it into a point
    // of the world.
    letFly(m_exchange->parent()->toWorld(m_exchange->position()), given.rewards.front());
}

// --- All of them -------------------------------------------------------------------------------------------

Ref<HouseResidentRewardShop> HouseResidentRewardShop::createFromUIFile(int residentId)
{
    // The resident is looked up first, so that no layout is read for an unknown one.
    auto shop = HouseMgr::instance()->getHouseResidentInfo(residentId)
                    ? readUI<HouseResidentRewardShop>("house_resident_itemlist")
                    : nullptr;
    if (!shop)
        return logAssert("HouseResidentRewardShop loading failed."), nullptr;
    // Fills the list that onUILoaded() makes, so it can come only after the layout has been read.
    shop->setHouseResidentId(residentId);
    return shop;
}

void HouseResidentRewardShop::onUILoaded()
{
    on("onClose", [this] { close(); });
    m_decorations = make<ItemList<HouseResidentRewardCell>>(
        m_tableLayer, ListLayout{.item = "house_resident_itemlist_cell"});
    m_decorations->onPress([this](HouseResidentRewardCell& cell, bool isDown) {
        if (isDown)
            cell.showItemInfo(m_decorations->lastTouch());
        else
            ItemInfo::hide(StageHouse::g_stageHouse);
    });
}

void HouseResidentRewardShop::setHouseResidentId(int id)
{
    const HouseResidentInfo* resident = HouseMgr::instance()->getHouseResidentInfo(id);
    if (!resident)
        return;
    // Set before refreshDecoCount(), which finds the resident by this id.
    m_residentId = id;
    refreshDecoCount();
    HouseResident::showIn(m_figure, *resident, kFeet);
    m_rank->showPicture(rankStarsFile(resident->getRankToInt()));
    // The filler holds the id, not the resident, and checks the index against the list as it is
    // when a cell is filled. With four decorations, index 3 is shown and index 4 hides its cell.
    m_decorations->show(resident->decoList.size(), [id](HouseResidentRewardCell& cell, int index) {
        const HouseResidentInfo* shown = HouseMgr::instance()->getHouseResidentInfo(id);
        const bool isThere = shown && index < std::ssize(shown->decoList);
        cell.setVisible(isThere);
        if (isThere)
            cell.setInfo(shown->decoList[static_cast<std::size_t>(index)]);
    });
    m_decorations->scrollTo(0);
}

void HouseResidentRewardShop::refreshDecoCount()
{
    const HouseResidentInfo* resident = HouseMgr::instance()->getHouseResidentInfo(m_residentId);
    if (!resident)
        return;
    // Two exchanged out of five give "2/5".
    const auto exchanged = std::ranges::count(resident->decoList, true, &HouseResidentDeco::exchanged);
    m_decoCount->setString(std::to_string(exchanged) + "/" + std::to_string(resident->decoList.size()));
}
