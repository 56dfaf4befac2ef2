// Takes the code of a friend.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

#include <string>

class InviteFriendUI : public UILayerModal
{
public:
    static Ref<InviteFriendUI> createFromUIFile() { return PENDING("social: InviteFriendUI"), nullptr; }
    void setFriendCode(const std::string&) { PENDING("social: InviteFriendUI::setFriendCode"); }
};
