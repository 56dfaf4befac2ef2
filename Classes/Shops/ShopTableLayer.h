// The shelves of the object shop: DataMgr's shop list, four cards to a row, each category on rows of its own.
// It only shows and finds; what a tap means is up to the shop.
#pragma once

#include "Shops/ShopTableItem.h"
#include "Toolkit/ItemList.h"

#include <functional>

/// The shelf behind a row, in the colours of its category.
class ShopTableCell : public Layer
{
public:
    static constexpr int kItems = 4;

    void showCategory(int row);

private:
    Named<Picture> m_categoryIcon{this, "category_icon"};
};

using ShopTableView = ItemList<ShopTableItem>;

class ShopTableLayer : public Layer, public IndicatorCallback
{
public:
    /// Follows a changed list; it stays where it was scrolled to.
    void reload();
    /// Only the states of the cards in view.
    void refresh();

    void setCellPositionOnTop(int row) { m_tableView->scrollTo(row * ShopTableCell::kItems); }
    void scrollToNewObject();
    /// 0: none.
    void bounceCellObject(int objectId);

    /// For a tap on a card that is neither locked nor sold out.
    void onChosen(std::function<void(ShopTableItem& item)> chosen) { m_chosen = std::move(chosen); }

    /// The tutorial points at this index of the shop list.
    void activateIndicator(int index) { m_tableView->pointAt(index, "SHOP_ITEM", this); }
    void deactivateIndicator() { m_tableView->stopPointing(); }
    bool isIndicatorActivated() const { return m_tableView->pointedAt() != kNoRow; }
    void indicatorDissappeared() override {}
    void disabledItemTouched() override;

private:
    void onUILoaded() override;

    Ref<ShopTableView> m_tableView;
    std::function<void(ShopTableItem& item)> m_chosen;
    int m_bounceObjectId = 0;
};
