// How many coupons of each colour the player has. It goes with the next touch, wherever that is.
#pragma once

#include "Engine.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/Named.h"
#include "engine/Picture.h"

class CouponInfoUI : public Layer
{
public:
    static Ref<CouponInfoUI> createFromUIFile();
    void refresh();

    bool onTouchBegan(Touch* touch, TouchEvent* event) override;

private:
    void onUILoaded() override;

    Named<Picture> m_bg{this, "bg"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_green{this, "count_green"};
    Named<Label> m_copper{this, "count_copper"};
    Named<Label> m_silver{this, "count_silver"};
    Named<Label> m_gold{this, "count_gold"};
};
