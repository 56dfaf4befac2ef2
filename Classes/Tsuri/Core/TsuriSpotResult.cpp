// What follows the fight at a spot: the catch is booked at once, and then its screens tell of it, one after
// the other, until the player can cast again.
#include "Base/EnvMgr.h"
#include "Base/SoundMgr.h"
#include "Comm/Comm.h"
#include "Data/FileMgr.h"
#include "Platform/StatisticsMgr.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriCatchReward.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Core/TsuriSpotResultCollection.h"
#include "Tsuri/Core/TsuriSpotResultDrop.h"
#include "Tsuri/Core/TsuriSpotResultFailure.h"
#include "Tsuri/Core/TsuriSpotResultSuccess.h"
#include "Tsuri/Core/TsuriWire.h"
#include "Tsuri/Progress/TsuriAchieveMgr.h"
#include "Tsuri/Progress/TsuriDailyMissionMgr.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriLevelUpRewardUI.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"

#include <algorithm>

namespace {

constexpr int kResultZ = 10;
constexpr float kMusicDelay = 1.5f;
constexpr float kTutorialDelay = 0.66f;

/// What a full book brings. All but money and experience comes by mail.
void bookFullBook(int spotId)
{
    // Without an entry for the spot no reward is given, yet the achievements and quests below
    // still learn that the book is full.
    if (const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(spotId))
        for (const Reward& reward : spot->clear_reward) {
            TsuriInventoryMgr::instance()->addReward(reward);
            StatisticsMgr::reportGain(
                PlumvexCaller::MONEY_G_TSURI_SPOT_COLLECTION_COMPLETE_REWARD_TsuriSpotCompleteReward, reward,
                "TsuriSpotComplete");
        }
    TsuriAchieveMgr::instance()->onSpotComplete(spotId);
    TsuriSpotQuestMgr::instance()->onFishBookComplete(spotId);
}

// Goes by the absence of a marker file and writes nothing itself, so the answer stays true until
// someone saves the marker; showFirstTime does so for its own.
bool isFirstTime(const std::string& marker)
{
    return !FileMgr::instance()->isExist("", marker);
}

} // namespace

// --- Landed ------------------------------------------------------------------------------------------------

void TsuriSpot::land()
{
    m_state = LANDED;
    // Cleared before the finish is sent: the steps from onDrop to showFishBook test it, and one
    // left over from an earlier catch would end this one's screens early.
    m_isRefused = false;
    unschedule("updateTime");
    m_atkBtn->setEnabled(false);
    m_wire->reset();
    m_fish->reset();
    schedule("lowerMusic", after(kMusicDelay), [](float) { SoundMgr::instance()->setBgmVolumeLow(); });

    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    // Asked before bookCatch writes the fish into the book; afterwards a first catch would count
    // as known, and neither the new mark nor the fish book page would show.
    m_isNewFish = player->isNewFish(m_fishId);
    // The success screen is filled and opened before the booking, because it copies coins, level
    // and rod progress as they stand now and counts the reward up from there. Booking first would
    // make it start from the final sums and add the reward a second time on screen.
    const Ref<TsuriSpotResultSuccess> result = TsuriSpotResultSuccess::createFromUIFile();
    if (result) {
        addChild(result, kResultZ);
        result->setSelector([this] { onDrop(); });
        result->refreshUI(m_fishId, m_fishLength, m_isNewFish, player->isBestLength(m_fishId, m_fishLength),
                          m_timelineObsOid);
        result->open();
    }
    sendFinish(true);
    bookCatch();
    // With no screen to call back, the chain is started by hand. It has to wait for the booking,
    // since onSucceed compares the level with m_levelBefore, which bookCatch sets.
    if (!result)
        onDrop();
}

void TsuriSpot::sendFinish(bool success)
{
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    const TsuriBoost* boost = player->isExpBoostRunning() ? player->getTsuriExpBoost() : nullptr;
    Comm::instance()->tsuriFishFinish(m_fight->missCount, success, m_fight->hitCount, m_fight->criticalCount,
                                      m_fight->missHpUp, EnvMgr::instance()->serverNow(), m_fishId,
                                      boost ? boost->boost_id : 0);
}

// Boss mode may switch while the fight is processed, so the status is read before and after. Off
// then on marks a start, on then off an end, and no change leaves both marks as they were. They
// stay until showBossModeCutScene takes them.
void TsuriSpot::countFight(bool success)
{
    TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    const auto isBossMode = [player] {
        return player->getSpotStatus(EnvMgr::instance()->tsuriSpotId).is_boss_mode;
    };
    const bool before = isBossMode();
    player->processFinish(success);
    m_bossModeStarted |= !before && isBossMode();
    m_bossModeEnded |= before && !isBossMode();
    TsuriAchieveMgr::instance()->onFishTry();
}

