// What stands over a room of the house.
#pragma once

#include "Engine.h"
#include "engine/Log.h"

// PENDING house: HouseHUD
class HouseHUD : public Layer
{
public:
    static Ref<HouseHUD> createFromUIFile() { return PENDING("house: HouseHUD"), nullptr; }

    enum HOUSE_HUD_MODE : int
    {
        MAIN
    };
    void show(HOUSE_HUD_MODE) {}
    void suddenHide() {}
    void hideAll() {}
    void restore() {}
    void enableMenu() {}
    void disableMenu() {}

    void refresh() {}
    void refreshBanner() {}
    void refreshGachaNewMark() {}
    void setShopNewMark(int) {}
    void setVisitorCount(bool /*show*/) {}
    void setResidentCount() {}
    void showResidentNew(bool) {}
    void showGuestBookNew(bool) {}
    void showGuestBookNewTap(bool) {}
    void showFollowBtn(bool /*follow*/) {}
    void processFollowingAdd() {}
};
