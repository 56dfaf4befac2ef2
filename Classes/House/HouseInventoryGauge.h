// The house on the farm's screen: it appears while something for the house flies there. It counts nothing.
#pragma once

#include "Toolkit/JellButton.h"
#include "engine/Named.h"

class HouseInventoryGauge : public Layer
{
public:
    static Ref<HouseInventoryGauge> createFromUIFile();

    /// Shows it once. Another call meanwhile has it stay for longer.
    void run();
    void close();
    Point getIconWorldPos() const;

private:
    Named<JellButton> m_icon{this, "icon"};
};
