/*
 * Answers a touch on the keeper and moves the camera to him. A touch passes the checks for home,
 * event, level and time before receive() picks the opening scene or the screen. moveCamera() needs
 * no touch and also reports to the server that he has been shown.
 */
#include "Shops/SecretShopNPC.h"

#include "Base/EnvMgr.h"
#include "Comm/Comm.h"
#include "Events/EventMgr.h"
#include "Farm/Stage.h"
#include "Inventory/InventoryMgr.h"
#include "Map/MapLayer.h"
#include "MapObjects/UnlockInfoUI.h"
#include "Shops/SecretShopEvent.h"
#include "Shops/SecretShopMgr.h"
#include "Tutorial/TutorialMgr.h"

namespace {

constexpr Point kHintPlace{0, 60};

} // namespace

Point SecretShopNPC::findPlace(const MapLayer& map) const
{
    return map.getSecretShopPoint(MapLayer::SECRETSHOP_NPC);
}

void SecretShopNPC::handleTouch()
{
    stand("click");
    hideNotice();
    if (!EnvMgr::instance()->isOwnHome())
        return;
    hideTalkBox();

    SecretShopMgr* shop = SecretShopMgr::instance();
    const SecretShopEvent* event = EventMgr::instance()->getValidSecretShopEvent();
    // reset() takes the keeper off the map, perhaps for good, so nothing here may use him
    // afterwards.
    if (!event)
        shop->reset();
    else if (InventoryMgr::instance()->getLevel() < event->conditionLevel)
        UnlockInfoUI::show(event->conditionLevel, this, kHintPlace);
    else if (shop->hasEventStarted(0) && !shop->hasEventEnded(0))
        receive();
}

void SecretShopNPC::receive()
{
    SecretShopMgr* shop = SecretShopMgr::instance();
    if (!shop->isMissionComplete() && !shop->isOpeningSeen()) {
        // Marked ahead of playing; when playCutscene() returns false, the screen opens at once
        // instead.
        shop->markOpeningSeen();
        if (TutorialMgr::playCutscene("OPEN_SECRETSHOP", "event_cutscene/open_secretshop_%s.json"))
            return; // its last step opens the screen
    }
    Stage::g_stage->openSecretShopUI();
}

void SecretShopNPC::moveCamera(float seconds)
{
    if (!Stage::g_stage || Stage::g_stage->isLoading())
        return;
    SecretShopMgr* shop = SecretShopMgr::instance();
    shop->showNpcNotice();
    bringIntoView(seconds);
    Comm::instance()->eventTutorialDone(shop->eventId);
    // Sets the flag here as well, without waiting for the server's next state, which overwrites
    // it.
    shop->cameraMoveDone();
}
