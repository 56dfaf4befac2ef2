// The mine, where one digs with bare hands, or quicker and deeper with a tool.
#pragma once

#include "Buildings/ToolBuilding.h"

class Mine : public ToolBuilding
{
public:
    /// Bare hands are free.
    static constexpr int kBareHands = 100142, kPickaxe = 100120, kDynamite = 100183;

    Mine();
    Kind kind() const override { return Kind::Mine; }
    /// One that came with the land is a site on which no work begins before it is unlocked.
    void deserialize(const Json::Value& record) override;
    void onTouched(Touch* touch) override;

protected:
    const std::vector<Reward>* nextFinds(int tool) const override;
    void forgetFinds(int tool) override;
    void onFindsUnknown() override;
    void offerTools(Stage& stage) override;
    void offerToBuy(Stage& stage, Item* tool) override;

private:
    void offerUnlock();
};
