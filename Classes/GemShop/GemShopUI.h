// The gem shop: gem products and packages side by side, with the prices of the store. While it is open it
// follows the events that begin and end.
#pragma once

#include "GemShop/GemShopMgr.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"
#include "engine/Menu.h"

/// One offer.
class GemShopTableItem : public Layer
{
public:
    void setSlot(int slot);

private:
    void onUILoaded() override;
    void refresh();
    void showPackage(const GemPackageEvent& package);
    void showTimeLeft(bool shown);
    void updatePackageTime();
    void onPurchased();

    int m_slot = 0;
    std::optional<GemShopItem> m_item; ///< as it is shown
    Named<Label> m_orgGemCount{this, "org_gem_count"};
    Named<Label> m_gemCount{this, "gem_count"};
    Named<Label> m_bonusDesc{this, "bonus_desc"};
    Named<Label> m_price{this, "price"};
    Named<Label> m_showProduct{this, "lbl_show_product"};
    Named<Label> m_remainTime{this, "lbl_package_remain_time"};
    Named<Node> m_remainTimeBg{this, "package_remain_time_bg"};
    Named<Picture> m_tagEvent{this, "tag_event"};
    Named<Picture> m_tagHot{this, "tag_hot"};
    Named<Picture> m_tagNew{this, "tag_new"};
    Named<Picture> m_image{this, "product_image"};
};

class GemShopTable : public Layer
{
public:
    /// Stays where it is scrolled to.
    void reload();
    void offsetToEnd();
    void setCellPositionToFirst(int index);

private:
    void onUILoaded() override;
    /// Rows that fit stand in the middle, and do not scroll.
    void adjustAlign();

    float m_rowWidth = 0;
    Ref<ItemList<GemShopTableItem>> m_view;
};

class GemShopUI : public UILayerModal
{
public:
    static Ref<GemShopUI> createFromUIFile();

    bool open() override;
    bool close() override;
    void refresh() override;
    bool isBoardTouched(Touch*) override { return true; }

    /// Asks the server for its products.
    void refreshGemInfo();
    /// Looks which packages are on sale, and asks the store for the prices.
    void refreshByEvent();
    /// The store has answered.
    void refreshPrices();
    void onLeaving() override;

    bool m_refreshTargetOnClose = false;

protected:
    void onUILoaded() override;
    void removeTimers();

private:
    void followEvents();
    void addTimer(std::int64_t at, bool changesGems);

    Named<GemShopTable> m_table{this, "table_boxes"};
    Named<Label> m_gem{this, "gem"};
    Named<ImageButton> m_loading{this, "loading"};
    Numbered<ImageButton, 2> m_laws{this, "btn_law{n}"};
    std::vector<std::string> m_timerNames;
    int m_priceRetry = 0;
};
