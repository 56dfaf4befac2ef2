// All accessories that the player owns, when he touches an empty slot of a rod. A tap shows one in full, and
// from there it goes into the slot.
#pragma once

#include "Tsuri/Gear/TsuriGearPopup.h"
#include "Tsuri/Gear/TsuriToolBoxAccPopup.h"
#include "Tsuri/Gear/TsuriToolBoxLists.h"

class TsuriRodSlotAcc : public TsuriGearPopup
{
public:
    static Ref<TsuriRodSlotAcc> createFromUIFile(TsuriSlot slot);

    bool open() override;
    /// By now the player has seen what was new.
    bool close() override;
    void refresh() override;

private:
    void onUILoaded() override;

    Named<TsuriToolBoxAccTableLayer> m_tableLayer{this, "table_layer"};
    Named<Node> m_nothing{this, "nothing"};
    TsuriSlot m_slot;
};
