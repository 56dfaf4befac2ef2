// One thing that a map object makes: what it is, and when it was queued, began and will be done. All times
// are seconds of the server's clock.
#pragma once

#include <json/value.h>

#include <cstdint>

class Item;

class ObjectItem
{
public:
    enum ITEM_STATUS : int
    {
        UNALLOCATED = 0,
        REGISTERED = 1, ///< waits or works
        FINISHED = 2
    };

    virtual ~ObjectItem() = default;

    void initialize(std::int64_t mapObjectId, Item* made);
    /// Registers the entry now, under the next client action id. Null keeps the item that it has.
    void allocate(Item* made);
    /// Works out the end as well. Only the first call counts.
    void setStartTime(std::int64_t start);
    virtual std::int64_t getEndTime() const { return endTime; }
    /// Turns the entry finished once its time is up.
    bool isCompleted();
    /// How many of its item's growth steps it had behind it so many seconds ago.
    int stepReached(int secondsAgo = 0) const;
    void setStatus(ITEM_STATUS now);
    /// Finished, at the latest now.
    void finishNow();
    void deallocate();

    virtual void serialize(Json::Value& record) const;
    virtual void deserialize(const Json::Value& record);

    std::int64_t mapObjectClientActionId = 0;
    Item* item = nullptr;
    std::int64_t clientActionId = 0;
    std::int64_t regTime = 0;
    std::int64_t startTime = 0; ///< 0 while it waits for its turn
    std::int64_t endTime = 0;
    bool finishReported = false; ///< the server knows that it is done
    int timeDecreaseRate = 0;    ///< percent by which workers shorten it
    ITEM_STATUS status = UNALLOCATED;

private:
    bool m_itemSetByAllocate = false;
};

/// An entry of a map object's queue.
class MapObjectItem : public ObjectItem
{
public:
    std::int64_t getEndTime() const override;

    bool usesUseTime = false; ///< a tool or a bait: it lasts as long as its item is used, not made
};

/// Tells the tutorials of finished entries.
class ObjectItemEventMgr
{
public:
    static void checkEventTrigger(int itemId, ObjectItem::ITEM_STATUS status);
};
