// The bar with the player's money, over the house.
#pragma once

#include "Engine.h"
#include "engine/Log.h"

// PENDING house: HouseMoneyHUD
class HouseMoneyHUD : public Layer
{
public:
    static Ref<HouseMoneyHUD> createFromUIFile() { return PENDING("house: HouseMoneyHUD"), nullptr; }

    enum MONEY_HUD_MODE : int
    {
        MAIN,
        SUB,
        MAIN_SHOW ///< as MAIN, but it comes in
    };
    void setMode(MONEY_HUD_MODE) {}
    void restore() {}
    void hide() {}
    void refresh(bool /*skipCounting*/) {}
    void onCoinEffect(int) {}
    void onGemEffect(int) {}
    void onLeafEffect(int) {}
    void enableMenu() {}
    void disableMenu() {}
};
