// The mine, where tools are used up for what they dig out. The server has told beforehand what the next dig
// with each tool brings, so tool and finds enter the queue together.
#pragma once

#include "Buildings/Building.h"

#include <array>

class Mine : public Building
{
public:
    /// Bare hands are free.
    static constexpr int kBareHands = 100142, kPickaxe = 100120, kDynamite = 100183;
    static constexpr std::array kTools = {kBareHands, kPickaxe, kDynamite};
    /// A drag offers its tool with every move, and is told of the limit once.
    static inline bool& PRODUCE_LIMIT_WARN_SHOWN = classWide<bool>();

    Kind kind() const override { return Kind::Mine; }
    void deserialize(const Json::Value& record) override;
    /// One that came with the land is a site on which no work begins before this.
    void unlock(const std::vector<UnlockValue>& prices, bool payWithGems) override;
    void onTouched(Touch* touch) override;
    /// None over a dig.
    Node* getUiPosNode() override;

    /// True when the tool is over an idle mine, whether a dig starts or not.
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
    void addToCompleted(const MapObjectItem& entry) override;

private:
    void offerUnlock();
    bool isDigging();
    bool hasRoomForDig();
    std::vector<MapObjectItem>::iterator workingTool();
    MapObjectItem& enqueue(Item* item);
    void dropFruitlessTools();
};
