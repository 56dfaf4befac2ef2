// The player's letters.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class MailUI : public UILayerModal
{
public:
    static Ref<MailUI> createFromUIFile() { return PENDING("mail: MailUI"), nullptr; }
};
