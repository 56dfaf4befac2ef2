// The pedlar who brings an offer that is made for this player.
#pragma once

#include "Map/Actor.h"
#include "engine/Log.h"

class PackageEventNPC : public Actor
{
public:
    /// Null when he cannot be loaded.
    static Ref<PackageEventNPC> load()
    {
        return PENDING("gem shop: PackageEventNPC::load, class \"Resident\" of target_package_tobbin"),
               nullptr;
    }

    void hello() { PENDING("gem shop: PackageEventNPC::hello"); }
    void idle() { PENDING("gem shop: PackageEventNPC::idle"); }
    /// He walks off, and leaves the map by himself.
    void bye() { PENDING("gem shop: PackageEventNPC::bye"); }
};
