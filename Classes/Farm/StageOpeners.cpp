// The stage: popups and screens of objects and stores.
#include "Farm/Stage.h"

#include "Toolkit/UILayerModaless.h"
#include "engine/Log.h"

void Stage::openUIModaless(UILayerModaless* popup, MapObject* object)
{
    if (!popup)
        return;
    openUI(popup);
    if (!popup->isOpen())
        return;
    adjustUIAndMapPos(popup, object);
    for (Menu* menu : {m_socialBtnMenu.get(), m_shopBtnMenu.get(), m_bannerMenu.get()})
        menu->setEnabled(false);
}

void Stage::openUIModaless(UILayerModaless*, MapObject*, Livestock*)
{
    PENDING("producing: Stage::openUIModaless");
}

void Stage::openSeedUI(Field*)
{
    PENDING("producing: Stage::openSeedUI");
}

void Stage::openObjectUI(Building*)
{
    PENDING("producing: Stage::openObjectUI");
}

void Stage::updateObjectUI(Building*)
{
    PENDING("producing: Stage::updateObjectUI");
}

void Stage::openMineUI(Building*)
{
    PENDING("producing: Stage::openMineUI");
}

void Stage::openFisherUI(Building*)
{
    PENDING("producing: Stage::openFisherUI");
}

void Stage::openFishShowUI(Item*, MapObject*)
{
    PENDING("producing: Stage::openFishShowUI");
}

void Stage::openHarvestUI(MapObject*)
{
    PENDING("producing: Stage::openHarvestUI");
}

void Stage::openRemoveUI(MapObject*)
{
    PENDING("placing: Stage::openRemoveUI");
}

void Stage::openRemoveUIWithHelpRequest(MapObject*)
{
    PENDING("producing: Stage::openRemoveUIWithHelpRequest");
}

void Stage::openPastureUI(Pasture*)
{
    PENDING("producing: Stage::openPastureUI");
}

void Stage::openPastureUI(Pasture*, Livestock*)
{
    PENDING("producing: Stage::openPastureUI");
}

void Stage::openProgressUI(MapObject*)
{
    PENDING("producing: Stage::openProgressUI");
}

void Stage::closeProgressUI()
{
    PENDING("producing: Stage::closeProgressUI");
}

void Stage::openMachineInfoUI(MapObject*)
{
    PENDING("producing: Stage::openMachineInfoUI");
}

void Stage::openMapExpandUI(MapObject*)
{
    PENDING("placing: Stage::openMapExpandUI");
}

void Stage::openUnlockObjectUI(Building*)
{
    PENDING("producing: Stage::openUnlockObjectUI");
}

void Stage::openSiloUI()
{
    PENDING("producing: Stage::openSiloUI");
}

void Stage::openBarnUI()
{
    PENDING("producing: Stage::openBarnUI");
}

void Stage::openSiloExpandUI()
{
    PENDING("producing: Stage::openSiloExpandUI");
}

void Stage::openBarnExpandUI()
{
    PENDING("producing: Stage::openBarnExpandUI");
}
