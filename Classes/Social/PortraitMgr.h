// Fetches the portraits of other players and keeps them for a while.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

class PortraitMgr : public Singleton<PortraitMgr>
{
public:
    void init() { PENDING("portraits: fetch them"); }
    /// Until the next init().
    void uninit() { PENDING("portraits: fetch no more"); }
    /// Drops those that are old.
    void cleanUp() { PENDING("portraits: drop old ones"); }
};
