// The board of rewards for a player who was away for long.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ComebackLoginBonusUI : public UILayerModal
{
public:
    static Ref<ComebackLoginBonusUI> createFromUIFile()
    {
        return PENDING("login rewards: ComebackLoginBonusUI"), nullptr;
    }
    bool mustBeAnswered() const override { return true; }
};
