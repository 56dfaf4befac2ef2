/*
 * Shows the ordinary and the premium hire of the errand boy and carries out the player's choice.
 * Loading ties the buttons to their actions, and opening fills in prices, comments and the caption
 * for a free hire from DeliveryMgr. A tap leads to the hire, which takes gems unless it is free
 * and only then passes the order to DeliveryMgr and closes the dialog. Help is laid over the hire
 * screen as its child, so the choice is still there afterwards.
 */
#include "Orders/DeliveryEmployUI.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Farm/Stage.h"
#include "Inventory/Payment.h"
#include "Inventory/oneTapDeals.h"
#include "Orders/DeliveryMgr.h"
#include "Platform/StatisticsMgr.h"

namespace {

constexpr float kRoundingSlack = 0.001f; // or a rate of 1.3 would be 29 percent

// True only if the gems were paid. If they fall short, the screen for lack of gems opens, and the
// hire dialog stays beneath it because outlastsLackOfGems returns true.
bool payGems(int gems)
{
    const auto report = [](CURRENCY_TYPE currency, int amount) {
        StatisticsMgr::reportUse(PlumvexCaller::MONEY_U_DELIVERY_EMPLOY_DeliveryEmploy, currency, amount);
    };
    const bool isPaid = payment::pay({payment::currency(CURRENCY_GEM, gems)}, report);
    if (Stage* stage = Stage::g_stage)
        isPaid ? stage->refreshHUD(false) : stage->openInsufficientDiaUI();
    return isPaid;
}

} // namespace

// --- The help ----------------------------------------------------------------------------------------------

Ref<DeliveryHelpUI> DeliveryHelpUI::createFromUIFile(bool premium)
{
    auto screen = readUI<DeliveryHelpUI>(premium ? "help_ingame_delivery_premium" : "help_ingame_delivery");
    if (!screen)
        logAssert("DeliveryHelpUI loading failed.");
    return screen;
}

void DeliveryHelpUI::onUILoaded()
{
    on("close", [this] { close(); });
}

bool DeliveryHelpUI::open()
{
    if (!UILayer::open()) // which keeps its dimming over the hire screen
        return false;
    popUp("open");
    return true;
}

// --- The hire ----------------------------------------------------------------------------------------------

Ref<DeliveryEmployUI> DeliveryEmployUI::createFromUIFile()
{
    // The layout names its figures OrderCharacterUI; the table has them built as
    // DeliveryCharacterUI, the type that m_leftNpc and m_rightNpc expect.
    auto screen = readUI<DeliveryEmployUI>("delivery_employ_ui",
                                           ClassTable().add<DeliveryCharacterUI>("OrderCharacterUI"));
    if (!screen)
        logAssert("DeliveryEmployUI loading failed.");
    return screen;
}

void DeliveryEmployUI::onUILoaded()
{
    onceOpen("ok", [this] { hire(false); });
    onceOpen("premium", [this] { hire(true); });
    onceOpen("no", [this] { close(); });
    onceOpen("help", [this] { showHelp(false); });
    onceOpen("help_premium", [this] { showHelp(true); });
}

bool DeliveryEmployUI::open()
{
    if (!UILayerModal::open())
        return false;
    showEvent();
    m_price->setString(std::to_string(DeliveryMgr::employGems(false)));
    m_premiumPrice->setString(std::to_string(DeliveryMgr::employGems(true)));
    const bool isFree = DeliveryMgr::instance()->hasFreeEmploy();
    // Comes after showEvent because both write to m_comment: when an event and a free hire
    // coincide, the text for the free hire stands.
    if (isFree) {
        m_comment->setString(STR::get("DETECTIVE_TEXT_START_FREE"));
        m_yesCaption->setString(STR::get("DETECTIVE_REQUEST_FREE"));
    }
    m_leftNpc->play("01_touch");
    m_rightNpc->play("02");
    popUp(isFree ? "open_free" : "open");
    return true;
}

void DeliveryEmployUI::showEvent()
{
    constexpr const char* kText = "DETECTIVE_TEXT_START_REWARD_UP";
    const float rate = DeliveryMgr::rewardUpRate();
    m_eventComment->setVisible(rate > 1);
    // At a rate of 1 there is no event, and the comment keeps the text it had.
    if (rate <= 1)
        return;
    m_comment->setString(STR::get(kText));
    // A rate of 1.5 shows 50. A rate of 1.3 gives about 29.999995, which the slack lifts past 30
    // before the cast cuts off the fraction.
    m_eventComment->setString(
        fillText(STR::getDescription(kText), {static_cast<int>((rate - 1) * 100 + kRoundingSlack)}));
}

void DeliveryEmployUI::hire(bool premium)
{
    if (oneTapDeals::areResting())
        return;
    DeliveryMgr* service = DeliveryMgr::instance();
    // A late record may have told of a hire that runs.
    if (!service->isEmployed()) {
        // The free hire covers the ordinary one only; premium costs gems even while a free hire is
        // left.
        const bool isFree = !premium && service->hasFreeEmploy();
        // An unpaid hire stops here with the dialog still open, so the player can get gems and try
        // again.
        if (!isFree && !payGems(DeliveryMgr::employGems(premium)))
            return;
        service->deliveryEmploy(isFree, premium);
    }
    // Also reached when he is already employed: the dialog closes and no gems are taken.
    close();
}

void DeliveryEmployUI::showHelp(bool premium)
{
    if (const auto help = DeliveryHelpUI::createFromUIFile(premium)) {
        addChild(help);
        help->open();
    }
}
