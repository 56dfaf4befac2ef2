// The page of the fish book that a new fish opens. It only shows: what a full book brings is booked with the
// catch, by TsuriSpot.
#pragma once

#include "Data/Reward.h"
#include "Tsuri/Core/TsuriFishBook.h"

#include <vector>

class TsuriSpotResultCollection : public TsuriFishBook
{
public:
    static Ref<TsuriSpotResultCollection> createFromUIFile(int fishId, bool isNew);
    void setCloseSelector(std::function<void()> closed) { m_closed = std::move(closed); }

    bool open() override;
    bool close() override;
    /// Any place will do for the touch that ends it.
    bool isBoardTouched(Touch*) override { return false; }
    void onBg() override;

    /// Of the box that tells of a full page.
    void markComplete() { TsuriFishBook::showComplete(true); }
    /// From now on a touch closes it.
    void setDone();

private:
    void checkComplete();
    void showComplete();

    int m_spotId = 0;
    int m_fishId = 0;
    bool m_isNew = false;
    bool m_isDone = false;
    std::function<void()> m_closed;
};

/// The page is full. A touch closes it.
class TsuriSpotResultCollectionComplete : public UILayerModal
{
public:
    static Ref<TsuriSpotResultCollectionComplete> createFromUIFile();
    /// Shows the first one.
    void setInfo(const std::vector<Reward>& rewards);
    void setCollection(TsuriSpotResultCollection* collection) { m_collection = collection; }

    bool open() override;
    bool isBoardTouched(Touch*) override { return false; }
    void onBg() override;

private:
    void onHide();

    Named<Picture> m_item{this, "spr_item"};
    Named<Label> m_itemCount{this, "lbl_item_count"};
    Weak<TsuriSpotResultCollection> m_collection;
    bool m_isShown = false;
};
