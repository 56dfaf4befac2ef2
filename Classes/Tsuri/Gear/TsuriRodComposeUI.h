// Other rods are used up for the experience of one: as many as six at a time, for fish coins or, where those
// do not suffice, for gems. The screen shows beforehand how far they take the rod.
//
// It keeps only the ids of rods: the server's answers may change what the player has at any time.
#pragma once

#include "Base/Singleton.h"
#include "Data/ObjectPrice.h"
#include "Toolkit/CardList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/MakeObjectInterface.h"
#include "Toolkit/UILayerModal.h"
#include "Tsuri/Core/TsuriItems.h"
#include "Tsuri/Gear/TsuriSortUI.h"
#include "engine/Label.h"

#include <vector>

/// A rod that can be used up.
class TsuriRodComposeSlot : public Layer
{
public:
    void setTsuriRod(const TsuriRod& rod, bool isSelected);

private:
    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_rarity{this, "rarity"};
    Named<Picture> m_rarityBg{this, "rod_rarity_bg"};
    Named<Picture> m_color{this, "color"};
    Named<Label> m_type{this, "type"};
    Named<Label> m_attack{this, "attack"};
    Named<Label> m_critical{this, "critical"};
    Named<Label> m_level{this, "level"};
    Named<Label> m_maxLevel{this, "max_level"};
    Named<Node> m_selectedBg{this, "selected_bg"};
    Named<Node> m_selectedMark{this, "selected_mark"};
};

using TsuriRodComposeTableLayer = CardList<TsuriRodComposeSlot, int>;

class TsuriRodComposeUI : public UILayerModal,
                          public MakeObjectInterface,
                          public ObjectPriceInterface,
                          public TsuriSortInterface
{
public:
    static constexpr int kMostMaterials = 6;

    /// Null for a rod that the player does not own.
    static Ref<TsuriRodComposeUI> createFromUIFile(int resultRodInstanceId);

    bool close() override;
    /// Shows what the player has now. What he has lost or taken in hand is no longer chosen.
    void refresh() override;
    void refreshHUD();
    /// The rod that is to gain. With reload, the list starts from its first row.
    void setResultRod(int instanceId, bool reload);
    /// The player has seen what has come of it.
    void onProgressClosed();

    // --- The rods that he gives for it ---------------------------------------------------------------------
    bool isSelectedRod(int instanceId) const;
    /// False when all places are taken, or when the rod can learn no more.
    bool addToSelectedMaterial(int instanceId);
    void removeFromSelectedMaterial(int instanceId);
    int getSelectedRodsExp() const;
    int getComposePriceValue() const;

    bool checkStillOnSale() override;
    void objectPurchased(bool paid) override;
    PriceList getInsufficientPrices(bool forDelete) const override;

    void setSpotTypeFilter(int spotType) override;
    void setColorFilter(int colorId) override;
    void setSortType(int sortType, bool ascend) override;

    bool isBoardTouched(Touch*) override { return true; }

    static inline RodOrder& g_rodOrder = classWide<RodOrder>();

private:
    void onUILoaded() override;
    void onCompose();
    void onClear();
    void onSelect(int place);
    void compose();
    void payAndCompose(bool withGems);

    const TsuriRod* result() const;
    /// The rod as it will be.
    TsuriRod preview() const;
    void showRods(TsuriRodComposeTableLayer::Place place);
    void showResultRod();
    void refreshSelectedMaterial();
    void refreshResultRodSim();

    Named<TsuriRodComposeTableLayer> m_table{this, "table_layer"};
    Named<Label> m_noRods{this, "no_rods"};
    Named<TsuriSortUI> m_sortUI{this, "tsuri_sort_ui"};

    Named<Label> m_name{this, "name"};
    Named<Picture> m_icon{this, "icon"};
    Named<Picture> m_rarity{this, "rarity"};
    Named<Picture> m_rarityBg{this, "rod_rarity_bg"};
    Named<Picture> m_color{this, "color"};
    Named<Label> m_level{this, "level"};
    Named<Panel> m_gauge{this, "gauge"};
    Named<Label> m_simLevel{this, "sim_level"};
    Named<Panel> m_simGauge{this, "sim_gauge"};
    Named<Node> m_simGaugeBg{this, "sim_gauge_bg"};

    Numbered<Picture, kMostMaterials> m_slots{this, "slot{n}"};
    Numbered<Picture, kMostMaterials> m_icons{this, "icon{n}"};
    Numbered<Picture, kMostMaterials> m_rarities{this, "rarity{n}"};
    Named<JellButton> m_composeButton{this, "compose_btn"};
    Named<Label> m_price{this, "price"};
    Named<Label> m_gem{this, "gem"};
    Named<Label> m_coin{this, "coin"};

    int m_resultRod = 0;
    std::vector<int> m_selected; ///< in the order in which they were chosen
    ObjectPrice m_asked;         ///< what the player was told
};
