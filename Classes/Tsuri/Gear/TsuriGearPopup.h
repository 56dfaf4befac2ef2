// The base of the popups about a rod or an accessory. They may stand on one another. Each dims what lies
// behind it, and when it closes, all others show what it has changed.
#pragma once

#include "Toolkit/UILayerModal.h"

/// The player's gear has changed: each open screen of the fishing grounds shows it.
void refreshGear();

class TsuriGearPopup : public UILayerModal
{
public:
    bool open() override;
    bool close() override;

protected:
    /// The sequence with which it opens.
    virtual const char* look() const { return "open"; }
};
