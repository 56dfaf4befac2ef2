// What the spot's screen checks before a cast, and what it shows of rod, bait and boss.
#include "Base/EnvMgr.h"
#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/fillText.h"
#include "Comm/Comm.h"
#include "Hud/IconUtil.h"
#include "Toolkit/MsgBox.h"
#include "Tsuri/Core/AccessoryHelp.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tsuri/Core/TsuriSpot.h"
#include "Tsuri/Core/TsuriSpotCollection.h"
#include "Tsuri/Gear/TsuriToolBoxPopup.h"
#include "Tsuri/Progress/TsuriHUD.h"
#include "Tsuri/Progress/TsuriSpotQuestMgr.h"
#include "Tsuri/Progress/TsuriSpotQuestUI.h"
#include "Tsuri/Progress/TsuriTutorialMgr.h"

#include <algorithm>

namespace {

// Null when the spot id in EnvMgr has no record; that is logged, and the caller has to cope.
// checkRodType then lets the rod pass, and refreshBossMode leaves its nodes as they are.
const SpotInfo* currentSpot()
{
    const SpotInfo* spot = TsuriMgr::instance()->getSpotInfoBySpotId(EnvMgr::instance()->tsuriSpotId);
    if (!spot)
        logAssert("spotInfo is nullptr.");
    return spot;
}

const TsuriSpotStatus& currentStatus()
{
    return TsuriInventoryMgr::instance()->getSpotStatus(EnvMgr::instance()->tsuriSpotId);
}

// The answer arrives through the callbacks, not as a result. Since this returns nothing,
// checkAndStart can write "return ask(...)" to put a question and end its run in one statement.
void ask(const char* key, MsgBox::TYPE type, MsgBox::Answer ok, MsgBox::Answer cancel = {})
{
    MsgBox::show(STR::get(key), type, std::move(ok), std::move(cancel));
}

// True opens it at the rods, false at the baits. Without a HUD nothing happens.
void openToolBox(bool rods)
{
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->openToolBox(rods);
}

void openBaitShop()
{
    StageTsuri::g_stageTsuri->openShop(TSURI_SHOP_BAIT);
}

// Only boss bait can be too early, and only while the current spot is not in boss mode. The start
// check and the bait display both use this, so they agree.
bool isBossBaitTooEarly(const BaitInfo& bait)
{
    return bait.use_fish_type == BAIT_FISH_BOSS && !currentStatus().is_boss_mode;
}

// One worn out accessory is enough; a rod without accessories gives false. The isWornOut called
// here takes an accessory, while TsuriInventoryMgr::isWornOut takes a rod.
bool hasWornOutAccessory(const TsuriRod& rod)
{
    return std::ranges::any_of(rod.accessories,
                               [](const TsuriAccessoryRef& accessory) { return isWornOut(*accessory); });
}

} // namespace

// --- The start button --------------------------------------------------------------------------------------

void TsuriSpot::onStart()
{
    if (m_state != IDLE)
        return; // the lesson would wait, and come after the catch
    // While nothing has been caught, each press resets the lesson before asking for it, so having
    // seen it once does not keep it away. If readyLesson returns true the cast does not start from
    // this press; if false it goes straight on.
    if (TsuriInventoryMgr::instance()->getCaughtEntityCount() == 0) {
        TsuriTutorialMgr::instance()->resetTutorial("TSURI_SPOT_EXPLAIN");
        if (readyLesson("TSURI_SPOT_EXPLAIN", "tsuri_tutorial_spot_explain", true))
            return;
    }
    startTsuri();
}

void TsuriSpot::startTsuri()
{
    // An empty Unminded for each press: what the player waved through for the last cast is asked
    // about again.
    checkAndStart({});
}

