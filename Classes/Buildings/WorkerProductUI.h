// The popup around a building in which residents work: recipes and queue with the times that the workers
// leave of them, and a place for each worker. Further places are sold for gems.
#pragma once

#include "Buildings/ProductUI.h"

class Resident;
class WorkerBuilding;

/// The place of one worker: empty, his portrait, or for sale.
class WorkingSlot : public ProductSlot
{
public:
    void setWIcon(int residentId);
    void setEmpty() override;
    void setExpandable(int price) override;
    Rect getBorderRect() const override;
    /// 0 for none.
    int residentId() const { return m_residentId; }

private:
    Named<Label> m_placePrice{this, "label_gem_tobbin"};
    int m_residentId = 0;
};

class WorkerProductUI : public ProductUI
{
public:
    static Ref<WorkerProductUI> createFromUIFile();

    void setBuilding(Building* building) override;
    /// The portraits, and what the workers save.
    virtual void updateWSlot();
    void expandSlot(Node* cell) override;
    bool pbTouchBegan(Touch* touch) override;

protected:
    void onUILoaded() override;
    void refreshSlot() override;
    /// Which places there are, and which is for sale.
    virtual void refreshWSlot();
    void refreshContentsRect() override;
    /// His popup, or for an empty place the list.
    virtual void openPlace(Resident* worker);
    WorkerBuilding* workerBuilding() const;

    Numbered<WorkingSlot, 3> m_places{this, "tobbin_slot0{n}"};
    Named<Label> m_saving{this, "time_tobbin"};

private:
    void buyPlace(Node* cell);
    void onPlaceTouched(const WorkingSlot& place, Point world);
};
