// The bingo card.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class BingoUI : public UILayerModal
{
public:
    static Ref<BingoUI> createFromUIFile() { return PENDING("bingo: BingoUI"), nullptr; }
};
