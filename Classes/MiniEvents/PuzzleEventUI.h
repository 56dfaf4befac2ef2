// The puzzle, and the pieces that the player has found.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class PuzzleEventUI : public UILayerModal
{
public:
    static Ref<PuzzleEventUI> createFromUIFile() { return PENDING("puzzle: PuzzleEventUI"), nullptr; }
};
