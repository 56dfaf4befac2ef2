// What a new fishing level brings.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

#include <functional>

class TsuriLevelUpRewardUI : public UILayerModal
{
public:
    static Ref<TsuriLevelUpRewardUI> createFromUIFile()
    {
        return PENDING("fishing gear: TsuriLevelUpRewardUI"), nullptr;
    }
    void setSelector(std::function<void()> /*closed*/) {}
};
