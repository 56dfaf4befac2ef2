// The shelves of the object shop: DataMgr's shop list, four cards to a row, each category on rows of its own.
// It only shows and finds; what a tap means is up to the shop.
#pragma once

#include "Shops/ShopTableItem.h"
#include "Toolkit/IndicatorCallback.h"
#include "Toolkit/ItemList.h"

#include <optional>

class ShopTableCell : public Layer
{
public:
    static constexpr int kItems = 4;

    /// Shows the entries of the shop list from first on.
    void setObject(int first, std::optional<int> indicatedIndex, int bounceObjectId);
    void refreshStatus() const;
    ShopTableItem* getSelectedItem(const Touch* touch) const;

private:
    void showCategory(std::size_t first);

    Numbered<ShopTableItem, kItems> m_items{this, "item{n}"};
    Named<Picture> m_categoryIcon{this, "category_icon"};
};

using ShopTableView = ItemList<ShopTableCell>;

class ShopTableLayer : public Layer, public IndicatorCallback
{
public:
    /// Follows a changed list; it stays where it was scrolled to.
    void reload();
    /// Only the states of the cards in view.
    void refresh();

    void setCellPositionOnTop(int row);
    void scrollToNewObject();
    /// 0: none.
    void bounceCellObject(int objectId);

    /// Among those that are neither locked nor sold out; null when the finger is on none.
    ShopTableItem* getSelectedItem(const Touch* touch) const;
    void clearTouches();

    /// The tutorial points at this index of the shop list.
    void activateIndicator(int index);
    void deactivateIndicator();
    bool isIndicatorActivated() const { return m_indicatedIndex.has_value(); }
    void indicatorDissappeared() override {}
    void disabledItemTouched() override;

private:
    void onUILoaded() override;

    Ref<ShopTableView> m_tableView;
    std::optional<int> m_indicatedIndex;
    int m_bounceObjectId = 0;
};
