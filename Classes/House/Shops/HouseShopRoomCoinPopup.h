// Sells the house's goods for room coins. Both are booked when the server has agreed.
#pragma once

#include "Shops/ExchangePopup.h"

class HouseShopRoomCoinPopup : public ExchangePopup
{
public:
    static Ref<HouseShopRoomCoinPopup> createFromUIFile();
    HouseShopRoomCoinPopup() : ExchangePopup({"lbl_roomcoin", "lbl_beroomcoin", "lbl_afroomcoin"}) {}

private:
    std::optional<EventShopOffer> offerOf(int shopId) const override;
    void order(int shopId, int count) override;
};
