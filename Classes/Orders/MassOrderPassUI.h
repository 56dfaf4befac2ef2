// Asks whether a train of which no box was touched shall leave empty. It stands on the screen of the train.
#pragma once

#include "Toolkit/UILayerModal.h"

class MassOrderUI;

class MassOrderPassUI : public UILayerModal
{
public:
    static Ref<MassOrderPassUI> createFromUIFile();
    /// However it closes, the screen of the train is back, unless the train was sent away.
    bool close() override;

private:
    void onUILoaded() override;
    void onSend();
    MassOrderUI* trainScreen() const;
};
