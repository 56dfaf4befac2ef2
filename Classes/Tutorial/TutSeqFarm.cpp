/*
 * Shows flying rewards, messages and notices on the farm's stage. The steps go through
 * Stage::g_stage and show nothing while there is no stage. An effect also opens the matching
 * counter by its flag, and a notice step can mark the end of the intro before it opens its screen.
 */
#include "Tutorial/TutSeqFarm.h"

#include "Base/STR.h"
#include "Base/ScreenLog.h"
#include "Base/SoundMgr.h"
#include "Data/DataMgr.h"
#include "Data/Item.h"
#include "Data/Reward.h"
#include "Farm/Stage.h"
#include "Map/MapLayer.h"
#include "Options/NoticeMgr.h"
#include "Tutorial/TutorialMgr.h"

// --- Effects and messages ----------------------------------------------------------------------------------

bool TutSeqShowEffect::load(const Json::Value& element)
{
    read(element, "destination_x", destination.x);
    read(element, "destination_y", destination.y);
    read(element, "effect_type", effectType);
    read(element, "effect_item_id", effectItemId);
    read(element, "number_in_effect", numberInEffect);
    return TutSeq::load(element);
}

bool TutSeqShowEffect::execute()
{
    if (!TutSeq::execute())
        return false;
    Stage* stage = Stage::g_stage;
    if (!stage)
        return true;
    // Without a map layer the flight starts from the origin.
    const Point from = stage->mapLayer() ? stage->mapLayer()->convertMapPosToLayerPos(destination) : Point{};
    // Not by setFlag(): the counters are to fill as the flight arrives.
    if (effectType == "GEM") {
        stage->showGemEffect(from, numberInEffect, 0, false);
        TutorialMgr::g_tutorialFlags.insert("GEM_OPEN");
    } else if (effectType == "COIN") {
        stage->showCoinEffect(from, numberInEffect, 0, false);
        TutorialMgr::g_tutorialFlags.insert("COIN_OPEN");
    } else if (effectType == "ITEM") {
        showItem(*stage, from);
    }
    return true;
}

// The item's inventory type picks the counter to open: an item of the SILO type sets SILO_OPEN. An
// unknown item, or one kept elsewhere, sets no flag and is logged.
void TutSeqShowEffect::showItem(Stage& stage, Point from) const
{
    const Item* item = DataMgr::instance()->getItem(effectItemId);
    if (item)
        stage.showReward(from, {Price::Item, effectItemId, numberInEffect}, 0, 0);
    if (item && item->inventoryType == Item::BARN)
        TutorialMgr::g_tutorialFlags.insert("BARN_OPEN");
    else if (item && item->inventoryType == Item::SILO)
        TutorialMgr::g_tutorialFlags.insert("SILO_OPEN");
    else
        logAssert("Unacceptable item in TutSeqShowEffect.");
}

bool TutSeqShowMessage::load(const Json::Value& element)
{
    read(element, "msg", msg);
    return TutSeq::load(element);
}

bool TutSeqShowMessage::execute()
{
    if (!TutSeq::execute())
        return false;
    if (Stage::g_stage)
        Stage::g_stage->showMessage(STR::get(msg), 0, 0);
    return true;
}

// --- Notices -----------------------------------------------------------------------------------------------

bool TutSeqNotice::load(const Json::Value& element)
{
    TutSeq::load(element);
    // Set after the base has loaded, so a script cannot make this step concurrent.
    concurrent = false;
    read(element, "force_no_skip", forceNoSkip);
    read(element, "show_all", showAll);
    read(element, "on_intro_end", onIntroEnd);
    return true;
}

bool TutSeqNotice::execute()
{
    // Stands before TutSeq::execute() so that the intro ends even if the base refuses to run the
    // step. The test of executed keeps a step that has already run from doing it again.
    if (!executed && onIntroEnd) {
        TutorialMgr::setFlag("INTRO_END");
        SoundMgr::instance()->stopOtherBgm();
    }
    // The base is asked in either case; forceNoSkip merely overrules its refusal.
    if (!TutSeq::execute() && !forceNoSkip)
        return false;
    showNotice();
    return true;
}

void TutSeqNotice::showNotice()
{
    if (!Stage::g_stage)
        return;
    if (showAll)
        NoticeMgr::instance()->load();
    NoticeMgr::instance()->rewind();
    // If no screen opens, none can complete the step later, so it is marked here and does not hold
    // the script.
    if (!Stage::g_stage->openNoticeUI(showAll))
        completed = true;
}
