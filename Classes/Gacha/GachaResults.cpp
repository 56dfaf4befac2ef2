/*
 * Builds the result screens for friendship point and coupon pulls and fills in the prize before
 * they open. The coupon screen also keeps its gacha's id for another pull.
 */
#include "Gacha/GachaResults.h"

#include "Gacha/farmGachas.h"

Ref<FrptGachaDetailUI> FrptGachaDetailUI::createFromUIFile(const Reward* reward)
{
    const auto screen = readUI<FrptGachaDetailUI>("frpt_gacha_detail");
    if (screen)
        screen->setReward(*reward);
    return screen;
}

Ref<CouponGachaDetailUI> CouponGachaDetailUI::createFromUIFile(const Reward* reward, int gachaId)
{
    const auto screen = readUI<CouponGachaDetailUI>("coupon_gacha_detail");
    if (!screen)
        return nullptr;
    screen->m_gachaId = gachaId;
    screen->setReward(*reward);
    return screen;
}

void CouponGachaDetailUI::onUILoaded()
{
    FrptGachaDetailUI::onUILoaded();
    on("on_one_more", [this] {
        // The next popup opens only if this screen did close.
        if (close())
            farmGachas::openNextPull(m_gachaId);
    });
}
