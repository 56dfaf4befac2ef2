// The character who mixes items into a prize.
#pragma once

#include "Map/Actor.h"
#include "engine/Log.h"

class GachaItemMixNpc : public Actor
{
public:
    /// Null when he cannot be loaded.
    static Ref<GachaItemMixNpc> load()
    {
        return PENDING("item mix: GachaItemMixNpc::load, class \"resident\" of event_mixgacha_npc_00001"),
               nullptr;
    }

    /// Walks to his place and stays there.
    void idle() { PENDING("item mix: GachaItemMixNpc::idle"); }
    void showNotice() { PENDING("item mix: GachaItemMixNpc::showNotice"); }
    void hideNotice() { PENDING("item mix: GachaItemMixNpc::hideNotice"); }
};
