// An accessory in full: what it does, and how worn it is. From here the player puts it into a rod's slot or
// takes it out, repairs it, and sells it. The screen that it stands on, and the tool box, show what has
// changed.
#pragma once

#include "Toolkit/UILayerModal.h"
#include "engine/Log.h"

#include <cstdint>

/// Of a rod that the player owns.
struct TsuriSlot
{
    int rodInstanceId = 0;
    int number = 0; ///< from 1
};

class TsuriToolBoxAccPopup : public UILayerModal
{
public:
    /// Null for an accessory that he does not own. Without a slot, he chooses one of the rod in his hand.
    static Ref<TsuriToolBoxAccPopup> createFromUIFile(std::int64_t /*clientActionId*/, TsuriSlot = {})
    {
        return PENDING("fishing gear: TsuriToolBoxAccPopup"), nullptr;
    }
};
