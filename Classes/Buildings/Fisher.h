// The fisher's hut by the sea. He takes a bait out, and what he has caught waits in his creel until the
// player has had a look at each fish. He is there from a level on, without a construction.
#pragma once

#include "Buildings/ToolBuilding.h"

class Fisher : public ToolBuilding
{
public:
    static constexpr int kDough = 100178, kWorms = 100179, kFeast = 100180;

    Fisher();
    Kind kind() const override { return Kind::Fisher; }
    void deserialize(const Json::Value& record) override;
    bool isMovable() override { return false; }
    void onTouched(Touch* touch) override;

    /// Seconds that the bait at work takes; 0 without one.
    virtual int getMakeTime();
    /// The missing bait, for gems.
    void itemPurchased() override;
    bool gatherItem(bool showFullNotice) override;
    void sendItemMake(Item* bait, bool paid) override;

protected:
    void onUILoaded() override;
    void onTick() override;
    void addToCompleted(const MapObjectItem& entry) override;
    const std::vector<Reward>* nextFinds(int bait) const override;
    void forgetFinds(int bait) override;
    void onFindsUnknown() override;
    void offerTools(Stage& stage) override;
    void offerToBuy(Stage& stage, Item* bait) override;

private:
    /// Null when none is there.
    Item* waitingFish();
    void showCatch();

    Named<Node> m_rewardBox{this, "reward_box"};
    Item* m_pendingBait = nullptr; ///< while he asks whether to buy it
};
