/*
 * Takes a player from the buy button to the request for one pull. The price fixed at opening is
 * checked against what he owns: he pays, is told what is missing, or is asked to make up the rest
 * in gems. That last answer arrives in objectPurchased(), and both ways of paying end in pull().
 */
#include "Gacha/GachaPurchase.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Gacha/GachaStrip.h"
#include "Gacha/PullPayment.h"
#include "GemShop/BuyObjectUI.h"
#include "Inventory/Payment.h"
#include "Modes/StageInterface.h"

const ObjectPrice& GachaPurchase::fixPrice()
{
    m_price = {price()};
    if (m_price.kind == Price::Other)
        logAssert("Invalid gacha price.");
    return m_price;
}

void GachaPurchase::buyPull()
{
    if (!checkStillOnSale()) {
        close();
        return;
    }
    if (payment::isAffordable({m_price}))
        return pull();

    StageInterface* stage = StageInterface::m_instance;
    // Asked before the offer below, so that missing gems are not themselves offered for gems.
    if (payment::hasGem({m_price})) {
        close();
        return stage->openInsufficientDiaUI();
    }
    if (const char* text = lackText(m_price)) {
        close();
        return stage->showMessage(STR::get(text), 0, 0);
    }
    if (const auto dialog = BuyObjectUI::createFromUIFile()) {
        // The gems are worked out once and kept, so pull() uses the amount that was asked for. The
        // popup stays open here, since it receives the answer.
        m_gemsForRest = static_cast<int>(payment::gemsFor(getInsufficientPrices(false)));
        dialog->setBuyingInfo(this, this);
        dialog->m_closeCurUI = false;
        stage->presentOnTop(dialog, stage->dialogZ());
    }
}

const char* GachaPurchase::lackText(const Price& price) const
{
    if (price.kind != Price::Currency)
        return nullptr;
    // Null sends the caller on to the gem dialog, as for any price that is neither coins nor
    // friendship points.
    return price.id == CURRENCY_COIN               ? "NOT_ENOUGH_COINS"
           : price.id == CURRENCY_FRIENDSHIP_POINT ? "NOT_ENOUGH_FRPTS"
                                                   : nullptr;
}

PriceList GachaPurchase::getInsufficientPrices(bool) const
{
    return payment::missing({m_price});
}

bool GachaPurchase::checkStillOnSale()
{
    if (isOffered())
        return true;
    GachaStrip::tellIsOver();
    return false;
}

void GachaPurchase::objectPurchased(bool paid)
{
    if (paid)
        pull(m_gemsForRest);
    else
        close();
}

void GachaPurchase::pull(int gemsForRest)
{
    const PullPayment paid(m_price, gemsForRest);
    StageInterface::m_instance->refreshHUD(false);
    send(paid);
    close();
}
