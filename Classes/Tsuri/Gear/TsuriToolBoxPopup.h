// A rod in full: how strong and how worn it is, and what is in its slots. From here the player takes it in
// hand, repairs it, composes it, and fills its slots. The screen that it stands on, if any, shows what has
// changed.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

class TsuriToolBoxPopup : public UILayerModal
{
public:
    /// What the player has come for: it decides which buttons there are.
    enum class Aim
    {
        Rod,      ///< this one, which he has chosen in his tool box
        OtherRod, ///< at a spot: a button leads to the rest of them
        Slot      ///< a place for an accessory
    };

    /// Null for a rod that he does not own.
    static Ref<TsuriToolBoxPopup> createFromUIFile(int /*rodInstanceId*/, Aim = Aim::Rod)
    {
        return PENDING("fishing gear: TsuriToolBoxPopup"), nullptr;
    }
};
