/*
 * Runs furniture that pays out a list of rewards after a wait. The times come from a fresh start
 * or from the server's record, and a repeated check compares them with the server clock. Once the
 * end has passed, the check stops and a balloon shows the current reward; each touch then books
 * one, and the last starts the next wait. All of this turns on m_yield, which the progress popup
 * reads as well. Checks and balloons exist only in the player's own house, and a balloon has to be
 * gone before a new check can be scheduled.
 */
#include "House/Rooms/HouseBuildingTileDeco.h"

#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Base/readTime.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "House/Progress/HouseAchieveMgr.h"
#include "House/Progress/HouseTutorialMgr.h"
#include "House/Residents/HouseResident.h"
#include "House/Rooms/HouseInventoryMgr.h"
#include "House/Rooms/HouseMgr.h"
#include "House/Rooms/StageHouse.h"
#include "Hud/IconUtil.h"
#include "Inventory/InventoryFullNoticeUI.h"
#include "Inventory/award.h"
#include "Progress/AchieveMgr.h"
#include "Toolkit/InfoUI.h"
#include "engine/Json.h"

#include <utility>

namespace {

constexpr const char* kWatch = "yield";
constexpr const char* kTutorial = "HOUSE_BUILDING_TILE_DECO";
constexpr Point kOverPicture{0, 14};
constexpr Point kBalloonPlace{0, 80}; ///< for a piece without a place of its own for popups

bool isLeaves(const Reward& reward)
{
    return reward.type == "CURRENCY" && reward.id == CURRENCY_LEAF;
}

std::string pictureOf(const Reward& reward)
{
    return isLeaves(reward) ? "leaf_icon.png" : IconUtil::getFromType(reward.type, reward.id, nullptr, false);
}

} // namespace

// --- The wait ----------------------------------------------------------------------------------------------

bool HouseBuildingTileDeco::isLocked() const
{
    return HouseInventoryMgr::instance()->getLevel() < m_yield.unlockLevel;
}

bool HouseBuildingTileDeco::isDue() const
{
    // A piece that yields nothing has an end of 0, which is long past; without the test of start
    // it would count as due.
    return m_yield.start > 0 && EnvMgr::instance()->serverNow() >= m_yield.end;
}

void HouseBuildingTileDeco::onPlaced()
{
    HouseDecoration::onPlaced();
    // A wait that is running survives being put down again. A piece that was locked before gets
    // another chance here to begin.
    if (m_yield.start == 0)
        resetReward();
}

void HouseBuildingTileDeco::onCreated()
{
    resetReward(); // it may have waited for gems to pay it
    HouseTutorialMgr::instance()->loadHouseTutorial(kTutorial, true);
    HouseTutorialMgr::instance()->readyHouseTutorial(kTutorial);
}

bool HouseBuildingTileDeco::deserialize(const Json::Value& record)
{
    if (!HouseDecoration::deserialize(record))
        return false;
    takeTimes(record);
    return true;
}

void HouseBuildingTileDeco::takeTimes(const Json::Value& record)
{
    const std::int64_t end = readTime(record, "autogen_end_time");
    const int taken = json::number(record, "autogen_get_count");
    // A record is taken only onto a wait that has begun, and only if its index lies in the list:
    // with three rewards, 0 to 2 pass and 3 is refused. A refused record changes nothing, not even
    // the balloon.
    if (m_yield.start == 0 || end < 1 || taken < 0 || taken >= std::ssize(m_yield.rewardList))
        return;
    removeBalloon();
    m_yield.end = end;
    // The record holds no start, so it is reckoned back from the end: an end of 10000 and a time
    // of 3600 give 6400.
    m_yield.start = end - m_yield.time;
    m_yield.currentIndex = taken;
    // Only the Reward part is overwritten; the times, the list and the index around it stay.
    static_cast<Reward&>(m_yield) = m_yield.rewardList[static_cast<std::size_t>(taken)];
    setSchedule(true);
    doNextAni();
}

void HouseBuildingTileDeco::resetReward()
{
    removeBalloon();
    const HouseBuilingDecoReward* kind = HouseMgr::instance()->getBuildingDecoReward(objectId());
    if (!kind || kind->rewardList.empty())
        return;
    // Copied before the lock is asked about, because isLocked() reads unlockLevel from m_yield. A
    // locked piece stops after clear(), with its level known for the message but no wait begun.
    m_yield = *kind;
    m_yield.clear();
    if (isLocked())
        return;
    m_yield.regenerate(EnvMgr::instance()->serverNow());
    setSchedule(true);
    doNextAni();
}

void HouseBuildingTileDeco::setSchedule(bool on)
{
    // While a balloon is up, switching on and switching off are both ignored.
    if (!StageHouse::isOwnHouse() || m_balloon)
        return;
    if (on)
        schedule(kWatch, every(1), [this](float) { checkReward(); });
    else
        unschedule(kWatch);
}

void HouseBuildingTileDeco::checkReward()
{
    if (!isDue())
        return;
    // Must come before showReward(): once the balloon exists, setSchedule() does nothing and the
    // check would go on running.
    setSchedule(false);
    showReward();
}

