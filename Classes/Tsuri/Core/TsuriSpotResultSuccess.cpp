/*
 * Shows the catch with its coins and experience and counts them up from what the player had
 * before. refreshUI has to come before open and before the catch is booked: it copies coins, level
 * and rod progress into the shown values. open then picks the sequence by the fish and starts the
 * timer, and updateGauge moves the reward bit by bit into these copies, which changes nothing but
 * the display. onOk stops the count, posts to the timeline if that is chosen, and calls the
 * selector.
 */
#include "Tsuri/Core/TsuriSpotResultSuccess.h"

#include "Base/STR.h"
#include "Base/SoundMgr.h"
#include "Base/make_string.h"
#include "Comm/Comm.h"
#include "Hud/IconUtil.h"
#include "Shell/ApiCaller.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "engine/Player.h"

#include <algorithm>

namespace {

constexpr float kTickSeconds = 0.033f;
constexpr float kGaugeWidth = 46;

/// Large amounts are counted in larger steps.
int stepOf(int left)
{
    // 120 goes to 90, 70, 50 and then down by ones, 53 ticks in all, or about 1.75 seconds. A step
    // is never larger than what is left, so the rest ends at exactly 0.
    return left > 100 ? 30 : left > 50 ? 20 : std::min(left, 1);
}

/// The last level needs nothing more: its gauge is full.
void showLevel(Label* label, Panel* gauge, int level, int exp, int need)
{
    label->setString("Lv. " + std::to_string(level));
    // Experience 50 of 200 gives a width of 11.5. A need of 0 gives the full 46 without dividing
    // by it.
    gauge->setWidth(kGaugeWidth * (need > 0 ? std::min(static_cast<float>(exp) / need, 1.f) : 1));
}

/// True when that reaches another level.
template <class Level, class NeedOf>
bool gain(Level& shown, int amount, NeedOf needOf)
{
    const int before = shown.level;
    shown.exp += amount;
    // Carries the surplus over and may pass several levels. At level 4 with 90 of 100, a gain of
    // 30 gives level 5 with 20 and the need of level 5. The new value is built whole before it is
    // assigned, so its parts still read the old level and need. A need of 0 ends the loop at the
    // last level.
    while (shown.need > 0 && shown.exp >= shown.need)
        shown = {shown.level + 1, shown.exp - shown.need, needOf(shown.level + 1)};
    return shown.level > before;
}

int needOfRod(int rodId, int level)
{
    const TsuriMgr* data = TsuriMgr::instance();
    return data->getRodNeedExp(data->getRodRarity(rodId), level);
}

void showReward(Label* total, Label* baseLabel, Node* bonusNode, Label* bonusLabel, int base, int bonus)
{
    total->setString(std::to_string(base + bonus));
    baseLabel->setString(std::to_string(base));
    bonusNode->setVisible(bonus > 0);
    if (bonus <= 0)
        return;
    bonusLabel->setString(std::to_string(bonus));
    total->setTextColor({255, 140, 255, 255});
    total->setOutline({76, 31, 1, 255}, 2);
}

} // namespace

Ref<TsuriSpotResultSuccess> TsuriSpotResultSuccess::createFromUIFile()
{
    return readUI<TsuriSpotResultSuccess>("tsuri_spot_result_success_android");
}

void TsuriSpotResultSuccess::onUILoaded()
{
    on("onOk", [this] { onOk(); });
    on("onTimeLine", [this] { onTimeLine(); });
    m_okBtn->setVisible(false); // until the opening sequence has told the most important
}

void TsuriSpotResultSuccess::refreshUI(int fishId, int length, bool isNewFish, bool isBestLength,
                                       const std::string& timelineObjectId)
{
    m_fishId = fishId;
    m_timelineObjectId = timelineObjectId;
    const FishInfo& fish = *TsuriMgr::instance()->getFishInfo(fishId);
    // The booking uses the same calculation, so the counts end at the booked sums.
    m_reward = TsuriCatchReward::of(fish);
    showReward(m_coinTotal, m_coinBase, m_coinBonusNode, m_coinBonus, m_reward.baseCoin, m_reward.bonusCoin);
    showReward(m_expTotal, m_expBase, m_expBonusNode, m_expBonus, m_reward.baseExp, m_reward.bonusExp);
    showFish(fish, length);
    showPlayer();
    m_newMark->show(isNewFish);
    // 0 stands for no record. Otherwise the length also goes out with the timeline post.
    m_recordLength = isNewFish || isBestLength ? length : 0;
    m_newRecord->setVisible(m_recordLength > 0);
    offerTimeline(fish, isBestLength);
}

void TsuriSpotResultSuccess::showFish(const FishInfo& fish, int length)
{
    m_name->setString(fish.getName());
    m_fishIcon->swapPicture(IconUtil::getFromType("FISH", fish.fish_id, nullptr, false));
    m_length->setString(std::to_string(length) + "cm");
    m_color->swapPicture("tsuri_tool_box_item_color_" + std::to_string(fish.color_id) + ".png");
    Player::of(m_rarityStar)->run(make_string::format("%02d", fish.rare_id));
}

