// The question before an object of the shop goes onto the farm.
#pragma once

#include "Base/Singleton.h"
#include "Shops/ShopQuestion.h"

class Object;

class ShopBuyPopup : public ShopQuestion
{
public:
    /// One popup serves all purchases. Null when it cannot be read.
    static Ref<ShopBuyPopup> createFromUIFile();
    /// Until Stage::clearGlobalVariable().
    static inline auto& g_shopBuyPopup = classWide<Ref<ShopBuyPopup>>();

    void setObject(const Object* object);

private:
    void onBuy() override;
    void refreshIndicator();

    int m_objectId = 0;
};
