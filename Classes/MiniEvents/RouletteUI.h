// The wheel that mission points turn. The server has drawn the prize beforehand, and the wheel is turned so
// that it stops there. It is a child of the daily missions' screen.
#pragma once

#include "Mystery/RewardShow.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

/// Presents the prize of one spin. The reply has credited it.
class RouletteRewardShowUI : public RewardShow
{
public:
    /// Hidden. Null for an index beyond the prizes.
    static Ref<RouletteRewardShowUI> createFromUIFile(int prizeIndex);
    bool setReward(int prizeIndex);

    bool open() override;
    /// Lets the prize fly from that point of the world.
    static void showItemGet(const Reward& prize, Point from);

private:
    void onUILoaded() override;
    void goOn() override;
    /// It leaves the wheel's window itself.
    void removeContainer(float) override { removeFromParent(); }

    Reward m_prize;
};

class RouletteUI : public UILayerModal
{
public:
    static constexpr int kSectors = 9;

    static Ref<RouletteUI> createFromUIFile();

    bool open() override;
    /// A prize that is paid for flies, however far its spin has come.
    bool close() override;
    bool isBoardTouched(Touch*) override { return true; }

    /// From the start of a spin until its prize is taken.
    bool isPlaying() const;
    void itemPurchased() override { roulettePlay(true); }

private:
    void onUILoaded() override;
    void showPrizes();
    void showPrice();
    void followPrice();

    bool canSpin() const;
    void onSpin();
    void roulettePlay(bool withGems);
    void turnWheelTo(int prizeIndex);
    void takePoints(int points);
    void updateFrame();
    void onEndSpin();
    void presentPrize();
    void enableButtons(bool enabled);
    RouletteRewardShowUI* prizeShow() const;

    Named<ImageButton> m_spinBtn{this, "spin_btn"};
    Named<ImageButton> m_closeBtn{this, "close_btn"};
    Named<Picture> m_needle{this, "needle"};
    Named<Picture> m_wheel{this, "wheel"};
    Named<Label> m_priceLabel{this, "price"};
    Named<Label> m_points{this, "point"};
    Numbered<Picture, kSectors> m_icons{this, "icon{n}"};

    Color m_usualPriceColor;
    Label::Outline m_usualPriceOutline;
    int m_price = 0;     ///< as it is shown
    int m_shortfall = 0; ///< the points of it that gems pay for
    bool m_isNeedleBent = false;
};
