// The board with the rewards for so many orders or trains.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class EventBoardUI : public UILayerModal
{
public:
    static Ref<EventBoardUI> createFromUIFile() { return PENDING("events: EventBoardUI"), nullptr; }
};
