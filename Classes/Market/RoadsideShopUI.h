// The stand of the farm on screen: a row of boxes, and arrows to the stands of the next friends. While it is
// open, the market's model holds that stand and the sync link keeps it fresh.
#pragma once

#include "Base/Singleton.h"
#include "Comm/SslComm.h"
#include "Market/BoxIcon.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"

class ListingUI;
struct Friend;

class BoxTableLayer : public Layer
{
public:
    /// It stays where it was scrolled to.
    void reload(RoadsideShopUI* screen);
    void offsetToEnd();
    void highlightLastBox();

private:
    Ref<ItemList<BoxIcon>> m_boxes;
};

class RoadsideShopUI : public UILayerModal
{
public:
    /// The next farm that is loaded opens its stand by itself.
    static inline bool& g_openAfterGetUserHome = classWide(false);

    static Ref<RoadsideShopUI> createFromUIFile();

    bool open() override;
    void onLoadingDone();
    void refresh() override;
    bool close() override;
    void onBg() override { leave(); }
    bool dimsForChildren() const override { return false; }

    /// Neither opens while one of the two is there.
    void showRoadsideShopRegUI(int slot);
    void showRoadsideShopModUI(int slot);
    void onListingUIClosed();
    /// The player has agreed to buy one more slot.
    void expandConfirmed();
    void onLeaving() override;
    void askForNews() override;

private:
    struct Arrow
    {
        void show(const Friend& person);

        Named<Picture> portrait;
        Named<Label> level;
        Named<Label> name;
    };

    void onUILoaded() override;
    void showTitle();
    void showArrows();
    void showListingUI(const Ref<ListingUI>& screen, int slot);
    void jumpTo(const Friend* person);
    void leave();

    Named<Label> m_farmName{this, "farm_name"};
    Named<BoxTableLayer> m_boxes{this, "table_boxes"};
    Named<Menu> m_arrows{this, "menu_following"};
    Arrow m_left{
        {this, "left_follower_portrait"}, {this, "left_follower_level"}, {this, "left_follower_name"}};
    Arrow m_right{
        {this, "right_follower_portrait"}, {this, "right_follower_level"}, {this, "right_follower_name"}};
    SslComm::Use m_link;
};
