// An accessory in full: what it does, and how worn it is. From here the player puts it into a rod's slot or
// takes it out, repairs it, and sells it.
#pragma once

#include "Toolkit/JellButton.h"
#include "Tsuri/Core/TsuriItems.h"
#include "Tsuri/Gear/TsuriGearPopup.h"
#include "engine/Label.h"

#include <cstdint>

/// Of a rod that the player owns.
struct TsuriSlot
{
    int rodInstanceId = 0;
    int number = 0; ///< from 1
};

class TsuriToolBoxAccPopup : public TsuriGearPopup
{
public:
    /// Null for an accessory that he does not own. Without a slot, he chooses one of the rod in his hand.
    static Ref<TsuriToolBoxAccPopup> createFromUIFile(std::int64_t clientActionId, TsuriSlot slot = {});

    void refresh() override;

private:
    void onUILoaded() override;
    /// Null once it is sold.
    TsuriAccessoryRef accessory() const;
    bool isOnRod(int rodInstanceId) const;
    const char* look() const override;

    void onEquip();
    void onUnEquip();
    void onSell();
    void onRepair();
    void equip();
    void chooseSlot();
    void sell();

    Named<Picture> m_image{this, "spr_item"};
    Named<Node> m_wornOut{this, "spr_repair"};
    Named<Label> m_name{this, "lbl_name"};
    Named<Label> m_durabilityFront{this, "lbl_durabilityFront"};
    Named<Label> m_durabilityBack{this, "lbl_durabilityBack"};
    Named<Label> m_effects{this, "lbl_acc_option"};
    Named<Label> m_description{this, "lbl_desc"};
    Named<JellButton> m_repairButton{this, "btn_repair"};
    Named<JellButton> m_equipButton{this, "btn_equip"};

    std::int64_t m_clientActionId = 0;
    TsuriSlot m_slot;
};
