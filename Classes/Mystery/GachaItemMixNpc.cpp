/*
 * Decides what a touch on the character leads to: a hint about the level needed, the introductory
 * scene, or the screen of the pot. The gesture comes before any check, so he reacts even in a
 * friend's home or after the event.
 */
#include "Mystery/GachaItemMixNpc.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Data/DataMgr.h"
#include "Data/GachaInfo.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Mystery/GachaItemMixEvent.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr int kStepBeforeScene = 200;
constexpr int kStepScenePlayed = 201;
constexpr Point kHintPlace{0, 60};

// Without a record of the normal draw the level is 0, which locks nobody out.
int unlockLevel(const GachaItemMixEvent& event)
{
    const GachaInfo* gacha = DataMgr::instance()->getGachaInfoById(event.m_normalGachaId);
    return gacha ? gacha->unlockLevel : 0;
}

bool playScene(GachaItemMixEvent& event)
{
    // The scene is tried last, because that call starts it. Afterwards the step is 201, above the
    // limit of 200, so the next touch goes straight to the pot.
    if (!event.m_popup || event.getTutorialStep() > kStepBeforeScene ||
        !TutorialMgr::playCutscene("OPEN_MIXGACHA", "event_cutscene/open_mixgacha_%s.json", true))
        return false;
    event.updateTutorial(kStepScenePlayed);
    Comm::instance()->eventTutorialUpdate(event.eventId, kStepScenePlayed);
    return true;
}

} // namespace

Point GachaItemMixNpc::findPlace(const MapLayer& map) const
{
    return map.getGachaItemMixPoint(MapLayer::GACHAITEMMIX_IDLE);
}

void GachaItemMixNpc::handleTouch()
{
    stand("click");
    GachaItemMixEvent* event = EventMgr::instance()->getValidGachaItemMixEvent();
    if (!event || !EnvMgr::instance()->isOwnHome())
        return;
    if (const int level = unlockLevel(*event); InventoryMgr::instance()->getLevel() < level)
        UnlockInfoUI::show(level, this, kHintPlace);
    else if (!playScene(*event)) // its last step opens the screen
        Stage::g_stage->openGachaItemMixUI();
}
