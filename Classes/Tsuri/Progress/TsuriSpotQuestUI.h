// The quests of a spot.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class TsuriSpotQuestUI : public UILayerModal
{
public:
    static Ref<TsuriSpotQuestUI> createFromUIFile(int /*spotId*/)
    {
        return PENDING("fishing achievements: TsuriSpotQuestUI"), nullptr;
    }
};
