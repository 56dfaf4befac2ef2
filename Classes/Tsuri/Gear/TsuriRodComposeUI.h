// Other rods are used up for the experience of one.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class TsuriRodComposeUI : public UILayerModal
{
public:
    static Ref<TsuriRodComposeUI> createFromUIFile(int /*resultRodInstanceId*/)
    {
        return PENDING("fishing composing: TsuriRodComposeUI"), nullptr;
    }
};
