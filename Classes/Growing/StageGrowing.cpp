// The stage: the popups of what is ripe, and of pastures.
#include "Farm/Stage.h"

#include "Base/SoundMgr.h"
#include "Data/Object.h"
#include "Growing/HarvestUI.h"
#include "Growing/Livestock.h"
#include "Growing/Pasture.h"
#include "Growing/PastureUI.h"

namespace {

/// Only one animal speaks at a time.
struct AnimalVoice
{
    // Zero while there is no sound to stop.
    EffectId playing = 0;
};

} // namespace

void Stage::openHarvestUI(MapObject* object)
{
    if (auto* popup = firstChild<HarvestUI>()) {
        // The popup gets its object before it opens, as do the pasture popups below.
        popup->setMapObject(object);
        openUIModaless(popup, object);
    }
}

void Stage::openPastureUI(Pasture* pasture)
{
    if (auto* popup = firstChild<PastureUI>()) {
        popup->setPasture(pasture);
        openUIModaless(popup, pasture);
    }
}

void Stage::openPastureUI(Pasture* pasture, Livestock* animal)
{
    // A reference into the farm's state, so the id assigned below is still there at the next tap.
    EffectId& voice = farmState<AnimalVoice>().playing;
    if (voice != 0)
        SoundMgr::instance()->stopEff(voice);
    // An animal without an object is silent, and the 0 leaves nothing to stop next time. The
    // animal itself must not be null.
    voice = animal->object() ? SoundMgr::instance()->playEff(animal->object()->code + "_touch.mp3") : 0;

    if (auto* popup = firstChild<PastureUI>()) {
        popup->setPasture(pasture);
        openUIModaless(popup, pasture, animal);
    }
}
