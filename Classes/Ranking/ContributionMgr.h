// The event in which all players deliver towards one goal.
#pragma once

#include "Base/Singleton.h"
#include "engine/Log.h"

class ContributionMgr : public Singleton<ContributionMgr>
{
public:
    void set() { PENDING("contribution: ContributionMgr::set"); }
    void reset() { PENDING("contribution: ContributionMgr::reset"); }
    void showEventFinished() { PENDING("contribution: ContributionMgr::showEventFinished"); }
};
