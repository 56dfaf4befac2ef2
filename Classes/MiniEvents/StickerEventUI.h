// The mission that earns a sticker.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class NoticeInfo;

class StickerEventUI : public UILayerModal
{
public:
    static Ref<StickerEventUI> createFromUIFile(const NoticeInfo& /*banner*/)
    {
        return PENDING("sticker: StickerEventUI"), nullptr;
    }
};
