/*
 * Handles taps on the roulette stand and chooses the balloon above it. showNotice weighs the state
 * of the missions and of the ad each time it is called. The ad balloon is found by its tag and the
 * notice balloon is kept in m_notice; showing either removes the other, so they never stand in the
 * same place together.
 */
#include "MiniEvents/Roulette.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Orders/OrderTruck.h"
#include "Platform/ADRewardMgr.h"
#include "Progress/DailyMissionMgr.h"
#include "engine/Player.h"

namespace {

constexpr Point kBalloonPlace{90, 53};
constexpr int kNoticeZ = 1;
constexpr int kAdZ = 10000;
constexpr int kAdTag = 10000;

} // namespace

void Roulette::setVisible(bool visible)
{
    // Has to be read before the base class changes the visibility. Showing a stand that is already
    // visible doesn't replay the opening.
    const bool appears = visible && !isVisible();
    MapObject::setVisible(visible);
    if (appears && animationManager())
        animationManager()->run("open");
}

// --- Touches -----------------------------------------------------------------------------------------------

bool Roulette::isMovable()
{
    return EnvMgr::instance()->isEditMode();
}

void Roulette::onTouched(Touch* touch)
{
    SoundMgr::instance()->playEff("ui_touch_bill.mp3");
    bounce();
    checkTouchVoiceCount();
    playTouchVoice();
    // On another player's farm a tap gives only the sound, the bounce and the voice.
    if (!EnvMgr::instance()->isOwnHome())
        return;
    if (const int needed = DataMgr::factors().dailyMissionUnlockLevel;
        InventoryMgr::instance()->getLevel() < needed) {
        UnlockInfoUI::show(needed, this, toLocal(touch->location()));
        return;
    }
    DailyMissionMgr* missions = DailyMissionMgr::instance();
    // Notes this set as opened, so showNotice stops announcing it as new. After set 7 was opened,
    // the balloon comes back once the id is 8 and there are missions.
    missions->openedSetId = missions->server_action_id;
    Stage::g_stage->openDailyMissionUI();
}

// --- The balloons ------------------------------------------------------------------------------------------

void Roulette::showNotice()
{
    if (!EnvMgr::instance()->isOwnHome())
        return;
    const DailyMissionMgr* missions = DailyMissionMgr::instance();
    const bool isDayOver = missions->missions().empty();
    const bool hasAd =
        ADRewardMgr::instance()->getADRewardState(AD_REWARD_DAILY_MISSION) & AD_STATE_AVAILABLE;
    // The ad ranks below a waiting reward and below a day without missions; both of those take the
    // notice balloon instead.
    if (!isDayOver && !missions->isRewardExist() && hasAd)
        return showAd();

    removeChildByTag(kAdTag);
    if (missions->isRewardExist()) {
        if (RouletteNotice* balloon = notice())
            balloon->playByImageName(missions->getRewardIconName());
    } else if (isDayOver ||
               (missions->server_action_id != missions->openedSetId && missions->isMissionExist())) {
        showNewMissions();
    } else {
        removeNotice();
    }
}

void Roulette::hideNotice()
{
    removeChildByTag(kAdTag);
    removeNotice();
}

RouletteNotice* Roulette::notice()
{
    if (m_notice)
        return m_notice;
    m_notice = ObjectBalloon::createFromUIFile<RouletteNotice>("roulette_notice");
    if (!m_notice) {
        ScreenLog::instance()->trace("RouletteNotice fault.");
        return nullptr;
    }
    m_notice->setPosition(kBalloonPlace);
    addChild(m_notice, kNoticeZ);
    return m_notice;
}

void Roulette::showNewMissions()
{
    if (const RouletteNotice* balloon = notice())
        Player::of(balloon)->run("resident_notice");
}

void Roulette::showAd()
{
    removeNotice();
    Ref<ObjectBalloon> balloon = dynamic_cast<ObjectBalloon*>(childByTag(kAdTag));
    if (!balloon) {
        balloon = ObjectBalloon::createFromUIFile<OrderReward>("npc_talk_think_aditem");
        if (!balloon)
            return;
        balloon->becomeSilent();
        balloon->setPosition(kBalloonPlace);
        addChild(balloon, kAdZ, kAdTag);
    }
    // showNotice may be called while the balloon is already up; a running animation is left alone
    // and not started over.
    if (Player::of(balloon)->running().empty())
        Player::of(balloon)->run("ad_play");
}

void Roulette::removeNotice()
{
    // The member is emptied first, while the local reference keeps the balloon alive until it has
    // left its parent.
    if (const Ref<RouletteNotice> balloon = std::exchange(m_notice, nullptr))
        balloon->removeFromParent();
}