void TsuriSpot::bookCatch()
{
    TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    TsuriAchieveMgr* achievements = TsuriAchieveMgr::instance();
    const int spotId = EnvMgr::instance()->tsuriSpotId;

    const TsuriCatchReward reward = TsuriCatchReward::of(m_fishInfo);
    player->addCurrency(CURRENCY_FISH_COIN, reward.coin());
    StatisticsMgr::reportGain(PlumvexCaller::MONEY_G_TSURI_CAST_SUCCESS_REWARD_TsuriCastSuccessReward,
                              Reward{.type = "CURRENCY", .id = CURRENCY_FISH_COIN, .value = reward.coin()},
                              "CastSuccessReward");
    // Kept before the experience is added: onSucceed takes a higher level than this for a
    // level-up. From 7 to 9, say, the reward screen is made with 7.
    m_levelBefore = player->getLevel();
    player->addExp(reward.exp(), true);
    // The level is compared with the maximum after addRodExp has returned true, so a catch that
    // brings the rod no new level is not counted as reaching the top.
    if (const TsuriRod* rod = player->getSelectedRod();
        rod && player->addRodExp(rod->instance_id, reward.rodExp)) {
        achievements->onRodLevelUp();
        if (rod->level == TsuriMgr::instance()->getRodMaxLevelWithId(rod->rod_id))
            achievements->onRodLevelMaxCount();
    }

    countFight(true);
    player->updateTsuriBook(m_fishId, m_fishLength);
    // takeSpotReward stands last so that it is not called before the page is full. The book must
    // be updated first, or the fish that completes it would still be missing. A fish already known
    // skips all this.
    if (m_isNewFish && player->isSpotComplete(spotId) && player->takeSpotReward(spotId))
        bookFullBook(spotId);
    TsuriMgr::instance()->updateProfile(m_fishId, m_fishLength);
    achievements->onFishCatch(m_fishId, 1);
    achievements->onFishTotalLength(m_fishLength);
    TsuriSpotQuestMgr::instance()->onGatherFish(spotId, m_fishId, m_fishLength);
    TsuriDailyMissionMgr::instance()->onFishGather(m_fishInfo, 1);
    if (TsuriMgr::instance()->updateSpotUnlockData(false))
        achievements->onSpotUnlock(spotId);
}

// --- Its screens -------------------------------------------------------------------------------------------

/// The next thing that the fish has carried.
void TsuriSpot::onDrop()
{
    if (m_isRefused)
        return returnToStart();
    // The index moves on before the screen is made, so a drop without a screen is skipped and not
    // tried again. One that opens ends the loop, and its selector calls onDrop for the one after.
    // With three drops and no screen for the second, the player sees the first and the third.
    while (m_dropIndex < m_drops.size()) {
        const Ref<TsuriSpotResultDrop> drop = TsuriSpotResultDrop::createFromUIFile(m_drops[m_dropIndex++]);
        if (!drop)
            continue;
        addChild(drop, kResultZ);
        drop->setSelector([this] { onDrop(); });
        drop->open();
        return;
    }
    onSucceed();
}

void TsuriSpot::onSucceed()
{
    if (m_isRefused)
        return returnToStart();
    showFirstTime("Success", true);
    const bool isLevelUp = TsuriInventoryMgr::instance()->getLevel() > m_levelBefore;
    const Ref<TsuriLevelUpRewardUI> rewards =
        isLevelUp ? TsuriLevelUpRewardUI::createFromUIFile(m_levelBefore) : nullptr;
    if (!rewards)
        return showFishBook();
    addChild(rewards, kResultZ);
    rewards->setSelector([this] { showFishBook(); });
    rewards->open();
}

void TsuriSpot::showFishBook()
{
    if (m_isRefused)
        return returnToStart();
    const Ref<TsuriSpotResultCollection> book =
        m_isNewFish ? TsuriSpotResultCollection::createFromUIFile(m_fishId, true) : nullptr;
    if (!book)
        return changeToStart(true);
    addChild(book, kResultZ);
    book->setCloseSelector([this] { changeToStart(true); });
    book->open();
}

// --- Lost --------------------------------------------------------------------------------------------------

void TsuriSpot::openFailedPopup()
{
    // Unlike a catch, a loss is not booked yet: both buttons, or a missing screen, lead to onFail,
    // which counts and sends it.
    m_state = LANDED;
    closeContinuePopup();
    m_wire->reset();
    const Ref<TsuriSpotResultFailure> result = TsuriSpotResultFailure::createFromUIFile();
    if (!result)
        return onFail();
    addChild(result, kResultZ);
    result->setSelector([this] { onFail(); }, [this] { onFail(); });
    result->refreshUI(m_fishId, m_fishLength);
    result->open();
}

void TsuriSpot::onFail()
{
    countFight(false);
    showFirstTime("Failure", false);
    sendFinish(false);
    changeToStart(false);
}

// --- Back to the start -------------------------------------------------------------------------------------

