// The decorations that a resident of the house gives for leaves, each once.
#pragma once

#include "Data/ObjectPrice.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/MakeObjectInterface.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

struct HouseResidentDeco;

class HouseResidentRewardCell : public Layer, public MakeObjectInterface, public ObjectPriceInterface
{
public:
    void setInfo(const HouseResidentDeco& deco);
    /// While the finger at that point of the world is on the icon, a balloon names the thing.
    void showItemInfo(Point finger) const;

    // --- For one whose missing leaves gems have paid ---
    PriceList getInsufficientPrices(bool forDelete) const override;
    void objectPurchased(bool paid) override;

private:
    void onUILoaded() override;
    /// Null for what cannot be given.
    HouseResidentDeco* deco() const;
    PriceList price() const;
    void onExchange();
    void complete(HouseResidentDeco& deco);
    void showExchangeEffect(const HouseResidentDeco& deco) const;

    Named<Picture> m_icon{this, "spr_icon"};
    Named<Label> m_name{this, "lbl_name"};
    Named<Label> m_price{this, "lbl_price"};
    Named<JellButton> m_exchange{this, "btn_exchange"};
    int m_residentId = 0;
    int m_exchangeId = 0;
};

class HouseResidentRewardShop : public UILayerModal
{
public:
    /// Null when it cannot be made, or for an unknown resident.
    static Ref<HouseResidentRewardShop> createFromUIFile(int residentId);

    void setHouseResidentId(int id);
    void refreshDecoCount();

private:
    void onUILoaded() override;

    Named<Label> m_decoCount{this, "lbl_deco_count"};
    Named<Node> m_tableLayer{this, "table_layer"};
    Named<Node> m_figure{this, "resident_node"};
    Named<Picture> m_rank{this, "unlocked_grade"};
    Ref<ItemList<HouseResidentRewardCell>> m_decorations;
    int m_residentId = 0;
};
