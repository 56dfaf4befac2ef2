// The leaders of the train ranking, the player's place, and the rewards.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class RankingUI : public UILayerModal
{
public:
    static Ref<RankingUI> createFromUIFile() { return PENDING("ranking: RankingUI"), nullptr; }
};