// --- Its reward --------------------------------------------------------------------------------------------

void HouseBuildingTileDeco::removeBalloon()
{
    // The member is emptied before the balloon leaves its parent, so whatever runs meanwhile finds
    // none; the local reference keeps it alive until then.
    if (const Ref<ObjectBalloon> balloon = std::exchange(m_balloon, nullptr))
        balloon->removeFromParent();
}

void HouseBuildingTileDeco::showReward()
{
    if (!StageHouse::isOwnHouse())
        return;
    // The same balloon serves the whole list; from one reward to the next only its picture
    // changes.
    if (!m_balloon)
        m_balloon = getUiPosNode() ? HouseResidentReward::over(getUiPosNode(), kOverPicture)
                                   : HouseResidentReward::over(this, kBalloonPlace);
    if (m_balloon)
        m_balloon->playByImageName(pictureOf(m_yield));
    doNextAni();
}

bool HouseBuildingTileDeco::book(const Reward& reward)
{
    const Item* item =
        reward.type == "ITEM" ? DataMgr::instance()->getItem(static_cast<int>(reward.id)) : nullptr;
    // Tested before anything is credited. After a refusal the balloon stays, so the player can
    // make room and touch again.
    if (item && HouseInventoryMgr::instance()->isInventoryFull(item, reward.value)) {
        InventoryFullNoticeUI::showOnStage(item->inventoryType);
        return false;
    }
    payment::credit(reward);
    letFly(toWorld({}), reward);
    if (isLeaves(reward)) {
        AchieveMgr::instance()->onHouseGetLeaf(reward.value);
        HouseAchieveMgr::instance()->onGetLeaf(reward.value);
    }
    return true;
}

void HouseBuildingTileDeco::claimReward()
{
    // Can happen when a touch falls between the end of the wait and the next check: the piece is
    // due, but nothing has been shown yet and nothing is booked.
    if (!m_balloon) {
        ScreenLog::instance()->log(kLogTrace, "m_reward is nullptr in %s.", "claimReward");
        return;
    }
    if (!book(m_yield))
        return;
    playHere("tobbin_reward_gain.mp3", m_touchSound);
    // Sent before the index moves on, so it names the reward just booked.
    Comm::instance()->gatherHouseBuildingDeco(clientActionId(), EnvMgr::instance()->serverNow(),
                                              m_yield.currentIndex);
    // With three rewards, the first two claims lead to the next picture; the third makes the index
    // 3 and begins a new wait.
    if (++m_yield.currentIndex >= std::ssize(m_yield.rewardList))
        return resetReward();
    static_cast<Reward&>(m_yield) = m_yield.rewardList[static_cast<std::size_t>(m_yield.currentIndex)];
    showReward();
}

// --- The player's finger -----------------------------------------------------------------------------------

void HouseBuildingTileDeco::onTouched(Touch* touch)
{
    HouseDecoration::onTouched(touch);
    StageHouse* stage = StageHouse::g_stageHouse;
    if (!stage || !StageHouse::isOwnHouse())
        return;
    // The lock is asked about first, because a locked piece has no wait to show. An unlocked one
    // with a start of 0 does no more than bounce.
    if (isLocked())
        InfoUI::say(getInputPos(), fillText(STR::get("UNLOCK_LEVEL_INDICATE"), {m_yield.unlockLevel}));
    else if (isDue())
        claimReward();
    else if (m_yield.start > 0)
        stage->openHouseBuildingProgressUI(this);
}

void HouseBuildingTileDeco::doNextAni()
{
    // On a visit the piece looks busy whatever its times say. Without a sequence for this side it
    // falls back to the ordinary animation.
    const bool works = !StageHouse::isOwnHouse() || (m_yield.start > 0 && !isDue());
    const std::string sequence = std::string(showsBack() ? "back_" : "") + "work";
    if (works && m_player && m_player->has(sequence))
        doRandAni(sequence);
    else
        HouseDecoration::doNextAni();
}

// --- The popup beside it -----------------------------------------------------------------------------------

Ref<HouseBuildingProgress> HouseBuildingProgress::createFromUIFile()
{
    auto popup = readUI<HouseBuildingProgress>("building_progress_house");
    if (!popup)
        logAssert("HouseBuildingProgress loading failed.");
    return popup;
}

void HouseBuildingProgress::setHouseBuildingTileDeco(HouseBuildingTileDeco* deco)
{
    m_deco = deco;
    if (deco)
        startShowing(STR::getHouse(deco->objectId()), deco->yield().end - deco->yield().start);
}

bool HouseBuildingProgress::close()
{
    const bool isClosed = ProgressPopup::close();
    // Let go only after the base class has closed, since remainingSeconds() and isOnSubject() read
    // it. Until then the reference keeps the piece alive under the popup.
    m_deco = nullptr;
    return isClosed;
}

std::int64_t HouseBuildingProgress::remainingSeconds() const
{
    return m_deco ? m_deco->yield().end - EnvMgr::instance()->serverNow() : 0;
}

bool HouseBuildingProgress::isOnSubject(Point world) const
{
    return m_deco && m_deco->isSelected(world);
}
