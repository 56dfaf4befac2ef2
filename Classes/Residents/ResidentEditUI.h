// The places of the house, door by door: who lives behind each, and at the end the offer of a larger house.
// These are the farm's. The player's rooms have doors of the same kind, and override what they do otherwise.
#pragma once

#include "Base/Singleton.h"
#include "Data/Currency.h"
#include "Data/ObjectPrice.h"
#include "Residents/ResidentBonusUI.h"
#include "Residents/ResidentFacts.h"
#include "Toolkit/ItemList.h"
#include "Toolkit/JellButton.h"
#include "Toolkit/MakeObjectInterface.h"
#include "Toolkit/UILayerModal.h"
#include "engine/Label.h"

class BuyObjectUI;
class Household;
class ObjectBalloon;
class ResidentEditTable;

/// One door.
class ResidentEditTableItem : public Layer, public MakeObjectInterface, public ObjectPriceInterface
{
public:
    /// The place counts from 1.
    void show(ResidentEditTable* table, int slot);
    void highlight() { m_emptyButton->highlight(); }

    PriceList getInsufficientPrices(bool forDelete) const override;
    void objectPurchased(bool paid) override;

    /// The one door that tells of a new resident in store; 0 for none.
    static inline int& g_residentMarkSlot = classWide(0);

protected:
    int slot() const { return m_slot; }

    // --- Whose doors they are ------------------------------------------------------------------------------
    virtual Household& household() const;
    /// Who lives behind this door.
    virtual std::optional<ResidentFacts> occupant() const;
    virtual void showBonus(ResidentBonusUI& badge, const ResidentFacts& resident) const;
    virtual ObjectBalloon* balloonOver(Node* owner) const;

    // --- What the buttons do -------------------------------------------------------------------------------
    virtual void openCollection() const;
    virtual void openPopup(int residentId) const;
    virtual Ref<BuyObjectUI> makeShortfallUI() const;
    virtual void reportPayment(CURRENCY_TYPE currency, int amount) const;
    /// The price has been paid. With cost, gems were part of it.
    virtual void enlarge(bool cost) const;

private:
    void onUILoaded() override;
    void refresh();
    void setEmptyMode();
    void setOccupiedMode(const ResidentFacts& resident);
    void setLockedMode();
    void setUpgradeMode();
    void refreshResidentMark();

    /// False while the tutorial points at another door; it then does so again.
    bool takesTouch() const;
    void onEmpty();
    void onOccupied();
    void onUpgrade();
    void houseUpgradeConfirmed();
    void houseUpgrade(bool cost);

    Named<Node> m_figure{this, "occupied_zev"};
    Named<Label> m_grade{this, "occupied_grade"};
    Named<Picture> m_rank{this, "occupied_rank"};
    Named<Label> m_lockedLevel{this, "locked_level"};
    Named<Node> m_priceNode{this, "price_node"};
    Named<Picture> m_priceIcon{this, "upgrade_price_icon"};
    Named<Label> m_priceValue{this, "upgrade_price"};
    Named<JellButton> m_emptyButton{this, "empty_btn"};
    Named<JellButton> m_occupiedButton{this, "occupied_btn"};
    Named<Node> m_balloonParent{this, "balloon_parent"};
    Named<Label> m_doorNumber{this, "door_number"};
    Named<ResidentBonusUI> m_bonus{this, "residentBonus"};

    Weak<ResidentEditTable> m_table;
    int m_slot = 0;
    ObjectPrice m_price; ///< as the player was asked
};

/// The row of doors. While they all fit, it stands in the middle and does not scroll.
class ResidentEditTable : public Layer
{
public:
    void reload();
    void offsetToEnd();
    void highlightLastSlot();

    void activateIndicator(int index, IndicatorCallback* screen)
    {
        m_doors->pointAt(index, "RESIDENT_E", screen);
    }
    void deactivateIndicator() { m_doors->stopPointing(); }
    bool isIndicatorActivated() const { return m_doors->pointedAt() != kNoRow; }

protected:
    // As with the doors.
    virtual Household& household() const;
    virtual const NodeLoader* doorClass() const { return loaderFor<ResidentEditTableItem>(); }
    virtual ClassTable badgeClass() const { return ClassTable().add<ResidentBonusUI>("ResidentBonusUI"); }

private:
    void onUILoaded() override;

    Ref<ItemList<ResidentEditTableItem>> m_doors;
};

class ResidentEditUI : public UILayerModal, public IndicatorCallback
{
public:
    static Ref<ResidentEditUI> createFromUIFile();

    bool open() override;
    /// Those who have moved in appear on the farm, one after the other.
    bool close() override;
    void refresh() override;
    bool isBoardTouched(Touch*) override { return true; }

    void activateIndicator(int index) { m_table->activateIndicator(index, this); }
    void deactivateIndicator() { m_table->deactivateIndicator(); }
    bool isIndicatorActivated() const { return m_table->isIndicatorActivated(); }
    void indicatorDissappeared() override {}
    void disabledItemTouched() override { showIndicatorGuide(); }
    bool keepsMoneyInUse() const override { return true; }
    void onLeaving() override;

protected:
    void onUILoaded() override;

    // As with the doors.
    virtual void showIndicatorGuide();
    /// False until a lesson has shown the player what a resident is.
    virtual bool isIntroduced() const;
    virtual void beginLesson();
    virtual void onClosed();
    virtual void openBook();
    virtual void openGacha();
    /// What the residents add to an event that runs; none while none does.
    virtual std::optional<std::string> totalBonus() const;

private:
    Named<ResidentEditTable> m_table{this, "table_boxes"};
    Named<Node> m_rankBonus{this, "rank_bonus"};
    Named<Label> m_totalBonus{this, "lbl_total_bonus"};
    Named<Label> m_description{this, "lbl_desc"};
};