void TsuriSpot::returnToStart()
{
    m_state = IDLE;
    unschedule("updateWire");
    // Lowering the music waits 1.5 seconds after landing. If the player is through sooner, it
    // would otherwise fire after the volume is back to normal and leave it low.
    unschedule("lowerMusic");
    m_wire->reset();
    SoundMgr::instance()->setBgmVolumeNormal();
    runAnimation("open");
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->show(TsuriHUD::SPOT);
    showIconStatus();
}

void TsuriSpot::changeToStart(bool success)
{
    // The refused way ends in returnToStart alone, without lessons or boss mode scenes; those
    // follow here.
    returnToStart();
    readyResultTutorials(success);
    if (success)
        TsuriTutorialMgr::instance()->setFlag("TSURI_SUCCESS");
    schedule("showTutorial", after(kTutorialDelay), [this](float) { showTutorial(); });
    showBossModeCutScene();
}

/// Of a big fish and of a boss: once for the first that was caught, and once for the first that was not.
void TsuriSpot::showFirstTime(const std::string& outcome, bool success)
{
    const bool isBoss = m_fishInfo.isBoss();
    if (!m_fishInfo.isBig() && !isBoss)
        return;
    // A boss goes before big when a fish is both. A big fish that was lost gives the marker
    // TsuriBigFailure, the lesson TSURI_BIG_FAILURE and the name tsuri_tutorial_spot_big_failure.
    const std::string marker = (isBoss ? "TsuriBoss" : "TsuriBig") + outcome;
    if (!isFirstTime(marker))
        return;
    FileMgr::instance()->saveFile(marker, "1");
    const std::string category = isBoss ? "BOSS" : "BIG";
    readyLesson("TSURI_" + category + (success ? "_SUCCESS" : "_FAILURE"),
                std::string("tsuri_tutorial_spot_") + (isBoss ? "boss" : "big") +
                    (success ? "_success" : "_failure"),
                false);
}

void TsuriSpot::readyResultTutorials(bool success)
{
    TsuriTutorialMgr* lessons = TsuriTutorialMgr::instance();
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    // The catch is already booked, so the first one makes the count 1, while a loss before any
    // catch leaves it at 0. Either gets the basic lesson and returns, so the lessons further down
    // wait for a later fight.
    if (player->getCaughtEntityCount() == (success ? 1 : 0)) {
        lessons->resetTutorial("TSURI_SPOT_FAILURE");
        success ? readyLesson("TSURI_SPOT_SUCCESS", "tsuri_tutorial_spot_success", false)
                : readyLesson("TSURI_SPOT_FAILURE", "tsuri_tutorial_spot_failure", false);
        return;
    }
    std::string readied;
    const TsuriRod* rod = player->getSelectedRod();
    if (rod && TsuriInventoryMgr::isWornOut(*rod) && isFirstTime("tutorial_rod_repair_done") &&
        readyLesson("TSURI_ROD_REPAIR", "tsuri_tutorial_rod_repair", true))
        readied = "TSURI_ROD_REPAIR";
    if (readied.empty() && success && m_hasFishBalls && isFirstTime("tutorial_fishball_done") &&
        readyLesson("TSURI_FISHBALL", "tsuri_tutorial_fishball", true))
        readied = "TSURI_FISHBALL";
    if (!success || !m_hasAccessories || !isFirstTime("tutorial_accessory_get_done"))
        return;
    // The accessory lesson is readied by itself when nothing else is, and otherwise loaded and
    // queued behind the readied one. With a worn-out rod that means the repair first, then the
    // accessory.
    if (readied.empty())
        readyLesson("TSURI_ACCESSORY_GET", "tsuri_tutorial_accessory_get", true);
    else if (lessons->load("TSURI_ACCESSORY_GET", "tsuri_tutorial/tsuri_tutorial_accessory_get_%s.json",
                           true)) {
        lessons->loadTutorial("TSURI_ACCESSORY_GET", true);
        lessons->queueTutorial(readied, "TSURI_ACCESSORY_GET");
    }
}

void TsuriSpot::showBossModeCutScene()
{
    const TsuriTutorialMgr* lessons = TsuriTutorialMgr::instance();
    const int spotId = EnvMgr::instance()->tsuriSpotId;
    if (TsuriInventoryMgr::instance()->getSpotStatus(spotId).boss_mode_cast_count != 0)
        m_bossModeStarted = false; // it has been on for a while
    // Returning here leaves what is still marked for a later return to the start. Past this point
    // exchange takes the marks, so that a change is told once.
    if (!lessons->isFlagSet("TSURI_START_BOSS_GOT"))
        return;
    if (std::exchange(m_bossModeStarted, false))
        readyLesson("TSURI_START_BOSS_MODE", "tsuri_boss_mode_start", true);
    if (std::exchange(m_bossModeEnded, false))
        readyLesson("TSURI_END_BOSS_MODE", "tsuri_boss_mode_end", true);
}
