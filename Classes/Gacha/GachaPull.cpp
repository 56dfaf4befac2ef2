#include "Gacha/GachaPull.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Gacha/GachaStrip.h"
#include "Gacha/PullPayment.h"
#include "GemShop/BuyObjectUI.h"
#include "Hud/IconUtil.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"

namespace {
constexpr int kNotOffered = 90004;
}

void GachaPull::onUILoaded()
{
    UILayerModal::onUILoaded();
    on("onClose", [this] { close(); });
    for (const char* selector : {"onBuy", "onPick"})
        on(selector, [this] {
            if (isOpen()) // a second tap of the same finger finds it closed
                onBuy();
        });
}

bool GachaPull::open()
{
    if (!m_gacha)
        logAssert("Invalid gachaInfo(GachaPopup)");
    if (!m_gacha || !UILayerModal::open())
        return false;
    m_price = {price()};
    if (m_price.kind == Price::Other)
        logAssert("Invalid gacha price.");
    showPrice(m_price);
    player()->run("open");
    return true;
}

void GachaPull::showPrice(const Price& price)
{
    IconUtil::showPrice(m_priceIcon, price, true);
    m_priceLabel->setString(std::to_string(price.value));
}

// --- Paying ------------------------------------------------------------------------------------------------

void GachaPull::onBuy()
{
    if (!checkStillOnSale()) {
        close();
        return;
    }
    if (payment::isAffordable({m_price}))
        return pull();

    StageInterface* stage = StageInterface::m_instance;
    if (payment::hasGem({m_price})) {
        close();
        return stage->openInsufficientDiaUI();
    }
    if (const char* text = lackText(m_price)) {
        close();
        return stage->showMessage(STR::get(text), 0, 0);
    }
    if (const auto dialog = BuyObjectUI::createFromUIFile()) {
        m_gemsForRest = static_cast<int>(payment::gemsFor(getInsufficientPrices(false)));
        dialog->setBuyingInfo(this, this);
        dialog->m_closeCurUI = false;
        stage->presentOnTop(dialog, stageZ::kDialog);
    }
}

const char* GachaPull::lackText(const Price& price) const
{
    if (price.kind != Price::Currency)
        return nullptr;
    return price.id == CURRENCY_COIN               ? "NOT_ENOUGH_COINS"
           : price.id == CURRENCY_FRIENDSHIP_POINT ? "NOT_ENOUGH_FRPTS"
                                                   : nullptr;
}

PriceList GachaPull::getInsufficientPrices(bool) const
{
    return payment::missing({m_price});
}

bool GachaPull::checkStillOnSale()
{
    if (isOffered())
        return true;
    StageInterface* stage = StageInterface::m_instance;
    if (auto* shop = stage->shown<GachaStrip>())
        shop->refresh();
    stage->showMessage(STR::getError(kNotOffered).description, 0, 0);
    return false;
}

void GachaPull::objectPurchased(bool paid)
{
    if (paid)
        pull(m_gemsForRest);
    else
        close();
}

void GachaPull::pull(int gemsForRest)
{
    const PullPayment payment(m_price, gemsForRest);
    StageInterface::m_instance->refreshHUD(false);
    send(gemsForRest > 0 || payment::hasGem({m_price}));
    close();
}
