// The popup around a building: its recipes, six to a page, and its queue. A recipe is made by dragging it
// onto the building or the queue; gems finish the working item and buy further slots. The stage keeps one,
// and the popups of buildings with workers are this one with more.
#pragma once

#include "Buildings/ProductIcon.h"
#include "Buildings/ProductSlot.h"
#include "Toolkit/UILayerModaless.h"
#include "engine/Menu.h"

#include <optional>
#include <vector>

class Building;

class ProductUI : public UILayerModaless
{
public:
    static Ref<ProductUI> createFromUIFile();
    ProductUI();
    ~ProductUI() override;

    /// Before it is opened.
    virtual void setBuilding(Building* building);
    Building* building() const;
    /// Queue, time and price; it calls this by itself until it closes.
    virtual void updateFrame(float seconds);
    /// The counts of the recipes.
    virtual void refreshIcon();
    bool close() override;

    /// For gems, which rise from the cell.
    virtual void completeCurItem(Node* cell);
    virtual void expandSlot(Node* cell);

    bool pbTouchBegan(Touch* touch) override;
    bool pbTouchMoved(Touch* touch) override;
    bool pbTouchEnded(Touch* touch) override;
    bool pbTouchCancelled(Touch* touch) override;
    void onTouchLost() override;
    void revertSelectedIcon() override;
    bool keepsHudAtRest() const override { return true; }
    bool coversLeftEdge() const override { return true; }

protected:
    static constexpr int kMostSlots = 9;
    static constexpr int kMostPages = 3;

    void onUILoaded() override;
    virtual void setPage();
    virtual void refreshSlot();
    virtual void refreshContentsRect();
    /// After a cell has been paid for: lays all out anew, and shows the price rising from that cell.
    void showPurchase(Node* cell, int gems);

    Named<Label> m_time{this, "time"};
    Numbered<ProductSlot, kMostSlots> m_slots{this, "slot{n}", 0};
    Numbered<ProductIcon, 6> m_icons{this, "icon{n}"};
    Named<Node> m_gemFlash{this, "gem_flash", kOptional};
    bool m_isTouchClaimed = false;
    ProductSlot* m_touchedSlot = nullptr;

private:
    void showTabs(int pageCount);
    void turnTo(int page);
    void showQueue(std::vector<Item*> items);
    int openSlotCount() const;
    /// 0 when no further slot is for sale.
    int nextSlotPrice() const;
    void onMastery();

    ProductSlot* slotAt(Point world) const;
    bool isOnPopupOrBuilding(Point world);
    void pickUp(Touch* touch);
    void drag(Touch* touch);
    void showPreview(bool show);

    Named<Label> m_name{this, "name"};
    Named<Picture> m_portrait{this, "portrait"};
    Named<Node> m_iconRoot{this, "icon_root"};
    Named<Node> m_iconBackground{this, "icon_bg"};
    Named<Node> m_dropArea{this, "icon_droparea"};
    Named<Menu> m_menu{this, "menu"};
    Numbered<ImageButton, kMostPages> m_tabs{this, "tab_btn{n}"};
    Numbered<Node, kMostPages> m_tabBackgrounds{this, "tab_bg{n}"};
    Numbered<Node, kMostPages> m_pageIndicators{this, "page_indicator_{n}"};

    Weak<Building> m_building;
    int m_page = 0;
    std::optional<std::vector<Item*>> m_shownQueue; ///< none: to be drawn anew
    ProductIcon* m_selected = nullptr;
    Point m_iconHome;
    Point m_fromFinger;
    bool m_isHovering = false; ///< letting go now makes the recipe
};
