/*
 * Runs a wheel whose prize is known before it turns. onSpin either starts roulettePlay or, when
 * points are lacking, offers to buy them, and the purchase comes back through itemPurchased.
 * roulettePlay sends the request, takes the points and turns the wheel; once that has stopped,
 * presentPrize polls lastSpin until the answer is there. The hidden prize window, found by its
 * tag, also marks that a spin is under way. The answer and the prize are kept in DailyMissionMgr,
 * not in this window.
 */
#include "MiniEvents/RouletteUI.h"

#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Farm/StageLayout.h"
#include "GemShop/BuyItemUI.h"
#include "Inventory/InventoryMgr.h"
#include "Inventory/Payment.h"
#include "Inventory/RewardLook.h"
#include "Inventory/award.h"
#include "MiniEvents/BingoEventMgr.h"
#include "MiniEvents/RouletteSaleEvent.h"
#include "Platform/AdjustCaller.h"
#include "Progress/DailyMissionMgr.h"
#include "Progress/DailyMissionUI.h"
#include "Retention/WelcomeMissionMgr.h"
#include "engine/Clock.h"

namespace {

using Spin = DailyMissionMgr::Spin;

constexpr int kShowTag = 1;
constexpr int kShortfallTag = 10003;

// With 9 sectors this is exactly 40 degrees; a number that doesn't divide 360 would be rounded
// down and shift the landing places.
constexpr int kSectorDegrees = 360 / RouletteUI::kSectors;
constexpr int kTurnDegrees = 11 * 360;
constexpr float kTurnSeconds = 8;
constexpr float kSettleDegrees = -2;
/// Within each sector: where a peg pushes the needle aside.
constexpr int kPegFrom = 21;
constexpr int kPegTo = 34;
constexpr const char* kNeedleTick = "needle";
constexpr const char* kAwaitReply = "await reply";

constexpr float kObjectIconScale = 0.84f;
constexpr float kIconScale = 0.7f;

const Reward* prizeAt(int index)
{
    const std::vector<RouletteReward>& prizes = DailyMissionMgr::instance()->rouletteRewards();
    return index >= 0 && index < std::ssize(prizes) ? &prizes[index].reward : nullptr;
}

/// −1 for one that is not on the wheel.
int nextPrizeIndex()
{
    const int field = DailyMissionMgr::instance()->next_roulette_reward_id;
    // The field counts from 1 and the index from 0: field 4 gives 3, while 0 and 10 give -1. A
    // list of prizes shorter than the wheel gives -1 for the sectors it lacks.
    return field >= 1 && field <= RouletteUI::kSectors && prizeAt(field - 1) ? field - 1 : -1;
}

int priceOfSpin()
{
    const RouletteSaleEvent* sale = EventMgr::instance()->getValidRouletteSaleEvent();
    return sale ? sale->discounted_cost : DataMgr::factors().dailyMissionPointToPlayRoulette;
}

/// Close to the next sector, a little short, or in the middle.
int landingOffset()
{
    const std::uint32_t lot = Random::below(100);
    // Of a hundred lots, 33 land 18 degrees further, 33 land 10 degrees short, and 34 in the
    // middle. All stay within the 20 degrees on either side that belong to a sector.
    return lot < 33 ? 18 : lot < 66 ? -10 : 0;
}

void removeShortfallDialog()
{
    if (auto* dialog =
            Stage::g_stage ? dynamic_cast<UILayer*>(Stage::g_stage->childByTag(kShortfallTag)) : nullptr)
        dialog->close();
}

} // namespace

// --- The window --------------------------------------------------------------------------------------------

Ref<RouletteUI> RouletteUI::createFromUIFile()
{
    return readUI<RouletteUI>("roulette_test");
}

void RouletteUI::onUILoaded()
{
    on("on_spin", [this] { onSpin(); });
    on("on_close", [this] { close(); });
    on("on_dailymission", [] { Stage::g_stage->openDailyMissionUI(); });
    // The usual look is saved before showPrice, which may restyle the label for a sale; saved
    // afterwards, the sale's look would pass for the usual one.
    m_usualPriceColor = m_priceLabel->textColor();
    m_usualPriceOutline = m_priceLabel->outline();
    m_points->setString(missionPointsText());
    showPrice();
    showPrizes();
    // A sale can begin or end while the window is open, so the price is compared on every frame.
    schedule("price", everyFrame(), [this](float) { followPrice(); });
}

void RouletteUI::showPrizes()
{
    for (int sector = 0; sector < kSectors; ++sector) {
        const Reward* prize = prizeAt(sector);
        (prize ? RewardLook::of(*prize) : RewardLook()).show(m_icons[sector]);
        m_icons[sector]->setScale(prize && prize->type == "OBJECT" ? kObjectIconScale : kIconScale);
    }
}

