// A listing of the own stand that is still on sale. The player may advertise it, or throw it out for gems;
// either way it is locked first, so that nobody buys it meanwhile.
#pragma once

#include "Market/ListingUI.h"

struct RBox;

class RoadsideShopModUI : public ListingUI
{
public:
    static Ref<RoadsideShopModUI> createFromUIFile();

    void refresh() override;
    /// Somebody may buy it while the player looks.
    void closeIfSold();

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchEnded(Touch*) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }

private:
    void onUILoaded() override;
    void switchAdvert(bool isOn) override;
    /// Null, and logged, when the slot is empty.
    RBox* listing() const;
    void onAdvertise();
    void onDelete();
    /// The screen closes when the deed is done.
    void withLock(bool (*deed)(RBox&));

    Named<Picture> m_icon{this, "icon"};
    Named<Label> m_count{this, "count"};
    Named<Label> m_price{this, "price"};
    Named<Label> m_deletePrice{this, "delete_gem_count"};
    Named<JellButton> m_advertiseBtn{this, "btn_advertise"};
};
