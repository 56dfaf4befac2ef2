// The player's portrait, farm name and message.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class ProfileUI : public UILayerModal
{
public:
    static Ref<ProfileUI> createFromUIFile() { return PENDING("profile: ProfileUI"), nullptr; }
    void processBlockCheck(bool /*isBlocked*/) { PENDING("profile: ProfileUI::processBlockCheck"); }
    void onGetGuestBook(bool /*keepOffset*/) { PENDING("profile: ProfileUI::onGetGuestBook"); }
    void onDeleteGuestBook() { PENDING("profile: ProfileUI::onDeleteGuestBook"); }
    void onAllDeleted() { PENDING("profile: ProfileUI::onAllDeleted"); }
    void refreshNewTapMark() { PENDING("profile: ProfileUI::refreshNewTapMark"); }
};
