// The cards of the tool box and its three lists. A card is told only whose it is, and shows what the player
// has at that moment.
#pragma once

#include "Toolkit/CardList.h"
#include "Toolkit/NewMark.h"
#include "Tsuri/Core/TsuriItems.h"
#include "engine/Label.h"
#include "engine/Named.h"
#include "engine/Picture.h"

struct BaitInfo;

class TsuriToolBoxRodItem : public Layer
{
public:
    /// At the spot, marks a rod that is made for other waters. 0: no spot.
    void setRodInfo(int instanceId, int spotId);

private:
    void showLevel(const TsuriRod& rod);
    void showState(const TsuriRod& rod, bool suits);

    Named<Picture> m_rarityBg{this, "rod_rarity_bg"};
    Named<Picture> m_image{this, "item_image"};
    Named<Picture> m_grade{this, "item_grade"};
    Named<Picture> m_color{this, "color"};
    Named<Label> m_type{this, "type"};
    Named<Label> m_attack{this, "attack"};
    Named<Label> m_critical{this, "critical"};

    Named<Node> m_levelNode{this, "level_node"};
    Named<Label> m_level{this, "level"};
    Named<Panel> m_expGauge{this, "exp_gauge"};
    Named<Node> m_maxLevelNode{this, "max_level_node"};
    Named<Label> m_maxLevel{this, "max_level"};

    Named<Node> m_useBg{this, "useBg"};
    Named<Node> m_useBottomBg{this, "use_bottom_bg"};
    Named<Node> m_repairBg{this, "repair_bg"};
    Named<Node> m_wrongBg{this, "wrong_bg"};
    Named<Node> m_repairRodBg{this, "repair_rod_bg"};
    Named<Node> m_wrongRodBg{this, "wrong_rod_bg"};
    Named<Node> m_repairWrongRodBg{this, "repair_wrong_rod_bg"};
    Named<NewMark> m_new{this, "new"};
};

class TsuriToolBoxBaitItem : public Layer
{
public:
    enum Use
    {
        FITS,
        OTHER_SPOTS,
        NO_BOSS_YET
    };
    /// Whether the bait helps at the spot now. At no spot, 0, each of them does.
    static Use useOf(const BaitInfo& bait, int spotId);

    void setBaitInfo(int baitId, int spotId);

private:
    Named<Picture> m_itemImage{this, "itemImage"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_type{this, "type"};
    Named<Label> m_description{this, "description"};
    Named<Label> m_count{this, "count"};
    Named<Node> m_unlimited{this, "spr_unlimit"};
    Named<Node> m_useBg{this, "useBg"};
    Named<Node> m_useBottomBg{this, "use_bottom_bg"};
    Named<Node> m_wrongType{this, "wrong_type"};
    Named<Node> m_wrongBossType{this, "wrong_boss_type"};
    Named<NewMark> m_new{this, "new"};
};

/// Also that of the list from which a rod's slot is filled.
class TsuriToolBoxAccItem : public Layer
{
public:
    void setAccInfo(std::int64_t clientActionId);

private:
    Named<Picture> m_item{this, "sprite_item"};
    Named<Node> m_repair{this, "sprite_repair"};
    Named<Node> m_use{this, "sprite_use"};
    Named<Label> m_durabilityFront{this, "lbl_durabilityFront"};
    Named<Label> m_durabilityBack{this, "lbl_durabilityBack"};
    Named<NewMark> m_new{this, "new"};
};

/// Instance ids of rods, ids of baits, and client action ids of accessories.
using TsuriToolBoxRodTableLayer = CardList<TsuriToolBoxRodItem, int>;
using TsuriToolBoxBaitTableLayer = CardList<TsuriToolBoxBaitItem, int>;
using TsuriToolBoxAccTableLayer = CardList<TsuriToolBoxAccItem, std::int64_t>;

/// All accessories that can be shown, the newest first.
std::vector<std::int64_t> listedAccessories();
void setAccessoryCards(TsuriToolBoxAccTableLayer& list);
