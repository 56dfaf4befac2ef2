// The laboratory in which parts for the raid are put together.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

class ComposeEventMgr : public Singleton<ComposeEventMgr>
{
public:
    void set() { PENDING("raid: ComposeEventMgr::set"); }
    void reset() { PENDING("raid: ComposeEventMgr::reset"); }
    void addRewardItem() { PENDING("raid: ComposeEventMgr::addRewardItem"); }
    void updateTutorial() { PENDING("raid: ComposeEventMgr::updateTutorial"); }
    void showNPCNotice() { PENDING("raid: ComposeEventMgr::showNPCNotice"); }
};
