// What the bonus box by the station tells while it is locked: when it opens, and what can be inside.
#pragma once

#include "Gacha/GachaContents.h"

class MassOrderBonusHelpUI : public UILayerModal
{
public:
    static Ref<MassOrderBonusHelpUI> createFromUIFile();
    /// Over the farm.
    static void present();

private:
    void onUILoaded() override;
};

/// All that the running event can give.
class MassOrderBonusDetailUI : public GachaContents
{
public:
    static Ref<MassOrderBonusDetailUI> createFromUIFile();
    bool open() override;
};
