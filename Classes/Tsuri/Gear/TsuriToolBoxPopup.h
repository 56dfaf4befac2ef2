// A rod in full: how strong and how worn it is, and what is in its slots. From here the player takes it in
// hand, repairs it, composes it, and fills its slots.
#pragma once

#include "Toolkit/JellButton.h"
#include "Tsuri/Core/TsuriItems.h"
#include "Tsuri/Gear/TsuriGearPopup.h"
#include "engine/Label.h"

class TsuriToolBoxPopup;
struct RodInfo;

/// A place for an accessory on the rod.
class TsuriRodSlot : public Layer
{
public:
    void attach(TsuriToolBoxPopup* popup, int number);
    /// Null for an empty one. Some rods have fewer slots than others: the rest is locked.
    void setSlot(const TsuriAccessoryRef& accessory, bool isLocked);

private:
    void onUILoaded() override;
    void onAcc();

    Named<Picture> m_image{this, "spr_img"};
    Named<Node> m_repair{this, "spr_repair"};
    Named<JellButton> m_button{this, "btn_acc"};
    TsuriToolBoxPopup* m_popup = nullptr;
    int m_number = 0;
    std::int64_t m_clientActionId = 0; ///< 0: empty
};

class TsuriToolBoxPopup : public TsuriGearPopup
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
    static Ref<TsuriToolBoxPopup> createFromUIFile(int rodInstanceId, Aim aim = Aim::Rod);

    bool open() override;
    void refresh() override;
    void onExit() override;
    int rodInstanceId() const { return m_rodInstanceId; }

private:
    static constexpr int kMostSlots = 4;

    void onUILoaded() override;
    const char* look() const override;
    void onEquip();
    void onRepair();
    void onCompose();
    void onExchange();

    void showLevel(const TsuriRod& rod);
    void showWear(const TsuriRod& rod, const RodInfo& kind);
    void showSlots(const TsuriRod& rod, const RodInfo& kind);

    Named<Label> m_name{this, "name"};
    Named<Label> m_description{this, "description"};
    Named<Picture> m_rarityBg{this, "rod_rarity_bg"};
    Named<Picture> m_image{this, "item_image"};
    Named<Picture> m_grade{this, "grade"};
    Named<Picture> m_color{this, "color"};
    Named<Label> m_type{this, "type"};
    Named<Label> m_attack{this, "attack"};
    Named<Label> m_accessoryAttack{this, "lbl_acc_att"};
    Named<Label> m_critical{this, "critical"};
    Named<Label> m_durability{this, "duration"};
    Named<Label> m_level{this, "level"};
    Named<Label> m_maxLevel{this, "max_level"};
    Named<Panel> m_expGauge{this, "exp_gauge"};
    Named<Label> m_exp{this, "exp_text"};
    Named<Node> m_wornOut{this, "repair_bg"};
    Named<Node> m_wrongArea{this, "wrong_area_bg"};
    Named<Node> m_wornOutAndWrong{this, "repair_wrong_bg"};
    Named<JellButton> m_equipButton{this, "equip_btn"};
    Named<JellButton> m_repairButton{this, "repair_btn"};
    Named<JellButton> m_composeButton{this, "compose_btn"};
    Numbered<TsuriRodSlot, kMostSlots> m_slots{this, "item{n}"};

    int m_rodInstanceId = 0;
    Aim m_aim = Aim::Rod;
};
