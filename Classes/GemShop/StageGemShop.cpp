// The stage: gems.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Farm/StageLayout.h"
#include "GemShop/BuyItemUI.h"
#include "GemShop/BuyObjectUI.h"
#include "GemShop/GemPackageBuyUI.h"
#include "GemShop/GemShopMgr.h"
#include "GemShop/GemShopUI.h"
#include "GemShop/InsufficientDiaUI.h"
#include "GemShop/purchase.h"
#include "Shell/ApiCaller.h"
#include "Tutorial/TutorialMgr.h"

namespace {

bool awaitsFirstPurchase()
{
    const BeginningGemEvent* bonus = EventMgr::instance()->getValidBeginningGemEvent();
    return bonus && !bonus->isUsedUp();
}

/// Whoever has the present touch loses it.
BuyItemUI* addBuyItemUI(Stage& stage)
{
    // The dialog is only added here, not opened: the callers fill it first and then open it.
    const auto dialog = BuyItemUI::createFromUIFile();
    if (!dialog) {
        logError("Failed to load BuyItemUI");
        return nullptr;
    }
    stage.addChild(dialog);
    // The focus is taken away before the layer hears of it, so that onTouchLost no longer finds
    // itself focused. The Ref keeps the layer alive during that call.
    if (const Ref<LayerTouch> focused = stage.focusedLayer()) {
        stage.setFocusedLayer(nullptr);
        focused->onTouchLost();
    }
    return dialog;
}

// Remembers that the offer's window waits for a price. It is set once the store has been asked,
// and cleared by the first answer that comes while no gem shop is shown.
struct TargetOffer
{
    bool awaitsPrice = false;
};

const GemShopItem* targetProduct()
{
    // The first product with a target id of 1 or more wins. The result points into m_shopItems, so
    // it is looked up anew after a wait instead of being kept.
    for (const GemShopItem& product : GemShopMgr::instance()->m_shopItems)
        if (product.m_targetProductId >= 1)
            return &product;
    return nullptr;
}

/// From what the store has told so far. False when it has to be asked.
bool findPrice(const GemShopItem& product)
{
    // All three texts must be there. A product with a price and a currency but no display price
    // still goes on to what the store has told.
    if (!product.price_type.empty() && !product.price.empty() && !product.m_displayPrice.empty())
        return true;
    GemShopMgr* shop = GemShopMgr::instance();
    std::string price, currency, displayPrice;
    if (!shop->getGemShopInfo(product.product_id, price, currency, displayPrice))
        return false;
    shop->updateGemShopItemPrice(product.product_id, price, currency, displayPrice);
    return true;
}

} // namespace

void Stage::openGemShopUI()
{
    if (!expectFlag("GEM_OPEN"))
        return;
    GemShopMgr::instance()->clearGemInfo();
    present(GemShopUI::createFromUIFile());
}

void Stage::refreshGemShopUI(bool byEvent)
{
    if (auto* screen = shown<GemShopUI>()) {
        byEvent ? screen->refreshByEvent() : screen->refreshPrices();
    } else if (!byEvent && std::exchange(farmState<TargetOffer>().awaitsPrice, false)) {
        // This ends the hold that openTargetPackageBuyUI began, whether or not a price has come.
        // The flag is already cleared, so a second answer opens no second window.
        hidePacketLoading();
        // When the store does not know the product, the player is not kept waiting twice.
        if (const GemShopItem* product = targetProduct(); product && findPrice(*product))
            openTargetPackageBuyUI();
    }
}

void Stage::openInsufficientDiaUI()
{
    // The cutscene takes the place of the dialog only while the bonus is still to be had. If it
    // cannot be played, the branches below show the dialog after all.
    if (awaitsFirstPurchase() &&
        TutorialMgr::playCutscene("EVENT_GEM_BONUS", "event_cutscene/gem_bonus_%s.json")) {
        closeAllUI();
    } else if (getCurUI() && getCurUI()->outlastsLackOfGems()) {
        // A screen that outlasts the lack of gems stays beneath the dialog, so the player can go
        // on there afterwards.
        presentOnTop(InsufficientDiaUI::createFromUIFile(), stageZ::kDialog);
    } else {
        present(InsufficientDiaUI::createFromUIFile(), stageZ::kDialog);
    }
}

void Stage::openTargetPackageBuyUI()
{
    // This comes before the search, so that targetProduct chooses from packages that have just
    // been checked.
    GemShopMgr::instance()->checkPackageItem();
    const GemShopItem* product = targetProduct();
    if (!product)
        return;
    if (!findPrice(*product)) {
        // The overlay is held only when the request has gone out. Without a request no answer
        // would come to take it away.
        if (ApiCaller::getInstance()->getProducts({product->product_id})) {
            farmState<TargetOffer>().awaitsPrice = true;
            holdPacketLoading();
        }
    } else if (const auto offer = GemPackageBuyUI::createFromUIFile()) {
        presentOnTop(offer, stageZ::kDialog);
        // The id is copied, as the rows may change while the window is open. On a yes the product
        // is looked up again: if A was shown and B is the target by now, nothing is bought.
        offer->setInfo(product, [this, shown = product->product_id] {
            if (const GemShopItem* now = targetProduct(); now && now->product_id == shown)
                doPurchaseTargetPackage();
        });
    }
}

void Stage::doPurchaseTargetPackage()
{
    if (const GemShopItem* product = targetProduct())
        purchase::start(*product);
}

// --- Paying a shortfall ------------------------------------------------------------------------------------

void Stage::openBuyItemUI(int mode, MakeItemInterface* requester, const std::vector<ObjectPrice>& missing)
{
    if (missing.empty())
        return logError("Buying prices is empty.");
    if (BuyItemUI* dialog = addBuyItemUI(*this)) {
        dialog->setBuyingInfo(static_cast<BuyItemUI::MODE>(mode), requester, missing);
        dialog->open();
    }
}

void Stage::openBuyItemUIAsMake(MakeItemInterface* requester, Item* item, int extraPercent)
{
    if (!item)
        return logError("Buying item is NULL.");
    if (BuyItemUI* dialog = addBuyItemUI(*this)) {
        setFocusedLayer(dialog); // the rest of the drag must sow or make no more
        dialog->setBuyingInfoAsMake(requester, item, extraPercent);
        dialog->open();
    }
}

void Stage::openBuyObjectUI(MakeObjectInterface* maker, ObjectPriceInterface* prices)
{
    const auto dialog = BuyObjectUI::createFromUIFile();
    // The maker hears of the failure as a purchase that did not happen, so that it is not left
    // waiting for an answer.
    if (!dialog)
        return maker->objectPurchased(false);
    dialog->setBuyingInfo(maker, prices);
    present(dialog);
}