void RouletteUI::showPrice()
{
    m_price = priceOfSpin();
    m_priceLabel->setString(std::to_string(m_price));
    if (EventMgr::instance()->getValidRouletteSaleEvent())
        return showAsEventFigure(*m_priceLabel);
    m_priceLabel->setTextColor(m_usualPriceColor);
    m_priceLabel->setOutline(m_usualPriceOutline.color, m_usualPriceOutline.width);
}

/// The server charges the price of the moment, so an offer made at another one is withdrawn.
void RouletteUI::followPrice()
{
    if (priceOfSpin() == m_price)
        return;
    removeShortfallDialog();
    showPrice();
}

bool RouletteUI::open()
{
    if (!UILayer::open())
        return false;
    player()->run("window_open");
    return true;
}

bool RouletteUI::close()
{
    removeShortfallDialog();
    if (RouletteRewardShowUI* show = prizeShow()) {
        // Taken out before the base class closes, so that isPlaying no longer reports a spin by
        // then.
        show->removeFromParent();
        // A spin still waiting for its answer counts as paid, too; only a refused one gives
        // nothing to fly.
        if (Stage::g_stage && DailyMissionMgr::instance()->lastSpin != Spin::Refused)
            RouletteRewardShowUI::showItemGet(DailyMissionMgr::instance()->lastPrize,
                                              m_wheel->parent()->toWorld(m_wheel->position()));
    }
    return UILayerModal::close();
}

RouletteRewardShowUI* RouletteUI::prizeShow() const
{
    return dynamic_cast<RouletteRewardShowUI*>(childByTag(kShowTag));
}

bool RouletteUI::isPlaying() const
{
    return prizeShow();
}

// --- A spin ------------------------------------------------------------------------------------------------

bool RouletteUI::canSpin() const
{
    // Granted is also the state of rest. After Asked or Refused no spin can start until lastSpin
    // is Granted again, which holds for a newly opened window as well.
    if (isPlaying() || DailyMissionMgr::instance()->lastSpin != Spin::Granted || m_price <= 0)
        return false;
    if (nextPrizeIndex() < 0)
        logAssert("Invalid roulette index");
    return nextPrizeIndex() >= 0;
}

void RouletteUI::onSpin()
{
    // A second tap must not put another offer on top of the one that is open.
    if (!canSpin() || Stage::g_stage->childByTag(kShortfallTag))
        return;
    const PriceList missing = payment::missing({payment::currency(CURRENCY_DAILY_MISSION_POINT, m_price)});
    // With a price of 10 and 7 points held, 3 are missing. roulettePlay later takes only 10 - 3 =
    // 7 points, as the gems cover the rest.
    m_shortfall = missing.empty() ? 0 : missing.front().value;
    if (missing.empty())
        return roulettePlay(false);

    const auto dialog = BuyItemUI::createFromUIFile();
    if (!dialog)
        return logAssert("Failed to load BuyItemUI");
    // This window is handed over as the buyer; its itemPurchased starts the spin that gems help to
    // pay for.
    dialog->setBuyingInfo(BuyItemUI::PURCHASE_ITEM, this, missing);
    Stage::g_stage->presentOnTop(dialog, stageZ::kDialog, kShortfallTag);
}

void RouletteUI::roulettePlay(bool withGems)
{
    // Checked again, because a purchase gets here without onSpin, and things may have changed
    // while the offer was open.
    if (!canSpin())
        return;
    // Read once, so that the wheel, lastPrize and the prize window all go by the same prize.
    const int prizeIndex = nextPrizeIndex();
    player()->run("handle");
    turnWheelTo(prizeIndex);
    enableButtons(false);

    // State and prize are set before the request goes out. Set afterwards, Asked could overwrite
    // an answer that is already there.
    DailyMissionMgr::instance()->lastSpin = Spin::Asked;
    DailyMissionMgr::instance()->lastPrize = *prizeAt(prizeIndex);
    withGems ? Comm::instance()->dailyMissionRoulettePlayCost()
             : Comm::instance()->dailyMissionRoulettePlay();
    BingoEventMgr::instance()->setMissionCount("DAILY_MISSOIN_ROULETTE_COUNT", 1);
    WelcomeMissionMgr::instance()->onDailyMissionRoulette();
    takePoints(withGems ? m_price - m_shortfall : m_price);
    AdjustCaller::instance()->sendGameEvent(AdjustCaller::ROULETTE);

    // From here on isPlaying is true. If the window can't be made, the spin still goes on, and
    // presentPrize lets the prize fly without it.
    if (const auto show = RouletteRewardShowUI::createFromUIFile(prizeIndex))
        addChild(show, 0, kShowTag);
    Stage::g_stage->refreshCurUI();
}

