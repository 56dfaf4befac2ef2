// The goal that all players share, and the player's part in it.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ContributionUI : public UILayerModal
{
public:
    static Ref<ContributionUI> createFromUIFile() { return PENDING("contribution: ContributionUI"), nullptr; }
};
