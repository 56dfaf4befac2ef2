// Show what a pull of a fishing gacha has brought. The better a rod, the grander its show.
#pragma once

#include "Base/Singleton.h"
#include "Gacha/GachaReveal.h"

/// A rod or baits. The next pull is a button away, if the player can pay for it and has room.
class TsuriGachaOpenUI : public GachaReveal
{
public:
    static Ref<TsuriGachaOpenUI> createFromUIFile(const Reward& reward, int gachaId);
    /// The next result offers no other pull.
    static void setNeedOneBtn(bool needed) { g_needOneBtn = needed; }

    void setReward(const Reward& reward);
    bool close() override;

private:
    void onUILoaded() override;
    Steps steps() const override;
    void showDetail() override;
    void resumeMusic() override;
    bool canPullAgain() const;

    static inline bool& g_needOneBtn = classWide(false);

    Named<Picture> m_machine{this, "machine"};
    Named<Picture> m_image{this, "item_image"};
    Named<Label> m_name{this, "name"};
    Named<Label> m_count{this, "count"};
    Named<Node> m_rodNode{this, "rod_node"};
    Named<Picture> m_grade{this, "spr_grade"};
    Named<Label> m_maxLevel{this, "max_level"};
    Named<Picture> m_type{this, "type"};
    Named<Label> m_attack{this, "attack"};
    Named<Label> m_critical{this, "critical"};
    Named<Node> m_oneButton{this, "one_btn_node"};
    Named<Node> m_twoButtons{this, "two_btn_node"};

    int m_gachaId = 0;
    int m_rank = 0; ///< of the rod; 0 for all else
    bool m_hasOneButton = false;
};

/// Of the gacha for fish balls: it waits for a touch. Most of what it gives comes by mail.
class TsuriFishballGachaOpenUI : public PrizeReveal
{
public:
    static Ref<TsuriFishballGachaOpenUI> createFromUIFile(const Reward& reward);
    bool close() override;

private:
    void showDetail() override;
    void resumeMusic() override;
};
