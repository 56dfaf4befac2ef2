// Shows whose code was entered, and asks whether to follow him.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

#include <string>

class InviteCheckConfirmUI : public UILayerModal
{
public:
    static Ref<InviteCheckConfirmUI> createFromUIFile()
    {
        return PENDING("social: InviteCheckConfirmUI"), nullptr;
    }
    void setInfo(const std::string& /*resultKey*/, const std::string& /*pictureUrl*/,
                 const std::string& /*displayName*/, const std::string& /*friendCode*/)
    {
        PENDING("social: InviteCheckConfirmUI::setInfo");
    }
};
