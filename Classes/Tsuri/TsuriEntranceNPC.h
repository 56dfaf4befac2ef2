// The sailor beside the fishing boat.
#pragma once

#include "Map/Actor.h"
#include "engine/Log.h"

class MapObject;

// PENDING fishing: TsuriEntranceNPC, and its UI file "tsuri_entrance_npc"
class TsuriEntranceNPC : public Actor
{
public:
    void setTsuriEntrance(MapObject* /*boat*/) { PENDING("fishing: TsuriEntranceNPC::setTsuriEntrance"); }
    /// He walks out to the boat, or stands there already.
    void open() { PENDING("fishing: TsuriEntranceNPC::open"); }
    void idle() { PENDING("fishing: TsuriEntranceNPC::idle"); }
};
