// The leaders of the raid, the player's place, and the rewards.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class BattleRankingUI : public UILayerModal
{
public:
    static Ref<BattleRankingUI> createFromUIFile() { return PENDING("ranking: BattleRankingUI"), nullptr; }
};
