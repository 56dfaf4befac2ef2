// For developers: keeps the farm that is shown in a file on the device, brings it back, or clears it away.
#pragma once

#include "Toolkit/JellButton.h"
#include "engine/Layer.h"
#include "engine/Named.h"

class OptionOffline : public Layer
{
public:
    static Ref<OptionOffline> createFromUIFile();

    void refreshBgmBtn();
    void refreshEffBtn();

private:
    void onUILoaded() override;

    Named<CheckButton> m_bgm{this, "bgmBtn"};
    Named<CheckButton> m_eff{this, "effBtn"};
};
