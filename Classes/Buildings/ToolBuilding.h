// A building that uses up a tool for what it brings: the mine, and the fisher with his bait. The server has
// told beforehand what comes next with each tool, so tool and finds enter the queue together.
#pragma once

#include "Buildings/Building.h"

#include <array>

class Comm;
class Stage;
struct Reward;

class ToolBuilding : public Building
{
public:
    using Tools = std::array<int, 3>;

    /// A drag offers its tool with every move, and is told of the limit once.
    static inline bool& PRODUCE_LIMIT_WARN_SHOWN = classWide<bool>();

    const Tools& tools() const { return m_traits.tools; }
    void unlock(const std::vector<UnlockValue>& prices, bool payWithGems) override;
    /// Shows the work, or offers the tools for the next.
    void onTouched(Touch* touch) override;
    /// None over work.
    Node* getUiPosNode() override;

    /// True when one of its tools is over the idle building, whether work begins or not.
    bool onDragItem(Touch* touch, Item* tool) override;
    /// Paid: the tool has just been bought for gems.
    bool makeItem(Item* tool, bool paid, bool) override;
    /// Of the tool; the finds' own times do not count.
    std::int64_t getRemainTime() override;
    std::int64_t finishItem(bool paid) override;
    /// One find. The tool leaves the queue with the first.
    bool gatherItem(bool showFullNotice) override;

    void sendItemMake(Item* tool, bool paid) override;
    void sendItemFinish() override;
    void sendItemGather(float delay) override;

protected:
    struct Traits
    {
        const char* name; ///< in the log
        Tools tools;
        int freeTool; ///< is never used up; 0 for none
        bool (Comm::*make)(const Json::Value& entry);
        bool (Comm::*makeCost)(const Json::Value& entry);
        bool (Comm::*finish)(std::int64_t building, const std::vector<std::int64_t>& entries);
        bool (Comm::*gather)(std::int64_t building, const std::vector<std::int64_t>& entries);
    };

    explicit ToolBuilding(const Traits& traits) : m_traits(traits) {}

    bool isTool(const MapObjectItem& entry) const;
    /// After the queue was read: entries are stored without it.
    void timeTools();
    /// The tool at work, or the end of the queue.
    std::vector<MapObjectItem>::iterator workingTool();
    void addToCompleted(const MapObjectItem& entry) override;

    /// Null until the server has said what that tool brings next.
    virtual const std::vector<Reward>* nextFinds(int tool) const = 0;
    virtual void forgetFinds(int tool) = 0;
    virtual void onFindsUnknown() = 0;
    virtual void offerTools(Stage& stage) = 0;
    virtual void offerToBuy(Stage& stage, Item* tool) = 0;

private:
    bool isWorking();
    bool hasRoomForWork();
    MapObjectItem& enqueue(Item* item);
    void dropFruitlessTools();

    const Traits m_traits;
};
