// The boat that leads to the fishing grounds, once it is repaired. The sailor is away during the work.
#pragma once

#include "Buildings/RepairedBuilding.h"

class TsuriEntrance : public RepairedBuilding
{
public:
    TsuriEntrance();
    Kind kind() const override { return Kind::TsuriEntrance; }

    void deserialize(const Json::Value& record) override;
    void unlock(const std::vector<UnlockValue>& prices, bool payWithGems) override;
    void onTouched(Touch* touch) override;

private:
    void offerRepair() override;
    /// It brings no experience and has no slots.
    void onOpened() override;
};