/// As he was before the catch.
void TsuriSpotResultSuccess::showPlayer()
{
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    m_shownCoin = player->getCurrency(CURRENCY_FISH_COIN);
    m_coin->setString(std::to_string(m_shownCoin));
    const int level = player->getLevel();
    // Held as copies, since the booking that follows raises the player's own values while these
    // are still being counted.
    m_shownLevel = {level, static_cast<int>(player->getExp()), TsuriMgr::instance()->getNeedExp(level)};
    showLevel(m_levelLabel, m_expGauge, level, m_shownLevel.exp, m_shownLevel.need);

    const TsuriRod* rod = player->getSelectedRod();
    if (!rod)
        return;
    m_rodId = rod->rod_id;
    m_shownRodLevel = {rod->level, rod->exp, needOfRod(m_rodId, rod->level)};
    showLevel(m_rodLevelLabel, m_rodGauge, rod->level, rod->exp, m_shownRodLevel.need);
    m_rodIcon->swapPicture(IconUtil::getFromType("TSURI_ROD", m_rodId, nullptr, false));
}

/// A large fish that is longer than all before can be shown to friends.
void TsuriSpotResultSuccess::offerTimeline(const FishInfo& fish, bool isBestLength)
{
    // The flag decides whether the button is offered and is at the same time the first answer,
    // yes. onTimeLine flips it, and onOk posts if it is set by then.
    m_postsToTimeline = ApiCaller::instance()->getGuestMid().empty() && isBestLength &&
                        !m_timelineObjectId.empty() && (fish.isBig() || fish.isBoss());
    m_timeLine->setVisible(m_postsToTimeline);
    m_timeLineBtn->setEnabled(m_postsToTimeline);
}

bool TsuriSpotResultSuccess::open()
{
    if (!UILayer::open())
        return false;
    const FishInfo& fish = *TsuriMgr::instance()->getFishInfo(m_fishId);
    Player::of(this)->run(fish.isBoss() ? "open_boss" : fish.isBig() ? "open_big" : "open_normal");
    runGaugeAnimation();
    return true;
}

// --- The counts --------------------------------------------------------------------------------------------

void TsuriSpotResultSuccess::runGaugeAnimation()
{
    m_coinLeft = m_reward.coin();
    m_expLeft = m_reward.exp();
    // Where the rod needs nothing more, its count starts at 0 and updateGauge has nothing to move.
    m_rodExpLeft = m_shownRodLevel.need > 0 ? m_reward.rodExp : 0;
    m_rodAtkUp->setString("");
    m_rodCrtUp->setString("");
    m_expUpArrow->setVisible(false);
    m_rodUpArrow->setVisible(false);
    schedule("updateGauge", every(kTickSeconds), [this](float) { updateGauge(); });
}

void TsuriSpotResultSuccess::updateGauge()
{
    // Each count waits for its own start mark to be visible, and the timer runs on until all three
    // are down to 0.
    if (m_coinStartMark->isVisible() && m_coinLeft > 0)
        countCoins();
    if (m_expStartMark->isVisible() && m_expLeft > 0)
        countExp();
    if (m_rodStartMark->isVisible() && m_rodExpLeft > 0)
        countRodExp();
    if (m_coinLeft + m_expLeft + m_rodExpLeft == 0)
        unschedule("updateGauge");
}

void TsuriSpotResultSuccess::countCoins()
{
    const int step = stepOf(m_coinLeft);
    m_coinLeft -= step;
    m_shownCoin += step;
    m_coin->setString(std::to_string(m_shownCoin));
    SoundMgr::instance()->playEff("ui_fx_fish_succ_coin.mp3");
}

void TsuriSpotResultSuccess::countExp()
{
    const int step = stepOf(m_expLeft);
    m_expLeft -= step;
    // A step can end on a new level; the gauge below is then drawn from the surplus that was
    // carried over.
    if (gain(m_shownLevel, step, [](int level) { return TsuriMgr::instance()->getNeedExp(level); })) {
        SoundMgr::instance()->playEff("ui_fx_rod_lvup.mp3");
        m_expUpArrow->setVisible(true);
    }
    showLevel(m_levelLabel, m_expGauge, m_shownLevel.level, m_shownLevel.exp, m_shownLevel.need);
}

void TsuriSpotResultSuccess::countRodExp()
{
    const int step = stepOf(m_rodExpLeft);
    m_rodExpLeft -= step;
    if (gain(m_shownRodLevel, step, [this](int level) { return needOfRod(m_rodId, level); }))
        showRodLevelUp();
    showLevel(m_rodLevelLabel, m_rodGauge, m_shownRodLevel.level, m_shownRodLevel.exp, m_shownRodLevel.need);
}

void TsuriSpotResultSuccess::showRodLevelUp()
{
    const RodInfo& rod = *TsuriMgr::instance()->getRodInfo(m_rodId);
    m_rodAtkUp->setString(STR::get("TSURI_POWER_EN") + " +" + std::to_string(rod.increase_attack));
    m_rodCrtUp->setString(STR::get("TSURI_CRITICAL_EN") + " +" + std::to_string(rod.increase_critical));
    SoundMgr::instance()->playEff("ui_fx_rod_lvup.mp3");
    m_rodUpArrow->setVisible(true);
}

// --- Buttons -----------------------------------------------------------------------------------------------

void TsuriSpotResultSuccess::onTimeLine()
{
    m_postsToTimeline = !m_postsToTimeline;
    m_timeLineBox->swapPicture(m_postsToTimeline ? "tsuri_spot_result_timeline_on.png"
                                                 : "tsuri_spot_result_timeline_off.png");
}

void TsuriSpotResultSuccess::onOk()
{
    if (!isOpen())
        return;
    // Leaving early cuts short only the display; the catch itself is booked already.
    unschedule("updateGauge");
    if (m_postsToTimeline)
        Comm::instance()->tsuriFishTimeLine(m_fishId, m_recordLength, m_timelineObjectId);
    // Runs before close, so what follows is already on its way while this screen is still open.
    if (m_ok)
        m_ok();
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->refresh(false);
    close();
}
