// The stage: gems.
#include "Farm/Stage.h"

#include "Base/ScreenLog.h"
#include "Events/BonusEvents.h"
#include "Events/EventMgr.h"
#include "Farm/StageLayout.h"
#include "GemShop/BuyItemUI.h"
#include "GemShop/BuyObjectUI.h"
#include "GemShop/InsufficientDiaUI.h"
#include "Tutorial/TutorialMgr.h"
#include "engine/Log.h"

namespace {

bool awaitsFirstPurchase()
{
    const BeginningGemEvent* bonus = EventMgr::instance()->getValidBeginningGemEvent();
    return bonus && !bonus->isUsedUp();
}

/// Whoever has the present touch loses it.
BuyItemUI* addBuyItemUI(Stage& stage)
{
    const auto dialog = BuyItemUI::createFromUIFile();
    if (!dialog) {
        logError("Failed to load BuyItemUI");
        return nullptr;
    }
    stage.addChild(dialog);
    if (const Ref<LayerTouch> focused = stage.focusedLayer()) {
        stage.setFocusedLayer(nullptr);
        focused->onTouchLost();
    }
    return dialog;
}

} // namespace

void Stage::openGemShopUI()
{
    PENDING("gem shop: Stage::openGemShopUI");
}

void Stage::refreshGemShopUI(bool)
{
    PENDING("gem shop: Stage::refreshGemShopUI");
}

void Stage::openInsufficientDiaUI()
{
    if (awaitsFirstPurchase() &&
        TutorialMgr::playCutscene("EVENT_GEM_BONUS", "event_cutscene/gem_bonus_%s.json")) {
        closeAllUI();
    } else if (const auto dialog = InsufficientDiaUI::createFromUIFile()) {
        addChild(dialog, stageZ::kDialog);
        openUI(dialog);
    }
}

void Stage::openTargetPackageBuyUI()
{
    PENDING("gem shop: Stage::openTargetPackageBuyUI");
}

void Stage::doPurchaseTargetPackage()
{
    PENDING("gem shop: Stage::doPurchaseTargetPackage");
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
    if (!dialog)
        return maker->objectPurchased(false);
    dialog->setBuyingInfo(maker, prices);
    addChild(dialog);
    openUI(dialog);
}
