/*
 * Runs the popup that asks for an unlock price in coins, gems or both and hands the payment to the
 * building. openFor makes it and calls setBuilding, which reads the price and picks the mode that
 * open later checks and animates. The button leads to onUnlock, which unlocks directly or, when
 * coins are short, opens a child dialog that answers through objectPurchased. The price fields and
 * m_shortfallGems carry the state between these steps, and unlock turns them into a list of
 * amounts.
 */
#include "Buildings/UnlockObjectUI.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Buildings/Building.h"
#include "Data/Object.h"
#include "Farm/Stage.h"
#include "GemShop/BuyObjectUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Inventory/oneTapDeals.h"

namespace {

int held(CURRENCY_TYPE currency)
{
    return InventoryMgr::instance()->getCurrency(currency);
}

} // namespace

Ref<UnlockObjectUI> UnlockObjectUI::createFromUIFile(const char* file)
{
    return readUI<UnlockObjectUI>(file ? file : "unlock_object_ui");
}

void UnlockObjectUI::openFor(Stage& stage, Building* building, const char* file)
{
    const auto popup = building && EnvMgr::instance()->isOwnHome() ? createFromUIFile(file) : nullptr;
    if (!popup)
        return;
    popup->setBuilding(building);
    stage.present(popup);
}

UnlockObjectUI::UnlockObjectUI() = default;
UnlockObjectUI::~UnlockObjectUI() = default;

void UnlockObjectUI::onUILoaded()
{
    on("onUnlock", [this] { onUnlock(); });
    on("onClose", [this] { close(); });
}

// --- The offer ---------------------------------------------------------------------------------------------

Building* UnlockObjectUI::getBuilding() const
{
    return m_building;
}

bool UnlockObjectUI::isBoat() const
{
    return m_building && m_building->is(MapObjectKind::TsuriEntrance);
}

bool UnlockObjectUI::setBuilding(Building* building)
{
    m_building = building;
    // Reset first, so that an early return leaves None, by which open recognises a price it cannot
    // show.
    m_mode = Mode::None;
    if (!building || !readPrice())
        return false;
    // Coins decide when both are asked: 500 coins and 10 gems give Mode::Coin, with m_gemPrice
    // still at 10.
    m_mode = m_coinPrice > 0 ? Mode::Coin : m_gemPrice > 0 ? Mode::Gem : Mode::None;
    if (m_mode == Mode::None && !isBoat()) {
        logError("Unlock coin and gem are 0.");
        return false;
    }
    m_coinCount->setString(std::to_string(m_coinPrice));
    if (m_gemPrice > 0)
        m_gemCount->setString(std::to_string(m_gemPrice));
    showTexts();
    return true;
}

bool UnlockObjectUI::readPrice()
{
    // Prices of one currency are added up below, so the sums start from zero. This also ends a
    // pending shortfall when setBuilding is called again.
    m_coinPrice = m_gemPrice = m_shortfallGems = 0;
    for (const ObjectPrice& price : m_building->object()->getNextObjectPrices(false)) {
        if (price.kind != Price::Currency || (price.id != CURRENCY_COIN && price.id != CURRENCY_GEM)) {
            logError("Unavailable unlock mode.");
            return false;
        }
        (price.id == CURRENCY_COIN ? m_coinPrice : m_gemPrice) += price.value;
    }
    return true;
}

void UnlockObjectUI::showTexts()
{
    if (m_building->is(MapObjectKind::Fisher))
        return logAssert("UnlockObjectUI : Invalid Building type. (Fisher)");
    if (!isBoat() && !m_building->is(MapObjectKind::TrainStation))
        return;
    m_title->setString(STR::get(isBoat() ? "TSURI_BOAT_REPAIR_TITLE" : "TRAIN_REPAIR_TITLE"));
    m_message->setString(STR::get(isBoat() ? "TSURI_BOAT_REPAIR_MESSAGE" : "TRAIN_REPAIR_MESSAGE"));
    m_buttonText->setString(STR::get("TRAIN_REPAIR_BUTTON"));
}

bool UnlockObjectUI::open()
{
    if (!UILayerModal::open())
        return false;
    if (m_mode == Mode::None) {
        logAssert("unlock mode not set.");
        close();
        return false;
    }
    // A price of 500 coins and 10 gems for a boat runs coin_gem_mode_tsuri.
    const std::string look = m_mode == Mode::Gem ? "gem_mode"
                             : m_gemPrice > 0    ? "coin_gem_mode"
                                                 : "coin_mode";
    player()->run(isBoat() ? look + "_tsuri" : look);
    return true;
}

// --- Paying ------------------------------------------------------------------------------------------------

void UnlockObjectUI::onUnlock()
{
    // A shortfall above zero means that its dialog is still open, and a second press must not
    // start another payment.
    if (!isOpen() || !m_building || m_shortfallGems > 0 || oneTapDeals::areResting())
        return;
    if (held(CURRENCY_COIN) < m_coinPrice)
        return offerShortfall();
    // Without enough gems, a pure gem price leaves the popup open, while a mixed price closes it.
    if (checkGems(m_gemPrice))
        unlock();
    else if (m_mode == Mode::Gem)
        return;
    close();
}

bool UnlockObjectUI::checkGems(std::int64_t gems)
{
    if (held(CURRENCY_GEM) >= gems)
        return true;
    Stage::g_stage->openInsufficientDiaUI();
    return false;
}

// Turns the missing coins into gems and asks the player about them. With a price of 1000 and 700
// in hand, 300 are converted, m_coinPrice falls to 700 and m_shortfallGems takes the converted
// amount. The fields change only once the dialog has loaded, so the earlier returns leave the
// price whole.
void UnlockObjectUI::offerShortfall()
{
    const int coins = held(CURRENCY_COIN);
    const std::int64_t gems = payment::gemsFor({payment::currency(CURRENCY_COIN, m_coinPrice - coins)});
    // The dialog asks only for its own gems: those of the price must be left after it.
    if (m_gemPrice > 0 && !checkGems(m_gemPrice + gems))
        return;
    const auto dialog = BuyObjectUI::createFromUIFile();
    if (!dialog)
        return;
    dialog->setBuyingInfo(this, m_building->object());
    m_coinPrice = coins;
    m_shortfallGems = static_cast<int>(gems);
    addChild(dialog);
    dialog->open();
}

// A refusal reads the price anew, which restores the full coin price and clears the shortfall, so
// the button works again.
void UnlockObjectUI::objectPurchased(bool paid)
{
    if (paid)
        unlock();
    else
        setBuilding(m_building);
}

// Lists up to three amounts. The gems that stand in for missing coins stay apart from those of the
// price and carry a flag of their own.
void UnlockObjectUI::unlock()
{
    std::vector<UnlockValue> prices;
    if (m_mode == Mode::Coin)
        prices.push_back({CURRENCY_COIN, m_coinPrice});
    if (m_shortfallGems > 0)
        prices.push_back({CURRENCY_GEM, m_shortfallGems, true});
    if (m_gemPrice > 0)
        prices.push_back({CURRENCY_GEM, m_gemPrice});
    if (m_building)
        m_building->unlock(prices, m_shortfallGems > 0 || m_gemPrice > 0);
}
