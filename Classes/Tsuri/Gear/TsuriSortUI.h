// The bar above a list of rods: three headers, for the water, the colour and the order, each of which opens
// its choices. It only shows them, and tells the screen that it belongs to.
//
// A UI file nests "tsuri_sort_ui" under the name "tsuri_sort_ui"; its reader knows the class TsuriSortUI.
#pragma once

#include "Engine.h"
#include "Toolkit/UILayer.h"
#include "Tsuri/Gear/RodOrder.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Named.h"
#include "engine/Picture.h"

/// The screen that has such a bar.
class TsuriSortInterface
{
public:
    /// A TSURI_WATER; 0: all.
    virtual void setSpotTypeFilter(int spotType) = 0;
    virtual void setColorFilter(int colorId) = 0;
    /// A TSURI_ROD_SORT.
    virtual void setSortType(int sortType, bool ascend) = 0;

protected:
    ~TsuriSortInterface() = default;
};

class TsuriSortUI : public UILayer
{
public:
    /// The screen says in its onUILoaded() whom the bar tells, and what was chosen before.
    void attach(TsuriSortInterface* screen, const RodOrder& chosen);

    // These only show a choice.
    void setSelectedSpotType(int spotType);
    void setSelectedColor(int colorId);
    void setSortType(int sortType);
    void setSortAscend(bool ascend);

    void closePanel() { openOnly(nullptr); }

private:
    static constexpr int kColors = 9;

    void onUILoaded() override;
    void toggle(Node* choices);
    void openOnly(const Node* choices);
    void chosen();

    Named<Label> m_selectedSpotType{this, "selected_spot_type"};
    Named<Picture> m_selectedColor{this, "selected_color"};
    Named<Label> m_allColors{this, "lbl_selected_color"};
    Named<Label> m_selectedSortType{this, "selected_sort_type"};
    Named<Picture> m_selectedOrder{this, "selected_order"};

    Named<Node> m_spotTypes{this, "spot_type_node"};
    Named<Node> m_colors{this, "color_node"};
    Named<Node> m_sorts{this, "sort_node"};
    Named<ImageButton> m_spotTypeAll{this, "spot_type_all"};
    Named<ImageButton> m_spotTypeRiver{this, "spot_type_river"};
    Named<ImageButton> m_spotTypeSea{this, "spot_type_sea"};
    Named<ImageButton> m_colorAll{this, "color_all"};
    Numbered<ImageButton, kColors> m_colorButtons{this, "color{n}", 0};

    TsuriSortInterface* m_sortInterface = nullptr;
};
