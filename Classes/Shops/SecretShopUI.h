// The secret shop, once its missions are done. It sells objects, which the player sets down at once, and a
// resident to whoever has bought them all.
#pragma once

#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/NewMark.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

struct SecretShopEventProductList;

/// One product.
class SecretShopTableItem : public Layer
{
public:
    void show(const SecretShopEventProductList& product);
    std::function<void()> onTapped;

private:
    void onUILoaded() override;

    Named<Picture> m_image{this, "product_image"};
    Named<Node> m_resident{this, "resident"};
    Named<Picture> m_priceIcon{this, "sprite_price_1"};
    Named<Label> m_price{this, "price_1"};
    Named<Label> m_countLeft{this, "count_left"};
    Named<JellButton> m_purchaseBtn{this, "purchase_btn"};
    Named<NewMark> m_new{this, "new"};
};

class SecretShopUI : public UILayerModal
{
public:
    static Ref<SecretShopUI> createUIFile();

    bool open() override;
    bool close() override;
    void refresh() override;

    /// Sells the product: the player pays for an object when he sets it down, for all else now. False when he
    /// has too little.
    bool buy(int productId);

    /// Only its button closes it.
    bool isBoardTouched(Touch*) override { return true; }
    bool keepsMoneyInUse() const override { return true; }

private:
    void onUILoaded() override;
    void choose(int productId);
    void placeObject(int objectId);
    void onTip();

    Named<Layer> m_tableBoxes{this, "table_boxes"};
    Named<Label> m_timeLeft{this, "time_left"};
    Ref<ItemList<SecretShopTableItem>> m_products;
};

/// The question before a purchase.
class SecretShopBuyPopup : public UILayerModal
{
public:
    static Ref<SecretShopBuyPopup> createFromUIFile();
    void setObject(const SecretShopEventProductList& product);
    bool open() override;

private:
    void onUILoaded() override;
    void onBuy();

    Named<Picture> m_icon{this, "icon"};
    Named<Node> m_resident{this, "resident"};
    Named<Label> m_name{this, "name"};
    Named<Picture> m_priceIcon{this, "price_icon"};
    Named<Label> m_price{this, "price"};
    int m_productId = 0;
};

/// How the shop works.
class SecretShopTutorial : public UILayerModal
{
public:
    static Ref<SecretShopTutorial> createFromUIFile();

private:
    void onUILoaded() override;
};
