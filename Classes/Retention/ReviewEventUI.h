// Asks the player to review the game, and names the reward for it.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ReviewEventUI : public UILayerModal
{
public:
    static Ref<ReviewEventUI> createFromUIFile() { return PENDING("retention: ReviewEventUI"), nullptr; }
};
