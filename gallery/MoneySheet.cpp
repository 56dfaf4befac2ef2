// The money bar: coins arrive one after another, a touch on a currency explains it, and icons react.
#include "gallery/MoneySheet.h"

#include "Base/STR.h"
#include "Data/DataMgr.h"
#include "Hud/MoneyHUD.h"
#include "Inventory/InventoryMgr.h"
#include "Toolkit/GeometryUtil.h"
#include "Toolkit/InfoUI.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Json.h"
#include "engine/View.h"

namespace gallery {

namespace {

constexpr int kArrivals = 5;
constexpr float kArrivalGap = 0.15f;
constexpr float kFlightSeconds = 0.5f;
constexpr Point kMargin{10, 12};

/// What the master data says of money.
constexpr const char* kFactors = R"({"USER_MAX_CURRENCY": 999999})";
constexpr const char* kTexts = R"({"langinfo": [
    {"id": "2", "type": "CURRENCY", "name": "Coins", "description": "Earned with orders. They buy seeds, animals and buildings."},
    {"id": "7", "type": "CURRENCY", "name": "Friendship points", "description": "Thanks from your neighbours for a visit or a helping hand."}]})";

Json::Value parsed(const char* text)
{
    Json::Value value;
    json::parse(text, value);
    return value;
}

} // namespace

// Both are defined here, where MoneyHUD is a complete type. The header only declares it, and a Ref
// to it may have to be released in either.
MoneySheet::MoneySheet() = default;
MoneySheet::~MoneySheet() = default;

void MoneySheet::onUILoaded()
{
    on("coins", [this](Node* button) { onEarnCoins(button); });
    on("gems", [this](Node* button) { onEarnGems(button); });
    on("learn", [this] { onLearn(); });
    on("pay", [this] { onPay(); });
    // Factors, texts, tutorial flags and amounts are in place before the bar is made and first
    // refreshed below.
    DataMgr::instance()->setFactors(parsed(kFactors));
    STR::setLangInfo(parsed(kTexts));
    TutorialMgr::g_tutorialFlags = {"COIN_OPEN", "GEM_OPEN"};
    InventoryMgr::instance()->setCurrency(CURRENCY_COIN, 1250, 0);
    InventoryMgr::instance()->setCurrency(CURRENCY_GEM, 40, 0);
    InventoryMgr::instance()->setCurrency(CURRENCY_FRIENDSHIP_POINT, 320, 0);

    m_bar = MoneyHUD::createFromUIFile();
    if (!m_bar)
        return;
    // It is made for the whole screen; here its right end stands in the corner of the board.
    const Size screen = View::designSize();
    // Board size less screen size brings the two upper right corners together, and the margin then
    // draws the bar inwards. With a board 600 wide and a screen 960 wide, x is 600 - 960 - 10 =
    // -370, so the bar ends at 590.
    m_bar->setPosition(Point{m_board->size().width - screen.width, m_board->size().height - screen.height} -
                       kMargin);
    m_board->addChild(m_bar);
    m_bar->refresh(true);
    m_bar->setIconEffect();
    m_bar->showGemSale(true, 0);
}

void MoneySheet::earn(CURRENCY_TYPE currency, const std::string& icon, Node* button)
{
    // The button's position counts within its own parent, so it goes through world coordinates to
    // those of the board, where the icons fly.
    const Point start = m_board->toLocal(button->parent()->toWorld(button->position()));
    const bool isGem = currency == CURRENCY_GEM;
    const Point end = m_board->toLocal(isGem ? m_bar->getGemIconWorldPos() : m_bar->getCoinIconWorldPos());
    for (int i = 0; i < kArrivals; ++i) {
        // The inventory grows at once, before the icon has left; only the bar's effect waits for
        // the landing. Five rounds bring 5 x 25 = 125 coins or 5 gems.
        InventoryMgr::instance()->addCurrency(currency, isGem ? 1 : 25);
        const auto flying = make<Picture>(icon);
        flying->setPosition(start);
        m_board->addChild(flying);
        // Delays run from 0 to 0.6 seconds, so the last icon lands after 1.1. The final call uses
        // the bar and not the icon, which has been removed by then.
        flying->run(
            sequence({delay(kArrivalGap * static_cast<float>(i)),
                      BezierUtil::accelBezierTo(flying, kFlightSeconds, end, 1.5f), removeSelf(),
                      call([this, isGem] { isGem ? m_bar->onGemEffect() : m_bar->onCoinEffect(); })}));
    }
}

void MoneySheet::onEarnCoins(Node* button)
{
    earn(CURRENCY_COIN, "coin_icon.png", button);
}

void MoneySheet::onEarnGems(Node* button)
{
    earn(CURRENCY_GEM, "gem_icon.png", button);
}

void MoneySheet::onLearn()
{
    m_level->runAction();
}

void MoneySheet::onPay()
{
    // The flag still tells the state before this press; it flips only after the effect has been
    // chosen.
    m_price->setCurrencyEffect(CURRENCY_COIN, m_isPaid ? PriceEffect::PRICE_IN : PriceEffect::PRICE_OUT);
    m_price->run();
    m_isPaid = !m_isPaid;
}

} // namespace gallery
