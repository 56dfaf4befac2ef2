// Shows what watching an advert has earned.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

struct Reward;

class MailADRewardDetailUI : public UILayerModal
{
public:
    static Ref<MailADRewardDetailUI> createFromUIFile(const Reward*)
    {
        return PENDING("mail: MailADRewardDetailUI"), nullptr;
    }
};