// Goes through the conditions in order; the first that fails puts its question and ends the run.
// Cancelling a question that may be ignored marks it in unminded and runs everything again. With a
// worn out rod for the wrong water, the first run asks TSURI_NEED_FIX, the second
// TSURI_NEED_CHANGE_ROD, and the third goes on to the bait. Running again from the top also
// catches what has changed while a box was open.
void TsuriSpot::checkAndStart(Unminded unminded)
{
    // Needed here as well as in onStart, because the answer to a box calls this directly and the
    // state may have changed by then.
    if (m_state != IDLE)
        return;
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    const auto toRods = [] { openToolBox(true); };
    const auto toBaits = [] { openToolBox(false); };
    // Builds the cancel answer for one concern, given as a pointer to a member of Unminded. The
    // inner lambda holds its own copy with the earlier consents, and is mutable because it sets
    // the flag in that copy.
    const auto castAnyway = [this, unminded](bool Unminded::*care) {
        return [this, unminded, care]() mutable {
            unminded.*care = true;
            checkAndStart(unminded);
        };
    };

    const TsuriRod* rod = player->getSelectedRod();
    if (!rod)
        return ask("TSURI_NOT_EQUIP_ROD", MsgBox::OK_CANCEL, toRods);
    // A selected bait without a BaitInfo counts as none selected. Past the next two checks
    // baitInfo is not null, and so neither is bait.
    const TsuriBait* bait = player->getSelectedBait();
    const BaitInfo* baitInfo = bait ? TsuriMgr::instance()->getBaitInfo(bait->bait_id) : nullptr;
    // With no bait at all only the shop helps, so this comes before the question that leads to the
    // tool box. The other way round, a player with nothing would be sent to an empty list.
    if (!baitInfo && player->getBaitItems().empty())
        return ask("TSURI_NOT_EQUIP_BAIT_SHOP", MsgBox::OK_CANCEL, openBaitShop);
    if (!baitInfo)
        return ask("TSURI_NOT_EQUIP_BAIT", MsgBox::OK_CANCEL, toBaits, [this] { equipDefaultBait(); });

    // Worn out rod, unsuitable rod and worn out accessories can be ignored. The bait checks have
    // no castAnyway, so cancelling them does not lead to a cast.
    if (!unminded.durability && TsuriInventoryMgr::isWornOut(*rod))
        return ask("TSURI_NEED_FIX", MsgBox::OK_CANCEL, toRods, castAnyway(&Unminded::durability));
    if (!unminded.rodType && !checkRodType(rod->rod_id))
        return ask("TSURI_NEED_CHANGE_ROD", MsgBox::OK_CANCEL, toRods, castAnyway(&Unminded::rodType));
    if (!baitInfo->isEnable(EnvMgr::instance()->tsuriSpotId))
        return ask("TSURI_NEED_CHANGE_BAIT_SPOT", MsgBox::OK_CANCEL, toBaits);
    if (isBossBaitTooEarly(*baitInfo))
        return ask("TSURI_NEED_CHANGE_BAIT", MsgBox::OK, toBaits);
    // The count of an infinite bait is not looked at, so it may be 0.
    if (!baitInfo->isInfiniteBait() && bait->total_count <= 0)
        return ask("TSURI_NEED_BUY_BAIT", MsgBox::OK_CANCEL, openBaitShop);
    // Opens the popup of the selected rod itself, where toRods would open the tool box.
    if (!unminded.accessories && hasWornOutAccessory(*rod))
        return ask(
            "TSURI_PARTS_NOT_USABLE", MsgBox::OK_CANCEL, [this] { onRod(); },
            castAnyway(&Unminded::accessories));
    start();
}

// Answers true when the rod or the spot is unknown, so missing data raises no warning. The null
// tests have to stay in front, since the comparisons read both records.
bool TsuriSpot::checkRodType(int rodId) const
{
    const RodInfo* rod = TsuriMgr::instance()->getRodInfo(rodId);
    const SpotInfo* spot = currentSpot();
    return !rod || !spot || TsuriMgr::isBasicRod(rodId) || rod->area_code == TSURI_WATER_ANY ||
           rod->area_code == spot->spot_code;
}

// Changes the selection here first and then tells the server. If there is still no selected bait,
// neither the request nor the message goes out. It does not cast: the player has to press start
// again.
void TsuriSpot::equipDefaultBait()
{
    TsuriInventoryMgr::instance()->selectInfiniteBait();
    const TsuriBait* bait = TsuriInventoryMgr::instance()->getSelectedBait();
    if (!bait)
        return;
    Comm::instance()->tsuriBaitEquip(bait->bait_id);
    showIconStatus();
    MsgBox::show(STR::get("TSURI_EQUIP_STANDARD_BAIT"));
}

// --- What the player has with him --------------------------------------------------------------------------

void TsuriSpot::showIconStatus()
{
    if (TsuriMgr::instance()->getAreaCnt() == 0)
        return; // the session has ended and its data are gone, but a screen still closes over the spot
    showRodStatus();
    showBaitStatus();
    refreshBossMode();
    if (TsuriHUD* hud = TsuriHUD::g_tsuriHUD)
        hud->setSpotQuestNew(TsuriSpotQuestMgr::instance()->existRewardable(EnvMgr::instance()->tsuriSpotId));
}