void RouletteUI::takePoints(int points)
{
    // When gems cover the whole price there are no points to take or to log, but the label is
    // still brought up to date.
    if (points >= 1) {
        payment::payWhatIsHeld({payment::currency(CURRENCY_DAILY_MISSION_POINT, points)});
        const InventoryMgr* wallet = InventoryMgr::instance();
        PlumvexCaller::MONEY_U_ROULETTE_PLAY_RoulettePlay(
            wallet->getLevel(), PlumvexCaller::TAG_DAILY_MISSION_POINT, "", "", 0, 0, -points,
            wallet->getCurrency(CURRENCY_DAILY_MISSION_POINT));
    }
    m_points->setString(missionPointsText());
}

void RouletteUI::turnWheelTo(int prizeIndex)
{
    m_wheel->stopActions(); // it may still be settling
    const int start = static_cast<int>(m_wheel->rotation()) % 360;
    // Drops the full turns of earlier spins, which changes nothing on screen, and starts from
    // whole degrees, as the sum below does.
    m_wheel->setRotation(static_cast<float>(start));
    // Subtracting the start makes the landing independent of where the wheel stood. For index 2,
    // start 278 and offset 0 the turn is 3960 - 80 - 278 = 3602; the wheel ends at 3880, which is
    // 280 within a circle, or 80 short of a full one.
    const int turn = kTurnDegrees - kSectorDegrees * prizeIndex - start + landingOffset();
    // onEndSpin comes before the last small turn back, so the wheel may still be moving when the
    // prize is presented.
    m_wheel->run(sequence({ease(Ease::InOut, 3, rotateBy(kTurnSeconds, static_cast<float>(turn))),
                           call([this] { onEndSpin(); }), ease(Ease::BackOut, rotateBy(1, kSettleDegrees))}));
    schedule(kNeedleTick, everyFrame(), [this](float) { updateFrame(); });
}

void RouletteUI::updateFrame()
{
    const int degrees = static_cast<int>(m_wheel->rotation()) % kSectorDegrees;
    const bool isBent = degrees >= kPegFrom && degrees <= kPegTo;
    // At 65 degrees the remainder is 25 and the needle leans to -25; at 75 it is 35, past the peg,
    // and the needle stands straight.
    m_needle->setRotation(isBent ? static_cast<float>(-degrees) : 0);
    // Sounds once per peg, on the frame in which the needle springs back, and not for as long as
    // it is bent.
    if (std::exchange(m_isNeedleBent, isBent) && !isBent)
        SoundMgr::instance()->playEff("ui_roulette_spin.mp3");
}

void RouletteUI::onEndSpin()
{
    unschedule(kNeedleTick);
    // The last tick may have left the needle bent, and no further one will straighten it.
    m_needle->setRotation(0);
    player()->run("stop");
    // The answer may come later than the wheel stops, so it is looked for on every frame.
    schedule(kAwaitReply, everyFrame(), [this](float) { presentPrize(); });
}

/// Not before the server has granted the spin.
void RouletteUI::presentPrize()
{
    const Spin answer = DailyMissionMgr::instance()->lastSpin;
    if (answer == Spin::Asked)
        return Stage::g_stage->showPacketLoading();
    // Stopped as soon as there is an answer; otherwise the prize would be opened again on each
    // frame.
    unschedule(kAwaitReply);
    enableButtons(true);
    // Removing the hidden window ends the spin for isPlaying, and no prize is shown.
    if (answer == Spin::Refused)
        return removeChildByTag(kShowTag);
    if (RouletteRewardShowUI* show = prizeShow()) {
        show->open();
        return;
    }
    logAssert("Invalid RouletteReward UI");
    RouletteRewardShowUI::showItemGet(DailyMissionMgr::instance()->lastPrize,
                                      m_wheel->parent()->toWorld(m_wheel->position()));
}

void RouletteUI::enableButtons(bool enabled)
{
    m_spinBtn->setEnabled(enabled);
    m_closeBtn->setEnabled(enabled);
}

// --- The prize ---------------------------------------------------------------------------------------------

Ref<RouletteRewardShowUI> RouletteRewardShowUI::createFromUIFile(int prizeIndex)
{
    const auto show = readUI<RouletteRewardShowUI>("roulette_get");
    return show && show->setReward(prizeIndex) ? show : nullptr;
}

bool RouletteRewardShowUI::setReward(int prizeIndex)
{
    const Reward* prize = prizeAt(prizeIndex);
    if (prize)
        m_prize = *prize;
    return prize;
}

void RouletteRewardShowUI::onUILoaded()
{
    RewardShow::onUILoaded();
    // It is added when the wheel starts to turn, so it must stay hidden or it would give the prize
    // away.
    setVisible(false);
}

bool RouletteRewardShowUI::open()
{
    if (!RewardShow::open())
        return false;
    showRewards({m_prize});
    return true;
}

void RouletteRewardShowUI::goOn()
{
    // Noted before closing, while the picture is still in its place.
    m_startPos = firstPicture();
    close();
}

void RouletteRewardShowUI::showItemGet(const Reward& prize, Point from)
{
    letFly(from, prize);
}
