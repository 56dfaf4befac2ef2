// The event in which collected items are mixed into a prize.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

class GachaItemMixEventMgr : public Singleton<GachaItemMixEventMgr>
{
public:
    void reset() { PENDING("events: GachaItemMixEventMgr::reset"); }
};
