/*
 * Carries out the steps that lessons of the fishing mode add to the common ones: casting, leaving
 * a mark file and checking a flag. The first two run the base class's execute first and do nothing
 * more if it refuses. The flag step works the other way round: it sets its flag beforehand when
 * the player's level or gear leaves nothing to wait for, so that the base class finds it set.
 */
#include "Tsuri/Progress/TutSeqTsuri.h"

#include "Base/EnvMgr.h"
#include "Base/ScreenLog.h"
#include "Base/plainNames.h"
#include "Data/FileMgr.h"
#include "Tsuri/Core/StageTsuri.h"
#include "Tsuri/Core/TsuriInventoryMgr.h"
#include "Tsuri/Core/TsuriMgr.h"
#include "Tutorial/TutorialMode.h"

#include <algorithm>

namespace {

constexpr int kAfterRods = 25; ///< where the lessons at the spots have shown him his rods

/// Settings and accounts lie in the same folder.
bool isMark(const std::string& name)
{
    return name.starts_with("tutorial_") && isPlainFileName(name);
}

bool isBaitOnHook(int fishType)
{
    const TsuriBait* bait = TsuriInventoryMgr::instance()->getSelectedBait();
    const BaitInfo* kind = bait ? TsuriMgr::instance()->getBaitInfo(bait->bait_id) : nullptr;
    return kind && kind->use_fish_type == fishType;
}

/// At the spot where he is.
bool hasUsefulBait(int fishType)
{
    const int spotId = EnvMgr::instance()->tsuriSpotId;
    // Baits of an unknown kind are skipped. A spotId of 0 does not narrow the choice, so a bait
    // for any spot will do.
    return std::ranges::any_of(TsuriInventoryMgr::instance()->getBaitItems(), [=](const TsuriBait& bait) {
        const BaitInfo* kind = TsuriMgr::instance()->getBaitInfo(bait.bait_id);
        return kind && kind->use_fish_type == fishType && (spotId == 0 || kind->isEnable(spotId));
    });
}

bool hasRodToChange()
{
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    const TsuriRod* rod = player->getSelectedRod();
    // A lone rod gives no choice. With two, the answer is true while a basic rod or none is
    // selected.
    return player->getRodItems().size() > 1 && (!rod || TsuriMgr::isBasicRod(rod->rod_id));
}

} // namespace

bool TutSeqStartTsuri::execute()
{
    if (!TutSeq::execute())
        return false;
    if (StageTsuri* stage = StageTsuri::g_stageTsuri)
        stage->startTsuri();
    return true;
}

bool TutSeqLocalDone::load(const Json::Value& element)
{
    read(element, "flagname", flagname);
    return TutSeq::load(element);
}

bool TutSeqLocalDone::execute()
{
    if (!TutSeq::execute())
        return false;
    // The name comes from the script, so it is checked before a file is written. A refused name is
    // only logged, and the step still completes, so the script can go on.
    if (isMark(flagname))
        FileMgr::instance()->saveFile(flagname, "1");
    else
        logAssert("\"" + flagname + "\" marks no lesson.");
    complete();
    return true;
}

bool TsuriTutSeqCheckFlag::execute()
{
    if (isSettled())
        mode().setFlag(flag);
    return TutSeqCheckFlag::execute();
}

bool TsuriTutSeqCheckFlag::isSettled() const
{
    const TsuriInventoryMgr* player = TsuriInventoryMgr::instance();
    if (flag == "TSURI_ROD_CHANGED")
        return !hasRodToChange();
    if (flag == "TSURI_ARRIVED") { // after his first level, only the lesson about rods calls him to a spot
        const auto place = mode().steps.find("TSURI_SPOT");
        const bool knowsRods = place != mode().steps.end() && place->second >= kAfterRods;
        // At level 1 this is never settled. At level 2 a single rod settles it; with two and the
        // basic one selected, it takes a TSURI_SPOT progress of 25 or more.
        return player->getLevel() > 1 && (knowsRods || !hasRodToChange());
    }
    if (flag == "TSURI_BAIT_BOSS_CHANGED")
        return !hasUsefulBait(BAIT_FISH_BOSS) || isBaitOnHook(BAIT_FISH_BOSS);
    if (flag == "TSURI_BAIT_BIG_CHANGED")
        return !hasUsefulBait(BAIT_FISH_BIG) || isBaitOnHook(BAIT_FISH_BIG);
    if (flag == "TSURI_START_BOSS_GET")
        return player->isBossBaitEmpty();
    return flag == "TSURI_START_BIG_GET" && player->isBigBaitEmpty();
}
