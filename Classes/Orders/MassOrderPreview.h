// What the next train will ask for, and when it comes. Gems or an advert bring it at once.
#pragma once

#include "Platform/IAdMobListener.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

class MassOrderPreview : public UILayerModal, public IAdMobListener
{
public:
    static Ref<MassOrderPreview> createFromUIFile();

    bool open() override;
    bool close() override;
    void update(float seconds) override;
    void onAdMobResult(eAdMobResultType result, std::int64_t startTime) override;

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override { return pbTouchEnded(touch); }
    void onTouchLost() override;

private:
    void onUILoaded() override;
    void refreshIcons();
    void refreshCountdown();
    void refreshAdOffer();
    void onGetOrderNow();
    void onAdOrder();
    void endWaitForAd();
    void bringTrain();

    Named<Node> m_top{this, "node_top"};
    Numbered<Picture, 3> m_icons{this, "icon{n}"}; ///< the tag of each is its item's id
    Named<Label> m_time{this, "time"};
    Named<ImageButton> m_getOrderBtn{this, "get_order_btn"};
    Named<Label> m_gemCount{this, "count_gem"};
    Named<ImageButton> m_adBtn{this, "btn_ad_order"};

    const Picture* m_selectedIcon = nullptr;
    int m_price = 0;
    bool m_awaitsOrder = true;
    bool m_awaitsAd = false;
};
