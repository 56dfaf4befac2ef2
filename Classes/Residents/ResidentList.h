// The board before the house that lists who lives on the farm. It leads to the residents' screens, and
// carries a balloon while somebody new waits in store.
#pragma once

#include "MapObjects/MapObject.h"

class ResidentReward;

class ResidentList : public MapObject
{
public:
    Kind kind() const override { return Kind::ResidentList; }
    bool isTouchable() override { return true; }
    void onTouched(Touch* touch) override;
    bool isMovable() override;
    void doNextAni() override {}
    int calcZOrder() override;

    void showResidentMark(bool show);

private:
    Weak<ResidentReward> m_mark;
};
