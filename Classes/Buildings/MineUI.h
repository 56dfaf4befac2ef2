// The three digging tools over an idle mine. One starts its dig the moment it is dragged over the mine.
#pragma once

#include "Growing/SeedUI.h"

class MineUI : public SeedUI
{
public:
    static Ref<MineUI> createFromUIFile();

    void setMine(MapObject* mine) { setToolUser(mine, "mine_portrait_icon.png"); }
    bool pbTouchBegan(Touch* touch) override;
    bool keepsHudAtRest() const override { return false; }

private:
    void setPage() override;
    void offerItem(Touch* touch, Item* tool) override;
};
