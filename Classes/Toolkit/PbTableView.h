// Lists whose rows show several items each, such as the shops. A cell's first child is the row; the items are
// the children of the row.
#pragma once

#include "Toolkit/LayerTouch.h"
#include "engine/ListView.h"

/// Not touched itself: the screen around the list finds the item with isSelected().
class PbTableItem : public LayerTouch
{
public:
    /// Shows the present data.
    virtual void refreshStatus() = 0;

    bool pbTouchBegan(Touch*) override { return false; }
    bool pbTouchMoved(Touch*) override { return false; }
    bool pbTouchEnded(Touch*) override { return false; }
    bool pbTouchCancelled(Touch*) override { return false; }
};

class PbTableView : public ListView
{
public:
    /// Empty until its first reloadData().
    template <class T>
    static Ref<T> create(ListSource* source, Size view)
    {
        Ref<T> list = make<T>();
        list->setSource(source);
        list->setSize(view);
        return list;
    }

    /// Of every item on screen. The list stays where it is.
    void refreshCells();
};
