// A furnished room that shows what a gacha can give. While it is open, the stage shows that room in place of
// the player's own; a finger moves the view and nothing else.
#pragma once

#include "Toolkit/UILayer.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class HouseGachaInfo;
class HouseMapLayer;

class HouseGachaThemePreview : public UILayer
{
public:
    /// The room stands on no stage yet.
    static Ref<HouseGachaThemePreview> createFromUIFile(const HouseGachaInfo& gacha, HouseMapLayer* theme);

    bool open() override;
    /// The player is in his own room again.
    bool close() override;
    /// The price: he may have other tickets now.
    void refresh() override;
    bool keepsMoneyInUse() const override { return true; }
    bool keepsHudAtRest() const override { return true; }

    bool pbTouchBegan(Touch*) override { return true; }
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }

private:
    void onUILoaded() override;
    const HouseGachaInfo* gacha() const;

    Named<Label> m_price{this, "price"};
    Named<Picture> m_priceIcon{this, "price_img"};
    int m_gachaId = 0;
    Weak<HouseMapLayer> m_theme;
    Weak<HouseMapLayer> m_ownRoom;
};