// Having no rod counts as fitting, so no warning shows; the start button asks about it instead.
void TsuriSpot::showRodStatus()
{
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getSelectedRod();
    const bool fits = !rod || checkRodType(rod->rod_id);
    m_rodWarning->setVisible(!fits);
    m_rodFits->setVisible(fits);
    m_rodRepair->setVisible(rod && TsuriInventoryMgr::isWornOut(*rod));
    const bool isUnlimited = rod && TsuriMgr::isBasicRod(rod->rod_id);
    m_rodUnlimited->setVisible(isUnlimited);
    const RodInfo* info = rod ? TsuriMgr::instance()->getRodInfo(rod->rod_id) : nullptr;
    // With a durability of 100 and 30 spent it reads "70/100". With 120 spent the max keeps it at
    // "0/100" instead of a negative number. Basic rods and rods without a record show no text.
    m_rodDurability->setString(info && !isUnlimited
                                   ? std::to_string(std::max(info->durability - rod->spend_durability, 0)) +
                                         "/" + std::to_string(info->durability)
                                   : "");
    // Without a rod the icon keeps its last picture.
    if (rod)
        m_rodIcon->swapPicture(IconUtil::getFromType("TSURI_ROD", rod->rod_id, nullptr, false));
}

// Unlike the rod, a missing bait does show the warning. The count has no part in it: a bait with
// "x0" still fits if spot and boss mode allow it, and is refused only at the start.
void TsuriSpot::showBaitStatus()
{
    const TsuriBait* bait = TsuriInventoryMgr::instance()->getSelectedBait();
    const BaitInfo* info = bait ? TsuriMgr::instance()->getBaitInfo(bait->bait_id) : nullptr;
    const bool fits = info && info->isEnable(EnvMgr::instance()->tsuriSpotId) && !isBossBaitTooEarly(*info);
    const bool isUnlimited = info && info->isInfiniteBait();
    m_baitWarning->setVisible(!fits);
    m_baitFits->setVisible(fits);
    m_baitUnlimited->setVisible(isUnlimited);
    m_baitCount->setString(info && !isUnlimited ? "x" + std::to_string(bait->total_count) : "");
    m_baitIcon->setVisible(info);
    if (info)
        m_baitIcon->swapPicture(IconUtil::getFromType("TSURI_BAIT", info->bait_id, nullptr, false));
}

// Shows one of two countdowns. In boss mode it is the casts that remain, so a cast without a catch
// uses one up too. Otherwise it is the catches still needed: with 20 needed and 14 made, 6 are
// left.
void TsuriSpot::refreshBossMode()
{
    const SpotInfo* spot = currentSpot();
    if (!spot)
        return;
    const TsuriSpotStatus& status = currentStatus();
    m_inBossModeNode->setVisible(status.is_boss_mode);
    m_bossModeNode->setVisible(!status.is_boss_mode);
    if (status.is_boss_mode) {
        m_inBossModeMsg->setString(STR::get("TSURI_TO_BOSS_MODE_START"));
        m_inBossModeCnt->setString(
            fillText(STR::get("LEFT_COUNT"), {spot->boss_mode_count - status.boss_mode_cast_count}));
    } else {
        m_bossModeMsg->setString(STR::get("TSURI_TO_BOSS_MODE"));
        m_bossModeCnt->setString(fillText(STR::get("LEFT_COUNT_FISH"),
                                          {spot->boss_mode_need_count - status.normal_mode_catch_count}));
    }
}

// --- Buttons -----------------------------------------------------------------------------------------------

void TsuriSpot::onRod()
{
    if (m_state != IDLE)
        return; // with this rod he has cast
    const TsuriRod* rod = TsuriInventoryMgr::instance()->getSelectedRod();
    if (!rod)
        return openToolBox(true);
    StageTsuri::g_stageTsuri->present(
        TsuriToolBoxPopup::createFromUIFile(rod->instance_id, TsuriToolBoxPopup::Aim::OtherRod),
        tsuriZ::kScreen);
}

void TsuriSpot::onBait()
{
    if (m_state == IDLE)
        openToolBox(false);
}

// Works in every state, unlike onRod and onBait; so does onCollection.
void TsuriSpot::onSpotQuest()
{
    StageTsuri::g_stageTsuri->present(TsuriSpotQuestUI::createFromUIFile(EnvMgr::instance()->tsuriSpotId),
                                      tsuriZ::kScreen);
}

void TsuriSpot::onCollection()
{
    StageTsuri::g_stageTsuri->present(TsuriSpotCollection::createFromUIFile(EnvMgr::instance()->tsuriSpotId),
                                      tsuriZ::kScreen);
}

void TsuriSpot::onClose()
{
    if (m_state != IDLE)
        return; // a fish is on the hook
    StageTsuri::g_stageTsuri->showSpotMoveEffect(false, 0);
    StageTsuri::g_stageTsuri->refreshArea();
}
